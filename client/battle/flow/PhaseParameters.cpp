/*
 * Reads the named entries of a loosely typed Value into a PhaseParameters with typed fields, so
 * that its users need not look up keys or convert anything.
 */
#include "client/battle/flow/PhaseParameters.h"

PhaseParameters PhaseParameters::of(const Value& object) {
    // Only an absent multiplier becomes 1; one given as 0 stays 0.
    PhaseParameters parameters{.equipmentType = object["equipmentType"].toText(),
                               .equipmentID = object["equipmentID"].toUint(),
                               .motionType = object["motionType"].toText(),
                               .targetStep = object["targetStep"].toInt(),
                               .mechID = object["mechID"].toUint(),
                               .multiplier = object["multiplier"].isAbsent() ? 1 : object["multiplier"].toInt(),
                               .delayNewAction = object["delayNewAction"].toBool(),
                               .delayEndTurn = object["delayEndTurn"].toBool(),
                               .swapPlayersOnly = object["swapPlayersOnly"].toBool(),
                               .syncData = object["syncData"]};
    // Abilities are appended in the order given, and an empty list adds none.
    for (const Value& code : object["specialAbilities"].items()) parameters.specialAbilities.push_back(code.toText());
    return parameters;
}
