/*
 * Congratulates the player on a newly opened difficulty, naming the chapter and the mode.
 * initialize sets the fixed texts and lets refrash build the body from the current mission and
 * mode, while the rays turn a little on each frame. Back and continue both end in closeClicked,
 * which removes the screen and lets a map screen carry on.
 */
#include "client/campaign/KrScreenDifficultyUnlocked.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ImageUtils.h"

namespace {
using Screen = KrScreenDifficultyUnlocked;
const ScreenClass<Screen> KR_SCREEN_DIFFICULTY_UNLOCKED;
// A full turn takes 720 frame triggers.
constexpr double DEGREES_PER_TICK = 0.5;
}

KrScreenDifficultyUnlocked::KrScreenDifficultyUnlocked() {
    handler("backClicked", &Screen::backClicked);
    handler("closeClicked", &Screen::closeClicked);
    continueBtn.on(HIT, this, &Screen::closeClicked);
}

void KrScreenDifficultyUnlocked::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("missionDifficulty");
    updateTextAndFormat(txtTitle, getScreenText("congratulations"));
    continueBtn.setText(getSpecificText("battleResult_continue"));
    txtBody.setTakesInput(false); // it reaches over the button
    refrash();
}

void KrScreenDifficultyUnlocked::refrash() {
    // The text names the mode above the one being played: normal gives "hardMode", any other mode
    // gives "insaneMode".
    const bool wasNormal = dataM->myProfile()->campaign->currentMissionMode() == KrSinglePlayerManager::MISSION_MODE_NORMAL;
    const auto mission = dataM->singlePlayerM->currentMissionDB();
    std::string text = getScreenText("missionDifficulty");
    text = TextChanges::replaceStringInText(text, "%DIFFNAME%", getScreenText(wasNormal ? "hardMode" : "insaneMode"));
    // Without a current mission the chapter's name is left empty.
    text = TextChanges::replaceStringInText(text, "%CHAPNAME%", mission ? dataM->singlePlayerM->getChapterName(mission->chapterID) : "");
    updateTextAndFormat(txtBody, text);
    // Comes last, once both placeholders are filled in.
    ImageUtils::swapTextFieldWithBitMap(txtBody, *this);
}

void KrScreenDifficultyUnlocked::onEnterFrameTrigger() { mcRays.setRotation(mcRays.rotation() + DEGREES_PER_TICK); }

void KrScreenDifficultyUnlocked::closeClicked() {
    removeMe();
    // The world map is told only if the base map isn't open, so at most one of them reacts.
    if (!screensM->tellIfOpened(SCR_MISSION_BASE_MAP, "exitScreen")) screensM->tellIfOpened(SCR_MISSION_WORLD_MAP, "showWhatIsNew");
}
