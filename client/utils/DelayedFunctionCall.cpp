/*
 * Schedules the function on the current loop, at now plus the delay.
 */
#include "client/utils/DelayedFunctionCall.h"

#include "runtime/time/Loop.h"

void delayedFunctionCall(Answer<> function, double milliseconds) {
    Loop& loop = Loop::current();
    loop.callAt(loop.now() + milliseconds, std::move(function));
}
