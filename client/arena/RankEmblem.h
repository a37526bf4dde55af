#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

class Clip;
class Container;
class Node;

// The emblem of a rank of the ladder, as lists and panels show it.

Ref<Clip> makeLadderRankIcon(uint32_t ladderProgress);
Ref<Clip> addRankEmblem(uint32_t rank, Container& holder, const Node& sizer); ///< in the sizer's place
