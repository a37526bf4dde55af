#pragma once

#include "runtime/base/Object.h"

#include <array>
#include <set>
#include <string>
#include <string_view>

class KrMechStructure;
class Value;

/// A saved team: what three mechs carry. No item stands in it twice, and none that the player doesn't own.
class KrMechBuildData final : public Object {
public:
    static constexpr uint32_t MECHS = 3;
    static const std::array<std::string_view, 22> arrayStructure; ///< the slots of a build, in the order of its lists

    KrMechBuildData(std::string name, const Value& mechs);

    std::string buildName;                                  ///< empty as long as the player gives none
    std::array<Ref<KrMechStructure>, MECHS> mechStructures; ///< they hold player item ids
    std::set<uint32_t> availablePlayerItemIDs;              ///< all of them

    bool isEmpty() const { return availablePlayerItemIDs.empty(); }
    void buildMechStructuresFromArray(const Value& mechs); ///< three lists; of another shape, the build is empty
    Value getMechStructuresArray() const;
    void cleanBuildFromDeletedItems();
    void clearInvalidSlots(); ///< of items that are gone, or of another type than the slot
    void updateAvailableItems();

private:
    void clear();
};
