#include "client/missions/rules/MissionGrid.h"

#include "client/missions/MissionMapObjects.h"

#include <charconv>

namespace {
constexpr uint32_t MOST_SQUARES = 10000; // the server's maps have some hundred

const MissionMapObject* find(std::string_view code) {
    const auto found = std::ranges::find(missionMapObjects, code, &MissionMapObject::code);
    return found != missionMapObjects.end() ? &*found : nullptr;
}
bool isEnemy(std::string_view code, std::string_view subType) {
    const auto* object = find(code);
    return object && object->type == "enemy" && object->subType == subType;
}

/// Takes what stands before the separator off the text.
std::string_view takeWord(std::string_view& text, char separator) {
    const std::string_view word = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(word.size() + 1, text.size()));
    return word;
}
}

MissionGrid::MissionGrid(uint32_t rows, uint32_t columns, std::string_view layout, const std::set<int32_t>& cleared) {
    if (rows == 0 || columns == 0 || rows > MOST_SQUARES / columns) return;
    _rows = int32_t(rows);
    _columns = int32_t(columns);
    _codes.resize(size_t(rows) * columns);
    while (!layout.empty()) {
        std::string_view group = takeWord(layout, '|');
        const std::string_view code = takeWord(group, '_');
        if (!find(code)) continue;
        while (!group.empty()) {
            const std::string_view word = takeWord(group, '_');
            int32_t position = 0;
            std::from_chars(word.data(), word.data() + word.size(), position);
            if (position >= 1 && std::cmp_less_equal(position, _codes.size()) && !cleared.contains(position))
                _codes[size_t(position - 1)] = code;
        }
    }
}

const std::string& MissionGrid::codeAt(MapSquare square) const {
    static const std::string NOTHING;
    return contains(square) ? _codes[size_t(getPositionByRowAndColumn(square) - 1)] : NOTHING;
}

void MissionGrid::clear(MapSquare square) {
    if (contains(square)) _codes[size_t(getPositionByRowAndColumn(square) - 1)].clear();
}

bool MissionGrid::isJeepCode(std::string_view code) { return isEnemy(code, "jeep"); }
bool MissionGrid::isTankCode(std::string_view code) { return isEnemy(code, "tank"); }
bool MissionGrid::isMechCode(std::string_view code) { return isEnemy(code, "mech"); }
bool MissionGrid::isBossCode(std::string_view code) { return isEnemy(code, "boss"); }
bool MissionGrid::isEnemyCode(std::string_view code) {
    const auto* object = find(code);
    return object && object->type == "enemy";
}
