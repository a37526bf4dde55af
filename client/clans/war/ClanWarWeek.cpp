#include "client/clans/war/ClanWarWeek.h"

#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestsManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/value/Json.h"

namespace {
constexpr uint32_t DAY = 86'400, LAST_DAY = 7, DAYS_OF_A_ROUND = 2;
}

bool ClanWarWeek::isFeatureEnabled() const {
    return !tutorialM->isTutorialActive() && dataM->getGeneralSetting("clanWarsEnabled", "0").toInt() != 0 &&
           !dataM->getGeneralSetting("clanWarsData", {}).isNothing();
}

ClanWarWeek::Rules ClanWarWeek::rules() const {
    const Value text = dataM->getGeneralSetting("clanWarsData", {});
    if (text.isNothing()) throw std::logic_error("clanWarsData is null");
    const Value data = readJson(text.toText());
    Rules rules{.scoreToClanCoinsRatio = data["rewards"]["scoreToClanCoinsRatio"].toReal(0),
                .powerRatingToScoreMultiplier = std::max(data["powerRatingToScoreMultiplier"].toUint(), 1U)};
    for (const Value& phase : data["daysToPhases"].items()) rules.daysToPhases.push_back(phase.toUint());
    rules.daysToPhases.resize(LAST_DAY + 1);
    return rules;
}

uint32_t ClanWarWeek::currentDayOfWeek() const {
    return std::min(dataM->getGeneralSetting("currentClanWarDayOfWeek", "0").toUint(), LAST_DAY);
}
uint32_t ClanWarWeek::currentPhase() const { return rules().daysToPhases[currentDayOfWeek()]; }

/// The quests hear of the next day while the player is here, the settings don't.
void ClanWarWeek::newPlayerData() { _endOfDay = dataM->questsManager->dailyQuestsNextResetTime(); }

/// A phase ends with the last of its days, or with the week. The player may stay beyond the end of the day that he came on.
double ClanWarWeek::endOfPhase() const {
    const std::vector<uint32_t> phases = rules().daysToPhases;
    const uint32_t today = currentDayOfWeek();
    double end = _endOfDay;
    for (uint32_t day = today + 1; day <= LAST_DAY && phases[day] == phases[today]; ++day) end += DAY;
    return end;
}

uint32_t ClanWarWeek::secondsUntil(double time) const { return uint32_t(std::max(time - dataM->currentTime(), 0.0)); }
uint32_t ClanWarWeek::getPhaseSecLeft() const { return secondsUntil(endOfPhase()); }
uint32_t ClanWarWeek::getNextWarStartSecLeft() const {
    return secondsUntil(endOfPhase() + (maxWarRounds - currentPhase()) * DAYS_OF_A_ROUND * DAY);
}
