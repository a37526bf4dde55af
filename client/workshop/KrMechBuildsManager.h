#pragma once

#include "client/common/ManagerArea.h"
#include "client/workshop/KrMechBuildData.h"
#include "runtime/value/Value.h"

#include <vector>

/// Saved teams of three mechs. The selected one is what the player's first three mechs carry. The server keeps them:
/// {selectedBuildID, builds: [{name, mechStructures}]}. Where there are none yet, the first call makes them from the present mechs.
class KrMechBuildsManager final : public ManagerArea {
public:
    KrMechBuildsManager() { generateSingletonClassesPointers(); }

    static constexpr int32_t maxBuilds = 9;

    int32_t selectedBuildID = 0;
    std::vector<Ref<KrMechBuildData>> buildsData; ///< none, or as many as there can be
    bool dataCreated = false;

    bool isEnabled() const;

    // From the server and back. The items have to be there before builds can be read.
    void addPendingParseData(const Value& builds) { _pendingParsData = builds; }
    void parseDataIfPending();
    void parseData(const Value& builds);
    void createLocalBuildsDataIfNeeded();
    Value exportData() const;
    void forgetPlayer() override;

    Ref<KrMechBuildData> getBuildData(int32_t buildID); ///< to be changed in place, without what is no longer valid
    std::string getBuildName(int32_t buildID, bool defaultIfEmpty = false);
    void renameBuild(int32_t buildID, std::string_view name);
    void cloneBuild(int32_t sourceID, int32_t targetID);
    void updateCurrentBuild(); ///< from the player's mechs
    void loadSelectedBuild();  ///< onto the player's mechs
    void cleanAllBuildsFromDeletedItems();

    uint32_t getMechStructureWeight(int32_t buildID, uint32_t mechID);
    std::vector<int32_t> getBuildsWith3ReadyMechs() const;
    bool isItemInAnyBuild(uint32_t playerItemID);

    /// Where players have no more than three mechs, the others become the second team. False if they carried nothing.
    bool migrateMechs456ToBuild2();

private:
    Ref<KrMechStructure> playerMech(uint32_t mechID) const;
    void copyMechs(std::initializer_list<uint32_t> mechIDs, int32_t buildID);

    Value _pendingParsData;
};
