/*
 * Reads item records from parsed values and translates between the one name a slot goes by and the
 * type and number kept for it.
 */
#include "client/items/KrPlayerItemData.h"

#include "client/mech/KrMechStructure.h"
#include "runtime/value/Value.h"

KrPlayerItemDataTemplate KrPlayerItemDataTemplate::parsePlayerItemData(const Value& object) {
    KrPlayerItemDataTemplate item;
    item.itemID = object["itemID"].toInt();
    item.colorID = object["colorID"].toUint();
    item.setSlotName(object["slotName"].text());
    return item;
}

std::string KrPlayerItemDataTemplate::getSlotName() const {
    return KrMechStructure::getEquipmentSlotByTypeAndID(equipmentType, equipmentID);
}

void KrPlayerItemDataTemplate::setSlotName(std::string_view name) {
    // One digit at most is split off: "sideWeapon3" gives "sideWeapon" and 3, while "drone" stays
    // whole with 0.
    const bool isNumbered = !name.empty() && std::isdigit(uint8_t(name.back()));
    equipmentID = isNumbered ? uint32_t(name.back() - '0') : 0;
    equipmentType = name.substr(0, name.size() - isNumbered);
}

void KrPlayerItemDataTemplate::resetEquippedData() {
    equipmentID = 0;
    equipped = 0;
}
