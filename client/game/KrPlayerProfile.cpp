/*
 * Changes the balances, level values and settings of one account while keeping the fields that
 * depend on each other in step. The fields are public, so a direct assignment bypasses the token
 * split, the XP cap and the floor for battle credits that the methods apply. Server settings, the
 * catalogue and the player's items are fetched from `KrDataManager` at the time of each call, so
 * results follow whatever is loaded then.
 */
#include "client/game/KrPlayerProfile.h"

#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/upgrade/levels/KrLevelUpData.h"

namespace {
// By their place in the text; unknown names have the first.
constexpr std::array<std::string_view, 6> SETTINGS{"music", "sound", "breathing", "particles", "quality", "seePerks"};
// Read by position: "quality" is 2 and the five other names are 1. The last two digits belong to
// no name.
constexpr std::string_view USUAL_SETTINGS = "11112100"; // of an account that has none yet

// The index is also the place in the saved text, so reordering the names would change the meaning
// of settings that accounts already have.
size_t settingPosition(std::string_view name) {
    const auto setting = std::ranges::find(SETTINGS, name);
    return setting != SETTINGS.end() ? size_t(setting - SETTINGS.begin()) : 0;
}
}

KrPlayerProfile::KrPlayerProfile()
    : account(std::make_unique<PlayerAccount>()), battles(std::make_unique<PlayerBattles>()), clan(std::make_unique<PlayerClan>()),
      campaign(std::make_unique<PlayerCampaign>()), shop(std::make_unique<PlayerShop>()),
      starterPacks(std::make_unique<PlayerStarterPacks>()) {}
KrPlayerProfile::~KrPlayerProfile() = default;

// Both fields rise together, because `tokens` is the sum of bonus and supporter tokens.
void KrPlayerProfile::addBonusTokens(int32_t amount) {
    tokens += amount;
    tokens_bonus += amount;
}

void KrPlayerProfile::removeFromTokens(uint32_t amount) {
    // With 10 bonus and 30 supporter tokens, paying 25 takes all 10 given ones and 15 bought ones;
    // 15 remain, and `tokensSpent` grows by 15 only. The amount has to be covered by `tokens`, as
    // nothing is clamped here.
    const int32_t given = std::min(int32_t(amount), tokens_bonus), bought = int32_t(amount) - given;
    tokens -= int32_t(amount);
    tokens_bonus -= given;
    tokens_supporter -= bought;
    shop->tokensSpent += uint32_t(bought); // who has paid once sees no adverts, and waits less for fuel
}

// Negative amounts become 0. The event goes out whenever a call with a source ends at 0, even if
// the credits were 0 before; without a source nothing is reported.
void KrPlayerProfile::setBattleCredits(int32_t amount, std::string_view source) {
    battleCredits = uint32_t(std::max(amount, 0));
    if (battleCredits == 0 && !source.empty())
        KrDataManager::gi()->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_HIGHEST, "BattleCredits", "Depleted", source);
}

void KrPlayerProfile::setXP(int32_t XP) {
    const int32_t most = maxXPAllowed();
    // The check keeps a missing cap, which reads as -1, from pulling the experience down to -1.
    _XP = most > 0 ? std::min(XP, most) : XP;
}

int32_t KrPlayerProfile::maxXPAllowed() const { return KrDataManager::gi()->getGeneralSetting("maxXPAllowed", -1).toInt(); }

// The object alone is not enough: it may be there with nothing to present.
bool KrPlayerProfile::hasPandingLevelUp() const { return levelUpData && levelUpData->hasContent(); }

// Only items on the selected mech count, so this has to run again after a change of mech or
// equipment. Without player data the highest item level is 0.
void KrPlayerProfile::updateLevelByItems() {
    const KrDataManager& dataM = *KrDataManager::gi();
    int32_t highest = 0;
    if (const auto playerData = dataM.playersData[playerID]) {
        for (const auto& playerItem : playerData->items) {
            const auto item = dataM.itemsDB[playerItem->itemID];
            if (item && playerItem->equipped == playerData->selectedMechID) highest = std::max(highest, item->level);
        }
    }
    levelByItems_noLimitation = highest;
    const int32_t blockLevel = dataM.battleSettings->advancedMatchmakingBlockLevel;
    // Keeps players above the block level from being matched below it by wearing weak items. At
    // level 12 with block level 10 and a best item of 7, the result is 10; at level 10 exactly it
    // is 7.
    levelByItems = level > blockLevel ? std::max(highest, blockLevel) : highest;
}

int32_t KrPlayerProfile::getSetting(std::string_view name) {
    if (gameSettings.empty()) gameSettings = USUAL_SETTINGS;
    const size_t position = settingPosition(name);
    // A text too short for the setting reads as 0: "quality" in "111", for example.
    return position < gameSettings.size() ? Value(gameSettings.substr(position, 1)).toInt() : 0;
}

void KrPlayerProfile::setSetting(std::string_view name, int32_t value) {
    if (gameSettings.empty()) gameSettings = USUAL_SETTINGS;
    const size_t position = settingPosition(name);
    // Fills the gap with zeros, so setting "seePerks" to 1 in "111" gives "111001". The value must
    // be a single digit, because a longer one would shift all settings behind it.
    if (gameSettings.size() <= position) gameSettings.resize(position + 1, '0');
    gameSettings.replace(position, 1, std::to_string(value));
}

void KrPlayerProfile::addNotificationsData(const Value& list) {
    notifications.insert(notifications.end(), list.items().begin(), list.items().end());
    constexpr std::string_view NOTICE = "newNotification"; // its answer leads to the next
    const auto confirmation = KrScreensManager::gi()->screenConfirmation();
    // While the notice is already showing, new entries just join the queue. An empty list can
    // still bring the notice up if older entries are waiting.
    if (!notifications.empty() && !confirmation->isShowing(NOTICE)) confirmation->displayUrgentMessage(NOTICE);
}

bool KrPlayerProfile::isClanLeader() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // The leader is compared with the logged-in user, not with this profile's `userID`; the slot
    // check stops another player's profile from passing.
    return clan->isInClan() && clan->clanLeaderID() == dataM.loginData->userID && playerID == KrDataManager::ONLINE_PLAYER_ID;
}

// Without the server's setting the required level is 999, which in effect keeps the preview
// hidden.
bool KrPlayerProfile::hasClanBossPreview() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    return dataM.clanBossEnabled() && !clan->isInClan() && clan->clanBossData &&
           level >= dataM.getGeneralSetting("clanBossOnboardingMinXPLevel", 999).toInt();
}

void KrPlayerProfile::clan_collectBossCoins() {
    // Takes the coins and empties the counter in one step, so a second call collects nothing.
    // Seven coins at a multiplier of 0.5 bring 7 clan coins and, rounded up from 3.5, 4 gold; with
    // no multiplier there are only the clan coins.
    const uint32_t coins = std::exchange(clan->clan_bossCoinsToCollect, 0);
    const double goldPerCoin = KrDataManager::gi()->getGeneralSetting("clanBossCoinsToGoldRewardMultiplier", "0").toReal();
    clanCoins += coins;
    if (goldPerCoin > 0) gold = toInt32(gold + std::ceil(coins * goldPerCoin));
}
