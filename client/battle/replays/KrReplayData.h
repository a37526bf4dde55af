#pragma once

#include "client/battle/replays/KrReplayStatus.h"
#include "client/common/SparseList.h"
#include "runtime/base/Object.h"

class KrMechStructure;
class KrReplayAction;

/// A past battle that can be watched again. The logged-in player is always side 1.
class KrReplayData final : public Object {
public:
    KrReplayData();
    ~KrReplayData() override;
    std::string whoFought(uint32_t reader) const; ///< "VS Rok" for Ada, "Ada VS Rok" for others, by the names that they had then

    uint32_t replayID = 0;
    double tsCreated = 0;
    uint32_t playerID1 = 0, playerID2 = 0;
    std::string playerName1, playerName2; ///< as sent: to be censored where they are shown
    int32_t level1 = 0, level2 = 0;
    std::string flag1, flag2;
    int32_t mapStepsTotal = 0;
    std::string floorBuffs;
    uint32_t numberOfTurns = 0;
    uint32_t wonPlayerID = 0; ///< 0 when somebody quit
    uint32_t quitPlayerID = 0;
    bool watched = false;
    bool replayInverted = false;                                                   ///< the sides were swapped
    uint32_t zelmoraPerPlayer = 1;                                                 ///< mechs a side
    SparseList<Ref<KrMechStructure>> player1MechStructures, player2MechStructures; ///< by mech number, from 1
    std::vector<Ref<KrReplayAction>> actions;
    std::vector<KrReplayStatus> status1, status2; ///< at the start, then after each action
    std::vector<std::string> player1Skills, player2Skills;
};
