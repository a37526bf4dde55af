#pragma once

#include "runtime/base/Answer.h"

/// Calls a function once after a delay in milliseconds. The call keeps what it needs alive until then.
void delayedFunctionCall(Answer<> function, double milliseconds);
