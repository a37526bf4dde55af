/*
 * Computes where the teams of a war base stand, how far the floor is scaled down, and which team a
 * tap hits. Scale and hit test work on the places that warFloorPlaces returns, in that order.
 */
#include "client/clans/war/WarFloor.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double COLUMN_SPACING = 85, ROW_SPACING = 95, HIT_RADIUS = 40;
constexpr size_t MOST_IN_ONE_ROW = 5, MOST_IN_TWO_ROWS = 10, MOST_IN_THREE_ROWS = 21;
constexpr Point LARGEST{600, 285}; // between the buttons

/// More than fit into three rows stand as broad as the floor is.
size_t teamsInARow(size_t teams) {
    // 22 teams give 7 to a row and so 4 rows.
    if (teams > MOST_IN_THREE_ROWS) return size_t(std::ceil(std::sqrt(double(teams) * 2)));
    const size_t rows = teams <= MOST_IN_ONE_ROW ? 1 : teams <= MOST_IN_TWO_ROWS ? 2 : 3;
    return (teams + rows - 1) / rows;
}
}

std::vector<Point> warFloorPlaces(size_t teams) {
    // Without teams perRow is 0, and the check keeps it from being divided by.
    const size_t perRow = teamsInARow(teams), rows = perRow ? (teams + perRow - 1) / perRow : 0;
    std::vector<Point> places;
    for (size_t row = 0; row < rows; ++row) {
        const size_t inRow = std::min(perRow, teams - places.size());
        const double left = std::trunc(-double(inRow - 1) / 2 * COLUMN_SPACING);
        const double y = std::trunc((double(row) - double(rows - 1) / 2) * ROW_SPACING);
        for (size_t column = 0; column < inRow; ++column) places.push_back({left + double(column) * COLUMN_SPACING, y});
    }
    return places;
}

double warFloorScale(const std::vector<Point>& places) {
    if (places.empty()) return 1;
    // The first place is the top left one, so twice its distance from the middle plus one spacing
    // spans the floor: 4 to a row start at -127 and are 339 wide.
    const double width = COLUMN_SPACING - 2 * places.front().x, height = ROW_SPACING - 2 * places.front().y;
    return std::min({1.0, LARGEST.x / width, LARGEST.y / height});
}

int warFloorPlaceAt(const std::vector<Point>& places, Point tap) {
    int nearest = -1;
    double least = HIT_RADIUS;
    for (size_t i = 0; i < places.size(); ++i) {
        const double distance = std::hypot(places[i].x - tap.x, places[i].y - tap.y);
        if (distance > least || (distance == least && nearest >= 0)) continue;
        least = distance;
        nearest = int(i);
    }
    return nearest;
}
