#pragma once

#include "runtime/value/Value.h"

/// Who won the weeks before this world began, players and clans, as clients read it. Everybody hears the same.
Value pastWeeks();
