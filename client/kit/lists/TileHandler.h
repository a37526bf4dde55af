#pragma once

#include "client/common/Handler.h"

#include <cstdint>

/// A method that hears of a tile: its place in the list, and the id of what it shows. -1 for none.
using TileHandler = Handler<int32_t, int64_t>;
