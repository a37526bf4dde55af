#pragma once

#include "runtime/display/Geometry.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct MissionMapObject;

/// A square of a base map. Rows and columns count from 1, at the top left.
struct MapSquare {
    int32_t row = 0, column = 0;
    bool operator==(const MapSquare&) const = default;
};

/// The squares of a mission's base map and what stands on them. All its rules are asked of it: it knows no picture.
class MissionGrid {
public:
    static constexpr double SQUARE_SIZE = 75; ///< pixels of the map

    MissionGrid() = default;
    /// A layout such as "ME_5|L1_1_3". What lies outside, isn't known or not to be placed, is left out.
    MissionGrid(uint32_t rows, uint32_t columns, std::string_view layout, const std::function<bool(std::string_view code)>& isPlaced = {});

    int32_t rows() const { return _rows; }
    int32_t columns() const { return _columns; }
    std::vector<MapSquare> squares() const; ///< row by row
    bool contains(MapSquare square) const {
        return square.row >= 1 && square.row <= _rows && square.column >= 1 && square.column <= _columns;
    }
    const std::string& codeAt(MapSquare square) const;        ///< "" for nothing; outside, too
    const std::string& firstCodeAt(MapSquare square) const;   ///< what the layout placed there, whatever has happened since
    const MissionMapObject* objectAt(MapSquare square) const; ///< the same as a row of the table, or nothing
    std::string_view typeAt(MapSquare square) const;          ///< "structure", "enemy", "loot" …, or "" for nothing
    void clear(MapSquare square);

    // Squares have numbers, row by row from 1.
    int32_t getPositionByRowAndColumn(MapSquare square) const { return (square.row - 1) * _columns + square.column; }
    MapSquare getRowAndColumnByPosition(int32_t position) const {
        return _columns ? MapSquare{(position - 1) / _columns + 1, (position - 1) % _columns + 1} : MapSquare();
    }

    // The middle of the grid is the map's origin.
    Point centreOf(MapSquare square) const;
    MapSquare squareAt(Point point) const; ///< also one outside

    // Codes whose enemies count, patrol and taunt. "B4" fights as a boss, and is none of them.
    static bool isJeepCode(std::string_view code);
    static bool isTankCode(std::string_view code);
    static bool isMechCode(std::string_view code);
    static bool isBossCode(std::string_view code);
    static bool isEnemyCode(std::string_view code);

private:
    int32_t _rows = 0, _columns = 0;
    std::vector<std::string> _codes, _firstCodes; // by position, from 0
};
