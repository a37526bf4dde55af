#pragma once

#include "client/common/ManagerArea.h"

#include <cstdint>
#include <vector>

/// The week of a clan war: a preparation, in which players join, and two rounds. The server sets its days and says which one it is.
class ClanWarWeek : public ManagerArea {
public:
    static constexpr uint32_t WAR_PHASE_PREPARATION = 0, WAR_PHASE_ROUND1 = 1, WAR_PHASE_ROUND2 = 2;
    static constexpr uint32_t maxWarRounds = 2;

    bool isFeatureEnabled() const; ///< everything below is an error without it
    uint32_t currentDayOfWeek() const;
    uint32_t currentPhase() const;
    bool isPreparationPhase() const { return currentPhase() == WAR_PHASE_PREPARATION; }
    bool isWarPhase() const { return !isPreparationPhase(); }
    uint32_t currentWarRound() const { return currentPhase(); }
    uint32_t getPhaseSecLeft() const;
    uint32_t getNextWarStartSecLeft() const;
    void newPlayerData() override;

protected:
    /// "clanWarsData", as the server has set it.
    struct Rules {
        std::vector<uint32_t> daysToPhases; ///< by day, from 1
        double scoreToClanCoinsRatio = 0;
        uint32_t powerRatingToScoreMultiplier = 1;
    };
    Rules rules() const;

private:
    double endOfPhase() const;
    uint32_t secondsUntil(double time) const;
    double _endOfDay = 0; // of the one that the settings are about
};
