/*
 * Runs the season's clock in the lobby and leads the player through the three screens at its end.
 * getLadderSeasonEndRewards() stores what the server told and opens the first screen; each closing
 * comes back through ladderSeasonSubScreenClosed(), which opens the next one, and after the last
 * it gives the lobby back to the player. The clock sets itself again each second.
 */
#include "client/arena/lobby/LobbySeason.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/arena/lobby/LobbyPanels.h"
#include "client/battle/PlayerBattles.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/menu/KrLadderRankDisplay.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Timer.h"

constexpr double BESIDE_TITLE = 6;

LobbySeason::LobbySeason(KrScreenMultiPlayerLadder& lobby) : ScreenSubject(lobby, "multiplayerLadder"), lobby(lobby) {}

void LobbySeason::countDown() {
    // Without this each further call from outside would start a second chain of timers beside the
    // first.
    cancel(_nextSecond); // of an earlier entry
    _nextSecond = after(1, &lobby, [this] { countDown(); });
    const double left = dataM->ladderRanks->getSecondsLeftToLeagueEnding();
    // The cast cuts off the fraction, so 59.9 seconds are shown as 59.
    lobby.write("txtSeasonTimeLeft", TimeUtils::formatTimeLeftWithDays(int32_t(left)));
    const TextField& title = lobby.child("txtSeasonTitle");
    Node& time = lobby.child("txtSeasonTimeLeft");
    // Placed by the width of the title's text, so it fits in any language: a title at 40 whose
    // text is 120 wide puts the time at 166. It is reckoned each second, so a changed title is
    // followed soon.
    time.setX(title.x() + title.textWidth() + BESIDE_TITLE);
}

// Its end.

bool LobbySeason::isEndOnShow() const {
    constexpr std::array SCREENS{SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS, SCR_LADDER_SEASON_END_REWARD,
                                 SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS};
    return std::ranges::any_of(SCREENS, [this](std::string_view screen) { return screensM->isScreenOpened(screen); });
}

void LobbySeason::getLadderSeasonEndRewards(const Value& rewards, const Value& gachaMachineIDs, uint32_t highestLadderProgress,
                                            uint32_t newLadderProgress) {
    // The server may tell the same end twice. While one of the screens is open, a second telling
    // must not replace the stored rewards or start the row again.
    if (isEndOnShow()) return;
    KrPlayerProfile& profile = *dataM->myProfile();
    _rewards.clear();
    // These are only for showing. What the player gets is added to the profile in
    // LobbyMessages.cpp, unless a login has brought it.
    for (const Value& reward : rewards.items()) _rewards.push_back(make<KrRewardData>(reward));
    _gachaMachineIDs = integers<int32_t>(gachaMachineIDs);
    _highestLadderProgress = highestLadderProgress;
    profile.battles->currentSeasonHighestLadderProgress = newLadderProgress; // a new one has begun
    screensM->addScreen(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS);
    screensM->tell(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS, "showLastSeasonHighestLadderProgress", highestLadderProgress);
    profile.ladderProgress = profile.lastLadderProgress = int32_t(newLadderProgress);
}

void LobbySeason::ladderSeasonSubScreenClosed(std::string_view screenName) {
    KrPlayerProfile& profile = *dataM->myProfile();
    if (screenName == SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS) {
        screensM->addScreen(SCR_LADDER_SEASON_END_REWARD);
        // The rewards are handed over and the member is left empty, while the box numbers stay
        // until the next season's end overwrites them.
        screensM->tell(SCR_LADDER_SEASON_END_REWARD, "showContent", _highestLadderProgress, std::exchange(_rewards, {}), _gachaMachineIDs);
    } else if (screenName == SCR_LADDER_SEASON_END_REWARD) {
        screensM->addScreen(SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS);
        screensM->tell(SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS, "showNewSeasonStartingLadderProgress", profile.ladderProgress);
    } else if (screenName == SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS) {
        // Marked only after the last screen. Entering the lobby asks isLastSeasonTold() before it
        // shows a counted season, so a player who broke off earlier can still be told.
        dataM->ladderRanks->lastSeasonTold();
        lobby.mcLadderRankDisplay.addRank();
        lobby.mcLadderRankDisplay.showRankInfo();
        screensM->tell(SCR_TOP_BAR, "refreshScreen", false, true);
        lobby.enableAllButtons();
        // Comes last, so that no popup gets between the season's screens.
        lobby.panels->showEntryPopup();
    }
}
