/*
 * Decides which buttons the row of actions holds for the mech whose turn it is. `getActionRow`
 * counts everything the mech could do: if that fits, `expanded` shows it side by side, otherwise
 * `category` shows a menu or one group behind a way back. `RowMaker` collects the groups from the
 * mech's slots and figures, and both layouts draw on them. The first two battles get shortened
 * rows, with `next` naming the action to take.
 */
#include "client/battle/controls/ActionRow.h"

#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/rules/Fight.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Slots = KrMechStructure;
using Actions = std::vector<BattleAction>;
constexpr size_t MAX_BUTTONS_IN_ROW_REGULAR = 10, MAX_BUTTONS_IN_ROW_REGULAR_WITH_AUTO_PILOT = 8;
// The order in the row. The tutorial cuts it after the first two, leaving 1 and 6, so these have
// to stay in front.
constexpr uint32_t FINISHES[]{1, 6, 8, 2, 3, 4, 5, 7};
constexpr size_t FINISHES_IN_TUTORIAL = 2;
constexpr int32_t LEVEL_WITHOUT_SHUTDOWN = 2;

// An action with an empty type holds a place open, so that the others keep their positions.
BattleAction emptyUnless(bool isThere, std::string_view type) { return {isThere ? std::string(type) : ""}; }
BattleAction unlessEmpty(const Actions& actions, std::string_view type) { return emptyUnless(!actions.empty(), type); }

void add(Actions& row, const Actions& more) { row.insert(row.end(), more.begin(), more.end()); }

/// Puts rows together for the mech whose turn it is.
struct RowMaker {
    const Fight& fight;
    const ActionsDone& done;
    const KrDataManager& data = *KrDataManager::gi();
    const MechFigures& mech = fight.attacker();

    Actions items(std::string_view type, uint32_t most) const {
        Actions found;
        // Numbers start at 1, and an empty slot is passed over without renumbering: with slots 1
        // and 3 filled, the actions carry 1 and 3.
        for (uint32_t number = 1; number <= most; ++number)
            if (mech.mechStructure->getSlot(Slots::getEquipmentSlotByTypeAndID(type, number))) found.push_back({std::string(type), number});
        return found;
    }
    Actions weapons() const {
        Actions all = items(Slots::SIDE_WEAPON, MAX_SIDE_WEAPONS);
        add(all, items(Slots::TOP_WEAPON, MAX_TOP_WEAPONS));
        return all;
    }
    Actions kits() const {
        Actions all = items(Slots::KIT, MAX_KITS);
        const bool isForAllMechs = !data.battleSettings->useMultipleMechsKitsFix;
        // Used kits are pairs of mech ID and kit number. If mech 2 has used kit 1, mech 1 loses
        // its kit 1 as well, unless `useMultipleMechsKitsFix` is set.
        std::erase_if(all, [&](const BattleAction& kit) {
            return std::ranges::any_of(done.kits, [&](const auto& used) {
                return used.second == kit.equipmentID && (isForAllMechs || used.first == mech.mechID);
            });
        });
        return all;
    }
    Actions specials() const {
        Actions all;
        for (const std::string_view slot : {Slots::DRONE, Slots::SHIELD, Slots::TELEPORT, Slots::CHARGE, Slots::HARPOON})
            if (mech.mechStructure->getSlot(slot)) all.push_back({std::string(slot)});
        return all;
    }
    Actions movements() const {
        if (mech.stepsPerJump > 0) return {{"jumpLeft"}, {"walkLeft"}, {"walkRight"}, {"jumpRight"}};
        // Being able to walk more than one step gives a single button, exactly one step gives both
        // directions directly.
        if (mech.stepsPerWalk > 1) return {{"movement"}};
        if (mech.stepsPerWalk > 0) return {{"walkLeft"}, {"walkRight"}};
        return {};
    }
    /// Only a choice while more than one is left.
    Actions mechs() const {
        Actions all;
        int alive = 0;
        for (uint32_t mechID = 1; mechID <= data.battleState->zelmoraPerPlayer; ++mechID) {
            // Destroyed mechs are listed too, and `ActionAvailability` blocks them; they just
            // don't count as alive. With one survivor the list is empty, and `menu` leaves out the
            // switch.
            all.push_back({"selectMech", mechID});
            const auto other = fight.getMechBattleData(data.player1PlayerID, mechID);
            if (other && other->HP > 0) ++alive;
        }
        return alive > 1 ? all : Actions{};
    }
    Actions finishes() const {
        Actions all;
        for (const uint32_t finish : FINISHES) all.push_back({"finish", finish});
        if (KrTutorialManager::gi()->isTutorialActive()) all.resize(FINISHES_IN_TUTORIAL);
        return all;
    }
    // Its size also decides between the two layouts in `getActionRow`, so one more action here can
    // turn a full row into a menu.
    Actions everything() const {
        Actions all = movements();
        add(all, weapons());
        add(all, specials());
        add(all, kits());
        if (hasStomp()) add(all, {{std::string(Slots::LEG)}});
        const bool isTooEarly = data.gameType == KrDataManager::GAME_TYPE_DEFAULT && data.myProfile()->level <= LEVEL_WITHOUT_SHUTDOWN;
        if (!isTooEarly) add(all, {{"shutDown"}});
        add(all, mechs());
        return all;
    }

    /// How many battles a beginner has won; all others have won many.
    uint32_t wins() const { return data.playingVSComputer() ? data.myProfile()->battles->winsVSComputer : KrDataManager::TUTORIAL_BATTLES; }
    bool hasWeaponToFire() const { return !getWeaponsInRangeUnfired(fight).empty(); }
    /// Without one, the opponent would be out of range wherever he stands.
    bool hasStomp() const {
        // A mech without a leg item keeps its button here, whereas `canStomp` needs the item for
        // its range.
        const auto leg = fight.itemOf(mech, Slots::LEG);
        return !leg || !leg->isStomplessLeg();
    }
    bool canStomp() const {
        const auto leg = fight.itemOf(mech, Slots::LEG);
        // The range is passed in directly from the leg, with -1 in place of an item ID.
        return leg && isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, -1, leg->rangeBase, leg->rangeAddon);
    }

    /// The first battles teach one thing after the other.
    ActionRow expanded(std::string_view interfaceType) const {
        const BattleAction weapon{std::string(Slots::SIDE_WEAPON), 1}, stomp{std::string(Slots::LEG)};
        ActionRow row{.interfaceType = std::string(interfaceType)};
        if (wins() == 0) {
            if (fight.turn >= 2) row.actions = {{"walkRight"}};
            row.actions.push_back(weapon);
            // From turn 2 on, walking right stands in front and comes next until it has been done;
            // on the first turn the weapon is in front itself.
            row.next = done.walkedRight ? weapon : row.actions.front();
        } else if (wins() == 1) {
            row.actions = {{"walkLeft"}, {"walkRight"}, weapon, stomp};
        } else {
            row.actions = everything();
        }
        return row;
    }

    ActionRow menu() const {
        const BattleAction stomp = emptyUnless(hasStomp(), Slots::LEG), nothing;
        ActionRow row{.interfaceType = "menu"};
        // The six places are fixed, as the lines below address them by index: 0 movement, 1
        // weapons, 4 stomp, and "shutDown" last.
        row.actions = {unlessEmpty(movements(), "movement"), {"weapons"}, unlessEmpty(specials(), "specials"),
                       unlessEmpty(kits(), "kits"),          stomp,       {"shutDown"}};
        if (wins() == 0) {
            const bool fires = hasWeaponToFire();
            row.next = {fires ? "weapons" : "movement"};
            // In the first battle one way is left open: with a weapon in range movement goes
            // blank, without one the weapons do. The stomp is blank in both cases.
            row.actions[fires ? 0 : 1] = row.actions[4] = nothing;
        }
        if (wins() == 1 && canStomp()) row.next = stomp;
        // Takes off "shutDown", and therefore has to come before "switchMech" is appended.
        if (wins() <= 1) row.actions.pop_back();
        if (!mechs().empty()) row.actions.push_back({"switchMech"});
        return row;
    }

    /// One kind of actions, behind the way back.
    ActionRow category(std::string_view interfaceType) const {
        ActionRow row{.interfaceType = std::string(interfaceType), .actions = {{"back"}}};
        const bool isFirstBattle = wins() == 0;
        if (interfaceType == "movement") {
            // Once a weapon reaches the opponent, the first battle leads back to the menu, where
            // weapons come next.
            if (isFirstBattle && hasWeaponToFire()) return menu();
            const bool jumps = mech.stepsPerJump > 0;
            // Without jumps their places stay empty, which keeps walking at positions 2 and 3.
            add(row.actions, {emptyUnless(jumps, "jumpLeft"), {"walkLeft"}, {"walkRight"}, emptyUnless(jumps, "jumpRight")});
            if (isFirstBattle) {
                row.next = {"walkRight"};
                // Blanks the way back and walking left, leaving walking right as the step to walk.
                row.actions[0] = row.actions[2] = {};
            }
        } else if (interfaceType == "weapons") {
            add(row.actions, weapons());
            if (isFirstBattle) {
                row.next = {std::string(Slots::SIDE_WEAPON), 1};
                row.isPointedAtFromTheSide = true;
                row.actions[0] = {};
            }
        } else if (interfaceType == "kits") {
            // Happens when the last kit has been used while this group was open; the row returned
            // then calls itself "menu".
            if (kits().empty()) return menu();
            add(row.actions, kits());
        } else if (interfaceType == "specials") {
            add(row.actions, specials());
        } else if (interfaceType == "switchMech") {
            add(row.actions, mechs());
        } else {
            return menu();
        }
        return row;
    }
};
}

ActionRow getActionRow(const Fight& fight, std::string_view interfaceType, const ActionsDone& done) {
    // Holds references to the fight and `done`, and so mustn't outlive this call.
    const RowMaker maker{fight, done};
    if (interfaceType == "moveToStepSelection") return {.interfaceType = std::string(interfaceType), .actions = {{"cancel"}}};
    if (interfaceType == "finish") return {.interfaceType = std::string(interfaceType), .actions = maker.finishes()};
    const size_t most =
        maker.data.gameOptions->isAutopilotAllowed() ? MAX_BUTTONS_IN_ROW_REGULAR_WITH_AUTO_PILOT : MAX_BUTTONS_IN_ROW_REGULAR;
    // Nine actions fit while no autopilot is allowed, where the limit is 10, but with one it is 8
    // and they are grouped. The full count decides in the first battles too, though `expanded`
    // then shows fewer.
    return maker.everything().size() <= most ? maker.expanded(interfaceType) : maker.category(interfaceType);
}
