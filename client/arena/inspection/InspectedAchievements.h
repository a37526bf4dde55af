#pragma once

#include "client/arena/inspection/InspectionTab.h"
#include "client/quests/Achievements.h"

class Clip;

/// What the player has achieved, and how much of all there is.
class InspectedAchievements final : public InspectionTab {
public:
    explicit InspectedAchievements(KrScreenInspectPlayer& screen) : InspectionTab(screen) {}
    void show() override;
    void displayAchievements(uint32_t playerID);
    void achievementsNotAvailable(uint32_t playerID);

private:
    Ref<Clip> createRow(const Achievement& achievement) const;
};
