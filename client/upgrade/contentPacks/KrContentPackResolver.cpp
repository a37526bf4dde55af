/*
 * Decides which packs a player has unlocked and which items each pack shows. The index into
 * _requirements is the pack ID, so its order is also the order of unlocking. Progress is kept in
 * two places: the device's record of the highest pack, against which didUnlockNewContentPackID
 * compares, and the account's contentPackID, which rises when getNewUnlockedContentPackIDAndReset
 * hands over the new pack. The contents are built from the item database on first request and kept
 * until new requirements arrive.
 */
#include "client/upgrade/contentPacks/KrContentPackResolver.h"

#include "client/account/PlayerAccount.h"
#include "client/arena/LadderRanks.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Resolver = KrContentPackResolver;
using Mech = KrMechStructure;
constexpr uint32_t STORY = KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1, MODE = KrSinglePlayerManager::MISSION_MODE_NORMAL;

constexpr std::string_view PACKS_ABOVE = "armoryPacksAbove"; // the one that was recorded last

/// The groups of a pack, in the order in which they are shown.
struct PackType {
    std::string_view name;
    int32_t order;
    int32_t titleID;
    std::string_view title;
};
constexpr PackType PACK_TYPES[]{{Mech::TORSO, 1, Resolver::TYPE_TITLE_TORSO, "hanger_torso"},
                                {Mech::LEG, 2, Resolver::TYPE_TITLE_LEG, "hanger_leg"},
                                {Mech::SIDE_WEAPON, 3, Resolver::TYPE_TITLE_SIDE_WEAPON, "hanger_sideWeapon"},
                                {Mech::TOP_WEAPON, 4, Resolver::TYPE_TITLE_TOP_WEAPON, "hanger_topWeapon"},
                                {Resolver::PACK_TYPE_SPECIAL, 5, Resolver::TYPE_TITLE_SPECIAL, "hanger_special"},
                                {Mech::MODULE, 6, Resolver::TYPE_TITLE_MODULE, "hanger_module"},
                                {Mech::KIT, 999, Resolver::TYPE_TITLE_EMPTY, ""},
                                {Resolver::PACK_TYPE_NONE, 999, Resolver::TYPE_TITLE_EMPTY, ""}};

const PackType& packTypeNamed(std::string_view name) {
    const auto found = std::ranges::find(PACK_TYPES, name, &PackType::name);
    // Names without an entry get the last one, so PACK_TYPE_NONE has to stay at the end of the
    // table.
    return found != std::end(PACK_TYPES) ? *found : std::end(PACK_TYPES)[-1];
}
}

KrContentPackResolver::KrContentPackResolver() { generateSingletonClassesPointers(); }

void KrContentPackResolver::setRequirementData(const Value& packs) {
    // How many packs there are decides which items are listed, so the kept contents are dropped
    // and built anew on the next request.
    _itemsByContentPacks.clear();
    _requirements.clear();
    for (const Value& pack : packs.items())
        _requirements.push_back({pack["requirementType"].toUint(), pack["requirementThreshold"].toUint()});
    // The extra entry moves the server's packs up by one: its first becomes pack 1, its third pack
    // 3. An empty list gets no such entry and stays empty, which is how contentPacksEnabled knows
    // that there are no packs.
    if (!_requirements.empty()) _requirements.insert(_requirements.begin(), {REQ_TYPE_FINISH_TUTORIAL, 1});
}

bool KrContentPackResolver::contentPacksEnabled() const { return !_requirements.empty() && !tutorialM->isTutorialActive(); }
uint32_t KrContentPackResolver::getMaxPacks() const { return contentPacksEnabled() ? uint32_t(_requirements.size()) : 0; }
uint32_t KrContentPackResolver::getPackRequirementType(uint32_t packID) const {
    return packID < _requirements.size() ? _requirements[packID].type : PACK_DOES_NOT_EXIST;
}
uint32_t KrContentPackResolver::getPackRequirementThreshold(uint32_t packID) const {
    return packID < _requirements.size() ? _requirements[packID].threshold : PACK_DOES_NOT_EXIST;
}

// What is unlocked.

bool KrContentPackResolver::isMet(const Requirement& requirement) const {
    switch (requirement.type) {
    case REQ_TYPE_FINISH_TUTORIAL:
        return !tutorialM->isTutorialActive();
    case REQ_TYPE_CLEAR_CHAPTER:
        return dataM->singlePlayerM->didCompleteChapter(STORY, requirement.threshold, MODE);
    case REQ_TYPE_REACH_LADDER_RANK:
        // A smaller rank number is further up the ladder: with a threshold of 10, rank 9 opens the
        // pack and rank 11 does not.
        return dataM->ladderRanks->getLadderRankByProgress(uint32_t(dataM->myProfile()->ladderProgress)) <= requirement.threshold;
    default:
        return true;
    }
}

/// A pack opens only behind all those before it. What the player has been shown as open stays open.
bool KrContentPackResolver::isPackUnlocked(uint32_t packID) const {
    // This bound also ends the loop in getMyHighestContentPackID, and keeps the range below from
    // running past the last requirement.
    if (packID >= _requirements.size()) return false;
    if (dataM->myProfile()->account->contentPackID >= packID) return true;
    return std::all_of(_requirements.begin(), _requirements.begin() + packID + 1, [&](const Requirement& each) { return isMet(each); });
}

uint32_t KrContentPackResolver::getMyHighestContentPackID() const {
    // Pack 0 is the lowest answer and is not tested, so a result of 0 does not prove that pack 0
    // is open.
    uint32_t highest = 0;
    while (isPackUnlocked(highest + 1)) ++highest;
    return highest;
}

/// The way from the campaign to the arena, where new packs are shown, is another login, and may begin on another day.
void KrContentPackResolver::setLastStatusData(bool force) {
    if (contentPacksEnabled() && (force || dataM->localStores->unseen(PACKS_ABOVE).isNothing()))
        dataM->localStores->setUnseen(PACKS_ABOVE, getMyHighestContentPackID());
}

bool KrContentPackResolver::didUnlockNewContentPackID() {
    if (!contentPacksEnabled()) return false;
    const Value before = dataM->localStores->unseen(PACKS_ABOVE);
    const uint32_t now = getMyHighestContentPackID();
    // With 2 on record and 4 unlocked now, the record becomes 4 and only pack 4 is remembered as
    // new; pack 3 is not announced by itself. A first record, or a fall from 4 to 2, is written
    // down too but announces nothing.
    if (before == now) return false;
    setLastStatusData(true);
    if (before.isNothing() || now < before.toUint()) return false;
    _newUnlockedContentPackID = int32_t(now);
    return true;
}

int32_t KrContentPackResolver::getNewUnlockedContentPackIDAndReset() {
    const int32_t packID = std::exchange(_newUnlockedContentPackID, NO_NEW_CONTENT_PACK_ID_UNLOCKED);
    uint32_t& shown = dataM->myProfile()->account->contentPackID;
    // From here on isPackUnlocked answers true for this pack by the account alone, even if the
    // player later drops below the rank that opened it. The value only rises, and -1 leaves it
    // alone.
    if (packID > 0) shown = std::max(shown, uint32_t(packID));
    return packID;
}

// What is in the packs.

/// The first level of every rarity of a chain. Packs that don't exist hold nothing that can be shown.
void KrContentPackResolver::setItemsByContentPacks() {
    using Chains = std::map<uint32_t, std::map<int32_t, const KrItemData*>>; // by chain and rarity
    std::vector<std::map<int32_t, Chains>> packs(getMaxPacks());             // by the groups' order
    for (const auto& [itemID, item] : dataM->itemsDB) {
        const std::string_view packType = getPackTypeByItemType(item->type);
        if (item->isDeprecated || item->displayLevel != 1 || packType == PACK_TYPE_NONE || item->isPowerKit()) continue;
        if (item->contentPackID >= packs.size()) continue;
        // Without an ID of their own, all items with chain 0 would fall into one chain and replace
        // each other wherever their rarity is the same.
        const uint32_t chainID = item->chainID ? item->chainID : uint32_t(itemID); // kits have none
        packs[item->contentPackID][getPackTypeSortValue(packType)][chainID][item->specialStatus] = item.get();
    }
    _itemsByContentPacks.assign(packs.size(), {});
    for (size_t pack = 0; pack < packs.size(); ++pack)
        for (const auto& [order, chains] : packs[pack]) {
            Rows& rows = _itemsByContentPacks[pack];
            // A group exists only once an item was put into it, so both begin() calls are valid.
            // One item is enough to find the title, as all in the group share one sort order, and
            // of the two types with 999 only kits get this far.
            rows.push_back({getPackTypeTitleID(chains.begin()->second.begin()->second->type)});
            for (const auto& [chainID, items] : chains) {
                Row& row = rows.emplace_back();
                for (const auto& [rarity, item] : items) row.push_back(item->itemID);
            }
        }
}

std::vector<KrContentPackResolver::Rows> KrContentPackResolver::getItemsByContentPacks() {
    // While the tutorial runs getMaxPacks is 0, so the list stays empty and is tried again on each
    // call until there are packs to fill.
    if (_itemsByContentPacks.empty()) setItemsByContentPacks();
    return _itemsByContentPacks;
}

std::string_view KrContentPackResolver::getPackTypeByItemType(std::string_view itemType) {
    // The special types are looked up first, because the table knows them only under their common
    // name and would answer "none" for an item type it does not list.
    if (std::ranges::count(Mech::ALL_SPECIAL_ITEMS, itemType) > 0) return PACK_TYPE_SPECIAL;
    return packTypeNamed(itemType).name;
}
int32_t KrContentPackResolver::getPackTypeSortValue(std::string_view packType) { return packTypeNamed(packType).order; }
int32_t KrContentPackResolver::getPackTypeTitleID(std::string_view itemType) {
    return packTypeNamed(getPackTypeByItemType(itemType)).titleID;
}

// Texts.

std::string KrContentPackResolver::getPackTitleText(uint32_t packID) const {
    return TextChanges::replaceStringInText(getSpecificText("contentPackLibrary_armoryLevel"), "%LEVEL%", std::to_string(packID + 1));
}

std::string KrContentPackResolver::getItemTypeTitleText(int32_t titleID) const {
    const auto type = std::ranges::find(PACK_TYPES, titleID, &PackType::titleID);
    // Kits and "none" share one title ID; the search stops at the kits, whose empty title gives an
    // empty text.
    return type == std::end(PACK_TYPES) || type->title.empty() ? "" : getSpecificText(type->title);
}

std::string KrContentPackResolver::getLockedMessage(uint32_t packID) const {
    const std::string threshold = std::to_string(getPackRequirementThreshold(packID));
    switch (getPackRequirementType(packID)) {
    case REQ_TYPE_CLEAR_CHAPTER:
        return TextChanges::replaceStringInText(getSpecificText("contentPackLibrary_clearChapterToUnlock"), "%CHAPTER%", threshold);
    case REQ_TYPE_REACH_LADDER_RANK:
        return TextChanges::replaceStringInText(getSpecificText("contentPackLibrary_reachArenaRankToUnlock"), "%RANK%", threshold);
    default:
        return "";
    }
}
