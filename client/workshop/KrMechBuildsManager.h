#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

/// Saved sets of three mechs.
class KrMechBuildsManager final : public Object {
public:
    bool isEnabled() const { return unbuilt("KrMechBuildsManager.isEnabled"); }
    int32_t selectedBuildID = 0;
    void addPendingParseData(const Value&) { unbuilt("KrMechBuildsManager.addPendingParseData"); }
    void parseDataIfPending() { unbuilt("KrMechBuildsManager.parseDataIfPending"); }
    void createLocalBuildsDataIfNeeded() { unbuilt("KrMechBuildsManager.createLocalBuildsDataIfNeeded"); }
    void updateCurrentBuild() { unbuilt("KrMechBuildsManager.updateCurrentBuild"); }
    void resetOnLogout() { unbuilt("KrMechBuildsManager.resetOnLogout"); }
    bool isItemInAnyBuild(uint32_t) const { return unbuilt("KrMechBuildsManager.isItemInAnyBuild"); }
    std::string getBuildName(int32_t, bool = false) const { return unbuilt("KrMechBuildsManager.getBuildName"); }
    /// {selectedBuildID, builds: [{name, mechStructures}]}
    Value exportData() const {
        unbuilt("KrMechBuildsManager.exportData");
        return Value::object({{"selectedBuildID", selectedBuildID}, {"builds", Value::list()}});
    }
};
