/*
 * Writes one action of a battle as a short text for a replay. The create methods fill in only what
 * their kind of action needs, and getReplayString joins the player's number, the codes and the
 * abilities. The create methods don't set playerNumber, so it has to be set before the text is
 * made.
 */
#include "client/battle/replays/KrReplayAction.h"

namespace {
using Code = std::pair<std::string_view, std::string_view>;
// The names must match those that the create methods use, as the text is looked up here by exact
// name.
constexpr Code ACTION_CODES[]{
    {"fireWeapon", "FW"},       {"shutDown", "SH"},   {"useKit", "KI"},        {"moveMechToStep", "MV"},  {"teleport", "TP"},
    {"charge", "CH"},           {"harpoon", "HR"},    {"activateDrone", "DA"}, {"deactivateDrone", "DD"}, {"activateShield", "SA"},
    {"deactivateShield", "SD"}, {"switchMech", "SW"}, {"quit", "QU"},
};
constexpr Code FIRE_CODES[]{{"sideWeapon", "S"}, {"topWeapon", "T"}, {"drone", "D"}, {"leg", "L"}};
constexpr Code MOTION_CODES[]{{"walk", "W"}, {"jump", "J"}};
}

Ref<KrReplayAction> KrReplayAction::createSimpleAction(std::string_view actionName) {
    auto action = make<KrReplayAction>();
    action->actionName = actionName;
    return action;
}

// An equipmentID of 0 means a weapon without a number, such as the leg, and is left out of the
// text.
Ref<KrReplayAction> KrReplayAction::createFireWeaponAction(std::string_view equipmentType, uint32_t equipmentID) {
    auto action = createSimpleAction("fireWeapon");
    action->equipmentType = equipmentType;
    action->equipmentID = equipmentID;
    return action;
}

Ref<KrReplayAction> KrReplayAction::createMoveAction(std::string_view motionType) {
    auto action = createSimpleAction("moveMechToStep");
    action->motionType = motionType;
    return action;
}

Ref<KrReplayAction> KrReplayAction::createSwitchMechAction(uint32_t mechID) {
    auto action = createSimpleAction("switchMech");
    action->mechID = mechID;
    return action;
}

// Player 1 firing side weapon 3 gives "1-FW-S3", walking gives "1-MV-W", and switching to mech 2
// gives "1-SW-2". Abilities follow in the given order, each after a "+".
std::string KrReplayAction::getReplayString(const std::vector<std::string>& abilities) const {
    // A name without a code gives an empty text and no error, so the dash before it stays.
    const auto codeOf = [](const auto& codes, std::string_view name) {
        const auto found = std::ranges::find(codes, name, &Code::first);
        return std::string(found != std::end(codes) ? found->second : "");
    };
    std::string text = std::to_string(playerNumber) + "-" + codeOf(ACTION_CODES, actionName);
    if (actionName == "fireWeapon") text += "-" + fireCode();
    if (actionName == "moveMechToStep") text += "-" + codeOf(MOTION_CODES, motionType);
    if (actionName == "switchMech") text += "-" + std::to_string(mechID);
    for (const std::string& ability : abilities) text += "+" + ability;
    return text;
}

// The letter is followed directly by the number: top weapon 2 is "T2", the leg with 0 just "L".
std::string KrReplayAction::fireCode() const {
    const auto found = std::ranges::find(FIRE_CODES, equipmentType, &Code::first);
    return std::string(found != std::end(FIRE_CODES) ? found->second : "") + (equipmentID > 0 ? std::to_string(equipmentID) : "");
}
