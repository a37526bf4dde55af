/*
 * Keeps the player's saved teams and carries items between them and the real mechs. Builds arrive
 * through parseData or are created locally, with the first one copied from mechs 1 to 3;
 * exportData writes the form that parseData reads. updateCurrentBuild copies the mechs into the
 * selected build, and loadSelectedBuild does the reverse and overwrites the mechs, so a change to
 * them that should last has to be copied before another build is loaded.
 */
#include "client/workshop/KrMechBuildsManager.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr uint32_t PLAYER = KrDataManager::ONLINE_PLAYER_ID;
// A place in the list, counted from 0; the logs call it team 2.
constexpr int32_t SECOND_TEAM = 1;
constexpr std::string_view LOG = "ALERT: mech builds manager - ";
}

bool KrMechBuildsManager::isEnabled() const {
    // Without the setting, level 999 is asked for.
    const int32_t levelRequired = dataM->getGeneralSetting("mechBuildsMinXPLevel", "999").toInt();
    return !tutorialM->isTutorialActive() && dataM->myProfile()->level >= levelRequired;
}

// From the server and back.

void KrMechBuildsManager::parseDataIfPending() { parseData(std::exchange(_pendingParsData, {})); }

void KrMechBuildsManager::parseData(const Value& builds) {
    // Nothing pending leaves the builds and dataCreated as they were.
    if (!builds.toBool()) return;
    selectedBuildID = builds["selectedBuildID"].toInt();
    if (selectedBuildID < 0 || selectedBuildID >= maxBuilds) selectedBuildID = 0;
    buildsData.clear();
    for (const Value& build : builds["builds"].items()) {
        // Extra builds are dropped and missing ones filled up with empty, nameless ones. The list
        // then has exactly maxBuilds entries, which the lookups by id rely on.
        if (buildsData.size() == maxBuilds) break;
        buildsData.push_back(make<KrMechBuildData>(build["name"].toText(), build["mechStructures"]));
    }
    while (buildsData.size() < maxBuilds) buildsData.push_back(make<KrMechBuildData>("", Value()));
    dataCreated = true;
}

void KrMechBuildsManager::createLocalBuildsDataIfNeeded() {
    if (dataCreated) return;
    // With no builds in the value, all of them start empty. This call also sets dataCreated, which
    // must happen before copyMechs: that one comes back here through getBuildData and would
    // otherwise never end.
    parseData(Value::object({{"selectedBuildID", 0}}));
    copyMechs({1, 2, 3}, 0);
}

Value KrMechBuildsManager::exportData() const {
    Value builds = Value::list();
    for (const auto& build : buildsData) {
        // An empty build goes out as an empty list instead of 66 zeros, and is read back as empty
        // because the list has no three mechs.
        const Value mechs = build->isEmpty() ? Value::list() : build->getMechStructuresArray();
        builds.add(Value::object({{"name", build->buildName}, {"mechStructures", mechs}}));
    }
    return Value::object({{"selectedBuildID", selectedBuildID}, {"builds", builds}});
}

void KrMechBuildsManager::forgetPlayer() {
    _pendingParsData = {};
    selectedBuildID = 0;
    buildsData.clear();
    // The next access to a build then creates the data anew from the mechs of that moment.
    dataCreated = false;
}

// Single builds.

Ref<KrMechBuildData> KrMechBuildsManager::getBuildData(int32_t buildID) {
    createLocalBuildsDataIfNeeded();
    const auto build = buildsData.at(size_t(buildID));
    // Slots are checked at each access, so an item lost in the meantime is gone from the build
    // before the caller sees it. The caller gets the build itself, and changes to it stay.
    build->clearInvalidSlots();
    return build;
}

std::string KrMechBuildsManager::getBuildName(int32_t buildID, bool defaultIfEmpty) {
    createLocalBuildsDataIfNeeded();
    const std::string& name = buildsData.at(size_t(buildID))->buildName;
    if (!name.empty() || !defaultIfEmpty) return name;
    // Ids count from 0 but names from 1, so build 0 gets the number 1.
    return TextChanges::replaceStringInText(getSpecificText("mechBuilds_buildX"), "%NUMBER%", std::to_string(buildID + 1));
}

void KrMechBuildsManager::renameBuild(int32_t buildID, std::string_view name) {
    createLocalBuildsDataIfNeeded();
    buildsData.at(size_t(buildID))->buildName = name;
}

void KrMechBuildsManager::cloneBuild(int32_t sourceID, int32_t targetID) {
    const auto source = getBuildData(sourceID), target = getBuildData(targetID);
    target->buildName = source->buildName;
    // Copying through lists gives the target mech structures of its own; a later change to one
    // build doesn't reach the other.
    target->buildMechStructuresFromArray(source->getMechStructuresArray());
}

void KrMechBuildsManager::cleanAllBuildsFromDeletedItems() {
    for (const auto& build : buildsData) build->cleanBuildFromDeletedItems();
}

// Builds and the player's mechs.

Ref<KrMechStructure> KrMechBuildsManager::playerMech(uint32_t mechID) const {
    const auto player = dataM->playersData[PLAYER];
    // Null stands for an unknown player as well as for a mech that isn't there; the callers have
    // to check it.
    return player ? player->mechStructures[mechID] : nullptr;
}

/// Mechs 4 to 6 become the build's three, as the first ones do.
void KrMechBuildsManager::copyMechs(std::initializer_list<uint32_t> mechIDs, int32_t buildID) {
    const auto build = getBuildData(buildID);
    for (const uint32_t mechID : mechIDs) {
        const auto mech = playerMech(mechID);
        // Mech 4 gives (4 - 1) % 3 = 0 and mech 6 gives 2, the same places as mechs 1 and 3.
        KrMechStructure& copy = *build->mechStructures.at((mechID - 1) % KrMechBuildData::MECHS);
        // A mech that isn't there empties its slots in the build, so nothing of the former team
        // stays behind.
        for (const std::string_view slot : KrMechBuildData::arrayStructure) copy.setSlot(slot, mech ? mech->getSlot(slot) : 0);
    }
    // setSlot leaves the build's set of ids untouched. Reading the build in again refills it and
    // drops items that are no longer owned or stand there twice.
    build->cleanBuildFromDeletedItems();
}

void KrMechBuildsManager::updateCurrentBuild() {
    createLocalBuildsDataIfNeeded();
    copyMechs({1, 2, 3}, selectedBuildID);
}

void KrMechBuildsManager::loadSelectedBuild() {
    const auto player = dataM->playersData[PLAYER];
    const auto build = getBuildData(selectedBuildID);
    // All items are taken off first, so those that the build doesn't use end up on no mech.
    for (const auto& item : player->items) item->resetEquippedData();
    for (uint32_t mechID = 1; mechID <= KrMechBuildData::MECHS; ++mechID) {
        KrMechStructure& mech = *player->mechStructures[mechID];
        mech.resetStructure();
        for (const std::string_view slot : KrMechBuildData::arrayStructure) {
            const uint32_t playerItemID = build->mechStructures.at(mechID - 1)->getSlot(slot);
            const auto item = playerItemID ? dataM->getPlayerItemData(PLAYER, playerItemID) : nullptr;
            if (!item) continue;
            // The mech's slot and the item's own data record the same mounting from two sides, so
            // they are set together.
            mech.setSlot(slot, playerItemID);
            item->equipped = mechID;
            item->setSlotName(slot);
        }
    }
    player->updateMechsWeight();
}

// Answers whether mechs 4 to 6 carried anything, and so whether data has changed, even if their
// items were only taken off. A second run finds these mechs empty and answers false.
bool KrMechBuildsManager::migrateMechs456ToBuild2() {
    const std::initializer_list<uint32_t> others{4, 5, 6};
    const auto carriesItems = [this](uint32_t mechID) {
        const auto mech = playerMech(mechID);
        return mech && mech->hasAtLeastOneItem();
    };
    if (std::ranges::none_of(others, carriesItems)) return false;
    OvLogger::log(std::string(LOG) + "starting mechs 4 5 6 migration");
    if (getBuildData(SECOND_TEAM)->isEmpty()) {
        // Has to come before the mechs are reset below, as it reads their slots.
        copyMechs(others, SECOND_TEAM);
        OvLogger::log(std::string(LOG) + "migrating mechs 4 5 6 to team 2");
    } else {
        OvLogger::log(std::string(LOG) + "team 2 is not empty, cannot migrate mechs 4 5 6");
    }
    OvLogger::log(std::string(LOG) + "unequipping all items from mechs 4 5 6");
    const auto player = dataM->playersData[PLAYER];
    // This happens also when team 2 was already in use; the items then lie unmounted in the
    // inventory.
    for (const auto& item : player->items)
        if (item->equipped > KrMechBuildData::MECHS) item->resetEquippedData();
    for (const uint32_t mechID : others)
        if (const auto mech = playerMech(mechID)) mech->resetStructure();
    player->updateMechsWeight();
    return true;
}

// Questions.

uint32_t KrMechBuildsManager::getMechStructureWeight(int32_t buildID, uint32_t mechID) {
    // getBuildData has just cleared slots whose item is unknown, which is why the weight below is
    // read without a check. mechID runs from 1 to 3; at() throws for others.
    const auto mech = getBuildData(buildID)->mechStructures.at(mechID - 1);
    uint32_t weight = 0;
    for (const std::string_view slot : KrMechBuildData::arrayStructure)
        if (const uint32_t playerItemID = mech->getSlot(slot)) weight += dataM->getItemByPlayerItemID(playerItemID, PLAYER)->weight;
    return weight;
}

std::vector<int32_t> KrMechBuildsManager::getBuildsWith3ReadyMechs() const {
    std::vector<int32_t> ready;
    // Creates no local data, so before there are builds the answer is empty. The ids count from 0.
    for (size_t i = 0; i < buildsData.size(); ++i)
        if (std::ranges::all_of(buildsData[i]->mechStructures, PlayerMechs::isMechStructureReadyForBattle)) ready.push_back(int32_t(i));
    return ready;
}

/// The selected one is what the mechs carry now, not what they did when it was last looked at.
bool KrMechBuildsManager::isItemInAnyBuild(uint32_t playerItemID) {
    createLocalBuildsDataIfNeeded();
    const auto item = dataM->getPlayerItemData(PLAYER, playerItemID);
    // A mounted item counts on whichever mech it is, also on those beyond the first three.
    if (item && item->equipped > 0) return true;
    const auto& selected = buildsData.at(size_t(selectedBuildID));
    // Skipping the selected build lets an item that was just taken off count as free, although
    // that build may still list it.
    return std::ranges::any_of(
        buildsData, [&](const auto& build) { return build != selected && build->availablePlayerItemIDs.contains(playerItemID); });
}
