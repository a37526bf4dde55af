#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// A square of a base map. Rows and columns count from 1, at the top left.
struct MapSquare {
    int32_t row = 0, column = 0;
    bool operator==(const MapSquare&) const = default;
};

/// The squares of a mission's base map and what stands on them. All its rules are asked of it: it knows no picture.
class MissionGrid {
public:
    MissionGrid() = default;
    /// A layout such as "ME_5|L1_1_3", without the squares that are cleared. What lies outside, or isn't known, is left out.
    MissionGrid(uint32_t rows, uint32_t columns, std::string_view layout, const std::set<int32_t>& cleared = {});

    int32_t rows() const { return _rows; }
    int32_t columns() const { return _columns; }
    bool contains(MapSquare square) const {
        return square.row >= 1 && square.row <= _rows && square.column >= 1 && square.column <= _columns;
    }
    const std::string& codeAt(MapSquare square) const; ///< "" for nothing; outside, too
    void clear(MapSquare square);

    // Squares have numbers, row by row from 1.
    int32_t getPositionByRowAndColumn(MapSquare square) const { return (square.row - 1) * _columns + square.column; }
    MapSquare getRowAndColumnByPosition(int32_t position) const {
        return _columns ? MapSquare{(position - 1) / _columns + 1, (position - 1) % _columns + 1} : MapSquare();
    }

    static bool isJeepCode(std::string_view code);
    static bool isTankCode(std::string_view code);
    static bool isMechCode(std::string_view code);
    static bool isBossCode(std::string_view code);
    static bool isEnemyCode(std::string_view code);

private:
    int32_t _rows = 0, _columns = 0;
    std::vector<std::string> _codes; // by position, from 0
};
