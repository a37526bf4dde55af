#pragma once

#include "runtime/base/Answer.h"
#include "runtime/value/Value.h"

/// Is given what a remote method returned, or its fault: an object with at least `code` and `description`.
using RemotingReply = Answer<const Value&>;
