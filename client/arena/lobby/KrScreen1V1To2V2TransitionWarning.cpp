/*
 * Shows a warning that names the transition rank, with one button to build a second mech and one
 * to play on with a single one. Both buttons just send a message to the lobby screen and don't
 * remove this one; here only backClicked() does that.
 */
#include "client/battle/BattleState.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"

/// Tells a player with a single mech that the ranks from here on fight with two. The lobby knows what follows.
class KrScreen1V1To2V2TransitionWarning final : public KrBaseScreen {
public:
    KrScreen1V1To2V2TransitionWarning() {
        handler("backClicked", &KrScreen1V1To2V2TransitionWarning::backClicked);
        btnBuildMech.on(HIT, this, &KrScreen1V1To2V2TransitionWarning::buildClicked);
        btnPlay1V1.on(HIT, this, &KrScreen1V1To2V2TransitionWarning::playClicked);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        // The texts are looked up under the lobby's name, so the keys used in refreshScreen() have
        // to exist there.
        setLanguageManagerScreenName("multiplayerLadder");
    }
    void refreshScreen() override {
        const std::string rank = std::to_string(dataM->battleState->get1v1to2v2TransitionRank());
        // The rank is read at each refresh; with rank 7, "%RANK%" in the text becomes "7".
        updateTextInBox(child("txtWarning"), TextChanges::replaceStringInText(getScreenText("transitionWarning"), "%RANK%", rank));
        btnBuildMech.setText(getScreenText("buildSecondMech"));
        btnPlay1V1.setText(getScreenText("play1V1"));
        growIntoPlace();
    }
    void backClicked() override { removeMe(); }

private:
    void buildClicked() { screensM->tell(SCR_MULTIPLAYER_LADDER, "transitionWarningGoToHanger"); }
    void playClicked() { screensM->tell(SCR_MULTIPLAYER_LADDER, "transitionWarningPlay1V1"); }

    KrBasicButton& btnBuildMech = child("btnBuildMech");
    KrBasicButton& btnPlay1V1 = child("btnPlay1V1");
};

namespace {
const ScreenClass<KrScreen1V1To2V2TransitionWarning> KR_SCREEN_1V1_TO_2V2_TRANSITION_WARNING;
}
