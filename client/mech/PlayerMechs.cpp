/*
 * Builds the mechs of each player slot from its owned items and answers questions about them. The
 * items hold the truth about what is mounted where, and the mech structures are derived from them.
 * A change is therefore made on the items first, then updateMechStructure refills the mech, and
 * then the weights are brought up to date. createPlayerData has to run first for a slot, as the
 * other methods look its data up in playersData. The checks on readiness, weight and matching
 * parts read the derived structures and change nothing.
 */
#include "client/mech/PlayerMechs.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrMechStatsResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/KrMechEquipmentRecommender.h"

#include <set>

namespace {
using Campaign = KrSinglePlayerManager;
using Helper = KrCampaignMechsHelper;
using Items = std::vector<Ref<KrPlayerItemData>>;
using Mech = KrMechStructure;

// Drones and the special items are not among them, so they neither arm a mech nor count as weapons
// that need jumping legs.
constexpr std::array WEAPON_SLOTS{Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3,
                                  Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,  Mech::TOP_WEAPON_2};

/// Enemies in battles that the server runs wear the colour of the mission.
uint32_t forcedColorID(const KrDataManager& data, uint32_t playerID) {
    // A result of 0 forces nothing, and the items keep their own colours.
    const bool isEnemy = KrDataManager::getInterfacePlayerID(playerID) == 2;
    if (!isEnemy || !(BattleTypeResolver::isCampaignOnServer() || BattleTypeResolver::isRaidOnServer())) return 0;
    return data.battleState->battleSubType == Campaign::ENEMY_TYPE_BOSS ? Campaign::MISSION_COLOR_BOSS
                                                                        : data.myProfile()->campaign->mission_colorID;
}

/// Somebody new finds the first items in the order in which the tutorial has them mounted.
void putFirstItemsInOrder(const KrPlayerProfile& profile, Items& items) {
    constexpr std::array ORDER{Helper::getTutorial_hanger1_torso(), Helper::getTutorial_hanger1_leg(),
                               Helper::getTutorial_hanger1_sideWeapon()};
    const bool isNew = profile.level == 1 && profile.battles->onlineBattles == 0 && profile.battles->battlesVSComputer == 0;
    const bool isMounted = std::ranges::any_of(items, [](const auto& item) { return item->equipped > 0; });
    // All of this must hold: a new player, exactly as many items as ORDER has, and none mounted.
    // An item that ORDER lacks is found at its end and so sorts last, and the stable sort keeps
    // such items in their former order.
    if (isNew && items.size() == ORDER.size() && !isMounted)
        std::ranges::stable_sort(items, {}, [&](const auto& item) { return std::ranges::find(ORDER, item->itemID); });
}

/// Brings the user's items into line with the server's, and counts what differed.
class EquipmentCorrection {
public:
    explicit EquipmentCorrection(KrDataManager& data) : _data(data) {}

    // Call this for every entry before dismountOthers, which takes whatever was not noted here as
    // wrongly mounted.
    void mount(const Value& entry, uint32_t mechID) {
        // Set before the early return, so a mech counts as listed by the server even when its
        // entry names an unknown item.
        _lastMechID = mechID;
        const auto playerItem = _data.getPlayerItemData(0, entry["playerItemID"].toUint());
        const auto item = _data.itemCatalogues->itemsDB_online[entry["itemID"].toInt()];
        if (!playerItem || !item) return;
        const uint32_t equipmentID = item->isMultiEquipmentItem() ? Mech::extractEquipmentIDFromEquipmentSlot(entry["slotName"].text()) : 0;
        // The exchange writes the server's value and compares the old one in a single step. An
        // item with both a wrong number and a wrong mech counts as two mismatches.
        if (std::exchange(playerItem->equipmentID, equipmentID) != equipmentID) count("1: pve player equipment", *playerItem);
        if (std::exchange(playerItem->equipped, mechID) != mechID) count("2: pve player equipped", *playerItem);
        _mounted.insert(playerItem->playerItemID);
    }
    void dismountOthers() {
        for (const auto& playerItem : _data.myPlayerData()->items) {
            // Mechs after the last one with an entry are left alone. If the server lists items for
            // mechs 1 and 2, an item on mech 3 stays, while an unlisted one on mech 2 comes off.
            // With no entries at all, _lastMechID is 0 and nothing is dismounted.
            if (!playerItem->equipped || playerItem->equipped > _lastMechID || _mounted.contains(playerItem->playerItemID)) continue;
            playerItem->resetEquippedData();
            count("3: pve player equipment", *playerItem);
        }
    }
    uint32_t mismatches() const { return _mismatches; }

private:
    void count(std::string_view kind, const KrPlayerItemData& playerItem) {
        const auto item = _data.itemCatalogues->itemsDB_online[playerItem.itemID];
        OvLogger::log("WARNING " + std::string(kind) + " mismatch for playerItemID: " + std::to_string(playerItem.playerItemID) + " " +
                      (item ? item->fullName : ""));
        ++_mismatches;
    }

    KrDataManager& _data;
    std::set<uint32_t> _mounted;
    uint32_t _lastMechID = 0;
    uint32_t _mismatches = 0;
};
}

// Building.

void PlayerMechs::createPlayerData(uint32_t playerID) {
    const auto profile = dataM->playersProfile[playerID];
    if (playerID == KrDataManager::LOCAL_PLAYER_ID) profile->playerName = getGeneralText("guest");

    const auto player = make<KrPlayerData>();
    player->playerItemIDCounter = 1;
    // Mechs are numbered from 1, which is why loops over mechStructures start there.
    for (uint32_t mechID = 1; mechID <= dataM->mechSettings->inventoryMaxMechs; ++mechID) {
        const auto mech = make<Mech>(Mech::ITEM_TYPE_PLAYER_ITEM_ID);
        mech->initialize(playerID, mechID);
        player->mechStructures.set(mechID, mech);
    }
    const uint32_t colorID = forcedColorID(*dataM.get(), playerID);
    for (const auto& [playerItemID, record] : dataM->playersInventory[playerID]) {
        const auto playerItem = make<KrPlayerItemData>(*record, playerItemID);
        if (colorID > 0) playerItem->colorID = colorID;
        player->items.push_back(playerItem);
        // Ends one above the last id: after items 3, 4 and 9 the next new item gets 10. An empty
        // inventory leaves it at 1.
        player->playerItemIDCounter = playerItemID + 1; // they come in the order of their ids
    }
    player->updateExistingPlayerItemIDs();
    // Has to come before updateMechs, which finds the player through playersData.
    dataM->playersData.set(playerID, player);

    if (playerID == KrDataManager::ONLINE_PLAYER_ID) {
        putFirstItemsInOrder(*profile, player->items);
        dataM->singlePlayerM->premiumBoxTutorialManager->beginTrackingUserProgress();
    }
    updateMechs(playerID);
    player->selectedMechID = profile->initialSelectedMechID;
}

void PlayerMechs::updateMechs(uint32_t playerID) {
    KrPlayerData& player = *dataM->playersData[playerID];
    // Places without a structure are skipped, as updateMechStructure uses the mech without
    // checking it.
    for (uint32_t mechID = 1; mechID < player.mechStructures.size(); ++mechID)
        if (player.mechStructures[mechID]) updateMechStructure(playerID, mechID);
    player.updateMechsWeight();
}

// Empties the mech and fills it again from the items that name it, so an item taken off leaves no
// trace. If two items claim one slot, the later one in the list stays. The weight is not touched
// here; callers follow up with updateMechsWeight.
void PlayerMechs::updateMechStructure(uint32_t playerID, uint32_t mechID) {
    const auto player = dataM->playersData[playerID];
    const auto mech = player->mechStructures[mechID];
    mech->resetStructure();
    for (const auto& playerItem : player->items) {
        const auto item = dataM->itemsDB[playerItem->itemID];
        if (!item) OvLogger::log(" ! ! ! ERROR - ITEM ID " + std::to_string(playerItem->itemID) + " DOES NOT EXIST");
        if (!item || playerItem->equipped != mechID) continue;
        // The slot's name comes from the player's item and its behaviour from the catalogue, so a
        // disagreement between them stops the build. By then the mech has been reset and may be
        // only partly filled.
        if (item->type != playerItem->equipmentType)
            throw std::runtime_error("ItemDB<->PlayerItemData mismatch! ItemDB of type " + item->type + " while equipmentType is of type " +
                                     playerItem->equipmentType);
        // An item of a type with several slots can't be placed without its number. It is logged
        // and left out of the mech, but stays marked as equipped.
        if (item->isMultiEquipmentItem() && playerItem->equipmentID == 0)
            OvLogger::log("ERROR partName:" + playerItem->getSlotName());
        else
            mech->setSlot(playerItem->getSlotName(), playerItem->playerItemID);
    }
}

// Mounting.

std::vector<MountedItem> PlayerMechs::createPlayerItemsArr() const {
    std::vector<MountedItem> mounted;
    for (const auto& item : dataM->myPlayerData()->items) {
        if (!item->equipped) continue;
        // Number 0 means a type with a single slot, so the name is "torso" without a number, but
        // "sideWeapon2" for the second side weapon.
        const std::string number = item->equipmentID ? std::to_string(item->equipmentID) : "";
        mounted.push_back({item->equipmentType + number, item->equipped, item->playerItemID});
    }
    return mounted;
}

void PlayerMechs::equipSpecificItem(uint32_t playerItemID, uint32_t equipmentID) {
    constexpr uint32_t MECH = 1;
    const uint32_t playerID = dataM->player1PlayerID;
    const auto player = dataM->myPlayerData();
    const auto playerItem = player->getPlayerItemBy(playerItemID);
    const std::string slotName = Mech::getEquipmentSlotByTypeAndID(dataM->itemsDB[playerItem->itemID]->type, equipmentID);

    const uint32_t before = player->mechStructures[MECH]->getSlot(slotName);
    // The former item must be released before the new one is mounted. If both are the same item,
    // the reverse order would clear what has just been set.
    if (before > 0) player->getPlayerItemBy(before)->resetEquippedData();
    playerItem->equipped = MECH;
    playerItem->setSlotName(slotName);
    updateMechStructure(playerID, MECH);
    player->updateMechsWeight();

    const auto hub = screensM->screenTransitionsManager();
    // Taken only after the items have changed, since the list is made from their equipped data.
    hub->mechItemsDataToSave = createPlayerItemsArr();
    hub->sendChanges(); // again after the next login, if the server hasn't heard of them
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    dataM->mechEquipmentRecommander->checkRecommendationForNextItem();
}

void PlayerMechs::syncPlayerItemsWithServerData(const Value& equipmentByMech) {
    constexpr int32_t PRIORITY = Analytics::ANALYTICS_PRIORITY_HIGHEST;
    // No data means no statement from the server, so everything stays mounted as it is.
    if (equipmentByMech.isNothing()) return;
    EquipmentCorrection correction(*dataM.get());
    for (uint32_t mechID = 1; mechID <= dataM->mechSettings->battleMaxMechs; ++mechID) {
        for (const Value& entry : equipmentByMech[std::to_string(mechID)].items()) correction.mount(entry, mechID);
    }
    correction.dismountOthers();
    // When both sides agree, the structures are still right and neither the event nor the rebuild
    // is needed.
    if (correction.mismatches() == 0) return;
    dataM->analytics->trackEvent(PRIORITY, "Desync", "PvE", "itemsOutOfSync", correction.mismatches());
    updateMechs(dataM->player1PlayerID);
}

// Readiness.

std::vector<std::string> PlayerMechs::mechMissingPartsForBattle(const KrMechStructure& mech) {
    std::vector<std::string> missing;
    if (!mech.torso) missing.emplace_back(Mech::TORSO);
    if (!mech.leg) missing.emplace_back(Mech::LEG);
    const bool isArmed = std::ranges::any_of(WEAPON_SLOTS, [&](std::string_view slotName) { return mech.getSlot(slotName) > 0; });
    // One entry stands for all weapon slots, so a mech without weapons lacks one part and not six.
    if (!isArmed) missing.emplace_back("weapon");
    return missing;
}

bool PlayerMechs::isMechStructureReadyForBattle(const Ref<KrMechStructure>& mech) {
    return mech && mechMissingPartsForBattle(*mech).empty();
}

// A missing player or mech counts as not ready and is no error.
bool PlayerMechs::isMechReadyForBattle(uint32_t mechID, uint32_t playerID) const {
    const auto player = dataM->playersData[playerID ? playerID : dataM->player1PlayerID];
    return player && isMechStructureReadyForBattle(player->mechStructures[mechID]);
}

int PlayerMechs::progressOfBuilding(uint32_t mechID) const {
    const auto mech = dataM->myPlayerData()->mechStructures[mechID];
    // A mech that carries only kits or a perk still counts as not begun.
    if (!mech || !mech->hasAtLeastOneItem()) return 0;
    return isMechStructureReadyForBattle(mech) ? 2 : 1;
}

/// Two mechs fight from the first two places. Whoever builds his second one on the third platform has left a gap.
std::vector<uint32_t> PlayerMechs::placesWithoutGap() const {
    if (progressOfBuilding(2) > 0 || progressOfBuilding(3) == 0) return {};
    // Indexed by the present mech number, with entry 0 unused: entry 2 is 3 and entry 3 is 2, so
    // those two change places and the others stay. The swap is offered as soon as mech 3 has its
    // first item, not only when it can fight.
    return {0, 1, 3, 2, 4, 5, 6};
}

bool PlayerMechs::areMechsReadyForBattle(uint32_t count) const { return firstMechNotReady(count) == 0; }

uint32_t PlayerMechs::firstMechNotReady(uint32_t count) const {
    // Stops at the first gap: if mechs 1 and 3 are ready and 2 is not, the answer for a count of 3
    // is 2. A count of 0 gives 0.
    for (uint32_t mechID = 1; mechID <= count; ++mechID)
        if (!isMechReadyForBattle(mechID)) return mechID;
    return 0;
}

// Overweight.

int32_t PlayerMechs::getOverloadHPPenaltyForWeight(uint32_t weight) const {
    // The comparison also guards the unsigned subtraction, which would wrap for a lighter mech.
    // With a limit of 1000 and a penalty of 15, a weight of 1010 costs 10 * 15 = 150 HP.
    return weight > dataM->mechSettings->weightMax
               ? int32_t((weight - dataM->mechSettings->weightMax) * dataM->mechSettings->weightOverloadHPPenalty)
               : 0;
}

int32_t PlayerMechs::getOverloadHPPenalty(const Items& items, bool countWeights) const {
    uint32_t weight = 0;
    // Without countWeights the sum stays 0, which is never above the limit, so the penalty is 0.
    for (const auto& item : items) weight += countWeights ? item->weight : 0;
    return getOverloadHPPenaltyForWeight(weight);
}

uint32_t PlayerMechs::mechIsOverWeight(const std::vector<uint32_t>& mechIDs) const {
    const auto player = dataM->myPlayerData();
    // The tolerance lies on top of weightMax. With 1000 and 10, a mech of 1005 passes here but
    // pays the HP penalty, while one of 1011 is reported. The weights are those of the last
    // updateMechsWeight.
    const uint32_t limit = dataM->mechSettings->weightMax + dataM->weightOverload();
    const auto found = std::ranges::find_if(mechIDs, [&](uint32_t mechID) {
        const auto mech = player->mechStructures[mechID]; // a server may allow fewer than three
        return mech && mech->mechWeight > limit;
    });
    return found != mechIDs.end() ? *found : 0;
}

// Adds up the base HP of the torso, leg and modules that this mech carries, turns it into the
// maximum and takes off the penalty. At least 1 HP must remain: a maximum of 1200 with a penalty
// of 1200 is invalid, with 1199 it is not. A mech without torso or leg is not judged, and the mech
// must exist.
bool PlayerMechs::doesMechHaveInvalidHPDueToOverload(uint32_t mechID) const {
    const auto player = dataM->myPlayerData();
    const auto mech = player->mechStructures[mechID];
    if (!mech->canBeDisplayed()) return false;
    int32_t HP = 0;
    for (const auto& playerItem : player->items) {
        const auto item = dataM->itemsDB[playerItem->itemID];
        const bool hasHP = item && (item->type == Mech::TORSO || item->type == Mech::LEG || item->type == Mech::MODULE);
        if (hasHP && playerItem->equipped == mechID) HP += item->HPBase;
    }
    return KrMechStatsResolver::getHPMax(HP, dataM->player1PlayerID) - getOverloadHPPenaltyForWeight(mech->mechWeight) < 1;
}

// What doesn't go together.

bool PlayerMechs::isResistanceStacking(uint32_t mechID, const KrItemData& module, std::string_view slotName) const {
    if (module.type != Mech::MODULE) return false;
    const auto player = dataM->myPlayerData();
    for (uint32_t number = 1; number <= maxEquipment(Mech::MODULE); ++number) {
        const std::string otherSlot = Mech::getEquipmentSlotByTypeAndID(Mech::MODULE, number);
        // The module's own target slot counts as empty, because what is there now would be
        // replaced.
        const uint32_t playerItemID = otherSlot == slotName ? 0 : player->mechStructures[mechID]->getSlot(otherSlot);
        const auto other = playerItemID > 0 ? player->getItemBy(playerItemID) : nullptr;
        const auto both = [&](int32_t KrItemData::*resistance) { return (module.*resistance) > 0 && (*other).*resistance > 0; };
        // The check of `other` must stay in front, as `both` dereferences it. Only the same kind
        // clashes: two modules with resist1 do, one with resist1 and one with resist2 don't.
        if (other && (both(&KrItemData::resist1) || both(&KrItemData::resist2) || both(&KrItemData::resist3))) return true;
    }
    return false;
}

// Works from both sides, so the order of mounting doesn't matter. A new leg is checked against the
// mounted weapons, and a new weapon against the mounted leg. Without a leg a weapon passes, and
// the clash shows when the leg is added.
bool PlayerMechs::wouldFireJumpWithoutJumping(uint32_t mechID, const KrItemData& added) const {
    if (added.type == Mech::LEG) return added.isNoJumpingLeg() && !getMechFireJumpWeaponPlayerItemIDs(mechID).empty();
    const auto player = dataM->myPlayerData();
    const uint32_t leg = player->mechStructures[mechID]->leg;
    return added.isFireJumpWeapon() && leg > 0 && player->getItemBy(leg)->isNoJumpingLeg();
}

bool PlayerMechs::wouldNeverHaveTheEnergy(uint32_t mechID, const KrItemData& added) const {
    if (added.type == Mech::LEG) return false; // it walks without
    // A temporary fighter made from the mech as it stands gives the energy limit. The added item
    // is not part of it, so energy that it would bring itself doesn't count. A cost equal to the
    // limit is still allowed.
    const auto fighter = make<KrMechBattleData>();
    fighter->playerID = dataM->player1PlayerID;
    fighter->mechStructure = dataM->myPlayerData()->mechStructures[mechID];
    fighter->setEnergyMaxAndRegeneration();
    return added.costEnergy > fighter->energyMax;
}

// Movement.

bool PlayerMechs::isNoneMovableTorso(int32_t itemID) const {
    return std::ranges::count(dataM->mechSettings->noneMovableTorsoItemIDs, itemID) > 0;
}

std::vector<uint32_t> PlayerMechs::getMechFireJumpWeaponPlayerItemIDs(uint32_t mechID) const {
    const auto player = dataM->myPlayerData();
    std::vector<uint32_t> weapons;
    for (const std::string_view slotName : WEAPON_SLOTS) {
        const uint32_t playerItemID = player->mechStructures[mechID]->getSlot(slotName);
        // Empty slots are ruled out before the item is looked up. The ids are those of the
        // player's copies, in the order of WEAPON_SLOTS.
        if (playerItemID > 0 && player->getItemBy(playerItemID)->isFireJumpWeapon()) weapons.push_back(playerItemID);
    }
    return weapons;
}

std::vector<uint32_t> PlayerMechs::getStationaryMechsWithFireJumpWeapons(const std::vector<uint32_t>& mechIDs) const {
    const auto player = dataM->myPlayerData();
    std::vector<uint32_t> mechs;
    std::ranges::copy_if(mechIDs, std::back_inserter(mechs), [&](uint32_t mechID) {
        const uint32_t leg = player->mechStructures[mechID]->leg;
        // A mech without a leg is not reported, although it can't jump either. The result keeps
        // the order of mechIDs.
        return leg > 0 && player->getItemBy(leg)->isNoJumpingLeg() && !getMechFireJumpWeaponPlayerItemIDs(mechID).empty();
    });
    return mechs;
}

bool PlayerMechs::isWheels(const KrItemData& item) {
    const std::string grp = item.grp();
    const auto begins = [&](std::string_view text) { return grp.starts_with(text); };
    // Besides the "wheels" pictures, two numbered leg families count, and any ending will do:
    // "leg1003_2" is a match. The type is checked too, so other items never count.
    return item.type == Mech::LEG && (begins("wheels") || begins("leg1002") || begins("leg1003"));
}

bool PlayerMechs::isDeprecatedItemGrpThatSupportsDecals(std::string_view grp) {
    static constexpr std::array<std::string_view, 9> PICTURES{"torso1002_1", "torso1002_2", "torso1002_3", "torso1003_1", "torso1003_2",
                                                              "torso1003_3", "leg1003_1",   "leg1003_2",   "leg1003_3"};
    // Compares whole names, unlike isWheels: "leg1003_1" is in the list, while "leg1003" and
    // "leg1002_1" are not.
    return std::ranges::count(PICTURES, grp) > 0;
}

int32_t PlayerMechs::getResistance(uint32_t playerID, uint32_t resistance) const {
    static constexpr std::array FIELDS{&KrItemData::resist1, &KrItemData::resist2, &KrItemData::resist3};
    static constexpr std::array SLOTS{Mech::TORSO,    Mech::LEG,      Mech::MODULE_1, Mech::MODULE_2, Mech::MODULE_3,
                                      Mech::MODULE_4, Mech::MODULE_5, Mech::MODULE_6, Mech::MODULE_7, Mech::MODULE_8};
    const auto player = dataM->playersData[playerID];
    const auto mech = player->mechStructures[player->selectedMechID];
    int32_t sum = 0;
    for (const std::string_view slotName : SLOTS) {
        // Slots whose id finds no item add nothing. The resistance counts from 1 and the array
        // from 0, and `at` throws for a number outside 1 to 3, 0 included, once there is an item
        // to read.
        if (const auto item = player->getItemBy(mech->getSlot(slotName))) sum += (*item).*FIELDS.at(resistance - 1);
    }
    return sum;
}
