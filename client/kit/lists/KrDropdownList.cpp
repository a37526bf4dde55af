/*
 * Shows the selected entry as a header, from behind which the other entries slide out. A tap
 * starts a slide, and the status moves from closed through opening to opened, and back through
 * closing. A chosen entry waits in _newItemID until the list has closed; then the rows are built
 * anew around it and the handler is told. _rows holds the header first and the other rows after
 * it, an order on which the arrow and the positions depend.
 */
#include "client/kit/lists/KrDropdownList.h"

#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double SLIDE_SECONDS = 0.1;
}

void KrDropdownList::createItems(const std::vector<KrDropdownListItemData>& items, Handler<uint32_t> selected, int32_t selectedItemID) {
    _items = items;
    _selected = std::move(selected);
    // Any negative ID selects the first entry. An empty list throws here.
    _selectedItemID = selectedItemID > -1 ? uint32_t(selectedItemID) : _items.at(0).itemID;
    _itemsHolder = make<Container>();
    _headerHolder = make<Container>();
    // The rows are added before the header, so they pass beneath it.
    addChild(_itemsHolder);
    addChild(_headerHolder);
    createRows();

    const auto mask = make<Container>(); // the rows slide out from behind the header
    // Uncovers only the area below the header, with an overlap of 2 pixels. The sizes come from
    // the rows, so createRows must have run.
    mask->graphics().fill(0, 0).rect(0, _headerHolder->height() - 2, _headerHolder->width(), _itemsHolder->height() + 3);
    mask->setTakesInput(false);
    addChild(mask);
    _itemsHolder->setMask(mask.get());
}

// The ID must belong to an entry, or createRows throws. An open list stays open. The handler is
// called last, when the new rows are in place.
void KrDropdownList::manuallySetItem(uint32_t itemID, bool notify) {
    _selectedItemID = itemID;
    _newItemID = -1;
    createRows();
    if (notify) _selected(itemID);
}

void KrDropdownList::enableMe() {
    _disabled = false;
    setAlpha(1);
}

// Holds back taps only; close() still works and rows still brighten under the pointer.
void KrDropdownList::disableMe() {
    _disabled = true;
    setAlpha(0.5);
}

// Rows.

void KrDropdownList::removemMe() {
    // _rows is already empty while the clips are taken off.
    for (const KrDropdownListRow& row : std::exchange(_rows, {})) row.clip->removeFromParent();
}

void KrDropdownList::createRows() {
    removemMe();
    const auto selected = std::ranges::find(_items, _selectedItemID, &KrDropdownListItemData::itemID);
    if (selected == _items.end()) throw std::out_of_range("a drop-down list has no entry " + std::to_string(_selectedItemID));
    // The header has to be made first, to be _rows[0].
    double y = createRow("mcItemTypeDropdownListHeader", *selected, *_headerHolder);
    showArrow();
    for (const KrDropdownListItemData& item : _items) {
        // Compared by address, so a second entry with the same ID would still get a row.
        if (&item == &*selected) continue;
        const bool isLast = &item == &_items.back();
        const double height = createRow(isLast ? "mcItemTypeDropdownListRowLast" : "mcItemTypeDropdownListRow", item, *_itemsHolder);
        // Row positions are shifted up by one row height, which itemsPosition adds again. With a
        // header of 40 and three rows of 30 they are 10, 40 and 70; the open holder stands at 30,
        // so the first row begins at 40, right under the header.
        _rows.back().clip->setY(y - _rows[1].height);
        y += height;
    }
    _itemsHolder->setY(itemsPosition(_status == STATUS_OPENED));
}

/// Answers its height.
double KrDropdownList::createRow(const char* design, const KrDropdownListItemData& item, Container& holder) {
    const Ref<Clip> row = makeClip(design);
    // Measured before the text and the icon go in, so that neither can change the spacing of the
    // rows.
    const double height = row->height();
    updateTextAndFormat(row->child("txtDescription"), item.text);
    const Clip& sizer = row->child("mcSizer_icon");
    const auto icon = KrExternalAssetsManager::gi()->getAsset(item.iconSource, item.iconName);
    icon->setPosition(sizer.position());
    icon->setSize(sizer.width(), sizer.height());
    row->addChild(icon);
    // The row as a whole takes the pointer, so event.current is the clip that rowOf looks for.
    row->setChildrenTakeInput(false);
    row->on(POINTER_CLICK, this, &KrDropdownList::clicked);
    row->on(POINTER_ROLL_OVER, this, &KrDropdownList::pointerOver);
    row->on(POINTER_ROLL_OUT, this, &KrDropdownList::pointerOut);
    holder.addChild(row);
    _rows.push_back({item.itemID, row, height});
    return height;
}

/// Closed, every row is behind the header.
double KrDropdownList::itemsPosition(bool isOpen) const {
    // With a single entry there is only the header and no row to measure. Closed, three rows of 30
    // put the holder at 30 - 90 = -60, and the last row, at 10 within it, ends at 40 with the
    // header.
    const double rowHeight = _rows.size() > 1 ? _rows[1].height : 0;
    return rowHeight - (isOpen ? 0 : _itemsHolder->height());
}

// Touches.

const KrDropdownList::KrDropdownListRow& KrDropdownList::rowOf(const PointerEvent& event) const {
    return *std::ranges::find_if(_rows, [&](const KrDropdownListRow& row) { return row.clip.get() == event.current; });
}

bool KrDropdownList::isStill() const {
    const bool isSliding = _status == STATUS_OPENING || _status == STATUS_CLOSING;
    return !isSliding && !KrScreensDirector::isBusy();
}

void KrDropdownList::clicked(const PointerEvent& event) {
    if (_disabled || !isStill()) return;
    // The header carries the selected ID, so a tap on it only opens or closes the list. Another
    // row's ID is kept for closed(), as building the rows anew now would remove them before they
    // slide back.
    if (const uint32_t itemID = rowOf(event).itemID; itemID != _selectedItemID) _newItemID = itemID;
    KrScreensManager::gi()->touchDispatch->ignoreSecondTap(); // the list would go back
    slide(_status == STATUS_CLOSED);
}

void KrDropdownList::pointerOver(const PointerEvent& event) {
    if (isStill()) static_cast<Clip&>(rowOf(event).clip->child("mcBackground")).stopAt("over");
}

/// Also while the rows slide, or one would stay bright.
void KrDropdownList::pointerOut(const PointerEvent& event) { static_cast<Clip&>(rowOf(event).clip->child("mcBackground")).stopAt("out"); }

void KrDropdownList::close() {
    if (_status != STATUS_OPENING && _status != STATUS_OPENED) return;
    // Ends an opening slide that is still under way, so that two don't move the rows against each
    // other.
    stopTweens(*_itemsHolder);
    slide(false);
}

void KrDropdownList::slide(bool open) {
    // Set before the tween starts; isStill() then refuses taps until it has ended.
    _status = open ? STATUS_OPENING : STATUS_CLOSING;
    tween(*_itemsHolder, this)
        .seconds(SLIDE_SECONDS)
        .to(Y, itemsPosition(open))
        .then(this, open ? &KrDropdownList::opened : &KrDropdownList::closed);
}

void KrDropdownList::opened() {
    _status = STATUS_OPENED;
    showArrow();
}

void KrDropdownList::closed() {
    // Must be set first: createRows and showArrow read it to place the rows and turn the arrow.
    _status = STATUS_CLOSED;
    if (_newItemID >= 0)
        manuallySetItem(uint32_t(_newItemID));
    else
        showArrow();
}

/// The way the list will go.
void KrDropdownList::showArrow() {
    Clip& arrow = _rows.at(0).clip->child("mcArrow");
    arrow.stopAt(_status == STATUS_OPENED ? "up" : "down");
}
