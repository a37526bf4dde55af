/*
 * Compares without regard to case, so "Server" and "SERVER" are reserved too.
 */
#include "client/account/PlayerName.h"

#include "runtime/base/Words.h"

bool isReservedName(std::string_view name) { return lowerCase(name) == "server"; }
