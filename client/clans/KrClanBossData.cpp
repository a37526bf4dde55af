/*
 * Builds a boss from the server's object, whose keys differ from the member names.
 */
#include "client/clans/KrClanBossData.h"

#include "runtime/value/Value.h"

KrClanBossData::KrClanBossData(const Value& serverObject)
    : ticketsRequired(serverObject["tickets"].toUint()), hpMax(serverObject["HP"].toUint()), name(serverObject["name"].toText()),
      colorID(serverObject["colorID"].toUint()) {}
