#pragma once

#include "runtime/value/Value.h"

/// Missions of the first story that open for some days, again and again. `localserver/data/worldMap.json` says where and when, and
/// `campaign.json` what they pay, by their numbers.
namespace dungeons {
const Value& find(uint32_t storyID, uint32_t number); ///< absent for any other mission
bool isOpen(const Value& dungeon);
}
