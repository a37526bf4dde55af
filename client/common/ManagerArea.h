#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"

/// A part of a manager that is a class of its own, reached by a pointer: `dataM->replays`. So only those who use it read its header. It
/// knows the managers as soon as its own one does, and hears when the player leaves and when the server has sent everything anew.
class ManagerArea : public Object, public HoldsPlayerData, protected ManagerAccess {
    friend class ManagerOfAreas;
};

/// A manager that has such areas.
class ManagerOfAreas : protected virtual ManagerAccess {
protected:
    template<class Area> Ref<Area> area() {
        const auto area = make<Area>();
        _areas.push_back(area.get());
        static_cast<ManagerAccess&>(*area) = *this;
        return area;
    }
    void shareManagers() { ///< those known by now
        for (ManagerArea* area : _areas) static_cast<ManagerAccess&>(*area) = *this;
    }

private:
    std::vector<ManagerArea*> _areas;
};
