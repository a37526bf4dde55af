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

    void initChainDiscount() override {
        const uint32_t now = chains().getCurrentDiscount(box()), next = chains().getNextBoxDiscount(box()),
                       most = chains().getMaxDiscount(box());
        const bool isActive = chains().isActiveDiscount(box());
        updateTextInBox(txtChainTitle, isActive ? text("chainDiscountActive", 0) : text("maxDiscountOf", most));
        updateTextInBox(txtNextDiscount, !isActive ? "" : now >= most ? text("maxDiscount", 0) : text("discountOnNextBox", next));
        for (const auto& [step, discount] : {std::pair("txtStep1", now), std::pair("txtStep2", next), std::pair("txtStep3", most)})
            updateTextAndFormat(child(step), std::to_string(discount) + "%");
        for (Node* clock : {&mcChainClock, static_cast<Node*>(&txtChainTimeLeft)}) clock->setVisible(isActive);
    }

    void onEnterFrameTriggerSub() override {
        const uint32_t left = chains().getActiveChainDiscountSecondsLeft(box());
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
