/*
 * Answers what kind of battle is running by comparing the game type, its subtype, the battle type
 * and the raid's state, all read anew on each call. Small tests in the unnamed namespace do the
 * comparing; the local and server variants build on them, and the broader questions join those
 * with "or". Deciding where a battle is to run is a separate matter: shouldPvEBattleBeOnServer
 * goes by a server setting and the player's progress, not by the battle now set.
 */
#include "client/battle/BattleTypeResolver.h"

#include "client/battle/BattleState.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

namespace {
using Data = KrDataManager;
using Campaign = KrSinglePlayerManager;

bool isGame(uint32_t gameType) { return Data::gi()->gameType == gameType; }
// The game type alone only tells where a battle against the computer runs; the battle type tells a
// mission from a clan boss.
bool isGame(uint32_t gameType, std::string_view battleType) {
    return isGame(gameType) && Data::gi()->battleState->battleType == battleType;
}
// A raid is recognised by its being in progress and not by the battle type, so this doesn't
// exclude the tests that do look at the battle type.
bool isRaidGame(uint32_t gameType) { return isGame(gameType) && Data::gi()->raidData->isRaidInProgress(); }
bool isPvP(uint32_t subType) { return isGame(Data::GAME_TYPE_PVP) && Data::gi()->gameSubType == subType; }

/// What the server asks of a battle that it is to run; absent when it runs none.
Value serverRequirements() {
    // The setting is itself JSON in a text. An empty one is the normal way to say that the server
    // runs none, so it isn't logged.
    const std::string text = Data::gi()->getGeneralSetting("pveOnServerRequirements", "").toText();
    if (text.empty()) return {};
    try {
        const Value requirements = readJson(text);
        // Text that parses but isn't an object, such as a bare number, falls through to the same
        // log line as text that doesn't parse. Both end as absent, which keeps the battle on the
        // client.
        if (requirements.isObject()) return requirements;
    } catch (const JsonError&) {
    }
    OvLogger::log("BattleTypeResolver :: pveOnServerRequirements is no object: " + text);
    return {};
}
}

bool BattleTypeResolver::isTutorial() { return isGame(Data::GAME_TYPE_TUTORIAL_PVE); }

bool BattleTypeResolver::isCampaignLocal() { return isGame(Data::GAME_TYPE_PVE, Campaign::BATTLE_TYPE_MISSION); }
bool BattleTypeResolver::isCampaignOnServer() { return isGame(Data::GAME_TYPE_PVE_ON_SERVER, Campaign::BATTLE_TYPE_MISSION); }
bool BattleTypeResolver::isCampaign() { return isCampaignLocal() || isCampaignOnServer(); }

bool BattleTypeResolver::isClanBossLocal() { return isGame(Data::GAME_TYPE_PVE, Campaign::BATTLE_TYPE_CLAN_BOSS); }
bool BattleTypeResolver::isClanBossOnServer() { return isGame(Data::GAME_TYPE_PVE_ON_SERVER, Campaign::BATTLE_TYPE_CLAN_BOSS); }
bool BattleTypeResolver::isClanBoss() { return isClanBossLocal() || isClanBossOnServer(); }

bool BattleTypeResolver::isRaidLocal() { return isRaidGame(Data::GAME_TYPE_PVE); }
bool BattleTypeResolver::isRaidOnServer() { return isRaidGame(Data::GAME_TYPE_PVE_ON_SERVER); }
bool BattleTypeResolver::isRaid() { return isRaidLocal() || isRaidOnServer(); }

bool BattleTypeResolver::isClanWarOnServer() { return isGame(Data::GAME_TYPE_CLAN_WAR); }
bool BattleTypeResolver::isClanWar() { return isClanWarLocal() || isClanWarOnServer(); }

// GAME_SUB_TYPE_NONE counts as the ladder too: BattleState sets exactly that subtype when the
// picking of mechs begins.
bool BattleTypeResolver::isLadderPvPOnServer() { return isPvP(Data::GAME_SUB_TYPE_PVP_DEFAULT) || isPvP(Data::GAME_SUB_TYPE_NONE); }
bool BattleTypeResolver::isLadderPvPBot() { return isPvP(Data::GAME_SUB_TYPE_PVP_BOT); }
bool BattleTypeResolver::isLadderBattle() { return isLadderPvPOnServer() || isLadderPvPBot(); }
bool BattleTypeResolver::isPvPPrivateBattle() { return isPvP(Data::GAME_SUB_TYPE_PVP_BATTLE_INVITATION); }
bool BattleTypeResolver::isReplay() { return isGame(Data::GAME_TYPE_REPLAY); }

// Neither the tutorial nor a ladder battle against a bot belongs here; isSinglePlayer adds the
// tutorial, and the bot counts as a ladder battle.
bool BattleTypeResolver::isPvE() { return isCampaign() || isClanWar() || isClanBoss() || isRaid(); }
bool BattleTypeResolver::isSinglePlayer() { return isTutorial() || isPvE(); }
bool BattleTypeResolver::isPvEOnServer() { return isCampaignOnServer() || isRaidOnServer() || isClanBossOnServer() || isClanWarOnServer(); }
// A new kind of battle that the server runs has to be added here or to isPvEOnServer, or it will
// be taken for one that the client runs.
bool BattleTypeResolver::isBattleOnServer() { return isLadderPvPOnServer() || isPvPPrivateBattle() || isPvEOnServer(); }

bool BattleTypeResolver::shouldPvEBattleBeOnServer(std::string_view environment, uint32_t raidLevel) {
    // Comes first, so that no setting can move a battle to the server while the tutorial is
    // active.
    if (KrTutorialManager::gi()->isTutorialActive()) return false;
    const Value requirements = serverRequirements();
    if (requirements.isAbsent()) return false;
    // The limit is included: with a minRaidLevel of 5, level 5 runs on the server and level 4
    // doesn't. The level is unsigned and the setting may be signed; std::cmp_greater_equal
    // compares their true values, so a limit of -1 lets every level through instead of turning
    // into a huge number.
    if (environment == ENV_RAID) return std::cmp_greater_equal(raidLevel, requirements["minRaidLevel"].toInt());
    if (environment == ENV_CLAN_BOSS) return requirements["clanBoss"].toBool();
    if (environment == ENV_CLAN_WAR) return requirements["clanWar"].toBool();
    if (environment == ENV_CAMPAIGN)
        return std::cmp_greater_equal(Data::gi()->myProfile()->level, requirements["minXPLevelForCampaign"].toInt());
    // An environment that isn't one of the four constants stays on the client.
    return false;
}
