/*
 * Shows one participant of a clan war and, for an enemy, offers the attack. Everything begins with
 * showPlayerInfo, which keeps the entry and its alignment and then fills in name, mechs, score and
 * buttons; the click methods read that stored entry, so it has to be there before them. When new
 * player data arrives, the entry is looked up again by ID and takes the same path, or the screen
 * closes if it is gone. The three subclasses add nothing of their own and differ only in the class
 * they are registered under.
 */
#include "client/account/LoginData.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarScoreBar.h"
#include "client/clans/war/WarTeam.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"

/// Somebody who takes part in the war: the team, and how it has stood its ground. From here enemies are attacked.
class KrScreenClanWarInspectPlayer : public KrBaseScreen {
public:
    KrScreenClanWarInspectPlayer();
    void initialize() override;
    void newPlayerData() override;

private:
    void showPlayerInfo(const Ref<ClanWarPlayerData>& defender, const std::string& alignment);
    void showInfo();
    void showOwnAttack();
    void showBattleButtons();
    void battleClicked();
    void mechBuildsClicked();
    bool isEnemy() const { return _alignment == KrClanWarsManager::ALIGNMENT_ENEMY_CLAN; }
    void refuse(std::string_view text) const { screensM->screenConfirmation()->displayCustomMessage(getScreenText(text)); }

    const WarTeamThumbs _thumbs{child("mcMechThumb0"), child("mcMechThumb1"), child("mcMechThumb2")};
    // What some designs lack.
    TextField *txtInfo = optionalChild("txtInfo"), *txtScore = optionalChild("txtScore"),
              *txtMyBestAttack = optionalChild("txtMyBestAttack");
    // Stays null if the design has no bar; showInfo uses it unchecked, so showPlayerInfo calls
    // that only if bar, txtInfo and txtScore are all there.
    KrBar* mcScoreBar = optionalChild("mcScoreBar");
    Clip* mcPanel = optionalChild("mcPanel");
    KrBasicButton *btnBattle = optionalChild("btnBattle"), *btnMechBuilds = optionalChild("btnMechBuilds");

    // Null until the first showPlayerInfo; if new data comes before that, newPlayerData closes the
    // screen.
    Ref<ClanWarPlayerData> _defender;
    std::string _alignment;
};

/// From the list of who has joined, from the own base, and from the enemy's.
class KrScreenClanWarInspectPlayerBase final : public KrScreenClanWarInspectPlayer {};
class KrScreenClanWarInspectPlayerDefence final : public KrScreenClanWarInspectPlayer {};
class KrScreenClanWarInspectPlayerOffence final : public KrScreenClanWarInspectPlayer {};

namespace {
using Screen = KrScreenClanWarInspectPlayer;
using War = KrClanWarsManager;
// The block check, the readiness check and the battle state all get this same number.
constexpr uint32_t MECHS = 3;
const ScreenClass<KrScreenClanWarInspectPlayerBase> BASE;
const ScreenClass<KrScreenClanWarInspectPlayerDefence> DEFENCE;
const ScreenClass<KrScreenClanWarInspectPlayerOffence> OFFENCE;
}

Screen::KrScreenClanWarInspectPlayer() {
    // The alignment in braces is the default: a sender that gives only the player, as the
    // preparation tab does, shows somebody of the own clan.
    handler("showPlayerInfo", &Screen::showPlayerInfo, {War::ALIGNMENT_MY_CLAN});
    handler("backClicked", &Screen::removeMe);
    // The conversion is spelled out because a member call does not convert the object it is made
    // on.
    child("btnClose").operator KrBasicButton&().on(HIT, this, &Screen::removeMe);
    if (btnBattle) btnBattle->on(HIT, this, &Screen::battleClicked);
    if (btnMechBuilds) btnMechBuilds->on(HIT, this, &Screen::mechBuildsClicked);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanWar");
    growIntoPlace();
}

void Screen::showPlayerInfo(const Ref<ClanWarPlayerData>& defender, const std::string& alignment) {
    // Both are stored before anything is drawn, as isEnemy and the methods below read them and not
    // the parameters.
    _defender = defender;
    _alignment = alignment;
    updateTextInBox(child("txtName"), escapeMarkup(defender->playerName));
    showWarTeam(_thumbs, defender->playerID, alignment);
    if (btnBattle) btnBattle->setText(getSpecificText("raid_battle"));
    if (txtInfo && txtScore && mcScoreBar) showInfo();
    if (isEnemy()) showBattleButtons();
}

/// The war goes on while the link is lost; it may even be over.
void Screen::newPlayerData() {
    const auto defender = _defender ? dataM->clanWarsM->getPlayerData(_defender->playerID, _alignment) : nullptr;
    defender ? showPlayerInfo(defender, _alignment) : removeMe();
}

void Screen::showInfo() {
    const War& wars = *dataM->clanWarsM;
    const auto best = wars.getBestAttackInfoAgainstPlayer(_defender->playerID);
    if (best) {
        // The attacker belongs to the side opposite the defender: against an enemy it is looked up
        // in the own clan. If it is not found, the name stays empty.
        const auto attacker = wars.getPlayerData(best->attackerPlayerID, isEnemy() ? War::ALIGNMENT_MY_CLAN : War::ALIGNMENT_ENEMY_CLAN);
        updateTextInBox(*txtInfo, TextChanges::replaceStringInText(getScreenText("clanBestAttack"), "%SCORE%",
                                                                   attacker ? escapeMarkup(attacker->playerName) : ""));
    } else {
        updateTextInBox(*txtInfo, getScreenText("teamWasNotAttacked"));
    }
    const ClanWarShare beaten{best ? best->score : 0, _defender->teamMaxScore};
    updateTextAndFormat(*txtScore, TextUtils::getNumberWithComma(double(beaten.score)) + " / " +
                                       TextUtils::getNumberWithComma(double(beaten.maxScore)));
    if (txtMyBestAttack) showOwnAttack();
    // The bar is animated only if there was an attack; without one it is set to its value at once.
    showWarScore(*mcScoreBar, *txtScore, beaten.ratio(), bool(best));
}

void Screen::showOwnAttack() {
    // The second ID limits the search to the user's own attacks; if there are none, the empty text
    // wipes what was shown for an earlier player.
    const auto own = dataM->clanWarsM->getBestAttackInfoAgainstPlayer(_defender->playerID, dataM->loginData->userID);
    updateTextAndFormat(
        *txtMyBestAttack,
        own ? TextChanges::replaceStringInText(getScreenText("myBestAttack"), "%SCORE%", TextUtils::getNumberWithComma(own->score)) : "");
}

/// Nobody attacks the same team twice in a round.
void Screen::showBattleButtons() {
    const bool canFight = !dataM->clanWarsM->didIFightPlayer(_defender->playerID);
    for (KrBasicButton* button : {btnBattle, btnMechBuilds})
        if (button) button->setVisible(canFight);
    if (mcPanel) mcPanel->stopAt(canFight ? "large" : "small");
}

void Screen::battleClicked() {
    War& wars = *dataM->clanWarsM;
    if (!wars.didIJoin()) return refuse("spectatorCannotFight");
    if (wars.attacksLeft() == 0) return refuse("alreadyUsedAllAttacksThisRound");
    const std::string_view reason = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(MECHS);
    if (!reason.empty()) return screensM->screenConfirmation()->displayQuestionOrNotification(reason);
    if (!dataM->playerMechs->areMechsReadyForBattle(MECHS)) return refuse("cantStartBattleWithBuild");
    // State is changed only once all checks above have passed, and before the battle is started,
    // which gets the defender's ID as its last argument.
    dataM->battleState->zelmoraPerPlayer = MECHS;
    wars.userStartedBattle(_defender->playerID);
    constexpr bool OPEN_VS_SCREEN = true, DAMAGED_ENEMY = false;
    dataM->singlePlayerM->startBattle_phase1(
        KrSinglePlayerManager::BATTLE_TYPE_CLAN_WAR, KrSinglePlayerManager::ENEMY_TYPE_MECH, OPEN_VS_SCREEN, DAMAGED_ENEMY,
        BattleTypeResolver::shouldPvEBattleBeOnServer(BattleTypeResolver::ENV_CLAN_WAR), _defender->playerID);
}

void Screen::mechBuildsClicked() {
    if (!dataM->clanWarsM->didIJoin()) return refuse("spectatorCannotFight");
    const auto hub = screensM->screenTransitionsManager();
    // The hub is told where the player comes from, and whom they looked at, before it is asked to
    // open the builds.
    hub->cameFromClanWarInspectEnemy = true;
    hub->clanWarInspectEnemy_playerID = _defender->playerID;
    hub->mechBuildsClicked();
}
