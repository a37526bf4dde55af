/*
 * Looks for a setting in the world's changes, then in the usual data, then takes the caller's
 * fallback.
 */
#include "localserver/WorldSettings.h"

#include "localserver/LocalServer.h"

namespace {
// Only borrowed: the world must outlive its WorldSettings, whose destructor ends the use of it.
const Value* changes = nullptr;

const Value& settingsOf(const Value& message) { return message["general"]["generalSettings"]; }
}

WorldSettings::WorldSettings(const Value& world) { changes = &world; }
WorldSettings::~WorldSettings() { changes = nullptr; }

Value generalSetting(std::string_view name, const Value& ifNotSet) {
    static const Value usual = LocalServer::general()["generalSettings"];
    if (changes && settingsOf(*changes).has(name)) return settingsOf(*changes)[name];
    return usual.has(name) ? usual[name] : ifNotSet;
}
