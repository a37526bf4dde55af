/*
 * Compares the player's item count with the coming limit during the grace period. All texts are
 * filled in initialize(), in one of two colours depending on whether the player is above the
 * limit. The countdown is left to the timer clip, which updates itself after activateTimer().
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/inventory/KrInventoryGracePeriodTimer.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

/// Why the inventory's limit doesn't count yet, and whether the player will be above it.
class KrScreenInventoryGracePeriodInfo final : public KrBaseScreen {
public:
    KrScreenInventoryGracePeriodInfo() {
        handler("backClicked", &KrScreenInventoryGracePeriodInfo::backClicked);
        btnClose.on(HIT, this, &KrScreenInventoryGracePeriodInfo::removeMe);
    }

private:
    static constexpr std::string_view GOOD = "00E500", BAD = "FF3300";

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("migration");
        growIntoPlace();
        // Signed 64-bit numbers keep the subtraction below from wrapping round.
        const int64_t items = dataM->getNumOfInventoryItemsForInventorySize(), limit = dataM->myProfile()->shop->inventorySizeState.maxSize;
        // Decides colour, warning and frame together, so that they can't contradict each other.
        const bool isAbove = dataM->isAboveInventoryLimit();
        const std::string_view colour = isAbove ? BAD : GOOD;
        write("txtTitle", text("Title"));
        write("txtDesc", text("Description"));
        write("txtCurrentTitle", text("CurrentInventorySize"));
        write("txtCurrent", coloured(colour, TextUtils::getNumberWithComma(double(items))));
        write("txtLimitTitle", text("InventoryLimit"));
        write("txtLimit", TextUtils::getNumberWithComma(double(limit)));
        // Above the limit the warning names the excess: 130 items with a limit of 100 give 30.
        // Otherwise the text has no number to fill in.
        write("txtWarning", coloured(colour, isAbove ? TextChanges::replaceStringInText(text("PlayerAboveLimit"), "%VALUE%",
                                                                                        std::to_string(items - limit))
                                                     : text("PlayerUnderLimit")));
        // The frame is only moved for players above the limit; for others it stays as the design
        // starts.
        if (isAbove) mcCurrentFrame.stopAt(2);
        mcTimer.activateTimer();
    }
    void backClicked() override { removeMe(); }
    // Adds the prefix that the texts share: "Title" looks up "inventoryLimitGracePeriodTitle".
    std::string text(std::string_view name) const { return getScreenText("inventoryLimitGracePeriod" + std::string(name)); }
    void write(std::string_view field, const std::string& text) { updateTextInBox(child(field), text); }

    KrBasicButton& btnClose = child("btnClose");
    Clip& mcCurrentFrame = child("mcCurrentFrame");
    KrInventoryGracePeriodTimer& mcTimer = child("mcTimer");
};

namespace {
const ScreenClass<KrScreenInventoryGracePeriodInfo> KR_SCREEN_INVENTORY_GRACE_PERIOD_INFO;
}
