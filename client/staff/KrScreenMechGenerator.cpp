/*
 * Lets the user mark a slot and a colour, and applies what is picked or painted to the marked
 * slot. The marked slot also decides which items the picker offers. Changes go into _mech first,
 * and build then makes a new picture from it. The buttons are made once in initialize, but _mech
 * comes from refreshScreen, which therefore has to run before anything is picked, painted or
 * removed.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrTileList.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "runtime/clips/Library.h"

/// Puts a mech together from any items of the catalogue, and paints it. Nothing of it is kept.
class KrScreenMechGenerator final : public KrBaseScreen {
public:
    KrScreenMechGenerator();
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< goes on with what was put together
    void backClicked() override { screensM->removeScreen(SCR_MECH_GENERATOR); }

private:
    struct Slot {
        std::string_view type;
        uint32_t number = 0; ///< 0 for a slot that is the only one of its type
        // "sideWeapon" with 2 gives "sideWeapon2", while "torso" with 0 stays "torso". The same
        // name finds the slot in the mech, its buttons and its sizer, so they have to agree.
        std::string name() const { return std::string(type) + (number ? std::to_string(number) : ""); }
    };
    static const Slot SLOTS[];

    void addButton(const std::string& name, std::string_view kind, const ButtonSetup& look, std::function<void()> click);
    void markSlot(const Slot& slot);
    void markColour(uint32_t colourID);
    void selectItemClicked();
    Ref<KrTileListItem> makeCell(const KrItemData& item);
    void itemPicked(int32_t tileID, int64_t itemID);
    void paintClicked();
    void removeOrRestore(const std::string& slot);
    void closePicker();
    void build();

    // Has to be a container that leaves its elements where they are: addButton binds each Ref by
    // name, and std::map does not move them when more are added.
    std::map<std::string, Ref<KrButton>> _buttons;
    Clip& mcMechHolder = child("mcMechHolder");
    Ref<KrMechStructure> _mech;
    Ref<KrMechView> _picture;
    Ref<KrTileList> _picker;
    // Points into SLOTS, which lasts as long as the program; it is never null.
    const Slot* _slot = SLOTS;
    // From 1 to COLOURS, as the buttons are numbered.
    uint32_t _colourID = 1;
    std::map<std::string, uint32_t> _removed; // by slot, to be put back
};

namespace {
using Screen = KrScreenMechGenerator;
const ScreenClass<Screen> KR_SCREEN_MECH_GENERATOR;

constexpr uint32_t COLOURS = 21;
constexpr double SLOT_FRAME = 3, COLOUR_FRAME = 2, CELL_WIDTH = 100, CELL_HEIGHT = 50;
}

const Screen::Slot Screen::SLOTS[]{{"torso"},         {"leg"},           {"sideWeapon", 1}, {"sideWeapon", 2},
                                   {"sideWeapon", 3}, {"sideWeapon", 4}, {"topWeapon", 1},  {"topWeapon", 2}};

Screen::KrScreenMechGenerator() { handler("backClicked", &Screen::backClicked); }

void Screen::addButton(const std::string& name, std::string_view kind, const ButtonSetup& look, std::function<void()> click) {
    member(name, _buttons[name]);
    // Takes only caption, colour and picture from look; anything else set there has no effect.
    createButton(name, kind, {.caption = look.caption, .colour = look.colour, .picture = look.picture, .click = {this, std::move(click)}});
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    addButton("btnBack", "pictureB", {.picture = "interface_cancel"}, [this] { backClicked(); });
    addButton("btnSelectItem", "regular", {.caption = "ITEMS", .colour = "green"}, [this] { selectItemClicked(); });
    addButton("btnPaint", "regular", {.caption = "PAINT", .colour = "orange"}, [this] { paintClicked(); });
    for (const Slot& slot : SLOTS) {
        const std::string picture = "buttonItem_" + std::string(slot.type);
        // Holding slot by reference is fine after the loop, since it refers to an element of the
        // static SLOTS.
        addButton("btnEquip_" + slot.name(), "pictureE", {.picture = picture}, [this, &slot] { markSlot(slot); });
        // Only numbered slots can be emptied; torso and leg get no such button.
        if (slot.number)
            addButton("btnRemove_" + slot.name(), "pictureB", {.picture = "interface_minus"},
                      [this, &slot] { removeOrRestore(slot.name()); });
    }
    // The id is copied, because the loop's variable is gone when the button is clicked.
    for (uint32_t id = 1; id <= COLOURS; ++id) addButton("btnColor" + std::to_string(id), "overPlate", {}, [this, id] { markColour(id); });
}

// Starts with a new structure at each refresh, but the marked slot and colour stay as they were
// and are marked again.
void Screen::refreshScreen() {
    _mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID);
    _mech->initialize(1, 0);
    _mech->resetStructure();
    markSlot(*_slot);
    markColour(_colourID);
}

void Screen::markSlot(const Slot& slot) {
    closePicker(); // it has items for another one
    _slot = &slot;
    // The marker is a frame larger than the button: a sizer at 50, 80 puts it at 47, 77.
    const Point place = find("mcSizer_btnEquip_" + slot.name())->position();
    find("mcEquipmentMarker")->setPosition(place.x - SLOT_FRAME, place.y - SLOT_FRAME);
}

void Screen::markColour(uint32_t colourID) {
    _colourID = colourID;
    const Point place = find("mcSizer_btnColor" + std::to_string(colourID))->position();
    find("mcColorMarker")->setPosition(place.x - COLOUR_FRAME, place.y - COLOUR_FRAME);
}

// Items.

void Screen::selectItemClicked() {
    constexpr int32_t ROWS = 9, COLUMNS = 7, LAST_ROW = 100;
    closePicker();
    KrTileList::Items cells;
    // Compares the type without the number, so all four side weapon slots offer the same items.
    for (const auto& [id, item] : dataM->itemsDB)
        if (!item->isDeprecated && item->displayLevel == 1 && item->type == _slot->type)
            cells.push_back({item->itemID, [this, item] { return makeCell(*item); }});
    _picker = make<KrTileList>();
    _picker->initialize(cells, ROWS, COLUMNS, CELL_WIDTH, CELL_HEIGHT,
                        {.scrollerContent = makeClip("Grp_scrollerContent"),
                         .darkBackground = true,
                         .startRow = LAST_ROW,
                         .scrollerSizeRatio = 0.5,
                         .scrollerInvisibleMode = false});
    addChild(_picker);
}

Ref<KrTileListItem> Screen::makeCell(const KrItemData& item) {
    constexpr int NO_DAMAGE = 4;
    const auto design = makeClip("mcItemGrpWithText");
    // The background has a frame for each damage type; items with type 0 get the fourth.
    design->child("mcBackground").operator Clip&().stopAt(item.damageType ? item.damageType : NO_DAMAGE);
    const Node& sizer = design->child("mcSizer_item");
    const auto picture =
        externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item.type), hasClip(item.grp()) ? item.grp() : "missingItemPicture", 0, 0, true);
    if (Node* shutdown = picture->find("mcShutdown")) shutdown->setVisible(false);
    // The smaller ratio keeps the proportions and fits both ways: a picture of 160 by 100 in a
    // sizer of 80 by 40 gives 0.5 and 0.4, so it becomes 64 by 40.
    const double scale = std::min(sizer.width() / picture->width(), sizer.height() / picture->height());
    picture->setScale(scale, scale);
    design->addChild(picture);
    // Measured after scaling and adding, in the design's coordinates, because the picture's origin
    // need not be its corner.
    const Rect bounds = picture->bounds(design.get());
    // Centres what is visible: with the sizer at x 10 and 80 wide, and bounds at x 5 and 64 wide,
    // it moves by 10 + 8 - 5 = 13. The left edge is then at 18, with 8 free on either side.
    picture->moveBy(sizer.x() + (sizer.width() - bounds.width) / 2 - bounds.x, sizer.y() + (sizer.height() - bounds.height) / 2 - bounds.y);
    updateTextAndFormat(design->child("txtItem"), item.fullName);
    const auto view = make<KrItem>();
    view->initialize(item.itemID, CELL_WIDTH, CELL_HEIGHT, design);
    const auto cell = make<KrTileListItem>();
    cell->initialize(CELL_WIDTH, CELL_HEIGHT, view, {}, {.click = {this, &Screen::itemPicked}}, false);
    return cell;
}

void Screen::closePicker() {
    // _picker is emptied before the list is removed, so a further call finds nothing to do.
    if (_picker) std::exchange(_picker, nullptr)->removeMe();
}

void Screen::itemPicked(int32_t, int64_t itemID) {
    _mech->setSlot(_slot->name(), uint32_t(itemID));
    // Forgets what was taken off, in all slots. Otherwise the next click on the minus would bring
    // back an older item instead of just removing the new one.
    _removed.clear();
    build();
    closePicker();
}

void Screen::removeOrRestore(const std::string& slot) {
    const uint32_t item = _mech->getSlot(slot);
    // Swaps the slot with what is remembered for it. If it holds item 57 and nothing is
    // remembered, the slot gets 0 and 57 is kept; the next click puts 57 back and remembers 0.
    _mech->setSlot(slot, std::exchange(_removed[slot], item));
    build();
}

// The picture.

void Screen::paintClicked() {
    // Colours the marked slot only, not the whole mech.
    _mech->setColorID(_slot->name(), _colourID);
    _removed.clear();
    build();
}

void Screen::build() {
    constexpr uint32_t NOBODY = 100; // so that no player's colours count
    if (_picture) _picture->removeMe();
    _picture = make<KrMechView>();
    _picture->initialize(NOBODY, "hanger", KrMechStructure::ITEM_TYPE_ITEM_ID);
    _picture->buildMech(*_mech);
    const Point feet = find("mcMechPosition")->position();
    // The view is placed by its centre, so it is lifted to stand on the mark: with feet at 400 and
    // 120 from centre to bottom, y is 280.
    _picture->setPosition(feet.x, feet.y - _picture->getSizerHeightFromCenterToBottom());
    mcMechHolder.addChild(_picture);
}
