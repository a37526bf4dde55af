/*
 * A staff screen that shows upgrade rows for one item type and lets the user try other pictures on
 * an item. Choosing a type builds the item list; clicking an item fills in its details and builds
 * a second list of possible pictures; clicking a picture writes its name into the item's record
 * and rebuilds the item list. The chosen type, item and name list are kept between these clicks,
 * so each step relies on the one before it.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrTileList.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/staff/GraphicNames.h"
#include "client/staff/ItemTiers.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"

/// Which items grow into which, and what they could look like. A picture that is chosen lasts until the catalogue comes anew.
class KrScreenAdminItemTierList final : public KrBaseScreen {
public:
    KrScreenAdminItemTierList();
    void refreshScreen() override;
    void backClicked() override { screensM->removeScreen(SCR_ADMIN_ITEM_TIER_LIST); }

private:
    void typeClicked(const std::string& type);
    void showItems(const std::string& type, int32_t row);
    void tileListItemClicked(int32_t tileID, int64_t itemID);
    void visualAssetClicked(int32_t tileID, int64_t index);
    void showGraphics(std::string_view library);
    Ref<KrTileListItem> graphicCell(int64_t index, const std::string& name, std::string_view library);
    // The arrow and the hint exclude each other: one shows while an item is picked, the other
    // while none is.
    void setPicked(bool picked) {
        find("mcArrow")->setVisible(picked);
        find("txtHint")->setVisible(!picked);
    }
    void write(std::string_view field, std::string_view text) { updateTextAndFormat(child(field), text); }

    std::map<std::string, Ref<KrButton>> _buttons;
    Ref<KrTileList> _items, _graphics;
    std::string _type; // of the items that are shown
    // The picture tiles carry positions in this list, so it must stay unchanged while they can be
    // clicked.
    std::vector<std::string> _graphicNames;
    int32_t _itemID = 0; // the one picked last
};

namespace {
using Screen = KrScreenAdminItemTierList;
const ScreenClass<Screen> KR_SCREEN_ADMIN_ITEM_TIER_LIST;

constexpr double ITEM_SIZE = 60, ITEMS_SCALE = 0.8, GRAPHIC_SIZE = 40, GRAPHIC_PADDING = 3;
constexpr Colour INK = 0x1A1317;
constexpr int32_t ITEM_ROWS = 10, GRAPHIC_ROWS = 11;

constexpr const char* TYPES[]{"torso", "leg", "sideWeapon", "topWeapon", "drone", "teleport", "charge", "shield", "harpoon", "module"};

Ref<KrTileListItem> emptyCell(double size, Colour ground) {
    const auto cell = make<KrTileListItem>();
    // The ground is drawn because the cell has no content of its own; without it the gap in a row
    // would be invisible.
    cell->graphics().fill(ground).rect(0, 0, size, size);
    cell->initialize(size, size, nullptr);
    return cell;
}

KrTileListOptions lookOfList(int32_t startRow) {
    return {.scrollerContent = makeClip("Grp_scrollerContent"),
            .darkBackground = true,
            .startRow = startRow,
            .scrollerSizeRatio = 0.5,
            .scrollerInvisibleMode = false};
}
}

Screen::KrScreenAdminItemTierList() { handler("backClicked", &Screen::backClicked); }

void Screen::refreshScreen() {
    // Filled buttons mean the screen was built before, so a later refresh keeps the type and the
    // item that were chosen.
    if (!_buttons.empty()) return;
    // References to entries of a std::map stay valid while more are inserted, so adding the type
    // buttons doesn't move this one.
    member("btnBack", _buttons["btnBack"]);
    createButton("btnBack", "pictureB", {.picture = "interface_cancel", .click = {this, &Screen::backClicked}});
    // Each entry is turned into a std::string, so that the click lambda below holds its own copy.
    for (const std::string type : TYPES) {
        const std::string name = "btnType_" + type;
        member(name, _buttons[name]);
        createButton(name, "pictureE", {.picture = "buttonItem_" + type, .click = {this, [this, type] { typeClicked(type); }}});
    }
    typeClicked("torso");
}

void Screen::typeClicked(const std::string& type) {
    // The member is emptied as well, because no new picture list replaces it here and showGraphics
    // would otherwise remove the old one again.
    if (_graphics) std::exchange(_graphics, nullptr)->removeMe();
    write("txtGrpOrigin", "");
    setPicked(false);
    showItems(type, 0);
}

void Screen::showItems(const std::string& type, int32_t row) {
    _type = type;
    if (_items) _items->removeMe();
    KrTileList::Items cells;
    for (const ItemChain& chain : itemTiers(dataM->itemsDB, type))
        for (const int32_t itemID : chain)
            cells.push_back({itemID, [this, itemID] {
                                 // A gap has no click handler, so the ID 0 never reaches
                                 // tileListItemClicked from here.
                                 return itemID == 0 ? emptyCell(ITEM_SIZE, INK)
                                                    : dataM->itemTiles->createShopTileListItem_basedOnItemID(
                                                          itemID, "mechGenerator", {this, &Screen::tileListItemClicked});
                             }});
    _items = make<KrTileList>();
    _items->initialize(cells, ITEM_ROWS, int32_t(std::tuple_size_v<ItemChain>), ITEM_SIZE, ITEM_SIZE, lookOfList(row));
    _items->setScale(ITEMS_SCALE, ITEMS_SCALE);
    addChild(_items);
}

void Screen::tileListItemClicked(int32_t, int64_t itemID) {
    _itemID = int32_t(itemID);
    // The tiles are made from IDs found in this same table, which is why the record is used
    // without a check.
    const KrItemData& item = *dataM->itemsDB[_itemID];
    write("txtItemID", std::to_string(itemID));
    write("txtItemName", item.fullName);
    write("txtGrpOrigin", item.grp());
    write("txtGrpTarget", "");
    setPicked(true);
    // The names must be in place before showGraphics, which makes one tile for each of them.
    _graphicNames = graphicNames(item.type);
    showGraphics(itemTypeSourceDB(item.type));
}

void Screen::showGraphics(std::string_view library) {
    if (_graphics) _graphics->removeMe();
    KrTileList::Items cells;
    for (const std::string& name : _graphicNames)
        cells.push_back({int64_t(cells.size()), [this, name, library = std::string(library), index = int64_t(cells.size())] {
                             return graphicCell(index, name, library);
                         }});
    _graphics = make<KrTileList>();
    _graphics->initialize(cells, GRAPHIC_ROWS, GRAPHIC_ROWS, GRAPHIC_SIZE, GRAPHIC_SIZE, lookOfList(0));
    _graphics->setPosition(find("mcSizer_graphics")->position());
    addChild(_graphics);
}

/// What isn't drawn yet is a plain cell, and can't be chosen.
Ref<KrTileListItem> Screen::graphicCell(int64_t index, const std::string& name, std::string_view library) {
    constexpr Colour PLAIN = 0x30252A;
    // The name is looked up before the picture is requested, so the library is asked only for
    // clips that exist.
    const bool isDrawn = hasClip(name);
    const auto picture = isDrawn ? externalAssetsM->getAssetAtOnce(library, name, 0, 0, true) : make<Clip>();
    if (!isDrawn) picture->graphics().fill(PLAIN).rect(0, 0, GRAPHIC_SIZE, GRAPHIC_SIZE);
    const auto item = make<KrItem>();
    item->initialize(index, GRAPHIC_SIZE, GRAPHIC_SIZE, picture, {.padding = GRAPHIC_PADDING});
    const auto cell = make<KrTileListItem>();
    cell->initialize(GRAPHIC_SIZE, GRAPHIC_SIZE, item, {.backgroundColor = "30252A"},
                     {.click = isDrawn ? TileHandler(this, &Screen::visualAssetClicked) : TileHandler()}, false);
    return cell;
}

void Screen::visualAssetClicked(int32_t, int64_t index) {
    // at() throws for a position outside the list instead of reading past its end.
    const std::string& name = _graphicNames.at(size_t(index));
    write("txtGrpTarget", name);
    dataM->itemsDB[_itemID]->setGrp(name);
    // The row is read from the old list before showItems removes it, so the new list opens at the
    // same place.
    showItems(_type, _items->getCurrentRow());
}
