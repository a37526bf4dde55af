#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

#include <vector>

class KrDropdownListRow;

struct KrDropdownListItemData {
    uint32_t itemID = 0;
    std::string iconName;
    std::string iconSource; ///< the asset library
    std::string text;
};

/// A list that shows its selected entry, and all others when it is touched.
class KrDropdownList final : public KrBaseClass {
public:
    static constexpr uint32_t STATUS_OPENING = 1, STATUS_OPENED = 2, STATUS_CLOSING = 3, STATUS_CLOSED = 4;

    KrDropdownList();
    ~KrDropdownList() override;
    void createItems(const std::vector<KrDropdownListItemData>& items, Handler<uint32_t> selected, int32_t selectedItemID = -1);
    void manuallySetItem(uint32_t itemID, bool notify = true);
    uint32_t getSelectedItemID() const;
    void enableMe();
    void disableMe();
    void removemMe();

private:
    struct State;
    std::unique_ptr<State> _state;
};
