#pragma once

#include "client/common/ManagerAccess.h"
#include "client/items/IKrItemProperty.h"

/// "icon Damage 148-196 182-240 +39": what the player's own item has, what a found one has, and what would change.
class KrShopItemProperty final : public IKrItemProperty, ManagerAccess {
public:
    KrShopItemProperty();
    void initNameOnly(std::string_view text) override;
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
              bool percentages = false, bool isNameOnly = false) override;
};
