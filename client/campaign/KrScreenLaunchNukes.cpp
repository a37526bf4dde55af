/*
 * Lets the player pick how many nukes to spend on a mission, and sends that to the server.
 * setData() brings the mission and its price; select() then holds the chosen number and rewrites
 * the texts and the launch button, whether the number comes from setData() or from the scroller.
 * launchClicked() sends the request behind a waiting dialog, and missionCompletedSuccess() books
 * the result in the local profile, hands the reward to the world map and closes the screen. Both
 * lean on _selected, so it must still hold the number that was sent when the answer arrives.
 */
#include "client/campaign/KrScreenLaunchNukes.h"

#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/MissionRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/utils/ColourText.h"

namespace {
using Screen = KrScreenLaunchNukes;
const ScreenClass<Screen> KR_SCREEN_LAUNCH_NUKES;
}

KrScreenLaunchNukes::KrScreenLaunchNukes() {
    handler("setData", &Screen::setData);
    handler("battleCreditsModified", &Screen::battleCreditsModified);
    handler("missionCompletedSuccess", &Screen::missionCompletedSuccess);
    handler("backClicked", &Screen::backClicked);
    btnClose.on(HIT, this, &Screen::backClicked);
    btnLaunch.on(HIT, this, &Screen::launchClicked);
}

void KrScreenLaunchNukes::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("nukes");
    btnLaunch.setText(getScreenText("launch"));
    updateTextAndFormat(txtTitle, getScreenText("title"));
    updateTextAndFormat(txtDesc1, getScreenText("desc1"));
    updateTextAndFormat(txtDesc2, getScreenText("desc2"));
}

void KrScreenLaunchNukes::setData(uint32_t storyID, int32_t missionSlot, uint32_t mode, uint32_t costPerMission) {
    _storyID = storyID;
    _missionSlot = missionSlot;
    _mode = mode;
    _cost = costPerMission;
    _hasData = true;
    select(launchable());
    const uint32_t fullTank = dataM->battleCreditsManager->battleCreditsMax(); // a refill brings no more than that
    // The scroller reaches beyond what can be paid now, up to what a full tank would pay. With 30
    // credits, a maximum of 100, a price of 10 and 20 nukes, 3 are selected and the scroller goes
    // to 10. The inner min keeps the unsigned subtraction from wrapping when the credits exceed
    // the maximum.
    mcScroller.setWholeNumbers(launchable(fullTank - std::min(dataM->myProfile()->battleCredits, fullTank)));
    mcScroller.setCallback({this, &Screen::scrolled});
    mcScroller.resetSelection(_selected);
    if (dataM->myProfile()->nukes == 0) mcScroller.disableMe();
}

void KrScreenLaunchNukes::battleCreditsModified() {
    if (_hasData) setData(_storyID, _missionSlot, _mode, _cost);
}

uint32_t KrScreenLaunchNukes::launchable(uint32_t moreCredits) const {
    const KrPlayerProfile& user = *dataM->myProfile();
    // A price of 0 gives 0, which also keeps the division from failing.
    return _cost > 0 ? std::min((user.battleCredits + moreCredits) / _cost, user.nukes) : 0;
}

void KrScreenLaunchNukes::select(uint32_t nukes) {
    _selected = nukes;
    nukes == 0 ? btnLaunch.disableMe() : btnLaunch.enableMe();
    updateTextAndFormat(txtSelected, std::to_string(nukes) + " / " + std::to_string(dataM->myProfile()->nukes));
    const std::string credits = std::to_string(requiredBattleCredits());
    // Beyond what the present credits pay for, the price is shown in the bad colour, but launching
    // stays enabled, since launchClicked() then offers a refill.
    updateTextAndFormat(txtBattleCredits, nukes > launchable() ? coloured(KrDataManager::COLOR_BAD, credits) : credits);
}

void KrScreenLaunchNukes::launchClicked() {
    if (!_hasData) throw std::logic_error("Data not set");
    if (dataM->myProfile()->battleCredits < requiredBattleCredits()) return dataM->battleCreditsManager->offerRefill();
    KrLevelUpManager::gi()->expectNext(true);
    remoteM->socketM->missions->mission_useNuke(_storyID, uint32_t(_missionSlot), _mode, _selected);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

void KrScreenLaunchNukes::missionCompletedSuccess(const Value& reward) {
    KrPlayerProfile& user = *dataM->myProfile();
    screensM->removeScreen(SCR_CONFIRMATION);
    KrLevelUpManager::gi()->expectNext(false);         // the reward says it
    user.campaign->currentStoryID = int32_t(_storyID); // what is won is this one, whatever was fought before
    user.campaign->setCurrentMissionSlot(_missionSlot);
    user.campaign->setCurrentMissionMode(_mode);
    screensM->tell(SCR_MISSION_WORLD_MAP, "createNukeAnimationAndGiveRewards", _missionSlot, reward);
    user.campaign->missionsCompleted += _selected;
    // Clamped, as is the price below: an unsigned count would wrap if the profile has meanwhile
    // dropped below what was used.
    user.nukes -= std::min(_selected, user.nukes);
    dataM->battleCreditsManager->catchUpWithServer();
    dataM->battleCreditsManager->setBattleCredits(user.battleCredits - std::min(requiredBattleCredits(), user.battleCredits));
    removeMe();
}
