#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;

/// The choice of a login service: to log in, to save a guest's progress, or to register. What for, the login manager knows.
class KrScreenWelcomeLoginAs final : public KrBaseScreen {
public:
    KrScreenWelcomeLoginAs();
    void refreshScreen() override;
    void backClicked() override;

    void torvaneClicked();
    void googlePlayClicked();
    void facebookClicked();
    void itunesClicked();

private:
    void build();
    void setTexts() override;
    void refreshServiceButtonsState();
    void logInWith(std::string_view service, std::string_view logLine);
    void contactSupportClicked();

    KrBasicButton& btnTq = child("btnTq");
    KrBasicButton& btnGp = child("btnGp");
    KrBasicButton& btnFb = child("btnFb");
    KrBasicButton& btnItunes = child("btnItunes");
    TextField& txtTitle = child("txtTitle");
    TextField& txtTitleBig = child("txtTitleBig");
    TextField& txtBottom = child("txtBottom");
    Clip& mcContactSupportHitArea = child("mcContactSupportHitArea");
    Clip& mcTextsHolder = child("mcTextsHolder");
    Ref<KrButton> btnBack;
    bool _firstRefresh = true;
};
