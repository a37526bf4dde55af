/*
 * Copies state out of the initial data message into KrDataManager, the online player's profile and
 * the managers for sales, quests and sockets. Each doGetInitialData function takes the whole
 * message and reads its own keys from it. Inventory, achievements, clan requests and rankings are
 * emptied and filled anew, while items and boosts are changed on top of what is there. The online
 * profile, with its shop and clan, has to exist before the functions that go through
 * onlineProfile(). Owned items copy type and weight from the item database, so item overrides
 * applied after the inventory don't reach them.
 */
#include "client/arena/KrPlayerRankingListData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/Steps.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/menu/KrNewsHandler.h"
#include "client/quests/KrQuestsManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrSalesManager.h"
#include "client/shop/PlayerShop.h"

namespace {
using Data = KrDataManager;

// Pairs of server key and member for copyFields(). The key "rank" is listed twice on purpose of
// both members: a rank of 5 sets overallRank and overallRankLast to 5, so they start out equal.
// The name is left out because it has to be censored first.
constexpr ServerField<KrPlayerRankingListData> RANKING_FIELDS[]{
    {"playerID", &KrPlayerRankingListData::playerID},
    {"online", &KrPlayerRankingListData::isOnline},
    {"ladderProgress", &KrPlayerRankingListData::ladderProgress},
    {"level", &KrPlayerRankingListData::level},
    {"clanID", &KrPlayerRankingListData::clanID},
    {"winLossStreak", &KrPlayerRankingListData::winLossStreak},
    {"rank", &KrPlayerRankingListData::overallRank},
    {"rank", &KrPlayerRankingListData::overallRankLast},
    {"onlineBattles", &KrPlayerRankingListData::onlineBattles},
    {"onlineWins", &KrPlayerRankingListData::onlineWins},
    {"geo", &KrPlayerRankingListData::geo},
    {"rankedValue", &KrPlayerRankingListData::arenaPoints},
};

// The member `bought` is not in this table, since it is read for admins only.
constexpr ServerField<KrBoostData> BOOST_FIELDS[]{
    {"boostID", &KrBoostData::boostID},
    {"type", &KrBoostData::type},
    {"costTokens", &KrBoostData::costTokens},
    {"costTokensDefault", &KrBoostData::costTokensDefault},
    {"costGold", &KrBoostData::costGold},
    {"costGoldMaxLevel", &KrBoostData::costGoldMaxLevel},
    {"goldAddonPerLevel", &KrBoostData::goldAddonPerLevel},
    {"itemID", &KrBoostData::itemID},
    {"itemType", &KrBoostData::itemType},
    {"bonusGold", &KrBoostData::bonusGold},
    {"amount", &KrBoostData::amount},
    {"levelDifference", &KrBoostData::levelDifference},
    {"ratioRare", &KrBoostData::ratioRare},
    {"ratioEpic", &KrBoostData::ratioEpic},
    {"ratioLegendary", &KrBoostData::ratioLegendary},
    {"ratioMythical", &KrBoostData::ratioMythical},
    {"ratioNewMythical", &KrBoostData::ratioNewMythical},
    {"ratioRareDefault", &KrBoostData::ratioRareDefault},
    {"ratioEpicDefault", &KrBoostData::ratioEpicDefault},
    {"ratioLegendaryDefault", &KrBoostData::ratioLegendaryDefault},
    {"ratioMythicalDefault", &KrBoostData::ratioMythicalDefault},
    {"ratioNewMythicalDefault", &KrBoostData::ratioNewMythicalDefault},
    {"ratioPowerKit", &KrBoostData::ratioPowerKit},
};

// Looked up at each call, so a profile that was made anew is found at once. The entry is used
// without a check and must be there already.
KrPlayerProfile& onlineProfile() { return *Data::gi()->playersProfile[Data::ONLINE_PLAYER_ID]; }

/// Kits that only help in a battle are not kept.
bool isKept(const KrItemData& item) {
    // Whatever is not a kit passes at the first test; a kit needs one of the five that follow.
    return item.type != KrMechStructure::KIT || item.isPowerKit() || item.isColorKit() || item.isTransformKit() || item.isEnhancerKit() ||
           item.isAscensionKit();
}

// Joins two sources: the record gives what is particular to this copy, such as power and
// durability, and the item gives its ID, type and weight.
Ref<KrPlayerItemData> ownedItem(const Value& record, const KrItemData& item) {
    const auto owned = make<KrPlayerItemData>();
    owned->playerItemID = record["playerItemID"].toUint();
    owned->itemID = item.itemID;
    owned->equipped = record["equipped"].toUint();
    owned->power = record["power"].toReal(0);
    owned->colorID = record["colorID"].toUint();
    owned->durability = record["durability"].toUint();
    owned->equipmentType = item.type;
    owned->weight = uint32_t(item.weight);
    // The slot name is read only for an equipped multi-equipment item; otherwise equipmentID stays
    // as the new object has it.
    if (record["equipped"].toInt() > 0 && item.isMultiEquipmentItem())
        owned->equipmentID = KrMechStructure::extractEquipmentIDFromEquipmentSlot(record["slotName"].toText());
    return owned;
}
}

void doGetInitialData_inventory(const Value& message) {
    Data& data = *Data::gi();
    auto& inventory = data.playersInventory.at(Data::ONLINE_PLAYER_ID);
    // The message brings the full inventory, so an item that is no longer in it disappears here.
    inventory.clear();
    for (const Value& record : message["inventory"].items()) {
        const auto item = data.itemsDB_online[record["itemID"].toInt()];
        // Records of items the database doesn't know are skipped, as there is no type or weight to
        // take from them.
        if (!item || !isKept(*item)) continue;
        if (item->isPerk()) onlineProfile().shop->hasPerks = true;
        const auto owned = ownedItem(record, *item);
        // The key is the ID of the owned copy, not of the item: copies 7 and 8 of item 40 are two
        // entries.
        inventory.set(owned->playerItemID, owned);
    }
}

void doGetInitialData_achievements(const Value& message) {
    Data& data = *Data::gi();
    data.achievementsDB.clear();
    for (const Value& entry : message["achievements"].items()) {
        const int32_t id = entry["achievementID"].toInt();
        // If an ID comes twice, the later entry wins.
        data.achievementsDB.insert_or_assign(
            id, Data::Achievement{id, entry["type"].toText(), entry["level"].toUint(), entry["requirement"].toUint()});
    }
    // Comes after the loop, so that the sorting sees the full set.
    data.sortAchievements();
}

void doGetInitialData_newsAndSales(const Value& message) {
    KrSalesManager& sales = *KrSalesManager::gi();
    const Value& sale = message["activeSale"];
    // The sales manager is brought up to date first, because hasSale() is asked below. A sale
    // without a list of bought ones gets an empty list.
    if (sale.isNothing())
        sales.clearSale();
    else
        sales.setSale(sale, message["boughtSales"].isNothing() ? Value::list() : message["boughtSales"]);
    // The news gets the sale only if the manager has one after the step above, and an empty value
    // otherwise.
    Data::gi()->newsHandler->setNews(required(message, "news"), sales.hasSale() ? sale : Value());
}

void doGetInitialData_itemsOverride(const Value& message) {
    Data& data = *Data::gi();
    for (const auto& [itemID, changes] : message["itemsOverride"].fields()) {
        // The IDs are field names, thus text, and go through Value to become numbers. Changes to
        // an unknown item are skipped.
        const auto item = data.itemsDB_online[Value(itemID).toInt()];
        if (!item) continue;
        // The changes go into a copy, which then takes the item's place in the database. Code that
        // still holds the earlier object sees no change in it, and fields that aren't named keep
        // their values.
        const auto changed = item->clone();
        for (const auto& [name, value] : changes.fields()) changed->setField(name, value);
        data.itemsDB_online.set(item->itemID, changed);
    }
    data.mechSettings->notReleasedItemChainIDs = integers<uint32_t>(message["notReleasedItemChainIDs"]);
}

void doGetInitialData_clanRequests(const Value& message) {
    auto& players = onlineProfile().clan->clan_playersRequestedToJoin;
    // Emptied first, so that loading again doesn't list the same requests twice.
    players.clear();
    for (const Value& entry : message["clanPlayerRequests"].items()) players.emplace_back(make<KrClanMemberData>())->SetData(entry);
}

void doGetInitialData_userStatstics(const Value& message) {
    const Value& counts = message["usersStatistics"];
    // The statistics are optional; without them the former numbers stay.
    if (counts.isNothing()) return;
    Data::gi()->updateUsersStatistics(counts["usersOnline"], counts["usersInBattleBySearching"].toUint(),
                                      counts["usersInBattleByInvitation"].toUint(), counts["usersInBattleVSComputer"].toUint(),
                                      counts["usersSearching"].toUint());
}

void doGetInitialData_rankingLists(const Value& message) {
    Data& data = *Data::gi();
    data.rankingList_allTime.clear();
    for (const Value& row : message["topRankings"].items()) {
        const auto player = make<KrPlayerRankingListData>();
        copyFields(row, *player, RANKING_FIELDS);
        // Set apart from the table, so that the name passes the censor before it is stored.
        player->playerName = Data::getCensoredString(row["name"].toText());
        data.rankingList_allTime.set(player->playerID, player);
    }
    // The clans' list is only emptied here; this message part fills the players' list alone.
    data.clansRankingList.clear();
}

void doGetInitialData_boostsAndTokenPackages(const Value& message) {
    Data& data = *Data::gi();
    for (const Value& entry : message["boosts"].items()) {
        const int32_t boostID = entry["boostID"].toInt();
        // A known boost is updated in place, so references to it stay good, and boosts the message
        // doesn't name remain in the database.
        if (!data.boostsDB.has(boostID)) data.boostsDB.set(boostID, make<KrBoostData>());
        KrBoostData& boost = *data.boostsDB[boostID];
        copyFields(entry, boost, BOOST_FIELDS);
        // For other players the member is left as it was.
        if (onlineProfile().isAdmin) boost.bought = entry["bought"].toUint();
    }
    KrRemoteManager::gi()->socketM->setTokenPackages(message["tokenPackages"]);
}

void doGetInitialData_loadQuests(const Value& message) {
    KrQuestsManager& quests = *Data::gi()->questsManager;
    quests.parseQuestData(message["questsData"]);
    quests.parsePlayerQuestData(message["questsProgress"], message["playerDailyQuestData"], message["playerAchievementsQuestData"],
                                message["playerSaleQuestData"]);
    // Fractions are cut off, so 1500.8 becomes 1500; a missing time counts as 0.
    quests.dailyQuestsLastResetTime = std::trunc(message["general"]["dailyQuestsLastResetTime"].toReal(0));
}
