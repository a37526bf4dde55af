/*
 * A panel that finds its text fields and boxes by name and keeps hold of the clips that it adds.
 */
#pragma once

#include "client/common/KrBaseClass.h"

/// A clan at war: its name, leader, rank and flag.
class KrClanOverview final : public KrBaseClass {
public:
    KrClanOverview();
    void initialize(std::string_view clanName, std::string_view leaderName, std::string_view flag, uint32_t ladderProgress,
                    std::string_view title = "");
    void showMyClan();

private:
    void removeFlag();

    TextField& txtName = child("txtName");
    // Null where the clip has no such child; initialize then leaves that part out.
    TextField *txtLeader = optionalChild("txtLeader"), *txtTitle = optionalChild("txtTitle");
    Node &mcFlagBox = child("mcSizer_flag"), *mcRankBox = optionalChild("mcSizer_rank");
    // Kept so that the next initialize can take them off again.
    Ref<Clip> _flag, _rank;
};
