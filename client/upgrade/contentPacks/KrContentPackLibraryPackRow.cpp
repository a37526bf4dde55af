/*
 * Lays out one row of a pack: a title, or the tiles of one chain side by side with the first
 * item's name after them. setItems only notes the ids; showMe builds the tiles the first time, and
 * hideMe takes them off but keeps them for the next showMe. Drawing and getItemIDAt share the same
 * step of sizer width plus GAP, so the two must change together.
 */
#include "client/upgrade/contentPacks/KrContentPackLibraryPackRow.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrItemData.h"
#include "client/texts/KrLanguageManager.h"

namespace {
constexpr double GAP = 13, GAP_BEFORE_NAME = 16; // six items fill the panel
}

void KrContentPackLibraryPackRow::setTitle(std::string_view text) {
    if (txtTitle) updateTextAndFormat(*txtTitle, text);
}

void KrContentPackLibraryPackRow::setItems(const std::vector<int32_t>& ids, bool locked) {
    if (!_itemIDs.empty() || !mcItemSizer) return;
    _itemIDs = ids;
    _isLocked = locked;
    if (mcBackground) mcBackground->stopAt(int(ids.size()));
    if (txtName) showName();
}

/// Where a short chain leaves room for it.
void KrContentPackLibraryPackRow::showName() {
    constexpr double LEAST_ROOM = 100;
    // With a sizer at 0 that is 100 wide and two items, this is 113 * 2 - 13 + 16 = 229, which is
    // 16 beyond the last tile's right edge at 213.
    const double x = mcItemSizer->x() + (mcItemSizer->width() + GAP) * double(_itemIDs.size()) - GAP + GAP_BEFORE_NAME;
    const double room = txtName->x() + txtName->width() - x;
    txtName->setVisible(room >= LEAST_ROOM);
    if (room < LEAST_ROOM) return;
    txtName->setX(x);
    txtName->setWidth(room);
    updateTextAndFormat(*txtName, languageM->getItemNameByItemData(*dataM->itemsDB[_itemIDs.front()]));
}

void KrContentPackLibraryPackRow::showMe() {
    const double size = mcItemSizer ? mcItemSizer->width() : 0;
    for (size_t i = _tiles.size(); i < _itemIDs.size(); ++i) {
        const auto tile = dataM->itemTiles->createItemTileListItem(_itemIDs[i], size, 0, _isLocked);
        tile->setPosition(mcItemSizer->x() + (size + GAP) * double(i), mcItemSizer->y());
        _tiles.push_back(tile);
    }
    for (const auto& tile : _tiles) addChild(tile);
}

void KrContentPackLibraryPackRow::hideMe() {
    for (const auto& tile : _tiles) tile->removeFromParent();
}

int32_t KrContentPackLibraryPackRow::getItemIDAt(double x) const {
    if (_itemIDs.empty()) return -1;
    if (txtName && txtName->isVisible() && x >= txtName->x()) return _itemIDs.front();
    const double size = mcItemSizer->width(), place = (x - mcItemSizer->x()) / (size + GAP);
    // The fraction of place, times the step, is the distance into a cell. With tiles 100 wide, 105
    // lies in the gap of 13 and gives -1.
    const bool isOnItem = place >= 0 && place < double(_itemIDs.size()) && (place - std::floor(place)) * (size + GAP) <= size;
    return isOnItem ? _itemIDs[size_t(place)] : -1;
}
