#pragma once

#include "runtime/value/Value.h"

/// The general settings in force: those of `data/general.json`, and what has been changed for all players since. Clients go by the same.
class WorldSettings {
public:
    explicit WorldSettings(const Value& world); ///< what has changed; it stays where it is
    ~WorldSettings();
};

Value generalSetting(std::string_view name, const Value& ifNotSet = {}); ///< "hideBaseMaps"
