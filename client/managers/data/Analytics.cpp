#include "client/managers/data/Analytics.h"

#include "runtime/base/Event.h"

struct Analytics::Tracker {};

Analytics::Analytics() = default;
Analytics::~Analytics() = default;
