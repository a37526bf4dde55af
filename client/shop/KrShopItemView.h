#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/shop/IconAndText.h"

class KrInventoryTileListItem;
class KrMechView;
class KrShopItemViewData;
class Timer;

/// A card of the shop. It shows one record, once; its countdown goes on reading it.
class KrShopItemView final : public KrBaseClass {
public:
    KrShopItemView();
    ~KrShopItemView() override;
    void setData(const Ref<KrShopItemViewData>& record);
    void setOverParent(Node& cell);             ///< whose pointer lights the card up, too
    std::vector<TextField*> getAllTextFields(); ///< those that stay as they are
    void mechOnEnterFrame();                    ///< a tick of the mech on the card
    void removeMe();                            ///< when the card is given up

private:
    void write(TextField& field, std::string_view text, double size);
    void showTitle();
    void setCardImg(std::string_view name);
    void showBanner();
    void showPrice();
    void showExtraValue();
    void showFragments();
    void showExtraChance();
    void createMech();

    void startCountdown();
    void secondPassed();
    void showTimeLeft(int32_t seconds);
    void countdownEnded();
    void highlight(bool isOver) { mcRollOverEffect.setVisible(isOver); }
    void pointerOver() { highlight(true); }
    void pointerOut() { highlight(false); }

    TextField &txtTitleTop = child("txtTitleTop"), &txtTitleBottom = child("txtTitleBottom");
    TextField &txtBody = child("txtBody"), &txtBonus = child("txtBonus"), &txtTwoRows = child("txtTwoRows");
    TextField &txtTimeLeftBottom = child("txtTimeLeftBottom"), &txtPriceNoIcon = child("txtPriceNoIcon");
    TextField &txtExtraDescription = child("txtExtraDescription"), &txtRedTimer = child("txtRedTimer");
    IconAndText &mcPriceWithIcon = child("mcPriceWithIcon"), &mcDefaultPriceWithIcon = child("mcDefaultPriceWithIcon");
    TextHolder &mcCounter = child("mcCounter"), &mcSaleTitle = child("mcSaleTitle"), &mcSaleTimer = child("mcSaleTimer");
    Clip &mcBg = child("mcBg"), &mcFoot = child("mcFoot"), &mcBanner = child("mcBanner");
    Clip &mcSalePatch = child("mcSalePatch"), &mcBoughtBanner = child("mcBoughtBanner");
    TextHolder& mcBoughtText = mcBoughtBanner.child("mcText");
    Container &mcGrpHolder = child("mcGrpHolder"), &mcTopBadgeItemsHolder = child("mcTopBadgeItemsHolder");
    Node &mcImageSizer = child("mcImageSizer"), &mcTopBadge = child("mcTopBadge"), &mcRollOverEffect = child("mcRollOverEffect");
    const Point _goodsPlace = mcGrpHolder.position(); // pictures move it

    Ref<KrShopItemViewData> _record;
    Ref<Timer> _countdown;
    double _countdownEnd = 0; // in milliseconds, by the device
    Ref<KrInventoryTileListItem> _fragments;
    Ref<KrMechView> _mech;
};
