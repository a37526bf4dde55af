/*
 * Answers three requests from the world map: opening a box on the way, collecting gold from a
 * mission that has been done, and winning missions once more with nukes instead of battles. Each
 * handler checks the request against the account and the game's data and answers a refusal when
 * something is missing. Otherwise it books the costs and rewards on the account and sends the
 * client what it got. The table at the end ties the handlers to the messages' names.
 */
#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/shop/ItemBoxes.h"
#include "runtime/base/Chance.h"

namespace {
// Both ends can come out: 10 and 14 give 10 plus 0 to 4. If most is below least, the answer is
// least.
int32_t between(const Value& least, const Value& most) { return least.toInt() + chance(std::max(most.toInt() - least.toInt(), 0) + 1); }

// Boxes on the way.

int32_t winsRequired(uint32_t storyID, uint32_t slot, const Value& usual) {
    // The first story isn't named in the setting: slot 5 asks for "PvPWinsRequiredSlot5" there,
    // and for "PvPWinsRequiredStoryID1Slot5" in story 1.
    const std::string story = storyID == 0 ? "" : "StoryID" + std::to_string(storyID);
    return generalSetting("PvPWinsRequired" + story + "Slot" + std::to_string(slot), usual).toInt();
}

/// The chapter's boss guards it, and some want to see wins in the arena.
void openItemBox(ClientLink& client, const Value& request) {
    static const Value chapters = LocalServer::data("worldMap.json")["chapters"], boxes = LocalServer::data("mapBoxes.json");
    Account& account = *client.account;
    const uint32_t storyID = request["storyID"].toUint(), slot = request["missionSlot"].toUint();
    const Value& chapter = entryOf(chapters, "itemBox", slot);
    // Looking for slot 0 only finds out whether there is such a story. A raid gets through here,
    // but its missions never count as done, so it is refused below.
    const bool isThere = CampaignMission::find(storyID, 0, 0) && chapter.isObject();
    // isThere has to come first, because asking for the marks of a story without any throws.
    const bool isOpen = isThere && isMissionDone(account, storyID, chapter["boss"].toUint(), 0) &&
                        account.state["statistics"]["ladderWins"].toInt() >= winsRequired(storyID, slot, chapter["onlineWins"]);
    if (!isOpen || isMissionDone(account, storyID, slot, 0)) return client.send("KRV_MISSION_ITEM_BOX_ALREADY_CLAIMED");
    // A box has its mark in the same text as the missions, at its own slot. With it, the next
    // request for this box is refused.
    setMissionMark(account, storyID, slot, 0, MissionMark::Done);
    const Value items = drawItems(account, boxes[chapter["itemBoxID"].toText()]);
    offerExtraCards(account, 1);
    account.did("buyItemBoxes");
    client.send("KRV_MISSION_CLAIM_ITEM_BOX", Value::object({{"rewardData", Value::object({{"items", items}})}}));
}

// Missions that yield gold from time to time.

void harvest(ClientLink& client, const Value& request) {
    const Value missions = generalSetting("singlePlayerHarvestingData");
    Account& account = *client.account;
    const Value& mission = entryOf(missions, "slot", request["missionSlot"]);
    const uint32_t slot = request["missionSlot"].toUint();
    const std::string date = "mission" + std::to_string(slot) + "LastHarvestDate";
    // Who has never harvested here has 0 as the last time, which is long enough ago.
    const double last = account.profile()[date].toReal(0);
    // One story is enough, as the stories share their places. Story 2 is the raid and has none.
    const bool isDone = isMissionDone(account, 0, slot, 0) || isMissionDone(account, 1, slot, 0) || isMissionDone(account, 3, slot, 0);
    if (mission.isAbsent() || !isDone || worldTime() - last < mission["cooldown"].toReal())
        return client.send("KRV_HARVEST_MISSION_NOT_READY", Value::object({{"missionSlot", slot}, {"lastHarvestDate", last}}));
    const Value& amounts = mission["gold"];
    const int32_t gold = amounts[size_t(chance(int(amounts.size())))].toInt();
    gainGold(account, gold);
    account.profile().set(date, worldTime());
    client.send("KRV_HARVEST_MISSION", Value::object({{"rewardData", Value::object({{"gold", gold}})}, {"missionSlot", slot}}));
}

// Missions that are won once more without a battle.

void launchNukes(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    const auto mission = CampaignMission::find(request["story"].toUint(), request["slot"].toUint(), request["mode"].toUint());
    const int32_t times = request["times"].toInt(), owned = account.state["nukes"].toInt();
    const bool isAllowed = mission && times > 0 && times <= owned && isMissionDone(account, mission->storyID, mission->slot, mission->mode);
    // Fuel is paid last, when everything else is allowed, so that a refused request costs nothing.
    // Three times at a price of 5 take 15 at once, or the whole request fails.
    if (!isAllowed || !payFuel(account, times * mission->terms()["battleCreditsCost"].toInt()))
        return client.send("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS"); // which ends the wait
    int32_t gold = 0, experience = 0;
    Value fragments = Value::object();
    // Each time draws its own rewards, as a battle of its own would; only the sums are booked.
    for (int32_t i = 0; i < times; ++i) {
        const Value &least = mission->terms()["min"], &most = mission->terms()["max"];
        gold += between(least["gold"], most["gold"]);
        experience += between(least["xp"], most["xp"]);
        const Value found = mission->findFragments();
        // A box that wasn't found before counts as 0, so 2 and then 1 of the same make 3.
        for (const auto& [box, amount] : found.fields()) fragments.set(box, fragments[box].toInt() + amount.toInt());
    }
    // The skill raises the sum once, and gold only; experience stays as drawn. The client is told
    // the raised amount.
    gold = withSkill(account, "goldCampaign", gold);
    gainGold(account, gold);
    const Value levelUp = gainExperience(account, experience);
    account.state.set("nukes", owned - times);
    account.profile().set("missionsCompleted", account.profile()["missionsCompleted"].toInt() + times);
    // Only fragments are given here, since gold and experience have been booked above. Both join
    // the reward afterwards, just for the client to show; passing them in as well would give them
    // twice.
    Value reward = giveReward(account, Value::object({{"boxFragments", fragments}}));
    const int32_t tickets = client.server.area<ClanBosses>().foundTickets(account, times * mission->terms()["clanBossTickets"].toInt());
    if (tickets > 0) reward.set("clanBossTickets", tickets);
    reward.set("gold", gold);
    reward.set("xp", experience);
    if (!levelUp.isNothing()) reward.set("levelUpData", levelUp);
    client.send("KRV_MISSION_USE_NUKE", Value::object({{"reward", reward}}));
}

const InitialDataFile CAMPAIGN("campaign.json");
const RequestArea
    WORLD_MAP({{"KRV_MISSION_CLAIM_ITEM_BOX", openItemBox}, {"KRV_HARVEST_MISSION", harvest}, {"KRV_MISSION_USE_NUKE", launchNukes}});
}
