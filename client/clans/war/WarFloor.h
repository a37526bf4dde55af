#pragma once

#include "runtime/display/Node.h"

#include <vector>

/// Where the teams of a base stand, around its middle: in rows, the last one perhaps shorter.
std::vector<Point> warFloorPlaces(size_t teams);
double warFloorScale(const std::vector<Point>& places); ///< so that big clans have room, too
/// The place that a tap is meant for, or -1: none is near enough. Of two that are as near, the earlier one.
int warFloorPlaceAt(const std::vector<Point>& places, Point tap);
