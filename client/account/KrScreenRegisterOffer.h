#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// A small panel over the campaign's map that offers a guest to register, and a player to connect the social network.
class KrScreenRegisterOffer final : public KrBaseScreen {
public:
    KrScreenRegisterOffer();
    ~KrScreenRegisterOffer() override;
    void refreshScreen(bool slidesIn);
    void onEnterFrameTrigger() override;
    void registerClicked();
    void facebookLoginClicked();

private:
    void build();
    void setTexts() override;
    bool chooseContent();
    void describe(std::string_view text);

    TextField& txtDescription = child("txtDescription");
    TextField& txtFacebookLogin = child("txtFacebookLogin");
    Clip& mcFacebookIcon = child("mcFacebookIcon");
    Ref<KrButton> btnRegister, btnFacebookLogin;
    bool _slidesIn = false;
};
