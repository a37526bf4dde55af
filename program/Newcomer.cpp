/*
 * Plays a new player's way through the campaign, with an account on the local server and without
 * anybody at the screen. Requests go straight to the server's handlers, while battles are fought
 * with the client's own rules and data. `sitDown` carries the account over to the client and has
 * to run again whenever items have changed. `play` goes through one mission and calls `fight` for
 * each enemy; `improve` spends the earnings between missions. The account is the one truth:
 * results of battles are written back to the mission and the profile.
 */
#include "program/Newcomer.h"

#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/Duel.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/workshop/KrMechEquipmentRecommender.h"
#include "localserver/EnemyMechs.h"
#include "localserver/Growth.h"
#include "localserver/ItemBoxes.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

namespace {
constexpr uint32_t USER = KrDataManager::ONLINE_PLAYER_ID;
KrDataManager& data() { return *KrDataManager::gi(); }

/// What the tutorial leaves everybody with.
Value afterTutorial(Value state) {
    // Items with a slot are worn by mech 1. The two without one are spare and lie in the inventory
    // with `equipped` 0.
    constexpr std::pair<int32_t, std::string_view> ITEMS[]{{25606, "torso"},       {9355, "leg"},         {15245, "sideWeapon1"},
                                                           {29655, "sideWeapon2"}, {19295, "topWeapon1"}, {9805, "module1"},
                                                           {11555, "drone"},       {22535, ""},           {22755, ""}};
    Value inventory = Value::list();
    // Numbers of copies come from the size of the list so far, so they run from 1 to 9 without a
    // gap.
    for (const auto& [itemID, slotName] : ITEMS)
        inventory.add(Value::object({{"playerItemID", uint32_t(inventory.size() + 1)},
                                     {"itemID", itemID},
                                     {"equipped", slotName.empty() ? 0 : 1},
                                     {"slotName", slotName},
                                     {"power", 0},
                                     {"colorID", 0}}));
    state.set("inventory", inventory);
    Value& profile = state.at("playerProfile");
    for (const auto& [name, value] : {std::pair("gold", 8700), {"XP", 215}, {"level", 3}, {"winsVSComputer", 5}, {"tutorialLevel", 14}})
        profile.set(name, value);
    profile.set("mapProgress", "vv");
    return state;
}

/// The user's mech as the mission has left it.
Ref<KrMissionMechStats> statsOf(const Value& left, const Value& whole) {
    const auto stats = make<KrMissionMechStats>();
    stats->hp = left["hp"].toReal();
    // The one figure from the whole mech: what is left shrinks from fight to fight and can't tell
    // how much there was at first.
    stats->hpMax = whole["hp"].toReal();
    stats->energy = left["energy"].toReal();
    stats->energyRegeneration = left["energyRegeneration"].toReal();
    stats->heat = left["heat"].toReal();
    stats->heatCooling = left["heatCooling"].toReal();
    stats->bullets = left["bullets"].toReal();
    stats->rockets = left["rockets"].toReal();
    return stats;
}
}

Newcomer::Newcomer(LocalServer& server) : _client(make<ClientLink>(server, make<Socket>())) {
    _client->account = server.accounts().add("", afterTutorial(server.newPlayer()));
}

// The handler's reply goes to the link and isn't read here. Callers see from the account what a
// request has done.
void Newcomer::ask(std::string_view request, const Value& message) { RequestArea::all().at(request)(*_client, message); }

// The average level of what mech 1 wears: levels 2, 4 and 6 give 4. With nothing on, the divisor
// of 1 makes it 0 instead of a division by zero.
double Newcomer::strength() const {
    double sum = 0, count = 0;
    for (const Value& item : _client->account->state["inventory"].items()) {
        if (item["equipped"] != 1) continue;
        sum += itemOf(item["itemID"].toInt())["level"].toInt();
        ++count;
    }
    return sum / std::max(count, 1.0);
}

// The client's data is a copy of the account, made afresh at each call. The order counts: players
// first, then the profile and the items, and the mechs last, since they are made of those items.
void Newcomer::sitDown() const {
    const Value& state = _client->account->state;
    data().setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
    KrPlayerProfile& profile = *data().playersProfile[USER];
    profile.level = state["playerProfile"]["level"].toInt();
    profile.battles->winsVSComputer = state["playerProfile"]["winsVSComputer"].toUint();
    profile.skills.clear();
    data().startInventory(USER);
    for (const Value& item : state["inventory"].items()) {
        KrPlayerItemDataTemplate mounted{.itemID = item["itemID"].toInt(), .equipped = item["equipped"].toUint()};
        // Spare items have no slot to set.
        if (mounted.equipped > 0) mounted.setSlotName(item["slotName"].text());
        const auto copy = make<KrPlayerItemData>(mounted, item["playerItemID"].toUint());
        data().playersInventory.at(USER).set(copy->playerItemID, copy);
    }
    data().playerMechs->createPlayerData(USER);
}

// Missions.

/// Enemies from the entrance on, the boss last.
std::vector<int32_t> Newcomer::wayThrough(const Value& squares) {
    std::vector<int32_t> positions;
    for (auto position = int32_t(squares.size()); position > 0; --position) positions.push_back(position);
    // Positions count from 1 and the list from 0, hence the -1. The partition is stable, so the
    // others stay in descending order: with "BS" at 2 of 4 squares, 4, 3, 2, 1 becomes 4, 3, 1, 2.
    std::ranges::stable_partition(positions, [&](int32_t position) { return squares[position - 1] != "BS"; });
    return positions;
}

// True when the mission is completed, false when a fight is lost, which aborts it. A mission that
// can't be entered is an error and not a defeat.
bool Newcomer::play(const CampaignMission& place) {
    constexpr double WORTH_A_REPAIR = 0.6;
    Account& account = *_client->account;
    account.profile().set("battleCredits", 100); // who has none comes back later
    ask("KRV_MISSION_CREATE", Value::object({{"storyID", place.storyID}, {"missionSlot", place.slot}, {"mode", place.mode}}));
    Mission mission(account);
    if (!mission.isRunning()) throw std::runtime_error("mission " + std::to_string(place.slot) + " can't be entered");
    // Counts missions entered, lost ones too; `improve` goes by this number.
    ++_missions;
    for (const int32_t position : wayThrough(account.mission["squares"])) {
        if (!mission.enemyAt(position).empty()) {
            const Value &left = account.mission["mechs"][0], &whole = account.mission["wholeMechs"][0];
            // One of each before every enemy, whatever the state of the mech. The repair below
            // depends on the damage: of 500 hp, 299 left are worth one and 300 aren't.
            for (const std::string_view upgrade : {"EN", "HT"}) mission.useUpgrade(upgrade, 1);
            if (left["hp"].toReal() < whole["hp"].toReal() * WORTH_A_REPAIR) mission.useUpgrade("HP", 1);
            if (!fight(mission, position)) {
                ask("KRV_MISSION_ABORT", Value::object());
                return false;
            }
        }
        // Squares without an enemy come here directly, the others after a victory. Their content
        // is collected only if `clear` agrees.
        if (mission.clear(position)) mission.collect(mission.contentOf(position));
    }
    ask("KRV_MISSION_COMPLETE", Value::object());
    return true;
}

// Fights one enemy of a running mission: the client is prepared, the battle is started as if the
// server had allowed it, fought to the end, and its outcome handed to the mission. True when the
// user has won.
bool Newcomer::fight(Mission& mission, int32_t position) {
    const Ref<Account>& account = _client->account;
    const CampaignMission place = mission.place();
    const std::string kind(mission.enemyAt(position));
    sitDown();
    PlayerCampaign& campaign = *data().myProfile()->campaign;
    campaign.currentStoryID = int32_t(place.storyID);
    campaign.setCurrentMissionSlot(int32_t(place.slot));
    campaign.missionID = 1;
    campaign.mission_difficulty = place.difficulty;
    // Brings in the damage and the spent ammunition of earlier fights. This has to follow
    // `sitDown`, which sets up the client's players anew.
    campaign.mission_mechStats = {statsOf(account->mission["mechs"][0], account->mission["wholeMechs"][0])};

    bool hasStarted = false;
    // The callback only notes whether the battle is allowed. No server is asked: the answer is
    // made up right below and given to the client's own handler, after the start, so that somebody
    // is waiting for it. It must have arrived by the check that follows.
    data().computerBattles->startBattleVSComputer({.type = KrSinglePlayerManager::BATTLE_TYPE_MISSION, .subType = kind},
                                                  [&](bool isAllowed) { hasStarted = isAllowed; });
    (*MessageHandlers::all().find("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"))(
        Value::object({{"status", true},
                       {"computerBattleID", position},
                       {"difficultyMultiplier", place.terms()["difficultyMultipliers"]},
                       {"computerMechStructures", drawEnemyMechs(account, place, kind)}}));
    if (!hasStarted) throw std::runtime_error("a battle hasn't started");

    Fight fight;
    prepareSides(fight);
    // The user is player 1, so `fightToTheEnd` giving player 2 counts as a victory.
    const bool isWon = fightToTheEnd(fight) == data().player2PlayerID;
    const MechFigures& mech = fight.mech(data().player1PlayerID, 1);
    // Handed over after a defeat as well. Only hp, bullets and rockets are passed back, not heat
    // or energy.
    mission.takeValues(Value::list({Value::object({{"hp", mech.HP}, {"bullets", mech.bullets}, {"rockets", mech.rockets}})}));
    mission.setBattle(position, position);
    if (!isWon) return false;
    mission.battleWon(position);
    Value& wins = account->profile().at("winsVSComputer");
    // `wins` refers to the profile's own field, and the next `sitDown` shows the new number to the
    // client.
    wins = wins.toInt() + 1;
    return true;
}

// Between them.

void Newcomer::improve() {
    constexpr int MISSIONS_PER_FREE_BOX = 2;
    // A free box after the second mission, the fourth and so on. 0 counts as even too, so there is
    // one before the first mission.
    if (_missions % MISSIONS_PER_FREE_BOX == 0) openBox(*_client->account, "free");
    buyBoxes();
    // After the boxes, whose items may be better, and before the feeding, which uses up whatever
    // isn't worn by then.
    mountBetterItems();
    feedLeftItems();
}

void Newcomer::buyBoxes() {
    constexpr int32_t REGULAR_BOX = 1, PREMIUM_BOX = 2, KEPT_FOR_UPGRADES = 1000;
    Account& account = *_client->account;
    const auto buy = [&](int32_t boxID, int32_t tokens) {
        ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", boxID}, {"amount", 1}, {"clientCostTokens", tokens}}));
    };
    const auto isAffordable = [&] {
        // Keeps 1000 gold back: a box for 500 is bought with 1500 gold but not with 1499. The loop
        // below asks anew after each purchase and ends because the gold runs down.
        return boxFor(account, REGULAR_BOX)["costGold"].toInt() + KEPT_FOR_UPGRADES <= account.profile()["gold"].toInt();
    };
    while (isAffordable()) buy(REGULAR_BOX, 0);
    const int32_t price = boxFor(account, PREMIUM_BOX)["costTokens"].toInt();
    // At most one at a time, and from bonus tokens alone.
    if (account.profile()["bonusTokens"].toInt() >= price) buy(PREMIUM_BOX, price);
}

/// Where the game would say so.
void Newcomer::mountBetterItems() {
    const KrMechEquipmentRecommender recommender;
    Value& inventory = _client->account->state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i) {
        // A spare item may have `equipped` 0 or no such field at all.
        if (inventory[i]["equipped"] != 0 && !inventory[i]["equipped"].isNothing()) continue;
        // Again for each item, so that the recommendation takes into account what this loop has
        // mounted so far.
        sitDown();
        const std::string slot = recommender.getRecommendedSlotForItemID(inventory[i]["itemID"].toInt());
        if (slot.empty()) continue;
        // Whatever was in the slot comes off first, since a slot holds one item. It becomes spare,
        // and so food for `feedLeftItems` unless it is mounted again.
        for (size_t other = 0; other < inventory.size(); ++other)
            if (inventory[other]["equipped"] == 1 && inventory[other]["slotName"] == slot) inventory.at(other).set("equipped", 0);
        inventory.at(i).set("equipped", 1);
        inventory.at(i).set("slotName", slot);
    }
}

/// Each goes to what is weakest and can still grow.
void Newcomer::feedLeftItems() {
    constexpr std::string_view FED[]{"torso", "leg", "sideWeapon1", "sideWeapon2", "topWeapon1", "drone"};
    const Value& state = _client->account->state;
    const auto numberOf = [](const Value& copy, std::string_view field) { return itemOf(copy["itemID"].toInt())[field].toInt(); };
    // The numbers are gathered beforehand, because each fusion changes the inventory that this
    // loop reads.
    std::vector<Value> left;
    for (const Value& copy : state["inventory"].items())
        if (copy["equipped"].toInt() == 0) left.push_back(copy["playerItemID"]);
    for (const Value& material : left) {
        // Looked for again for every material, as the last fusion may have raised a level. The
        // pointer leads into the inventory and is used only until the next request.
        const Value* weakest = nullptr;
        for (const Value& copy : state["inventory"].items()) {
            const bool isFed = copy["equipped"] == 1 && std::ranges::count(FED, copy["slotName"].text()) > 0;
            // An upgrade cost of 0 marks an item that can't grow any more.
            if (!isFed || numberOf(copy, "upgradeGoldCost") == 0) continue;
            // Among equals the first one stays: of levels 3, 5 and 3 it is the first 3.
            if (!weakest || numberOf(copy, "level") < numberOf(*weakest, "level")) weakest = &copy;
        }
        // Nothing worn can grow, so the rest of the materials is kept.
        if (!weakest) return;
        ask("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
            Value::object({{"targetPlayerItemID", (*weakest)["playerItemID"]}, {"sourcePlayerItemIDs", Value::list({material})}}));
    }
}
