/*
 * Reads which items have an extra chance and tracks the repeating period for which they hold. The
 * period's start is kept in the player's profile and moved on whenever it is asked for, so endDate
 * and timeLeft may change the profile.
 */
#include "client/shop/KrItemsExtraChanceData.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

void KrItemsExtraChanceData::setData(std::string_view json) {
    try {
        _data = json.empty() ? Value() : readJson(json);
    } catch (const JsonError& error) {
        _data = {};
        OvLogger::log("the items with an extra chance can't be read: " + std::string(error.what()));
    }
}

bool KrItemsExtraChanceData::isAvailable() const {
    // The data must be an object before its requiredLevel is read.
    return !KrTutorialManager::gi()->isTutorialActive() && _data.isObject() &&
           KrDataManager::gi()->myProfile()->level >= _data["requiredLevel"].toInt();
}

/// The profile keeps it, and follows the periods that have passed.
uint32_t KrItemsExtraChanceData::startDate() {
    uint32_t& start = KrDataManager::gi()->myProfile()->shop->itemsExtraChanceStartDate;
    const double passed = KrDataManager::gi()->currentTime() - start;
    // Moves on by whole periods: with a start of 1000, a duration of 100 and a time of 1250, two
    // have passed and the start becomes 1200. The test for 0 prevents a division by zero.
    if (duration() > 0 && passed > duration()) start += toUint32(std::floor(passed / duration())) * duration();
    return start;
}

double KrItemsExtraChanceData::endDate() { return double(startDate()) + duration(); }
double KrItemsExtraChanceData::timeLeft() { return std::max(endDate() - KrDataManager::gi()->currentTime(), 0.0); }
