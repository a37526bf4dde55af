#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

#include <vector>

class PointerEvent;

struct KrDropdownListItemData {
    uint32_t itemID = 0;
    std::string iconName;
    std::string iconSource; ///< the asset library
    std::string text;
};

/// A list that shows its selected entry, and all others when it is touched.
class KrDropdownList final : public KrClip {
public:
    static constexpr uint32_t STATUS_OPENING = 1, STATUS_OPENED = 2, STATUS_CLOSING = 3, STATUS_CLOSED = 4;

    void createItems(const std::vector<KrDropdownListItemData>& items, Handler<uint32_t> selected, int32_t selectedItemID = -1);
    void manuallySetItem(uint32_t itemID, bool notify = true);
    uint32_t getSelectedItemID() const { return _selectedItemID; }
    void close(); ///< with what is selected
    void enableMe();
    void disableMe();
    void removemMe(); ///< its rows

private:
    /// One entry as it is shown; the first one is the header.
    struct KrDropdownListRow {
        uint32_t itemID;
        Ref<Clip> clip;
        double height; // as designed, whatever its icon
    };

    void createRows();
    double createRow(const char* design, const KrDropdownListItemData& item, Container& holder);
    const KrDropdownListRow& rowOf(const PointerEvent& event) const;
    bool isStill() const; // and nobody else is in the way
    void clicked(const PointerEvent& event);
    void pointerOver(const PointerEvent& event);
    void pointerOut(const PointerEvent& event);
    void showArrow();
    void slide(bool open);
    void opened();
    void closed();
    double itemsPosition(bool isOpen) const;

    std::vector<KrDropdownListItemData> _items;
    std::vector<KrDropdownListRow> _rows;
    Ref<Container> _itemsHolder, _headerHolder;
    Handler<uint32_t> _selected;
    uint32_t _selectedItemID = 0;
    int64_t _newItemID = -1; // chosen, and selected when the list has closed
    uint32_t _status = STATUS_CLOSED;
    bool _disabled = false;
};
