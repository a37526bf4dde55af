/*
 * Fills the screen of a one-time pack from the offer that arrives through the "setData" handler.
 * The offer's starterPackId is looked up twice, for the pack's contents and for the token package
 * that goes with it, and a miss in either lookup is logged and leaves the screen unfilled. With
 * both records at hand the package goes to setPackage, then the box, the currencies and the sale
 * label are drawn. The rays behind them turn on each frame, whether or not data has come.
 */
#include "client/game/KrDataManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PackOfferScreen.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/OvLogger.h"

/// A pack that is offered once: boxes, gold and tokens for money.
class KrScreenOneTimeSpecialOffers final : public PackOfferScreen {
public:
    KrScreenOneTimeSpecialOffers() { handler("setData", &KrScreenOneTimeSpecialOffers::setData); }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("oneTimeSpecialOffer");
        growIntoPlace();
    }

    void setData(const OneTimeSpecialOffersData& offer) {
        const auto missing = [&](std::string_view record) {
            OvLogger::log("KrScreenOneTimeSpecialOffers::setData ERROR!!! could not find " + std::string(record) +
                          " for starterPackId:" + std::to_string(offer.starterPackId));
        };
        const auto pack = dataM->shopSettings->starterPackData[offer.starterPackId];
        if (!pack) return missing("KrStarterPackData");
        const auto package = dataM->shopTables->getTokenPackageByStarterPackID(uint32_t(offer.starterPackId));
        if (!package) return missing("KrTokenPackage");
        setPackage(*package);

        updateTextInBox(txtTitle, getScreenText("title"));
        showBox(*pack);
        // Gold comes from the pack but tokens from the package, so both records have to be found
        // before this.
        mcCurrencies.show(pack->bonusGold, uint32_t(package->tokens));
        mcSale.setVisible(!offer.text.empty());
        // Without a label mcSale is hidden and there is no text to turn into a picture.
        if (offer.text.empty()) return;
        updateTextInBox(txtSale, offer.text);
        ImageUtils::swapTextFieldWithBitMap(txtSale, mcSale);
    }

    // At 0.3 degrees a tick a full turn takes 1200 ticks.
    void onEnterFrameTrigger() override { mcRays.setRotation(mcRays.rotation() + RAYS_SPEED); }

private:
    static constexpr double RAYS_SPEED = 0.3; // degrees a tick
    static constexpr double ALONE = 1.2;      // the size of gold and tokens without a box
    static constexpr Point MIDDLE{400, 190};

    void showBox(const KrStarterPackData& pack) {
        // A boostID of 0 skips the lookup, and an ID that the tables don't know ends in the same
        // layout without a box.
        const auto box = pack.boostID > 0 ? dataM->shopTables->getGacheMachine(int32_t(pack.boostID)) : nullptr;
        mcBoxes.setVisible(bool(box));
        if (!box) {
            updateTextAndFormat(txtBox, "");
            mcCurrencies.setScale(ALONE);
            // The scale has to be set first, as scaleX() is read here. Scaling also moves the
            // clip's own middle away from its origin: were OfferedCurrencies::MIDDLE 100, x would
            // be 400 - 100 * 1.2 = 280.
            mcCurrencies.setPosition(MIDDLE.x - OfferedCurrencies::MIDDLE * mcCurrencies.scaleX(), MIDDLE.y);
            return;
        }
        mcBoxes.stopAt("boost" + std::to_string(box->imageID));
        // An amount of 0 or 1 shows the box's description, while 3 shows a coloured "3X" and the
        // box's name.
        updateTextInBox(txtBox, pack.boostAmount <= 1
                                    ? getSpecificText(box->description)
                                    : coloured("FFCC00", std::to_string(pack.boostAmount) + "X") + " " + getSpecificText(box->name));
        ImageUtils::swapTextFieldWithBitMap(txtBox, *this);
    }

    TextField &txtTitle = child("txtTitle"), &txtBox = child("txtBox");
    Clip &mcBoxes = child("mcBoxes"), &mcSale = child("mcSale");
    // Members are set up in the order of declaration, so mcSale has to stay above this line, and
    // mcRaysWindow above mcRays.
    TextField& txtSale = mcSale.child("txtSale");
    Clip& mcRaysWindow = child("mcRaysWindow");
    Node& mcRays = mcRaysWindow.child("mcRays");
};

namespace {
const ScreenClass<KrScreenOneTimeSpecialOffers> KR_SCREEN_ONE_TIME_SPECIAL_OFFERS;
}
