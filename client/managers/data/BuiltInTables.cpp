/*
 * Defines construction and destruction where the full header of KrTipsManager is included.
 */
#include "client/managers/data/BuiltInTables.h"

#include "client/managers/KrTipsManager.h"

BuiltInTables::BuiltInTables() = default;
BuiltInTables::~BuiltInTables() = default;
