#pragma once

#include "client/common/KrBaseClass.h"

class KrPlayerItemData;

/// A reward in a row: its picture and how much of it.
class MissionReward : public KrBaseClass {
public:
    MissionReward();
    void setIconByType(std::string_view type, const std::vector<Ref<KrPlayerItemData>>& items = {}); ///< an unknown type changes nothing
    void setIcon(const Ref<Node>& icon);                                                             ///< one with its middle on its origin
    void setText(std::string_view text);
    void pushRightAccordingToContent(); ///< by half of what the text leaves free

private:
    TextField& txtValues = child("txtValues");
    Node& mcSizer_icon = child("mcSizer_icon");
    Ref<Node> _icon;
};

// Other designs of the same.
class MissionDifficultyRewardFragments final : public MissionReward {};
class MissionDifficultyRewardSmaller final : public MissionReward {};
