/*
 * Lets battle credits grow back with time and tells listeners when the amount is set. A timer
 * leads to addUntil each second, which measures the time since lastBattleCreditAddon in the
 * campaign settings, adds the credits that are due and moves that mark on. Skills and a running
 * sale can shorten the period, and a skill can raise the maximum.
 */
#include "client/campaign/KrBattleCreditsManager.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/campaign/CampaignSettings.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/KrSale.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
// Rounds up to whole seconds: 25 percent off 1200 leaves 900. The clamp keeps a negative
// percentage from lengthening the time and one above 100 from making it negative.
double reducedBy(double percent, double seconds) { return std::ceil(seconds * (100 - std::clamp(percent, 0.0, 100.0)) / 100); }
}

KrBattleCreditsManager::KrBattleCreditsManager() = default;
KrBattleCreditsManager::~KrBattleCreditsManager() = default;

void KrBattleCreditsManager::forgetPlayer() {
    deactivateMe();
    // The listeners go with the player, so whoever wants to hear of later changes must register
    // again.
    clearBattleCreditsChangeCallbacks();
}

void KrBattleCreditsManager::activateMe() {
    generateSingletonClassesPointers();
    // Stops a timer that still runs, so that a second activation doesn't leave two ticking.
    deactivateMe();
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrBattleCreditsManager::secondPassed);
    _timer->start();
    OvLogger::log("KrBattleCreditsManager activated");
}

void KrBattleCreditsManager::deactivateMe() {
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

double KrBattleCreditsManager::skillBonus(std::string_view type) const {
    const int32_t skillID = dataM->playerSkillsManager->getSkillIDByType(type);
    return skillID < 0 ? 0 : dataM->playerSkillsManager->getSkillCurrentLevelBonus(dataM->myPlayerID(), skillID);
}

uint32_t KrBattleCreditsManager::battleCreditsMax() const {
    return dataM->campaignSettings->battleCreditsMax + uint32_t(std::max(skillBonus(KrPlayerSkillData::TYPE_BATTLE_CREDITS_MAX), 0.0));
}

uint32_t KrBattleCreditsManager::secondsForNewBattleCredit() const {
    const CampaignSettings& settings = *dataM->campaignSettings;
    const bool isSupporter = dataM->myProfile()->shop->tokensSpent > 0;
    double seconds = isSupporter ? settings.secondsForNewBattleCredit_supporters : settings.secondsForNewBattleCredit;
    // Reductions follow one another and aren't summed: 1200 with 10 percent from the skill gives
    // 1080, and a sale of 50 percent then 540.
    seconds = reducedBy(skillBonus(KrPlayerSkillData::TYPE_BATTLE_CREDITS_REGEN), seconds);
    constexpr auto SECTION = KrSale::STORE_SECTION_CAMPAIGN_BATTLE_CREDITS_REGENERATION;
    const KrSalesManager& sales = *KrSalesManager::gi();
    if (sales.isSaleActive(dataM->currentTime(), SECTION)) seconds = reducedBy(sales.getSaleData()->saleEffect, seconds);
    // At least one second, since addUntil divides by it.
    return uint32_t(std::max(seconds, 1.0));
}

void KrBattleCreditsManager::secondPassed() { addUntil(dataM->currentTime()); }
void KrBattleCreditsManager::catchUpWithServer() {
    dataM->updateCurrentTime(); // the device may have slept since the last second
    // The mark may so end up to five seconds ahead of the clock. The next ticks then find a
    // negative time passed and add nothing, so the credit isn't given twice.
    addUntil(dataM->currentTime() + SECONDS_UNTIL_CREDIT_SHOWS);
}

/// Time at the maximum isn't saved up.
void KrBattleCreditsManager::addUntil(double time) {
    if (dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL || !dataM->myProfile()) return;
    const double period = secondsForNewBattleCredit();
    double& lastAddition = dataM->campaignSettings->lastBattleCreditAddon;
    const double passed = time - lastAddition;
    _secondsLeft = period - passed;
    if (passed < period) return;

    const double periods = std::floor(passed / period);
    // Keeps the part of a period already begun: with a period of 1200 and 2500 seconds passed, two
    // credits are due and the mark lands 100 seconds before time. It moves even when the credits
    // are full.
    lastAddition = time - (passed - periods * period);
    const double credits = dataM->myProfile()->battleCredits, most = battleCreditsMax();
    // Capped before the conversion, as periods may be huge while the mark is still 0. An amount
    // already above the maximum stays as it is.
    if (credits < most) setBattleCredits(uint32_t(std::min(credits + periods, most)));
}

void KrBattleCreditsManager::setBattleCredits(uint32_t amount) {
    // Stored before the dispatch, because listeners read the amount from the profile. No maximum
    // is applied here.
    dataM->myProfile()->setBattleCredits(toInt32(amount));
    _changes->dispatch(CHANGED);
}

void KrBattleCreditsManager::setBattleCreditsToMax() {
    if (dataM->myProfile()->battleCredits < battleCreditsMax()) setBattleCredits(battleCreditsMax());
}

/// Nobody shall pay for fuel that has no room.
void KrBattleCreditsManager::offerRefill() const {
    constexpr int32_t POSITION_CENTER_SCREEN = 1;
    if (dataM->myProfile()->battleCredits >= battleCreditsMax()) return screensM->addScreen(SCR_BATTLE_CREDITS_FULL);
    screensM->addScreen(SCR_FILL_BATTLE_CREDITS);
    screensM->tell(SCR_FILL_BATTLE_CREDITS, "setPosition", POSITION_CENTER_SCREEN);
}
