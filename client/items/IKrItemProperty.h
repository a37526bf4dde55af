#pragma once

#include "client/common/KrClip.h"

#include <functional>

/// A row of the properties panel. Owners of a panel choose the class of its rows: a design of the same name, which may hold an
/// `mcGeneralSizer` for its size in the grid.
class IKrItemProperty : public KrClip {
public:
    struct Figures {
        double value = 0;
        double comparedValue = 0;
        double addon = 0; ///< a range goes from the value to value + addon
        double comparedAddon = 0;
        bool isCost = false;  ///< the less the better
        bool isReach = false; ///< from the first step that can be hit to the last: what counts is how many there are
    };
    virtual void initNameOnly(std::string_view text) = 0; ///< a message
    virtual void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
                      bool percentages = false, bool isNameOnly = false) = 0;
};
using ItemPropertyClass = std::function<Ref<IKrItemProperty>()>;
