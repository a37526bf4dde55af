/*
 * Shows how both clans stand in the current round, what losing or winning would bring the player,
 * and the buttons to either base. initialize() draws it once and sets the local notifications;
 * refresh() draws everything again from dataM->clanWarsM and can be repeated, as the flag is the
 * only thing it adds anew. Whether the player has joined decides if he sees rewards and a battle
 * button or only a button to watch.
 */
#include "client/account/LoginData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanOverview.h"
#include "client/clans/war/KrClanWarRewards.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarScoreBar.h"
#include "client/clans/war/WarTab.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"

/// A round of the war: how far both clans are, what it may bring, and the ways to their bases.
class KrScreenClanWarBattle final : public WarTab {
public:
    KrScreenClanWarBattle();
    void initialize() override;

private:
    void refresh() override;
    void showScores();
    void showRewards();
    void showButtons();
    void showOwnFlag();
    void inspectDefenceClicked();
    void attackClicked();

    KrClanOverview &mcClanOverview1 = child("mcClanOverview1"), &mcClanOverview2 = child("mcClanOverview2");
    KrBar &mcScoreBar1 = child("mcScoreBar1"), &mcScoreBar2 = child("mcScoreBar2");
    Node &mcMedal1 = child("mcMedal1"), &mcMedal2 = child("mcMedal2");
    KrClanWarRewards& mcReward = child("mcReward");
    KrBasicButton &btnInspectDefence = child("btnInspectDefence"), &btnInspectOffence = child("btnInspectOffence"),
                  &btnBattle = child("btnBattle");
    // Kept so that the next refresh can take it away before adding another.
    Ref<Clip> _ownFlag;
};

namespace {
using Screen = KrScreenClanWarBattle;
using War = KrClanWarsManager;
const ScreenClass<Screen> KR_SCREEN_CLAN_WAR_BATTLE;
}

Screen::KrScreenClanWarBattle() {
    btnInspectDefence.on(HIT, this, &Screen::inspectDefenceClicked);
    btnInspectOffence.on(HIT, this, &Screen::attackClicked);
    btnBattle.on(HIT, this, &Screen::attackClicked);
}

void Screen::initialize() {
    WarTab::initialize();
    refresh();
    // Left out of refresh(), so redrawing doesn't set them again.
    dataM->clanWarsM->setLocalNotifications();
}

void Screen::refresh() {
    const War& wars = *dataM->clanWarsM;
    // Used without a test, so this tab needs a war with an opponent.
    const auto enemy = wars.enemyClanData();
    mcClanOverview1.showMyClan();
    mcClanOverview2.initialize(enemy->name, enemy->leaderName(), enemy->flag, enemy->ladderProgress);
    updateTextInBox(child("txtRound"),
                    TextChanges::fillText(getScreenText("currentRound"), {{"%CURRENT%", std::to_string(wars.currentWarRound())},
                                                                          {"%MAX%", std::to_string(War::maxWarRounds)}}));
    showRewards();
    showButtons();
    showOwnFlag();
    showScores();
}

void Screen::showScores() {
    const War& wars = *dataM->clanWarsM;
    const ClanWarShare own = wars.myClanShare(), enemy = wars.enemyClanShare();
    showWarScore(mcScoreBar1, child("txtScore1"), own.ratio(), true);
    showWarScore(mcScoreBar2, child("txtScore2"), enemy.ratio(), true, "left");
    // Finer than the plain percent() on the screens of the bases, though the bars take the same
    // ratio.
    updateTextAndFormat(child("txtScore1"), own.precisePercent());
    updateTextAndFormat(child("txtScore2"), enemy.precisePercent());
    // The first round's winner matters only in the last round; before that both medals are hidden.
    // Then exactly one shows: any answer but ALIGNMENT_MY_CLAN gives it to the enemy.
    const bool hasWinner = wars.currentWarRound() == War::maxWarRounds, isOwn = wars.firstRoundWinner() == War::ALIGNMENT_MY_CLAN;
    mcMedal1.setVisible(hasWinner && isOwn);
    mcMedal2.setVisible(hasWinner && !isOwn);
}

void Screen::showRewards() {
    const War& wars = *dataM->clanWarsM;
    // Whoever hasn't joined doesn't see the rewards, but they are still worked out and filled in
    // below.
    mcReward.setVisible(wars.didIJoin());
    const auto lost = wars.myPredictedLoseReward(), won = wars.myPredictedWinReward();
    // front() needs at least one box in each of the two rewards.
    mcReward.initialize(uint32_t(lost->clanCoins), uint32_t(won->clanCoins), lost->boxes.front(), won->boxes.front());
}

void Screen::showButtons() {
    const War& wars = *dataM->clanWarsM;
    // Null for whoever hasn't joined, which leaves the line under the button empty. With 2 of 3
    // attacks left it reads "2 / 3".
    const auto own = wars.didIJoin() ? wars.getPlayerData(dataM->loginData->userID) : nullptr;
    btnBattle.setVisible(wars.didIJoin());
    btnBattle.setText(getSpecificText("raid_battle"));
    btnBattle.setSubText(own ? std::to_string(own->attacksLeft) + " / " + std::to_string(own->attacksMax) : "");
    // The opposite of btnBattle, so one of the two is always there. Both call attackClicked() and
    // lead to the same base.
    btnInspectOffence.setVisible(!wars.didIJoin());
    btnInspectOffence.setText(getScreenText("spectate"));
}

/// On the button that leads to the own base.
void Screen::showOwnFlag() {
    if (_ownFlag) _ownFlag->removeFromParent();
    _ownFlag = KrClanFlag::make(dataM->myProfile()->clan->clanFlag(), child("mcSizer_ownFlag"));
    // Without a flag the button stays bare, and the next call has nothing to remove.
    if (!_ownFlag) return;
    _ownFlag->setTakesInput(false);
    _ownFlag->setChildrenTakeInput(false);
    addChild(_ownFlag);
}

// The alignment passed on is the side whose base will be shown, not the side of the player.
void Screen::inspectDefenceClicked() { screensM->screenTransitionsManager()->clanWarBaseClicked(War::ALIGNMENT_MY_CLAN); }
void Screen::attackClicked() { screensM->screenTransitionsManager()->clanWarBaseClicked(War::ALIGNMENT_ENEMY_CLAN); }
