#pragma once

#include "runtime/value/Value.h"

/// Who won the weeks before this one, players and clans, as clients read it. Everybody hears the same.
Value pastWeeks();
