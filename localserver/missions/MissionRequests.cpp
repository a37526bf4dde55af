/*
 * Answers what a client asks about its mission: entering one, moving through its map, fighting the
 * enemies on it and leaving with the loot. The MISSIONS table leads each request name to a
 * function, and inMission() stands before those that make sense only while a mission runs. A
 * Mission is built from the account for each request, so what must last between two requests can't
 * be kept in these functions. A battle takes two requests: startBattle() notes its ID and
 * position, and finishBattle() accepts a report only for a battle that endBattle() still knows.
 * The gold and experience collected on the way reach the account in complete(), or in part in
 * abort().
 */
#include "localserver/missions/Mission.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/battle/BattleReport.h"
#include "localserver/battle/MissionBattle.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/ClanWars.h"
#include "localserver/clans/Raids.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"

namespace {
// The file is read at the first call and kept as long as the server runs, so a change to it shows
// only after a restart.
const Value& missionData() {
    static const Value data = LocalServer::data("missions.json");
    return data;
}

/// Who asks for what can't be, has lost track: the mission as it is, or that there is none.
void tellMission(ClientLink& client) {
    Mission mission(*client.account);
    if (!mission.isRunning()) return client.send("KRV_MISSION_GET_DATA_FAILED");
    mission.measureMechs();
    client.send("KRV_MISSION_GET_DATA", Value::object({{"missionData", mission.record()}}));
}

/// Who comes back after a battle finds its enemy gone, also when the link was lost before his fall was reported.
void getMission(ClientLink& client, const Value&) {
    Mission mission(*client.account);
    // The contents are collected only when clear() agrees to the position, as in addProgress().
    // Whatever beatenEnemy() returns is passed on unchecked, so clear() also decides the case that
    // no enemy was beaten.
    if (const int32_t position = mission.beatenEnemy(); mission.clear(position)) mission.collect(mission.contentOf(position));
    tellMission(client);
}

/// For requests within a mission.
template<void act(ClientLink& client, Mission& mission, const Value& request)> void inMission(ClientLink& client, const Value& request) {
    // The handler is a template argument, so that each instance has the plain signature with
    // client and request that the table takes. The Mission lives on the stack for this one
    // request, and a handler must not keep a reference to it.
    Mission mission(*client.account);
    if (!mission.isRunning()) return tellMission(client);
    act(client, mission, request);
}

// The way in.

bool areMechsReady(const Account& account, uint32_t mechs) {
    // Mechs are numbered from 1: a mission for 2 mechs looks at numbers 1 and 2, and whatever
    // others the player has may be broken.
    for (uint32_t mechID = 1; mechID <= mechs; ++mechID)
        if (wholeMech(account, mechID).hp <= 0) return false;
    return true;
}

// Takes back the mark that createMission() has set, then ends the mission. A raid has no such mark
// and just ends. The place is copied out first, because it's needed for the mark.
void abandon(Account& account, Mission& mission) {
    const CampaignMission place = mission.place();
    if (place.isRaid()) return mission.end();
    // Running stands for a first attempt, which falls back to None. Otherwise the mission had been
    // done before and was marked Again, so it returns to Done and the player doesn't lose what he
    // had achieved.
    const bool isFirstTime = missionMark(account, place.storyID, place.slot, place.mode) == MissionMark::Running;
    setMissionMark(account, place.storyID, place.slot, place.mode, isFirstTime ? MissionMark::None : MissionMark::Done);
    mission.end();
}

// The last step of both ways in. The battle credits are read here, after the fuel has been paid,
// so that the client gets the balance as it is now.
void sendCreated(ClientLink& client, const Mission& mission) {
    client.send("KRV_MISSION_CREATE", Value::object({{"playerMechStructures", mountedItems(*client.account)},
                                                     {"missionData", mission.record()},
                                                     {"battleCredits", client.profile()["battleCredits"]}}));
}

void createRaid(ClientLink& client) {
    Mission mission(*client.account);
    // The old mission has to end before begin() is given the same Mission to fill.
    if (mission.isRunning()) abandon(*client.account, mission);
    if (!client.server.area<Raids>().begin(*client.account, mission)) return client.send("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS");
    sendCreated(client, mission);
}

void createMission(ClientLink& client, const Value& request) {
    if (request["isRaid"].toBool()) return createRaid(client);
    Account& account = *client.account;
    // The three numbers come from the client and may name no mission at all. The result is then
    // empty, and the test for it has to stay first in the condition below, which goes on to look
    // into the place.
    const auto place = CampaignMission::find(request["storyID"].toUint(), request["missionSlot"].toUint(), request["mode"].toUint());
    const bool isAllowed = place && !place->isRaid() && isMissionOpen(account, *place) && areMechsReady(account, place->mechs());
    // Paying comes last, and only when all else is allowed, so a refused request costs nothing.
    // The client gets the same answer whatever the reason was.
    if (!isAllowed || !payFuel(account, place->terms()["battleCreditsCost"].toInt()))
        return client.send("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS");

    Mission mission(account);
    // This comes before isMissionDone() is asked, since both may concern the same mission.
    // Starting a first attempt over takes the mark from Running to None and back to Running; with
    // a mission done before, it goes from Again to Done and back to Again.
    if (mission.isRunning()) abandon(account, mission);
    mission.begin(*place);
    const bool isAgain = isMissionDone(account, place->storyID, place->slot, place->mode);
    setMissionMark(account, place->storyID, place->slot, place->mode, isAgain ? MissionMark::Again : MissionMark::Running);
    sendCreated(client, mission);
}

// Progress.

void addProgress(ClientLink& client, Mission& mission, const Value& request) {
    const int32_t position = request["position"].toInt();
    // The mechs' values are taken before the position is looked at, so they are kept even when
    // clear() refuses it.
    mission.takeValues(request["mechsStats"]);
    Value found = Value::object();
    // Without a position above 0 the client only reports its mechs. Nothing is cleared or
    // collected then, and the reply is made from the empty object.
    if (position > 0) {
        if (!mission.clear(position)) return tellMission(client);
        found = mission.contentOf(position);
        mission.collect(found);
    }
    client.send(
        "KRV_MISSION_ADD_PROGRESS",
        Value::object({{"upgrade", found["upgrade"].toText()}, {"goldReward", found["gold"].toInt()}, {"xpReward", found["xp"].toInt()}}));
}

void addExplosions(ClientLink& client, Mission& mission, const Value& request) {
    Value rewards = Value::list();
    // Each position gets an entry in the rewards, in the order of the request, also when explode()
    // refuses it. Of three positions with the second refused, the client still gets three entries
    // and can match them by their index.
    for (const Value& position : request["structuresToDestroy"].items()) {
        const Value found = mission.explode(position.toInt()) ? mission.contentOf(position.toInt()) : Value::object();
        mission.collect(found);
        rewards.add(Value::object({{"goldReward", found["gold"].toInt()}}));
    }
    // Enemies are only weakened, and they add nothing to the rewards.
    for (const Value& position : request["enemiesToDamage"].items()) mission.weaken(position.toInt());
    client.send("KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS", Value::object({{"rewards", rewards}}));
}

void useUpgrade(ClientLink& client, Mission& mission, const Value& request) {
    if (!mission.useUpgrade(request["type"].text(), request["mechID"].toUint())) return tellMission(client);
    client.send("KRV_MISSION_USE_UPGRADE");
}

// All mechs are left with 0 hit points, but the mission isn't ended. That leaves the client the
// choice between revive() and abort().
void loseMechs(ClientLink& client, Mission& mission, const Value&) {
    mission.leaveHitPoints(0);
    client.send("KRV_MISSION_PLAYER_LOST");
}

void revive(ClientLink& client, Mission& mission, const Value&) {
    // The raid is tested first, because payTokens() takes the price as soon as it's called. The
    // mechs are repaired only after it has agreed.
    if (mission.place().isRaid() || !client.account->payTokens(LocalServer::general()["missionReviveTokensCost"].toInt()))
        return tellMission(client);
    mission.repairMechs();
    client.send("KRV_MISSION_REVIVE");
}

// Battles. The client says whether it fights by itself, or shows what the server does.

/// In a clan war, on a team of the enemy's.
void startAttack(ClientLink& client, uint32_t defenderID) {
    // Unlike the message in startBattle(), this one holds no computerMechStructures. It's handed
    // over to attack() together with the defender, and only a refusal is answered here.
    const Value message = Value::object({{"status", true},
                                         {"computerBattleID", 1 + chance(std::numeric_limits<int32_t>::max() - 1)},
                                         {"difficultyMultiplier", 1},
                                         {"playerMechStructures", mountedItems(*client.account)}});
    if (!client.server.area<ClanWars>().attack(client, defenderID, message)) client.send("KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
}

void startBattle(ClientLink& client, const Value& request) {
    // The same request serves three kinds of battles. Clan bosses and clan wars are sorted out
    // first, since neither needs a running mission; what remains is an enemy on the mission's map.
    if (request["isClanBoss"].toBool()) return client.server.area<ClanBosses>().startBattle(client, request["isOnlineBattle"].toBool());
    if (const uint32_t defenderID = request["clanWarOpponentID"].toUint(); defenderID > 0) return startAttack(client, defenderID);
    Mission mission(*client.account);
    const int32_t position = request["position"].toInt();
    // isRunning() has to be asked first, as the other two questions are about the mission that
    // runs.
    if (!mission.isRunning() || mission.enemyAt(position).empty() || !mission.canFight())
        return client.send("KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER");
    // As chance(n) gives a number from 0 to n - 1, the ID lies between 1 and 2147483646: it's
    // never 0, and adding 1 can't overflow.
    const int32_t battleID = 1 + chance(std::numeric_limits<int32_t>::max() - 1);
    Value message = Value::object({{"status", true},
                                   {"computerBattleID", battleID},
                                   {"difficultyMultiplier", mission.place().terms()["difficultyMultipliers"]},
                                   {"computerMechStructures", mission.enemysMechs(position)},
                                   {"playerMechStructures", mountedItems(*client.account)}});
    // A battle that the server runs goes its own way with the same message. Neither setBattle()
    // nor leadsBattle is touched here for it, as both belong to battles that the client fights by
    // itself and reports afterwards.
    if (request["isOnlineBattle"].toBool())
        return make<MissionBattle>(client, position)->start(request["missionCurrentMechID"].toUint(), message);
    // finishBattle() hands the ID from the client's report to endBattle() and gets this position
    // back. The flag makes ArenaLobby::isFree() say no, so that nobody draws the player into a
    // match meanwhile.
    mission.setBattle(battleID, position);
    client.leadsBattle = true;
    client.send("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", message);
}

// Checks the client's report against what the server knows: the enemy's mechs at that position,
// the player's own means and the seconds that the fight took. Only a claimed victory must also
// show that the enemy's fighters were beaten; a defeat or a retreat is believed without that.
bool isBelieved(const Value& request, bool isVictory, const Ref<Account>& account, Mission& mission, const Mission::Fight& fight) {
    const BattleReport report(request["battleReport"]);
    const Value& mechs = mission.enemysMechs(fight.position);
    return report.isAgainst(mechs) && report.isPossibleFor(WorldPlayer::of(account)) && report.isPossibleWithin(fight.seconds) &&
           (!isVictory || report.beats(mission.enemysFighters(fight.position)));
}

/// The mission's map pays for it.
void finishBattle(ClientLink& client, const Value& request) {
    // Cleared before anything is looked at, since each kind of battle ends here and the two
    // returns below would otherwise leave the player marked as fighting.
    client.leadsBattle = false;
    // Bot matches and clan bosses report with the same request. Each of them returns true when it
    // has dealt with the report, and only what neither wants is taken for a battle of the mission.
    if (client.server.area<ArenaLobby>().botMatches.report(client, request)) return;
    if (client.server.area<ClanBosses>().reportBattle(client, request)) return;
    Mission mission(*client.account);
    // Without a running mission, or when endBattle() doesn't know the ID, there is no fight. The
    // report then counts for nothing, but the client still gets its answer.
    const auto fight = mission.isRunning() ? mission.endBattle(request["computerBattleID"].toReal(0)) : std::nullopt;
    // Quitting outweighs winning: a report with both playerWon and playerQuit is no victory, and
    // doesn't count among the battles fought either.
    const bool hasQuit = request["playerQuit"].toBool(), isVictory = request["playerWon"].toBool() && !hasQuit;
    const bool isLegal = fight && isBelieved(request, isVictory, client.account, mission, *fight);
    // This depends only on the report being believed, so repairs made in a battle that was lost or
    // quit count too.
    if (isLegal && BattleReport(request["battleReport"]).hadRepairs()) mission.allowRepairs();
    Value& profile = client.profile();
    if (isLegal && !hasQuit) {
        profile.set("battlesVSComputer", profile["battlesVSComputer"].toInt() + 1);
        client.account->did("singleShotDamage", BattleReport(request["battleReport"]).strongestShot());
    }
    if (isLegal && isVictory) {
        // Marks the enemy at this position as beaten. What it guards is collected later, when the
        // client reports progress there or asks for the mission again.
        mission.battleWon(fight->position);
        profile.set("winsVSComputer", profile["winsVSComputer"].toInt() + 1);
        client.account->did("pveWins");
    }
    // The status is true even for a report that wasn't believed; isBattleLegal is what tells the
    // client.
    client.send("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", Value::object({{"status", true},
                                                                      {"isBattleLegal", isLegal},
                                                                      {"goldReward", 0},
                                                                      {"XPReward", 0},
                                                                      {"nukesReward", 0},
                                                                      {"playerQuit", request["playerQuit"].toBool()},
                                                                      {"ladderProgress", profile["ladderProgress"]}}));
}

// The end.

Value loot(std::string_view type, int32_t amount) { return Value::object({{"type", type}, {"amount", amount}}); }

/// Now and then there was one among the loot.
Value foundItems(Account& account) {
    static const Value content = LocalServer::data("boxes.json")["contents"]["loot"];
    // With a ratio of 0.1, about one mission in ten would bring items. A lucky player without room
    // for them gets an empty list, which complete() leaves out of the loot.
    const bool isLucky = chance() < missionData()["itemInLootRatio"].toReal();
    return isLucky && hasRoomForItems(account) ? drawItems(account, content) : Value::list();
}

// Pays nothing by itself: what win() returns is only rewritten as loot for the client. win() needs
// the mission and has to come before end(), while describe() comes after it and so tells how the
// raids stand now.
void completeRaid(ClientLink& client, Mission& mission) {
    Raids& raids = client.server.area<Raids>();
    const Value reward = raids.win(*client.account, mission);
    client.profile().set("missionsCompleted", client.profile()["missionsCompleted"].toInt() + 1);
    mission.end();
    Value lootData = Value::list();
    // A currency without an amount gets no entry, whereas each box gets one of its own.
    for (const char* currency : {"gold", "xp", "tokens"})
        if (reward[currency].toInt() > 0) lootData.add(loot(currency, reward[currency].toInt()));
    for (const Value& box : reward["boxes"].items()) lootData.add(Value::object({{"type", "freeBox"}, {"boostID", box}}));
    client.send(
        "KRV_MISSION_COMPLETE",
        Value::object({{"lootData", lootData}, {"levelUpData", reward["levelUpData"]}, {"raidData", raids.describe(*client.account)}}));
}

// Adds up the loot, gives it to the account, closes the mission and then tells of the deed. All
// that depends on the mission or its old mark is read before setMissionMark() and end() change
// them.
void complete(ClientLink& client, Mission& mission, const Value&) {
    if (!mission.isDone()) return tellMission(client);
    if (mission.place().isRaid()) return completeRaid(client, mission);
    Account& account = *client.account;
    const CampaignMission place = mission.place();
    const Value collected = mission.record(), terms = place.terms();
    // Has to be asked before the mark becomes Done further down, or no mission would ever be the
    // first time.
    const bool isFirstTime = !isMissionDone(account, place.storyID, place.slot, place.mode);
    const int32_t least = terms["min"]["gold"].toInt(); // on a hidden map, nobody can pick up the loot, which has a part of it
    // The minimum is applied before the skill. With 60 gold collected and a minimum of 100, the
    // skill works on 100.
    const int32_t gold = withSkill(account, "goldCampaign", std::max(collected["gold"].toInt(), least));
    Value lootData = Value::list({loot("gold", gold), loot("xp", collected["xp"].toInt())});
    if (const int32_t tokens = terms["firstClearRewardTokens"].toInt(); isFirstTime && tokens > 0) {
        lootData.add(loot("tokens", tokens));
        // The tokens are booked here, in the same branch that shows them, so both happen only at
        // the first time.
        account.profile().set("bonusTokens", account.profile()["bonusTokens"].toInt() + tokens);
    }
    if (const Value items = foundItems(account); items.size() > 0) {
        lootData.add(Value::object({{"type", "itemBox"}, {"items", items}}));
        account.did("buyItemBoxes");
    }
    // The client is shown the number that foundTickets() returns, not the one from the terms.
    if (const int32_t tickets = client.server.area<ClanBosses>().foundTickets(account, terms["clanBossTickets"].toInt()); tickets > 0)
        lootData.add(loot("clanBossTickets", tickets));
    // findFragments() is asked just once and its result used for both, so that the client sees
    // exactly what the account was given.
    if (const Value fragments = Value::object({{"boxFragments", place.findFragments()}}); fragments["boxFragments"].size() > 0) {
        giveReward(account, fragments);
        lootData.add(Value::object({{"type", "boxFragments"}, {"boxFragments", fragments["boxFragments"]}}));
    }
    gainGold(account, gold);
    const Value levelUp = gainExperience(account, collected["xp"].toInt());
    account.profile().set("missionsCompleted", account.profile()["missionsCompleted"].toInt() + 1);
    // From here on the mission counts as done, which chaptersDone() below relies on to include it.
    setMissionMark(account, place.storyID, place.slot, place.mode, MissionMark::Done);
    mission.end();
    client.send("KRV_MISSION_COMPLETE", Value::object({{"lootData", lootData}, {"levelUpData", levelUp}}));
    Value facts = Value::object({{"storyID", place.storyID}, {"mode", place.mode}, {"chapter", place.chapter}});
    if (place.isBoss) // in whichever campaign
        account.did("killBoss", 1, Value::object({{"mode", place.mode}, {"guards", place.isDungeon() ? "portal" : "chapter"}}));
    // A dungeon reports its boss, but has no part in the progress of the campaign.
    if (place.isDungeon()) return;
    if (isFirstTime) account.did("completeCampaignMissions", 1, facts);
    if (!place.isBoss) return;
    if (isFirstTime)
        client.server.area<ChatRoom>().announce(WorldPlayer::of(client.account),
                                                "clearedChapter," + std::to_string(place.chapter) + "," + std::to_string(place.mode));
    // Told under one name in two ways: first with the number of this chapter, then, with "counts"
    // added to the facts, with how many chapters are done. Beating chapter 2 with 5 chapters done
    // reports 2 and then 5. Both are told at each repetition too; only the announcement in the
    // chat is kept for the first time.
    account.did("completeCampaignChapter", int32_t(place.chapter), facts);
    facts.set("counts", "chapters");
    account.did("completeCampaignChapter", chaptersDone(account, place.storyID, place.mode), facts);
}

/// A part of what was collected stays.
void abort(ClientLink& client, Mission& mission, const Value&) {
    Account& account = *client.account;
    const double share = missionData()["shareOfAnAbortedMission"].toReal();
    const Value collected = mission.record();
    // Fractions are cut off: with a share of 0.5, 75 gold would leave 37.
    const auto kept = int32_t(collected["gold"].toInt() * share), experience = int32_t(collected["xp"].toInt() * share);
    const int32_t gold = mission.place().isRaid() ? kept : withSkill(account, "goldCampaign", kept);
    // Comes after the record and the kind of mission have been read, because it ends the mission.
    abandon(account, mission);
    gainGold(account, gold);
    const Value levelUp = gainExperience(account, experience);
    client.send("KRV_MISSION_ABORT", Value::object({{"goldReward", gold},
                                                    {"xpReward", experience},
                                                    {"levelUpData", levelUp},
                                                    {"raidData", client.server.area<Raids>().describe(account)}}));
}

// The first two and the battles go without inMission(). A mission can be created or asked for when
// none runs, and a battle may belong to something other than a mission.
const RequestArea MISSIONS({{"KRV_MISSION_CREATE", createMission},
                            {"KRV_MISSION_GET_DATA", getMission},
                            {"KRV_MISSION_ADD_PROGRESS", inMission<addProgress>},
                            {"KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS", inMission<addExplosions>},
                            {"KRV_MISSION_USE_UPGRADE", inMission<useUpgrade>},
                            {"KRV_MISSION_PLAYER_LOST", inMission<loseMechs>},
                            {"KRV_MISSION_REVIVE", inMission<revive>},
                            {"KRV_MISSION_COMPLETE", inMission<complete>},
                            {"KRV_MISSION_ABORT", inMission<abort>},
                            {"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", startBattle},
                            {"KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", finishBattle}});

class Missions final : public ServerArea {
public:
    using ServerArea::ServerArea;
    /// "hurt scout 5": hit points are all that each of his mechs has left in the mission. "campaign ranger 0 81 1": of story 0, mission 81
    /// in mode 1 is the next one; the player has to come back to see it.
    bool order(std::string_view verb, std::string_view text) override {
        // Verbs of others are turned down with false and not treated as errors.
        if (verb != "hurt" && verb != "campaign") return false;
        const auto parts = words(text);
        // Numbers left out count as 0, so "hurt scout" leaves the mechs with no hit points. The
        // name can't be left out: at(0) throws when there are no words.
        const auto number = [&](size_t i) { return i < parts.size() ? Value(parts[i]).toUint() : 0; };
        const Ref<Account> account = _server.accounts().named(parts.at(0));
        // A campaign order that names no existing mission throws from value() before anything is
        // changed.
        if (verb == "hurt")
            Mission(*account).leaveHitPoints(int32_t(number(1)));
        else
            leadTo(*account, CampaignMission::find(number(1), number(2), number(3)).value());
        return true;
    }
};
const ServerAreaClass<Missions> RUNNING_MISSIONS;
}
