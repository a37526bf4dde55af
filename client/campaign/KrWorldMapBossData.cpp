/*
 * Turns the boss's table of slots and item IDs into two forms: a list of inventory items for
 * battle and a mech structure for its picture. Both walk the same SLOTS array, whose order decides
 * which slots take the boss's colour and which are drawn, and both get that colour from the
 * campaign settings by the boss's name.
 */
#include "client/campaign/KrWorldMapBossData.h"

#include "client/campaign/CampaignSettings.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/utils/OvLogger.h"

namespace {
using Mech = KrMechStructure;

/// In the order of the inventory. Torso and leg are there even when they are missing.
constexpr std::array<std::string_view, 21> SLOTS{
    Mech::TORSO,        Mech::LEG,          Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4,
    Mech::TOP_WEAPON_1, Mech::TOP_WEAPON_2, Mech::DRONE,         Mech::TELEPORT,      Mech::CHARGE,        Mech::HARPOON,
    Mech::SHIELD,       Mech::PERK,         Mech::MODULE_1,      Mech::MODULE_2,      Mech::MODULE_3,      Mech::MODULE_4,
    Mech::MODULE_5,     Mech::MODULE_6,     Mech::MODULE_7};
// Counted from the front of SLOTS: torso to drone take the boss's colour, torso to the second top
// weapon make the picture. Reordering SLOTS shifts both.
constexpr size_t IN_ITS_COLOUR = 9, IN_ITS_PICTURE = 8; // the first of them
constexpr uint32_t MODULE_COLOR_ID = 9;

int32_t itemIn(const KrWorldMapBossData& boss, std::string_view slot) {
    const auto item = boss.items.find(slot);
    return item != boss.items.end() ? item->second : 0;
}
}

// An unnamed boss is logged and gets the fallback colour 21.
uint32_t KrWorldMapBossData::colorID() const {
    if (!name.empty()) return KrDataManager::gi()->campaignSettings->missionBossData[name]["color"].toUint();
    OvLogger::log("ERROR: asked for mech color while name is not set");
    return COLOR_ID;
}

std::vector<Ref<KrPlayerItemData>> KrWorldMapBossData::getPlayerItemsData() const {
    std::vector<Ref<KrPlayerItemData>> all;
    const uint32_t colour = colorID();
    for (size_t place = 0; place < SLOTS.size(); ++place) {
        const std::string_view slot = SLOTS[place];
        const int32_t itemID = itemIn(*this, slot);
        if (itemID == 0 && slot != Mech::TORSO && slot != Mech::LEG) continue;
        const auto& item = all.emplace_back(make<KrPlayerItemData>());
        item->itemID = itemID;
        item->equipmentID = Mech::extractEquipmentIDFromEquipmentSlot(slot);
        // Cuts the trailing digits, so that numbered slots of one kind share a type; a name ending
        // in 12 loses both.
        item->equipmentType = slot.substr(0, slot.find_last_not_of("0123456789") + 1);
        if (place < IN_ITS_COLOUR) item->colorID = colour;
        if (slot.starts_with(Mech::MODULE)) item->colorID = MODULE_COLOR_ID;
    }
    return all;
}

Ref<KrMechStructure> KrWorldMapBossData::getBossMechStructure() const {
    const auto mech = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
    mech->initialize(0, 0);
    const uint32_t colour = colorID();
    for (const std::string_view slot : std::span(SLOTS).first(IN_ITS_PICTURE)) {
        // Empty slots are set too, to 0.
        mech->setSlot(slot, uint32_t(itemIn(*this, slot)));
        mech->setColorID(slot, colour);
    }
    return mech;
}
