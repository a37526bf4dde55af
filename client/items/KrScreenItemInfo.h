#pragma once

#include "client/screens/KrBaseScreen.h"

/// The figures of a single item that came out of a box. It stands beside the card, and is closed by the screen that opened it.
class KrScreenItemInfo final : public KrBaseScreen {
public:
    KrScreenItemInfo();
    void showItemInfo(uint32_t itemID);

private:
    Container& mcPropertiesHolder = child("mcPropertiesHolder");
    Node& mcPropertiesSizer = child("mcPropertiesSizer"); // the room for them
    TextField& txtTitle = child("txtTitle");
    Clip& mcBackground = child("mcBackground"); // a frame for each tier
};
