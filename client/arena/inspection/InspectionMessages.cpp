/*
 * Takes the server's answers about inspected players, turns them into the game's own records and
 * keeps them in the inspection notes. Only then is the screen told, by the name of one of its
 * operations, because it reads the notes rather than the message. The last object ties each
 * message name to its handler when the program starts.
 */
#include "client/arena/InspectionNotes.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/MessageHandlers.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"

/// What the server says about players who are looked at.

namespace {
using Slots = KrMechStructure;

KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

Ref<KrPlayerItemData> readItem(const Value& record, const KrItemData& item) {
    const auto owned = make<KrPlayerItemData>();
    owned->playerItemID = record["playerItemID"].toUint();
    owned->itemID = item.itemID;
    owned->equipmentType = item.type;
    owned->equipped = record["equipped"].toUint();
    owned->power = record["power"].toReal(0);
    owned->weight = record["weight"].toUint();
    owned->durability = record["durability"].toUint();
    owned->colorID = record["colorID"].toUint();
    // Colour 0 means that the record names none; the item then gets the colour of its status and
    // level.
    if (owned->colorID == 0) owned->colorID = KrDataManager::getItemColorByLevel(item.specialStatus, item.displayLevel);
    // Only items that a mech can carry several of need to know which of their places they take.
    if (item.isMultiEquipmentItem()) owned->equipmentID = Slots::extractEquipmentIDFromEquipmentSlot(record["slotName"].toText());
    return owned;
}

// One pass over the inventory collects the kinds of part on each mech, a second one over the mech
// numbers picks those that could fight. A mech with torso, leg and a side weapon is in; one with
// torso and leg alone is out.
InspectionNotes::InspectedMechs readMechs(const Value& inventory) {
    InspectionNotes::InspectedMechs mechs;
    std::map<uint32_t, std::set<std::string>> parts;
    for (const Value& record : inventory.items()) {
        const auto item = data().itemsDB[record["itemID"].toInt()];
        // An item the client has no data for is skipped, since type, colour and place all depend
        // on that data.
        if (!item) continue;
        const auto owned = readItem(record, *item);
        mechs.inventory.set(owned->playerItemID, owned);
        // The item still goes into the inventory, but the mechs below are counted from 1, so it
        // can't help to complete one.
        if (owned->equipped == 0) OvLogger::log("ERROR - screenInspectPlayer - item data equipped = 0");
        // Side and top weapons are filed under one word, because either is enough.
        const bool isWeapon = item->type == Slots::SIDE_WEAPON || item->type == Slots::TOP_WEAPON;
        parts[owned->equipped].insert(isWeapon ? "weapon" : item->type);
    }
    // Counting upwards keeps the IDs in order, so the first mech shown is the one with the lowest
    // number.
    for (uint32_t mechID = 1; mechID <= data().mechSettings->battleMaxMechs; ++mechID)
        if (std::ranges::all_of(std::array{"torso", "leg", "weapon"}, [&](const char* part) { return parts[mechID].contains(part); }))
            mechs.activeMechIDs.push_back(mechID);
    return mechs;
}

void gotMechs(const Value& message, const Value& question) {
    InspectionNotes& notes = *data().inspectionNotes;
    // The player's ID is taken from the question. If the request failed, nothing is stored or
    // told, and the screen's own time limit ends the waiting.
    const uint32_t playerID = question["playerID"].toUint();
    if (playerID == 0 || !message["status"].toBool()) return;
    notes.inspectPlayerData[playerID] = readMechs(message["inventory"]);
    screens().tell(SCR_INSPECT_PLAYER, "mechsLoaded", playerID);
}

void gotStatistics(const Value& message) {
    const uint32_t playerID = message["playerID"].toUint();
    if (!message["status"].toBool()) return screens().tell(SCR_INSPECT_PLAYER, "achievementsNotAvailable", playerID);
    auto& counts = data().inspectionNotes->inspectPlayersStatistics[playerID];
    // Counts are overwritten type by type; a type that this answer doesn't mention keeps its
    // earlier count.
    for (const auto& [type, count] : message["statistics"].fields()) counts[std::string(type)] = count.toUint();
    screens().tell(SCR_INSPECT_PLAYER, "displayAchievements", playerID);
}

void gotGeneralData(const Value& message) {
    if (!message["status"].toBool()) return screens().screenConfirmation()->displayQuestionOrNotification("playerDoesNotExist");
    const uint32_t playerID = message["playerID"].toUint();
    // The values stand in the order of the record's fields. The name is censored before it is
    // stored, so whoever reads the notes gets the censored one.
    data().inspectionNotes->playersGeneralData[playerID] = {playerID,
                                                            TextChanges::getCensoredString(message["name"].toText()),
                                                            message["level"].toUint(),
                                                            message["ladderProgress"].toUint(),
                                                            message["clanID"].toUint(),
                                                            message["isOnline"].toBool(),
                                                            message["geo"].toText(),
                                                            message["lastDevice"].toText()};
    // Both screens take this message. If the inspection is open, it alone is told, even when the
    // ranking list is open too.
    const bool isInspecting = screens().isScreenOpened(SCR_INSPECT_PLAYER);
    screens().tell(isInspecting ? SCR_INSPECT_PLAYER : SCR_RANKING_LIST, "playerGeneralDataLoaded", playerID);
}

const MessageArea INSPECTION_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_LOBBY_GET_PLAYER_MECHS", gotMechs);
    on.answer("KRV_LOBBY_GET_PLAYER_STATISTICS", gotStatistics);
    on.answer("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", gotGeneralData);
});
}
