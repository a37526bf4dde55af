/*
 * Shows a pack that holds one kind of item, with its package, its currencies and a countdown.
 * initialize sets up the title and the entrance, and setData then brings the pack, looks up its
 * package and its box, and fills in the rest. Only when both are found does the timer start, which
 * updates the time left each second until the offer ends or the screen is removed.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PackOfferScreen.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

/// A pack of one item, or several of it, with gold and tokens, for a short time.
class KrScreenItemSpecialOffers final : public PackOfferScreen {
public:
    KrScreenItemSpecialOffers() { handler("setData", &KrScreenItemSpecialOffers::setData); }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("specialOffers");
        updateTextInBox(child("txtTitle"), getScreenText("specialOffer"));
        growIntoPlace();
    }

    void setData(const Ref<KrStarterPackData>& pack) {
        _pack = pack;
        const std::string packID = std::to_string(pack->packID);
        const auto package = dataM->shopTables->getTokenPackageByStarterPackID(pack->packID);
        // Without a package or a box the pack can't be shown: the error is logged and no timer is
        // made, which is why notifyRemoved checks for one.
        if (!package)
            return OvLogger::log("KrScreenItemSpecialOffers::setData ERROR!!! could not find KrTokenPackage for starterPackId:" + packID);
        const auto box = dataM->shopTables->boostsDB[int32_t(pack->boostID)];
        if (!box)
            return OvLogger::log("KrScreenItemSpecialOffers::setData ERROR!!! could not find KrBoostData for boostID:" +
                                 std::to_string(pack->boostID) + " starterPackId:" + packID);
        setPackage(*package);
        // The tokens of the package decide whether the currencies are shown at all. Without them
        // the item moves to the middle, into the space left free.
        mcCurrencies.setVisible(package->tokens > 0);
        if (package->tokens > 0)
            mcCurrencies.show(pack->bonusGold, uint32_t(package->tokens));
        else
            mcItemHolder.setX(MIDDLE);
        showItem(box->itemID, box->amount);
        _timer = make<Timer>(1000);
        _timer->on("timer", this, &KrScreenItemSpecialOffers::showTimeLeft);
        _timer->start();
        // Called at once, as the timer first fires after a second. It uses both the pack and the
        // timer, so these must be set before.
        showTimeLeft();
    }

    void notifyRemoved() override {
        KrBaseScreen::notifyRemoved();
        if (_timer) _timer->stop();
    }

private:
    static constexpr double MIDDLE = 400;

    void showItem(int32_t itemID, uint32_t amount) {
        const auto item = dataM->itemsDB[itemID];
        if (!item) return;
        const Node& mcItemSizer = mcItemHolder.child("mcItemSizer");
        Container& mcHolder = mcItemHolder.child("mcHolder");
        const auto picture = externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item->type), item->grp(), 0, 0, true);
        // The place is measured in the coordinates of mcHolder, because the picture becomes its
        // child.
        const Rect box = picture->ownBounds(), place = mcItemSizer.bounds(&mcHolder);
        // The smaller ratio lets the whole picture fit without distortion: 200 by 100 in a place
        // of 100 by 80 gives min(0.5, 0.8) = 0.5, so it is shown as 100 by 50.
        const double scale = std::min(place.width / box.width, place.height / box.height);
        picture->setScale(scale);
        // Middle is laid on middle. The picture's own bounds need not begin at 0, so their offset
        // is scaled and taken off too.
        picture->setPosition(place.x + place.width / 2 - (box.x + box.width / 2) * scale,
                             place.y + place.height / 2 - (box.y + box.height / 2) * scale);
        mcHolder.addChild(picture);
        for (const auto& [name, text] :
             {std::pair("txtItemName", languageM->getItemNameByItemData(*item)), std::pair("txtAmount", "x" + std::to_string(amount))}) {
            TextField& field = mcItemHolder.child(name);
            // The text has to be in the field before the field is swapped for a bitmap.
            updateTextInBox(field, text);
            ImageUtils::swapTextFieldWithBitMap(field, mcItemHolder);
        }
    }

    void showTimeLeft() {
        // Rounded up, so the last part of a second still shows as 1.
        const int32_t left = toInt32(std::ceil(_pack->starterPackEndDate() - dataM->currentTime()));
        if (left <= 0) {
            // The text for the end stays as it is from here on, so no further calls are needed.
            _timer->stop();
            btnBuy.disableMe();
        }
        updateTextAndFormat(txtTimer, left <= 0 ? getScreenText("timeIsUp")
                                                : getScreenText("limited") + "<BR><FONT SIZE='30' COLOR='#FF6A48'>" +
                                                      TimeUtils::formatTimeLeft(left) + "</FONT>");
    }

    Clip& mcItemHolder = child("mcItemHolder");
    TextField& txtTimer = child("txtTimer");
    Ref<KrStarterPackData> _pack;
    Ref<Timer> _timer;
};

namespace {
const ScreenClass<KrScreenItemSpecialOffers> KR_SCREEN_ITEM_SPECIAL_OFFERS;
}
