/*
 * Builds a table of item records from the rows that are compiled into the program. Each row
 * becomes a new record, which is entered under its own item ID.
 */
#include "client/items/catalogue/LocalItemsDB.h"

#include "client/items/KrItemData.h"
#include "client/items/catalogue/LocalItemsData.h"

namespace {
// Copies by field name, so the order of the columns doesn't matter here. A column that is added to
// the row needs its own line, or the record keeps whatever its constructor has set.
Ref<KrItemData> makeItem(const LocalItemRow& row) {
    auto item = make<KrItemData>();
    item->itemID = row.itemID;
    item->type = row.type;
    item->subType = row.subType;
    item->damageAddon = row.damageAddon;
    item->energyAddon = row.energyAddon;
    item->weight = row.weight;
    item->rangeBase = row.rangeBase;
    item->sortID = row.sortID;
    item->damageBase = row.damageBase;
    item->energyPerBlock = row.energyPerBlock;
    item->HPAddon = row.HPAddon;
    item->HPBase = row.HPBase;
    item->heatBase = row.heatBase;
    item->upgradeGoldCost = row.upgradeGoldCost;
    item->materialPowerContribution = row.materialPowerContribution;
    item->powerToUpgrade = row.powerToUpgrade;
    item->power = row.power;
    item->displayLevel = row.displayLevel;
    item->costGold = row.costGold;
    item->damageHeat = row.damageHeat;
    item->energyBase = row.energyBase;
    item->animation = row.animation;
    item->rangeAddon = row.rangeAddon;
    item->costHeat = row.costHeat;
    item->resist1 = row.resist1;
    item->specialStatus = row.specialStatus;
    item->upgradeToItemID = row.upgradeToItemID;
    item->damageType = row.damageType;
    item->costTokens = row.costTokens;
    item->stepsPerJump = row.stepsPerJump;
    item->uses = row.uses;
    item->fullName = row.fullName;
    item->HPPerBlock = row.HPPerBlock;
    item->stepsPerWalk = row.stepsPerWalk;
    item->level = row.level;
    item->heatPerBlock = row.heatPerBlock;
    item->minPowerToHave = row.minPowerToHave;
    item->resist2 = row.resist2;
    item->rockets = row.rockets;
    item->heatAddon = row.heatAddon;
    item->resist3 = row.resist3;
    item->damageEnergy = row.damageEnergy;
    item->push = row.push;
    item->bullets = row.bullets;
    item->costEnergy = row.costEnergy;
    item->absorbRatio = row.absorbRatio;
    // The one column that goes through a setter instead of a plain assignment.
    item->setGrp(row.grp);
    // Has no column of its own and starts out equal to sortID.
    item->finalSortID = row.sortID;
    // Also taken from costTokens, so the record holds the row's price twice: a row with 50 gives
    // 50 in both fields.
    item->costTokensDefault = row.costTokens;
    return item;
}
}

RecordTable<KrItemData> LocalItemsDB::getItemsArray() {
    RecordTable<KrItemData> items;
    for (const LocalItemRow& row : localItemRows) items.set(row.itemID, makeItem(row));
    return items;
}
