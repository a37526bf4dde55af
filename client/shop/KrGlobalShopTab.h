#pragma once

#include "client/common/KrClip.h"
#include "client/kit/widgets/TextHolder.h"

/// A tab of the shop. One with an icon is wide while it is marked, and shows nothing but the icon otherwise.
class KrGlobalShopTab : public KrClip {
public:
    KrGlobalShopTab();
    void setTitle(std::string_view title);
    void setIcon(const Ref<Clip>& icon);
    bool isSelected() const { return mcSelected.isVisible(); }
    void setSelected(bool selected);
    void setCounter(int32_t count); ///< 0 hides it
    void setMinedTokensIndicator(bool isShown) { mcMinedTokensIndicator.setVisible(isShown); }
    Node& hitArea() { return mcHitArea ? *mcHitArea : *this; }

    int32_t id = -1; ///< its category

private:
    void raiseHitArea();

    Clip &mcSelected = child("mcSelected"), &mcUnselected = child("mcUnselected");
    TextHolder& mcCounter = child("mcCounter");
    TextHolder* mcCounterWide = optionalChild("mcCounterWide");
    Node& mcMinedTokensIndicator = child("mcMinedTokensIndicator");
    Container* mcHitArea = optionalChild("mcHitArea");
    const double _hitAreaWidth = mcHitArea ? mcHitArea->width() : 0;
    const double _counterX = mcCounter.x(), _counterWideX = mcCounterWide ? mcCounterWide->x() : 0;
};

/// The design with an icon.
class KrGlobalShopIconTab final : public KrGlobalShopTab {};
