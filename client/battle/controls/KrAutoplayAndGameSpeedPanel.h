#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"

/// Two switches beside a battle or a mission's base map: who plays for the user, and how fast.
class KrAutoplayAndGameSpeedPanel final : public KrBaseClass {
public:
    KrAutoplayAndGameSpeedPanel();

    struct Use {
        std::function<bool()> isAllowed; ///< asked before the autopilot is switched; without it, it always may be
        Handler<> autopilotOn, autopilotOff;
        Handler<> speedX1, speedX2; ///< the button of that speed was touched, which leaves it
        bool inBattleScreen = false;
    };
    void initialize(const Use& use); ///< with the player's last choice

    void activateUserAutopilotArrow(); ///< points at the switch, for whoever forgot it
    void manuallyClickAutopilotOff();
    void disableAutopilotButtons();
    void disableGameSpeedButtons();
    void hideMe() { setVisible(false); }

private:
    bool isOffered() const;
    void switchAutopilot(bool on);
    void autopilotOnClicked();
    void autopilotOffClicked();
    void speedX1Clicked();
    void speedX2Clicked();
    void refresh();

    KrBasicButton &btnAutopilotOn = child("btnAutopilotOn"), &btnAutopilotOff = child("btnAutopilotOff");
    KrBasicButton &btnX1Speed = child("btnX1Speed"), &btnX2Speed = child("btnX2Speed");
    Clip& mcUserAutopilotArrow = child("mcUserAutopilotArrow");
    Ref<KrTutorialArrowController> _arrow;
    Use _use;
};
