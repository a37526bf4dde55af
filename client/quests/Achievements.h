#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/SparseList.h"

#include <map>

struct Achievement {
    int32_t achievementID = 0;
    std::string type; ///< the statistic that counts
    uint32_t level = 0;
    uint32_t requirement = 0;
};

/// What there is to be achieved in battles, as a player's page shows it.
class Achievements final : public ManagerArea {
public:
    std::map<int32_t, Achievement> achievementsDB;
    std::map<std::string, SparseList<int32_t>, std::less<>> achievementsSortedDB; ///< ids by type and level
    void sortAchievements();
    std::string getAchievmentDescriptionText(const Achievement& achievement) const;
};
