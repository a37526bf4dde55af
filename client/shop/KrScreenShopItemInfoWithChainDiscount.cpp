/*
 * Adds the chain discount of a box to the shop's close-up. showCard calls initChainDiscount, which
 * asks the resolver by the card's ID and fills the title, the next discount and three steps with a
 * picture each. After that, the ticks keep the remaining time up to date.
 */
#include "client/game/KrDataManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrScreenShopItemInfo.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TimeUtils.h"
#include "runtime/text/TextField.h"

/// A box that becomes cheaper with each one that is bought: now, the next time, and in the end.
class KrScreenShopItemInfoWithChainDiscount final : public KrScreenShopItemInfo {
    KrChainDiscountsResolver& chains() const { return *dataM->chainDiscountsResolver; }
    int32_t box() const { return int32_t(getShopItemData().id); }
    std::string text(std::string_view name, uint32_t discount) const {
        return TextChanges::replaceStringInText(getSpecificText("chainDiscount_" + std::string(name)), "%DISCOUNT%",
                                                std::to_string(discount));
    }

    /// Three steps of the ladder, where the player stands on it.
    void initChainDiscount() override {
        const bool isActive = chains().isActiveDiscount(box());
        // Without an active chain the count is 0, so the steps start from the beginning.
        const uint32_t most = chains().getMaxDiscount(box()), taken = isActive ? chains().getActiveChainDiscountPurchases(box()) : 0;
        const uint32_t now = chains().getDiscount(box(), taken), next = chains().getDiscount(box(), taken + 1);
        updateTextInBox(txtChainTitle, isActive ? text("chainDiscountActive", 0) : text("maxDiscountOf", most));
        updateTextInBox(txtNextDiscount, now >= most ? text("maxDiscount", 0) : text("discountOnNextBox", next));
        // The steps begin at the purchases made, but at 1 at least, and move back while the second
        // one already has the highest discount. With 10, 20, 30 and then 40 from the fourth on,
        // four purchases move first from 4 to 2, and the steps show 20, 30 and 40.
        uint32_t first = std::max(taken, 1u);
        while (first > 1 && chains().getDiscount(box(), first + 1) == most) --first; // the highest stands last
        for (uint32_t i = 0; i < 3; ++i) {
            const uint32_t discount = chains().getDiscount(box(), first + i);
            const std::string number = std::to_string(i + 1);
            updateTextAndFormat(child("txtStep" + number), std::to_string(discount) + "%");
            child("mcStep" + number).operator Clip&().stopAt(isActive && discount == now ? "now" : "later");
            Container& place = child("mcBox" + number);
            // Emptied first, so pictures don't pile up when another card is shown.
            place.removeChildren();
            if (const auto picture = makePicture()) place.addChild(picture);
        }
        for (Node* clock : {&mcChainClock, static_cast<Node*>(&txtChainTimeLeft)}) clock->setVisible(isActive);
    }

    void onEnterFrameTriggerSub() override {
        const uint32_t left = chains().getActiveChainDiscountSecondsLeft(box());
        // The text is set again only when the second has changed, not on each tick.
        if (left == std::exchange(_shownSeconds, left)) return;
        txtChainTimeLeft.setText(TimeUtils::formatTimeLeft(int32_t(left)));
    }

    TextField &txtChainTitle = child("txtChainTitle"), &txtChainTimeLeft = child("txtChainTimeLeft"),
              &txtNextDiscount = child("txtNextDiscount");
    Node& mcChainClock = child("mcChainClock");
    uint32_t _shownSeconds = 0;
};

namespace {
const ScreenClass<KrScreenShopItemInfoWithChainDiscount> KR_SCREEN_SHOP_ITEM_INFO_WITH_CHAIN_DISCOUNT;
}
