#pragma once

class KrItemData;

/// Whether a new item is clearly better than the one that a mech carries.
class KrItemComparisonLogic {
public:
    KrItemComparisonLogic() = delete;
    /// Both are of the same type, and of one that is recommended; else it is an error.
    static bool shouldRecommendReplacingItem(const KrItemData& equipped, const KrItemData& candidate);
};
