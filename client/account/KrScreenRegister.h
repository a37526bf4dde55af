#pragma once

#include "client/account/AccountForm.h"

/// The form for an account of the game's own. One that has been made is logged into at once.
class KrScreenRegister final : public AccountForm {
public:
    KrScreenRegister();
    ~KrScreenRegister() override;
    void refreshScreen(bool connectAccount);
    void newPlayerData() override;
    void backClicked() override;
    void registerClicked();
    void acceptTermsOfUseClickedSub();
    void termsOfUseLinkClicked();
    void copyNameClicked();

private:
    struct Check;
    void build();
    void setTexts() override;
    void acceptTerms(bool accepted);
    void setButtonsEnabled(bool enabled);
    void drawTexts() override;

    void onRegisterResult(const Value& answer);
    void onRegisterFault(const Value& fault);
    void failed(std::string_view text);
    void unanswered();
    void keepLogin();
    void registerConnectAccount(const Value& userData);
    void logIn();

    TextField& txtInputPasswordRepeat = child("txtInputPasswordRepeat");
    TextField& txtInputEmail = child("txtInputEmail");
    TextField& txtTermsOfUse = child("txtTermsOfUse");
    Clip& mcV = child("mcV");
    Clip& mcTextsHolder = child("mcTextsHolder"); // beneath the inputs, which take touches
    Ref<KrButton> btnRegister, btnBack, btnCopyName;
    uint64_t _patience = 0; // the call that ends a request without an answer; 0 when nothing was asked
};
