#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

/// Warns a guest who doesn't want to save the progress.
class KrScreenWelcomeLoginWarning final : public KrBaseScreen {
public:
    KrScreenWelcomeLoginWarning();
    void initialize() override;
    void backClicked() override { onYesClicked(); }
    void onYesClicked(); ///< back to the login services
    void onNoClicked();  ///< takes the risk

private:
    TextField& txtTitle = child("txtTitle");
    KrBasicButton& btnYes = child("btnYes");
    KrBasicButton& btnNo = child("btnNo");
};
