/*
 * Credits what the server has granted and prepares it for showing. The contents of a box come in
 * through `handleGotRewardData`, which passes them on to `giveRewardPopup` when currencies or
 * fragments are among them, and otherwise credits them itself and opens the item cards or the
 * notice about space. The popup's way leads through `Presentation`, which collects display entries
 * and credits boxes, fragments and items on the spot. Currencies are left to the display, so those
 * already counted are first subtracted from the profile.
 */
#include "client/rewards/Rewards.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"

namespace {
using Display = KrDisplayRewardData;
using Entries = Rewards::Entries;
using OffersService = KrGameOfWhalesManager;
using Reward = KrRewardData;

// A longer list is split: 32 items make entries of 15, 15 and 2.
constexpr size_t ITEMS_IN_AN_ENTRY = 15;

/// What the display credits when the player collects it; the offers service has the same names.
constexpr struct {
    // Serves twice: as the type of the display entry and as the resource name in the report to the
    // offers service.
    std::string_view name;
    int64_t (*amount)(const Reward&);
} CURRENCIES[]{
    {Display::REWARD_TYPE_GOLD, [](const Reward& reward) -> int64_t { return reward.gold; }},
    {Display::REWARD_TYPE_TOKENS, [](const Reward& reward) -> int64_t { return reward.tokens; }},
    {Display::REWARD_TYPE_CLAN_COINS, [](const Reward& reward) -> int64_t { return reward.clanCoins; }},
    {Display::REWARD_TYPE_XP, [](const Reward& reward) -> int64_t { return reward.xp; }},
    {Display::REWARD_TYPE_BATTLE_CREDITS, [](const Reward& reward) -> int64_t { return reward.battleCredits; }},
};

/// The server may know items that this version lacks. The rest still counts.
bool leaveOutUnknownItems(Reward& reward) {
    // Changes the caller's reward itself, so a second pass over the same reward finds nothing more
    // to remove. True when at least one item was dropped.
    return std::erase_if(reward.items, [](const auto& item) { return !KrDataManager::gi()->itemsDB[item->itemID]; }) > 0;
}

// One positive amount is enough; zero and negative ones don't count.
bool hasCurrencies(const Reward& reward) {
    return std::ranges::any_of(CURRENCIES, [&](const auto& currency) { return currency.amount(reward) > 0; });
}

struct Origin {
    std::string_view source, place;
};
// The first match wins, so a ladder battle goes before whatever screens are open. A campaign win
// is what remains when nothing else fits.
Origin originOfReward(const KrScreensManager& screens) {
    if (BattleTypeResolver::isLadderBattle()) return {OffersService::SOURCE_LADDER_WIN, OffersService::PLACE_LADDER};
    if (screens.isScreenOpened(SCR_DAILY_LOGIN_STREAK_BONUS)) return {OffersService::SOURCE_DAILY_BONUS, OffersService::PLACE_DAILY_BONUS};
    if (screens.isScreenOpened(SCR_RAID_MENU)) return {OffersService::SOURCE_RAID, OffersService::PLACE_RAID};
    return {OffersService::SOURCE_MISSION_WIN, OffersService::PLACE_CAMPAIGN};
}

/// Credits what the display won't, and makes the display's entries.
class Presentation {
public:
    // Holds references to the data and the reward, so both must outlive this object.
    Presentation(KrDataManager& data, const Reward& reward, bool alreadyCounted)
        : _data(data), _profile(*data.myProfile()), _reward(reward), _alreadyCounted(alreadyCounted) {}

    void addCurrencies(const Origin& origin) {
        if (_alreadyCounted) takeCurrenciesBack();
        for (const auto& [name, amountOf] : CURRENCIES) {
            const int64_t amount = amountOf(_reward);
            // No entry and no report for zero or less, which also keeps negative numbers out of
            // the unsigned casts below.
            if (amount <= 0) continue;
            add(name)->amount = uint32_t(amount);
            _data.gameOfWhalesM->resourceAcquired(name, uint32_t(amount), origin.source, origin.place);
        }
    }
    void addBoxes() {
        // One entry for each box, also when the same ID comes twice.
        for (const uint32_t boxID : _reward.boxes) add(Display::REWARD_TYPE_FREE_BOX)->boostID = boxID;
        if (_reward.hasBoxes() && !_alreadyCounted) _profile.shop->addFreePackages(_reward.boxes);
    }
    void addFragments() {
        KrBoxFragmentsManager& fragments = *_data.boxFragmentsManager;
        for (const auto& [gachaMachineID, amount] : _reward.boxFragments) {
            const uint32_t required = fragments.getFragmentsRequiredForBox(gachaMachineID);
            // The state before this reward. If it is already counted, the owned number contains
            // it: 23 owned with 8 from this reward gives 15.
            const uint32_t before = fragments.getNumberOfFragmentsOwned(gachaMachineID) - (_alreadyCounted ? amount : 0);
            const auto entry = add(Display::REWARD_TYPE_BOX_FRAGMENTS);
            entry->gachaMachineID = gachaMachineID;
            entry->amount = amount;
            // The bar shows the box in progress alone: 15 fragments at 10 a box start it at 5. The
            // test avoids a division by zero.
            entry->fillAnim_amountBefore = required ? before % required : 0;
            entry->fillAnim_amountMax = required;
        }
        // Must follow the loop, which reads the owned numbers as they were before this credit.
        if (_reward.hasBoxFragments() && !_alreadyCounted) fragments.addFragmentAmounts(_reward.boxFragments);
    }
    void addItems(int32_t gachaMachineID) {
        Ref<Display> entry;
        for (const auto& item : _reward.items) {
            // Starts an entry for the first item and whenever the current one is full. Without
            // items no entry is made.
            if (!entry || entry->items.size() == ITEMS_IN_AN_ENTRY) {
                // The same type as for whole boxes, but filled with a machine ID and items in
                // place of `boostID`.
                entry = add(Display::REWARD_TYPE_FREE_BOX);
                entry->gachaMachineID = gachaMachineID;
            }
            entry->items.push_back({item->itemID, item->playerItemID});
            if (!_alreadyCounted)
                _data.addPlayerItemDataToInventory(_data.myPlayerID(), item->itemID, item->playerItemID, 0, 0, item->power);
        }
    }
    const Entries& entries() const { return _entries; }

private:
    // The list and the caller share the entry, so it can be filled in after it was appended.
    Ref<Display> add(std::string_view type) {
        const auto entry = make<Display>();
        entry->type = type;
        _entries.push_back(entry);
        return entry;
    }
    /// The display is going to credit them again.
    void takeCurrenciesBack() {
        // A negative amount is treated as 0, as subtracting it would add to what is owned.
        const auto take = [](auto& owned, int64_t amount) { owned -= std::decay_t<decltype(owned)>(std::max<int64_t>(amount, 0)); };
        // With 500 gold of which 100 came from this reward, 400 stay here, and collecting brings
        // back the 500.
        take(_profile.gold, _reward.gold);
        take(_profile.tokens, _reward.tokens);
        // Tokens are booked in two fields, and both are lowered by the same amount.
        take(_profile.tokens_bonus, _reward.tokens);
        take(_profile.clanCoins, _reward.clanCoins);
        take(_profile.battleCredits, _reward.battleCredits);
        if (_reward.xp <= 0) return;
        _profile.addXP(-_reward.xp);
        // The level goes down when the remaining XP fall below its threshold: with a threshold of
        // 1000, 1020 XP less 50 leave 970, so the player drops a level.
        if (_data.playerLevels->levelUpDB[_profile.level] > _profile.XP()) --_profile.level;
    }

    KrDataManager& _data;
    KrPlayerProfile& _profile;
    const Reward& _reward;
    bool _alreadyCounted;
    Entries _entries;
};
}

void Rewards::giveRewardPopup(const Ref<KrRewardData>& reward, std::string_view source, bool alreadyCounted, int32_t notificationID,
                              int32_t gachaMachineID) {
    leaveOutUnknownItems(*reward);
    Presentation presentation(*dataM.get(), *reward, alreadyCounted);
    // The order of these calls is the order of the entries in the display's list.
    presentation.addCurrencies(originOfReward(*screensM.get()));
    presentation.addBoxes();
    presentation.addFragments();
    presentation.addItems(gachaMachineID);
    KrLevelUpManager::gi()->keep(reward->levelUpData);
    // Entries of one notification all carry its ID. A -1 must not get through, as the cast would
    // turn it into 4294967295.
    if (notificationID != KrNotificationsManager::NO_NOTIFICATION_ID) {
        for (const auto& entry : presentation.entries()) entry->id = uint32_t(notificationID);
    }
    // The items were credited above or by the caller, so the display must not add them again.
    displayRewards(presentation.entries(), source, false);
}

void Rewards::displayRewards(const Entries& entries, std::string_view source, bool addItemsToInventory) {
    // The screen is added first, so that it is there to receive the entries.
    screensM->addScreen(SCR_DISPLAY_REWARD);
    screensM->tell(SCR_DISPLAY_REWARD, "refreshScreen", entries, source, addItemsToInventory);
}

// With 100 in the display, 50 for an unpaid level and 30 from the clan's wins, this is 180.
int32_t Rewards::goldToTake() const {
    return toTake({Display::REWARD_TYPE_GOLD, Display::REWARD_TYPE_PICKUP_GOLD}, &KrLevelUpData::getGoldAmount) +
           int32_t(dataM->myProfile()->clan->clan_winsRewardGold);
}

int32_t Rewards::tokensToTake() const { return toTake({Display::REWARD_TYPE_TOKENS}, &KrLevelUpData::getTokensAmount); }

// `ofLevel` selects which amount of the new level is counted, so gold and tokens share this sum.
int32_t Rewards::toTake(std::initializer_list<std::string_view> types, uint32_t (KrLevelUpData::*ofLevel)() const) const {
    const auto display = screensM->getScreen<KrScreenDisplayReward>(SCR_DISPLAY_REWARD);
    const auto level = dataM->myProfile()->levelUpData;
    // A level that has been paid is no longer outstanding and adds 0, as does a missing one.
    const uint32_t withLevel = level && !level->isPaid ? ((*level).*ofLevel)() : 0;
    return (display ? display->toTake(types) : 0) + int32_t(withLevel);
}

void Rewards::handleGotRewardData(const Ref<KrRewardData>& reward, int32_t gachaMachineID, std::string_view source, int32_t notificationID,
                                  bool alreadyCounted) {
    OvLogger::log("handleGotRewardData::handleGotRewardData " + std::to_string(gachaMachineID));
    const bool hasUnknownItems = leaveOutUnknownItems(*reward);
    // Either of these sends the whole reward to the popup, with its boxes and items, so nothing
    // may be credited before this point.
    if (hasCurrencies(*reward) || reward->hasBoxFragments()) {
        giveRewardPopup(reward, source, alreadyCounted, notificationID, gachaMachineID);
    } else {
        if (reward->hasBoxes() && !alreadyCounted) dataM->myProfile()->shop->addFreePackages(reward->boxes);
        if (reward->hasItems()) takeItems(*reward, gachaMachineID, alreadyCounted);
        // Some items arrived, but boxes remain and the inventory is full: the cards and the notice
        // are both opened.
        const bool hasBoxLeft = reward->hasItems() && reward->hasBoxes() && dataM->isInventoryFull(true); // of several that were bought
        // Without items the notice appears, unless unknown ones were left out above: then the list
        // is empty for another reason than lack of room.
        if (hasBoxLeft || (!reward->hasItems() && !hasUnknownItems)) screensM->addScreen(SCR_GET_ITEMS_NO_SPACE);
    }
    KrShopManager::gi()->refresh();
}

void Rewards::takeItems(const KrRewardData& reward, int32_t gachaMachineID, bool alreadyCounted) {
    for (const auto& item : reward.items) {
        // Adding it regardless would bring a used item back. Counted items that are still owned
        // take the same path as new ones.
        if (alreadyCounted && !dataM->myPlayerData()->getPlayerItemBy(item->playerItemID)) continue; // it has been used up since
        dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), item->itemID, item->playerItemID, 0, 0, item->power, item->colorID);
        dataM->myProfile()->shop->newItemsPurchased.push_back(item->playerItemID);
    }
    constexpr bool CLICK_TO_OPEN = false;
    // The cards get their IDs from the reward and not from the loop, so items skipped there are
    // not taken out of the list.
    screensM->addScreen(SCR_ITEM_CARDS);
    screensM->tell(SCR_ITEM_CARDS, "refreshScreen", reward.getItemIds(), reward.getPlayerItemIds(), gachaMachineID, CLICK_TO_OPEN,
                   KrShopManager::gi()->showExtraCardInItemCardsScreen(gachaMachineID));
}
