#pragma once

#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Answer.h"

class KrBasicButton;
class KrTutorialArrowController;

/// A question in a design of its own. Variants are opened by the names of their classes, which stand in the source file:
/// `screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup4")`. Of the designed children only `btnYes` is always there.
class KrScreenYesNoPopup : public KrBaseScreen {
public:
    static constexpr uint32_t SIGN_NONE = 0, SIGN_QUESTION = 1, SIGN_EXCLAMATION = 2;

    KrScreenYesNoPopup();
    ~KrScreenYesNoPopup() override;
    void removeMe() override;

    void displayYesNoPopup(std::string_view title, std::string_view desc1 = "", std::string_view desc2 = "", Answer<> yes = {},
                           Answer<> no = {}, std::string_view yesText = "", std::string_view noText = "", uint32_t sign = SIGN_QUESTION);
    virtual void setDesc1Text(std::string_view text);
    void setDesc3Text(std::string_view text);
    void setDesc4Text(std::string_view text);
    void setDesc5Text(std::string_view text);
    void activateGuideArrow(const KrBasicButton& button, std::string_view direction = "right");
    KrBasicButton& btnYes;

protected:
    virtual void runYesFunction();

private:
    void setText(std::string_view name, std::string_view text);
    void yesClicked();
    void noClicked();

    KrBasicButton* btnNo;
    KrBasicButton* btnNoX;
    Node* mcRays = optionalChild("mcRays");
    Node* mcGuideArrow = optionalChild("mcGuideArrow");
    Answer<> _yes, _no;
    Ref<KrTutorialArrowController> _guideArrow;
};
