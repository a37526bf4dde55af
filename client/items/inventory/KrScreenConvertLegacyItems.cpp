/*
 * Lists five rarities with the power that the player's retired items of each are worth, and a
 * button to convert them. A click goes to convert(), by way of a yes/no popup if items of other
 * teams are affected. convert() sends the request and puts up a waiting notice, which
 * conversionSuccess() takes down again. The rows are redrawn from the data manager's current
 * numbers, on success and whenever new player data arrives.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/Analytics.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/InventoryRequests.h"

/// Turns retired items that no mech carries into kits, a rarity at a time.
class KrScreenConvertLegacyItems final : public KrBaseScreen {
public:
    KrScreenConvertLegacyItems() {
        handler("backClicked", &KrScreenConvertLegacyItems::backClicked);
        handler("conversionSuccess", &KrScreenConvertLegacyItems::conversionSuccess);
        btnClose.on(HIT, this, &KrScreenConvertLegacyItems::backClicked);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("legacyItems");
        updateTextInBox(child("txtTitle"), getScreenText("title"));
        updateTextInBox(child("txtDescription"), getScreenText("description"));
        for (size_t rarity = 0; rarity < RARITIES.size(); ++rarity) {
            updateTextInBox(child("txtRarity" + std::to_string(rarity)), getGeneralText(RARITIES[rarity]));
            button(rarity).on(HIT, this, &KrScreenConvertLegacyItems::convertClicked);
        }
        refreshRows();
    }

    // Answers the request that convert() has sent. The waiting notice has to go before the result
    // popup is opened and filled.
    void conversionSuccess(uint32_t newItems) {
        screensM->removeScreen(SCR_CONFIRMATION);
        screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup3");
        refreshRows();
        screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
            ->displayYesNoPopup(getScreenText("completed"),
                                TextChanges::replaceStringInText(getScreenText("added"), "%AMOUNT%", std::to_string(newItems)));
    }

    void newPlayerData() override { refreshRows(); }
    void backClicked() override { screensM->screenTransitionsManager()->hangerMechClicked(); }

private:
    // The position is the rarity's number everywhere here: 2 is "epic", the clips txtRarity2,
    // txtRarityPower2 and btnRarity2, the index into the data manager's lists, and the number sent
    // to the server. Reordering the names would put wrong labels on the rows.
    static constexpr std::array<std::string_view, 5> RARITIES{"common", "rare", "epic", "legendary", "mythical"};
    KrBasicButton& button(size_t rarity) const { return child("btnRarity" + std::to_string(rarity)); }

    void refreshRows() {
        const auto power = dataM->getLegacyItemsMaterialPowerContributionPerRarity();
        for (size_t rarity = 0; rarity < RARITIES.size(); ++rarity) {
            updateTextInBox(
                child("txtRarityPower" + std::to_string(rarity)),
                TextChanges::replaceStringInText(getScreenText("worth"), "%POWER%", TextUtils::getNumberWithComma(power[rarity])));
            // A power of 0 counts as nothing left to convert: the button then says "converted" and
            // is disabled.
            button(rarity).setText(getScreenText(power[rarity] > 0 ? "convert" : "converted"));
            power[rarity] > 0 ? button(rarity).enableMe() : button(rarity).disableMe();
        }
    }

    void convertClicked(const Event& event) {
        for (size_t rarity = 0; rarity < RARITIES.size(); ++rarity) {
            // All the buttons share this handler, so the row is found by comparing addresses with
            // the button that was hit.
            if (event.current != &button(rarity)) continue;
            return dataM->getLegacyItemsOfOtherTeamsPerRarity()[rarity] > 0 ? askBefore(rarity) : convert(rarity);
        }
    }

    void askBefore(size_t rarity) {
        screensM->addScreen(SCR_YES_NO_POPUP);
        screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
            ->displayYesNoPopup(getSpecificText("upgrade_destroyEpicOrHigherTitle"),
                                getSpecificText("mechBuilds_destroyingItemFromAnotherBuildDesc"), "",
                                [self = Ref(this), rarity] { self->convert(rarity); });
    }

    void convert(size_t rarity) {
        constexpr int32_t PRIORITY = 3;
        // The amounts are read before the request goes out, while the data still counts these
        // items.
        dataM->analytics->trackEvent(PRIORITY, "ConvertLegacy", "Convert", std::to_string(rarity),
                                     dataM->getLegacyItemsAmountPerRarity()[rarity],
                                     {dataM->getLegacyItemsMaterialPowerContributionPerRarity()[rarity]});
        remoteM->socketM->inventory->convertLegacyItems(uint32_t(rarity));
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    }

    KrBasicButton& btnClose = child("btnClose");
};

namespace {
const ScreenClass<KrScreenConvertLegacyItems> KR_SCREEN_CONVERT_LEGACY_ITEMS;
}
