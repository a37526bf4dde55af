/*
 * Creates replay actions of several kinds. The special creators start from the simple one, which
 * sets the name, and then fill in the fields of their kind; the other fields keep their defaults.
 */
#include "client/battle/KrReplayAction.h"

#include "client/common/Unbuilt.h"

// `playerNumber` is still 0 afterwards, in the special kinds too, so the caller has to set it to 1
// or 2.
Ref<KrReplayAction> KrReplayAction::createSimpleAction(std::string_view actionName) {
    auto action = make<KrReplayAction>();
    action->actionName = actionName;
    return action;
}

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

std::string KrReplayAction::getReplayString(const std::vector<std::string>&) const { return unbuilt("KrReplayAction.getReplayString"); }
