#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/shop/IconAndText.h"
#include "client/shop/KrShopItemViewData.h"

/// A picked card of the shop, seen closely, and the button that buys it. Boxes on sale in a special way, mechs and premium time have
/// classes and designs of their own, named after this one.
class KrScreenShopItemInfo : public KrBaseScreen {
public:
    KrScreenShopItemInfo();
    void initialize() override;
    void showCard(const Ref<KrShopItemViewData>& card, const BuyShopCard& buy);
    void shopRefilled(const ShopCards& cards); ///< the shop has been filled anew
    void onEnterFrameTrigger() override;
    void newPlayerData() override { showMoney(); }
    void backClicked() override { closeClicked(); }
    void removeMe() override;
    void notifyRemoved() override;

protected:
    const KrShopItemViewData& getShopItemData() const { return *_card; }
    Ref<Clip> makePicture() const; ///< of what is sold; none where it can't be found

    // What a design shows besides.
    virtual void initChainDiscount() {}
    virtual void initItemsExtraChance() {}
    virtual void initMech() {}
    virtual void onEnterFrameTriggerSub() {} ///< every tick
    virtual void removedFromStageSub() {}
    virtual bool isMech() const { return false; }

private:
    void showMoney();
    void showRays();
    void displayItem();
    void showTexts();
    void showPrice();
    void showOptions();
    void showArmoryLevel();

    void buyOne() { buy(1); }
    void buySeveral();
    void buy(uint32_t count);
    bool canPay(double price); ///< else the player hears what is missing
    void closeClicked();
    void openLibrary();

    TextField &txtTitle = child("txtTitle"), &txtDescription = child("txtDescription"), &txtBody = child("txtBody");
    TextField &txtGold = child("txtGold"), &txtTokens = child("txtTokens");
    Clip& mcPurse = child("mcPurse");
    Node& mcTokensPurse = child("mcTokensPurse");
    TextField* txtContentPackRange = optionalChild("txtContentPackRange");
    Container& mcItemHolder = child("mcItemHolder");
    Node& mcImageSizer = child("mcImageSizer");
    Node *mcRays1 = optionalChild("mcRays1"), *mcRays2 = optionalChild("mcRays2");
    IconAndText &mcPriceWithIcon = child("mcPriceWithIcon"), &mcDefaultPriceWithIcon = child("mcDefaultPriceWithIcon");
    KrBasicButton& btnClose = child("btnClose");
    KrBasicButton *btnBuy = optionalChild("btnBuy"), *btnBuyOne = optionalChild("btnBuyOne"),
                  *btnBuySeveral = optionalChild("btnBuySeveral");
    KrBasicButton* btnContentPackLibrary = optionalChild("btnContentPackLibrary");
    const Point _itemPlace = mcItemHolder.position();
    const double _priceX = mcPriceWithIcon.x(), _priceY = mcPriceWithIcon.y(), _formerX = mcDefaultPriceWithIcon.x();
    const double _lineHeight = txtDescription.height();
    const Rect _textRoom{0, txtBody.y(), 0, txtDescription.y() + _lineHeight - txtBody.y()}; // where a text stands alone

    Ref<KrShopItemViewData> _card;
    BuyShopCard _buy;
};
