/*
 * Keeps the capped power range, the allowed damage types and the unfinished mech together, so that
 * the drawing steps share them and one object serves one mech.
 */
#pragma once

#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"

class KrDataManager;

/// Draws the items of one mech from the catalogue in use.
class RandomMech {
public:
    RandomMech(const KrDataManager& data, ComputerMechs::PowerRatings powerRatings);
    Ref<KrMechStructure> build(); ///< once

private:
    using ItemIDs = ItemCatalogues::ItemIDs;
    using PowerRatings = ComputerMechs::PowerRatings;
    // Pairs the name that forms the "module_" key with the catalogue member that lists those
    // modules by level; the two must belong together.
    struct Effect {
        std::string name;
        SparseList<ItemIDs> ItemCatalogues::*modulesByLevel;
    };

    uint32_t drawBody(std::string_view type) const;
    void addWeapons(std::string_view type);
    void addModules();
    uint32_t drawModule(const Effect& effect) const;

    ItemIDs find(std::string_view type, PowerRatings powerRatings) const;
    ItemIDs findNear(std::string_view type, PowerRatings& powerRatings) const;
    uint32_t unlockedSlots(std::string_view type) const;
    int32_t highestLevel(std::string_view kind) const;

    // Held by reference, so the data must outlive this object.
    const KrDataManager& _data;
    const PowerRatings _powerRatings;
    const std::vector<int32_t> _damageTypes;
    const Ref<KrMechStructure> _mech;
};
