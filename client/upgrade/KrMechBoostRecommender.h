#pragma once

#include "runtime/base/Object.h"

/// Recommends items to boost.
class KrMechBoostRecommender final : public Object {};
