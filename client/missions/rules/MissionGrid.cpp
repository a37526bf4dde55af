/*
 * Parses a layout string into one code per square and answers questions about squares by number,
 * by row and column, or by pixel. Codes are looked up in the table of map objects, which gives
 * their type. Two copies of the codes are kept: clear() changes the current one, while the other
 * stays as the layout set it. A grid made by default or refused for its size has no squares, so
 * codeAt() is empty everywhere.
 */
#include "client/missions/rules/MissionGrid.h"

#include "client/missions/MissionMapObjects.h"
#include "client/utils/IsOneOf.h"
#include "runtime/base/Words.h"

#include <charconv>
#include <cmath>

namespace {
constexpr uint32_t MOST_SQUARES = 10000; // the server's maps have some hundred

const MissionMapObject* find(std::string_view code) {
    const auto found = std::ranges::find(missionMapObjects, code, &MissionMapObject::code);
    return found != missionMapObjects.end() ? &*found : nullptr;
}
}

MissionGrid::MissionGrid(uint32_t rows, uint32_t columns, std::string_view layout, const std::function<bool(std::string_view)>& isPlaced) {
    // Dividing avoids an overflow of rows * columns: with 200 columns, up to 50 rows pass. A
    // refused grid stays at 0 by 0.
    if (rows == 0 || columns == 0 || rows > MOST_SQUARES / columns) return;
    _rows = int32_t(rows);
    _columns = int32_t(columns);
    _codes.resize(size_t(rows) * columns);
    while (!layout.empty()) {
        std::string_view group = takeUpTo('|', layout);
        // With both codes known and placed, "ME_5|L1_1_3" puts ME on square 5 and L1 on 1 and 3.
        // Where groups name the same square, the later wins.
        const std::string_view code = takeUpTo('_', group);
        if (!find(code) || (isPlaced && !isPlaced(code))) continue;
        while (!group.empty()) {
            const std::string_view word = takeUpTo('_', group);
            // Stays 0 when the word is no number, and the range test below then drops it.
            int32_t position = 0;
            std::from_chars(word.data(), word.data() + word.size(), position);
            if (position >= 1 && std::cmp_less_equal(position, _codes.size())) _codes[size_t(position - 1)] = code;
        }
    }
    _firstCodes = _codes;
}

std::vector<MapSquare> MissionGrid::squares() const {
    std::vector<MapSquare> all;
    for (int32_t position = 1; position <= _rows * _columns; position++) all.push_back(getRowAndColumnByPosition(position));
    return all;
}

const std::string& MissionGrid::codeAt(MapSquare square) const {
    // Static, since the caller gets a reference that must outlive the call.
    static const std::string NOTHING;
    return contains(square) ? _codes[size_t(getPositionByRowAndColumn(square) - 1)] : NOTHING;
}

const std::string& MissionGrid::firstCodeAt(MapSquare square) const {
    static const std::string NOTHING;
    return contains(square) ? _firstCodes[size_t(getPositionByRowAndColumn(square) - 1)] : NOTHING;
}

const MissionMapObject* MissionGrid::objectAt(MapSquare square) const { return find(codeAt(square)); }

std::string_view MissionGrid::typeAt(MapSquare square) const {
    const auto* object = objectAt(square);
    return object ? object->type : "";
}

void MissionGrid::clear(MapSquare square) {
    if (contains(square)) _codes[size_t(getPositionByRowAndColumn(square) - 1)].clear();
}

Point MissionGrid::centreOf(MapSquare square) const {
    // In 4 columns, the centre of column 1 is at (1 - 0.5 - 2) * 75 = -112.5.
    return {(square.column - 0.5 - _columns / 2.0) * SQUARE_SIZE, (square.row - 0.5 - _rows / 2.0) * SQUARE_SIZE};
}

MapSquare MissionGrid::squareAt(Point point) const {
    // Undoes centreOf(): 37.5 in 4 columns gives ceil(0.5 + 2) = 3. A point on a border counts to
    // the square before it, so 0 gives 2.
    const auto count = [](double place, int32_t squares) { return int32_t(std::ceil(place / SQUARE_SIZE + squares / 2.0)); };
    return {count(point.y, _rows), count(point.x, _columns)};
}

bool MissionGrid::isJeepCode(std::string_view code) { return isOneOf(code, {"JP", "J1", "J2", "J3"}); }
bool MissionGrid::isTankCode(std::string_view code) { return isOneOf(code, {"TK", "T1", "T2", "T3"}); }
bool MissionGrid::isMechCode(std::string_view code) { return isOneOf(code, {"ME", "M1", "M2", "M3"}); }
bool MissionGrid::isBossCode(std::string_view code) { return isOneOf(code, {"BS", "B1", "B2", "B3"}); }
bool MissionGrid::isEnemyCode(std::string_view code) {
    return isJeepCode(code) || isTankCode(code) || isMechCode(code) || isBossCode(code);
}
