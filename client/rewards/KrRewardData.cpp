/*
 * Reads a reward from a server object and answers questions about what it contains. The
 * constructor takes the plain amounts first, then items, boxes and an optional level-up. The
 * queries work on these fields each time and store nothing, so they stay right when a field is
 * changed later.
 */
#include "client/rewards/KrRewardData.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/ShopTables.h"
#include "client/upgrade/levels/KrLevelUpData.h"

KrRewardData::KrRewardData() = default;
KrRewardData::KrRewardData(const Value& serverObject)
    : xp(serverObject["xp"].toInt()), gold(serverObject["gold"].toInt()), tokens(serverObject["tokens"].toInt()),
      battleCredits(serverObject["battleCredits"].toUint()), arenaCoins(serverObject["arenaCoins"].toInt()),
      clanCoins(serverObject["clanCoins"].toInt()), clanBossTickets(serverObject["clanBossTickets"].toInt()),
      vanityCoins(serverObject["vanityCoins"].toUint()), nukes(serverObject["nukes"].toInt()),
      boxFragments(KrBoxFragmentsManager::parseFragmentAmountObject(serverObject["boxFragments"])) {
    parseItems(serverObject["items"]);
    for (const Value& boostID : serverObject["boxes"].items()) boxes.push_back(boostID.toUint());
    // Without this key levelUpData stays null, which is why its users test the pointer first.
    if (serverObject.has("levelUpData")) levelUpData = KrLevelUpData::create(serverObject["levelUpData"]);
}
// Defined here, where the types that the header merely declares are complete, so that the
// references to them can be released.
KrRewardData::~KrRewardData() = default;

// Appends to items without clearing, so a second call adds to what is there.
void KrRewardData::parseItems(const Value& list) {
    for (const Value& entry : list.items()) {
        auto item = make<KrPlayerItemData>();
        item->itemID = entry["itemID"].toInt();
        item->playerItemID = entry["playerItemID"].toUint();
        item->power = entry["power"].toReal(0);
        item->colorID = entry["colorID"].toUint();
        items.push_back(std::move(item));
    }
}

// Amounts count when above zero, while fragments count as soon as the map has an entry, whatever
// its amount. A level-up counts if it has content of its own.
bool KrRewardData::hasContent() const {
    return hasCurrencyReward() || clanBossTickets > 0 || nukes > 0 || hasItemsOrBoxes() || hasBoxFragments() ||
           (levelUpData && levelUpData->hasContent());
}

bool KrRewardData::hasCurrencyReward() const {
    return gold > 0 || xp > 0 || battleCredits > 0 || tokens > 0 || clanCoins > 0 || vanityCoins > 0 || arenaCoins > 0;
}

std::vector<int32_t> KrRewardData::getItemIds() const {
    std::vector<int32_t> ids;
    for (const auto& item : items) ids.push_back(item->itemID);
    return ids;
}

// Same order as getItemIds, so the two results can be read side by side.
std::vector<uint32_t> KrRewardData::getPlayerItemIds() const {
    std::vector<uint32_t> ids;
    for (const auto& item : items) ids.push_back(item->playerItemID);
    return ids;
}

uint32_t KrRewardData::numBoxFragments() const { return KrBoxFragmentsManager::getNumberOfFragments(boxFragments); }

int32_t KrRewardData::fragmentItemID() const {
    // The map runs by ascending box id. With fragments for boxes 3 and 8, where just 8 holds a
    // single item, box 3 is passed over and the item of 8 is returned.
    for (const auto& [gachaMachineID, amount] : boxFragments) {
        const auto machine = KrDataManager::gi()->shopTables->gachaMachinesDB[gachaMachineID];
        // A box that the shop tables do not know is skipped.
        if (machine && machine->isSingleItem) return machine->itemID();
    }
    return 0;
}
