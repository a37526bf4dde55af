/*
 * Declares the tab that lists the inspected player's battles, filled at once or after the server's
 * answer.
 */
#pragma once

#include "client/arena/inspection/InspectionTab.h"

class Clip;
class KrReplayData;

/// The player's last battles. A tap plays one of them.
class InspectedReplays final : public InspectionTab {
public:
    explicit InspectedReplays(KrScreenInspectPlayer& screen) : InspectionTab(screen) {}
    void show() override;
    void rowTapped(int64_t replayID) override;
    void gotOnlinePlayerReplays();

private:
    Ref<Clip> createRow(const KrReplayData& replay, size_t number) const;
    // Judged from the side of the inspected player, not of the one who looks.
    bool hasWon(const KrReplayData& replay) const;
    uint32_t replaySubType() const;
};
