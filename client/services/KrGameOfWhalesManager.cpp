/*
 * Reports logins, the profile and what the player gains, spends and buys to the OffersService, and
 * turns the first offer that comes back into his starter pack. After init has connected, the
 * service's version event sends its common data to the game's server and asks for offers, which
 * offersReceived then takes up. The reports test enabledAndInitialized at each call, so they do
 * nothing before init or while the settings or the tutorial turn the service off. Purchases are
 * sorted by currency and end as an expense or a conversion.
 */
#include "client/services/KrGameOfWhalesManager.h"

#include "client/account/AccountRequests.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/OffersService.h"
#include "runtime/value/Json.h"

namespace {
constexpr double MILLISECONDS = 1000;

OffersService& service() { return OffersService::current(); }

/// "US" for the country, "us_US" for the language.
struct Region {
    // "gb" gives "GB" and "gb_GB". An empty code gives "00" and "00_00", as digits have no case.
    // The letters are taken as unsigned because toupper and tolower are undefined for negative
    // values other than EOF.
    explicit Region(std::string_view code) : country(code.empty() ? "00" : code) {
        std::ranges::transform(country, country.begin(), [](uint8_t letter) { return std::toupper(letter); });
        locale = country.substr(0, 2) + "_" + country;
        std::transform(locale.begin(), locale.begin() + 2, locale.begin(), [](uint8_t letter) { return std::tolower(letter); });
    }
    std::string country, locale;
};
}

// The connection.

bool KrGameOfWhalesManager::isEnabled() const {
    // Only the number 1 turns a setting on, and a missing one counts as 0. Both settings are
    // needed.
    const auto isOn = [this](std::string_view setting) { return dataM->getGeneralSetting(setting, "0").toInt() == 1; };
    return !tutorialM->isTutorialActive() && isOn("gameOfWhalesEnabled") && isOn("gameOfWhalesAndroidEnabled");
}

void KrGameOfWhalesManager::init(std::string_view countryCode) {
    // If the service is off at this moment, for example in the tutorial, nothing is connected and
    // the reports stay silent until init is called again.
    if (!isEnabled()) return;
    _initialized = true;
    const Region region(countryCode);
    // The listeners are in place before the connection starts, so that no early event is missed.
    service().on(OFFERS_DIAGNOSTIC, this, &KrGameOfWhalesManager::logDiagnostic);
    service().on(OFFERS_VERSION_KNOWN, this, &KrGameOfWhalesManager::versionKnown);
    service().on(OFFERS_RECEIVED, this, &KrGameOfWhalesManager::offersReceived);
    // The data manager's time is multiplied by 1000 for the service's clock. The clock holds a
    // plain pointer, so the data manager must live as long as the service may ask for the time.
    service().connect({.gameKey = gameKey,
                       .userID = std::to_string(dataM->loginData->userID),
                       .country = region.country,
                       .platform = "android",
                       .store = "GooglePlay",
                       .locale = region.locale,
                       .clock = [data = dataM.get()] { return data->currentTime() * MILLISECONDS; }});
}

void KrGameOfWhalesManager::alertLogin() {
    if (enabledAndInitialized()) service().reportLogin();
}

void KrGameOfWhalesManager::logDiagnostic(const Event& event) { OvLogger::log("KrGameOfWhalesManager :: " + event.data["text"].toText()); }

void KrGameOfWhalesManager::updateUserProfile() {
    if (!enabledAndInitialized()) return;
    // The player's profile must be there by now: the test above is about the service alone.
    const KrPlayerProfile& player = *dataM->myProfile();
    service().reportProfile(
        Value::object({{"playerName", player.playerName},
                       {"userName", player.userName},
                       {"xpLevel", player.level},
                       {"ladderProgress", player.ladderProgress},
                       {"gold", player.gold},
                       {"tokens", player.tokens},
                       {"battleCredits", player.battleCredits},
                       {"clanCoins", player.clanCoins},
                       {"timeToFirstPayment", player.shop->timeToFirstPayment},
                       {"firstSessionDate", player.account->firstSessionDate},
                       {"isInClan", player.clan->clanID > 0},
                       {"campaignLevel", dataM->singlePlayerM->getAllCampaignsProgress()},
                       {"campaignWins", player.battles->winsVSComputer},
                       {"campaignLoses", player.battles->battlesVSComputer},
                       {"ladderWins", player.battles->ladderWins},
                       {"completedQuests", dataM->questsManager->getNumOfCompletedQuests(KrQuestsManager::TYPE_ACHIEVEMENT_QUEST)},
                       {"clientVersion", KrExternalAssetsManager::CLIENT_VERSION_ANDROID}}));
}

// Offers.

void KrGameOfWhalesManager::getOffers() {
    if (enabledAndInitialized()) service().requestOffers();
}

bool KrGameOfWhalesManager::hasOffers() const { return enabledAndInitialized() && service().offers().size() > 0; }

// Each call writes every offer to the log. hasOffers asks the service itself and so logs nothing.
Value KrGameOfWhalesManager::offers() const {
    const Value offers = service().offers();
    for (const Value& offer : offers.items()) OvLogger::log("KrGameOfWhalesManager :: offer " + writeJson(offer));
    return offers;
}

void KrGameOfWhalesManager::versionKnown() {
    remoteM->socketM->account->gameOfWhales_sendCommonData(service().common());
    // getOffers tests the state again, so a service that has been turned off since the connection
    // isn't asked, though its common data has gone to the server.
    getOffers();
}

/// The first one becomes the player's starter pack. While he buys a box it may be that one, and the answer asks for offers again.
void KrGameOfWhalesManager::offersReceived() {
    // Offers have a setting of their own, off when missing, so the reports can go on without them.
    // Past this line there is at least one offer, which the index 0 below relies on.
    if (dataM->getGeneralSetting("gameOfWhalesOffersEnabled", "0").toInt() == 0 || !hasOffers()) return;
    if (remoteM->openRequests->isOpen("KRV_BUY_GACHA_MACHINE")) return;
    const Value offer = offers()[0];
    const double start = offer["activatedAt"].toReal(0), end = offer["finishedAt"].toReal(0);
    PlayerStarterPacks& packs = *dataM->myProfile()->starterPacks;
    // This must be worked out before the override, which may change the very pack it looks at. A
    // bought pack doesn't count as known, so the next offer is announced as new.
    const bool isKnown = packs.starterPackData->isGameOfWhalesOffer() &&
                         packs.starterPackData->starterPackStatus != KrStarterPackData::STATUS_BOUGHT; // which may have failed
    // The service's milliseconds become whole seconds, rounded up, and the end becomes a duration.
    // A start of 10,500 and an end of 70,200 give 11 and 60, the latter from 59.7.
    packs.createStarterPackDataOverride(offer["product"].text(), offer["priceFactor"].toReal(), offer["countFactor"].toReal(),
                                        toUint32(std::ceil(start / MILLISECONDS)), toUint32(std::ceil((end - start) / MILLISECONDS)));
    // The pack is looked at again because only one that is an offer now is worth announcing, and a
    // known one was there already.
    if (!isKnown && packs.starterPackData->isGameOfWhalesOffer()) KrSpecialOffersManager::gi()->offerArrived();
    if (isKnown) screensM->tellIfOpened(SCR_BUY_STARTER_PACK_BOXES_ONLY, "newPlayerData"); // the box may have got another price
}

// What the player gets and spends.

void KrGameOfWhalesManager::resourceAcquired(std::string_view resource, uint32_t amount, std::string_view source, std::string_view place) {
    // A gain of 0 isn't reported, whereas an expense of 0 is.
    if (enabledAndInitialized() && amount > 0) service().reportGain(amount, std::string(resource), std::string(source), std::string(place));
}

void KrGameOfWhalesManager::resourceConsumed(std::string_view resource, uint32_t amount, std::string_view sink, std::string_view place) {
    if (enabledAndInitialized()) service().reportExpense(amount, std::string(resource), std::string(sink), std::string(place));
}

void KrGameOfWhalesManager::converted(std::string_view from, uint32_t given, std::string_view to, uint32_t received,
                                      std::string_view place) {
    // What was given goes as a negative number. It is widened first, because minus 5 in uint32_t
    // would wrap to 4294967291.
    if (enabledAndInitialized()) service().reportConversion(Value::object({{from, -int64_t(given)}, {to, received}}), std::string(place));
}

void KrGameOfWhalesManager::tokensConvertedToGold(uint32_t tokens, uint32_t gold) {
    // A trade is one conversion, not an expense and a gain, so both sides stay together in the
    // report.
    converted(RESOURCE_TOKENS, tokens, RESOURCE_GOLD, gold, PLACE_SHOP);
}
void KrGameOfWhalesManager::tokensConvertedToBattleCredits(uint32_t tokens, uint32_t battleCredits) {
    converted(RESOURCE_TOKENS, tokens, RESOURCE_BATTLE_CREDITS, battleCredits, PLACE_CAMPAIGN);
}

void KrGameOfWhalesManager::usedRevive() {
    // The price is read from the campaign settings at the time of the call, so call this while
    // they still hold what the player paid.
    resourceConsumed(RESOURCE_TOKENS, dataM->campaignSettings->missionReviveTokensCost, "revive", PLACE_CAMPAIGN);
}
void KrGameOfWhalesManager::usedBattleCredits(uint32_t amount) {
    resourceConsumed(RESOURCE_BATTLE_CREDITS, amount, "enterMission", PLACE_CAMPAIGN);
}
void KrGameOfWhalesManager::usedBoost(uint32_t gold, uint32_t power) {
    // A report carries one resource, so a boost makes two under the same sink, even if one amount
    // is 0.
    resourceConsumed(RESOURCE_GOLD, gold, "upgradeBoost", PLACE_UPGRADE);
    resourceConsumed(RESOURCE_POWER, power, "upgradeBoost", PLACE_UPGRADE);
}
void KrGameOfWhalesManager::usedTransform(uint32_t gold, int32_t status) {
    // The status becomes part of the sink: 2 gives "upgradeTransform2".
    resourceConsumed(RESOURCE_GOLD, gold, "upgradeTransform" + std::to_string(status), PLACE_UPGRADE);
}

// What was bought.

void KrGameOfWhalesManager::bought(uint32_t gold, uint32_t tokens, uint32_t clanCoins, const std::string& sink) {
    // Just one currency is reported, in the order gold, tokens, clan coins: with 0 gold, 30 tokens
    // and 5 clan coins, only the 30 tokens are. The currency also decides the place. If all are 0,
    // an expense of 0 clan coins goes out, so callers who don't want that must test first.
    if (gold > 0) return resourceConsumed(RESOURCE_GOLD, gold, sink, PLACE_SHOP);
    if (tokens > 0) return resourceConsumed(RESOURCE_TOKENS, tokens, sink, PLACE_SHOP);
    resourceConsumed(RESOURCE_CLAN_COINS, clanCoins, sink, PLACE_CLAN_SHOP);
}

void KrGameOfWhalesManager::boughtGacha(uint32_t gold, uint32_t tokens, uint32_t clanCoins, int32_t gachaMachineID) {
    // A free box is held back here, as bought would report it as 0 clan coins. Items do the same.
    if (gold > 0 || tokens > 0 || clanCoins > 0) bought(gold, tokens, clanCoins, "buyGacha" + std::to_string(gachaMachineID));
}
void KrGameOfWhalesManager::boughtItem(uint32_t gold, uint32_t tokens, uint32_t clanCoins, int32_t itemID) {
    if (gold > 0 || tokens > 0 || clanCoins > 0) bought(gold, tokens, clanCoins, "buyItem" + std::to_string(itemID));
}
void KrGameOfWhalesManager::boughtMech(uint32_t tokens, uint32_t clanCoins, int32_t packageID) {
    // Mechs have no gold price to pass on. There is no test for 0, so a free one is reported as 0
    // clan coins; premium accounts work alike.
    bought(0, tokens, clanCoins, "buyMech" + std::to_string(packageID));
}
void KrGameOfWhalesManager::boughtPremiumAccount(uint32_t tokens, uint32_t clanCoins, uint32_t hours) {
    bought(0, tokens, clanCoins, "premiumAccount" + std::to_string(hours));
}

// The entry's type decides which kind of purchase is reported. The price is in clan coins alone,
// so the other currencies go as 0 and bought gets down to its last line.
void KrGameOfWhalesManager::boughtClanShopItem(uint32_t clanCoins, const Ref<KrClanShopData>& entry, uint32_t premiumHours) {
    const auto id = int32_t(entry->itemID);
    switch (entry->itemType) {
    case KrClanShopData::TYPE_GOLD:
        // Gold is itself a currency, so this is a conversion, and the amount received comes from
        // the package. Without a package nothing is reported.
        if (const auto package = KrShopManager::gi()->getGoldPackage(id))
            converted(RESOURCE_CLAN_COINS, clanCoins, RESOURCE_GOLD, package->gold, PLACE_CLAN_SHOP);
        return;
    case KrClanShopData::TYPE_ITEM:
        return boughtItem(0, 0, clanCoins, id);
    case KrClanShopData::TYPE_MECH:
        return boughtMech(0, clanCoins, id);
    case KrClanShopData::TYPE_PREMIUM_ACCOUNT:
        // The hours matter for this type alone.
        return boughtPremiumAccount(0, clanCoins, premiumHours);
    case KrClanShopData::TYPE_ITEM_BOX:
        return boughtGacha(0, 0, clanCoins, id);
    default:
        return;
    }
}
