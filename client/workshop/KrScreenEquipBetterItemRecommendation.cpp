/*
 * Shows one offer of the equipment recommender and passes on the answer. The recommender adds the
 * screen and then tells it displayRecommendation, which keeps the handler and the two IDs that it
 * will need and fills the view. Accepting runs that handler, while declining or going back asks
 * the recommender for the next item.
 */
#include "client/common/Handler.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/KrWorkshopItemProperty.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrItemComparisonPanel.h"
#include "client/workshop/KrMechEquipmentRecommender.h"
#include "runtime/text/TextField.h"

/// Proposes to put a new item on the first mech: beside what it carries there, or into an empty slot.
class KrScreenEquipBetterItemRecommendation final : public KrBaseScreen {
    using Accepted = Handler<uint32_t, uint32_t>;

public:
    // Other code reaches these methods by name only, so the strings must stay equal to those that
    // are told, such as the recommender's "displayRecommendation".
    KrScreenEquipBetterItemRecommendation() {
        handler("displayRecommendation", &KrScreenEquipBetterItemRecommendation::displayRecommendation);
        handler("backClicked", &KrScreenEquipBetterItemRecommendation::backClicked);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("equipmentRecommendation");
        updateTextAndFormat(child("txtTitle"), getScreenText("title"));
        btnEquip.setText(getScreenText("equip"));
        btnNo.setText(getScreenText("noThanks"));
        btnEquip.on(HIT, this, &KrScreenEquipBetterItemRecommendation::equipClicked);
        btnNo.on(HIT, this, &KrScreenEquipBetterItemRecommendation::backClicked);
    }

    void displayRecommendation(const Accepted& accepted, const Ref<KrPlayerItemData>& playerItem, const std::string& slotName,
                               const Ref<KrPlayerItemData>& present) {
        _accepted = accepted;
        _playerItemID = playerItem->playerItemID;
        // The accepted handler wants the ID of the slot, whereas the recommender names the slot;
        // the ID is worked out once here and kept for the click.
        _equipmentID = KrMechStructure::extractEquipmentIDFromEquipmentSlot(slotName);

        const KrItemData& item = *dataM->itemsDB[playerItem->itemID];
        // The placeholder only lends its width and position to the tile, which is added to the
        // screen itself.
        const Node& place = child("mcSizer_item");
        const auto tile = dataM->itemTiles->createInventoryTileListItem2(_playerItemID, {}, place.width());
        tile->setPosition(place.position());
        addChild(tile);
        updateTextAndFormat(child("txtItemName"),
                            TextUtils::brightenMarkup(coloured(ItemRarityResolver::getItemTierColor(item.specialStatus),
                                                               languageM->getItemNameByItemData(item))));
        updateTextAndFormat(child("txtType"), getGeneralText(item.type));
        // Without a present item there is nothing to compare, so the new item's own figures are
        // shown instead.
        present ? compareWith(*present) : showFigures(item);
        growIntoPlace();
    }

    /// The next item may be better.
    void backClicked() override {
        removeMe();
        dataM->mechEquipmentRecommander->checkRecommendationForNextItem();
    }

private:
    void equipClicked() {
        // The offer closes first, so it doesn't lie over what the handler starts. Unlike
        // declining, this doesn't ask for the next item.
        removeMe();
        _accepted(_playerItemID, _equipmentID);
    }

    void compareWith(const KrPlayerItemData& present) {
        mcEmptySlot.setVisible(false);
        _comparison = make<KrItemComparisonPanel>();
        // Below this level the comparison leaves weight out.
        const bool ignoresWeight = dataM->myProfile()->level < KrItemComparisonPanel::LEVEL_WITH_WEIGHT;
        _comparison->refreshScreen(present.playerItemID, _playerItemID, ignoresWeight, &mcComparisonHolder);
        // Possible only after the refresh, since the height depends on the content. The holder's
        // origin is its middle: a panel 300 high starts at -150 and ends at 150.
        _comparison->setY(-_comparison->getScreenHeight() / 2);
    }

    void showFigures(const KrItemData& item) {
        updateTextAndFormat(mcEmptySlot.child("txtEmpty"), getScreenText("empty"));
        const Node& room = mcEmptySlot.child("mcPropertiesSizer");
        const auto properties = make<KrItemPropertiesPanel>();
        // Layout and property view are chosen before show(), which builds the lines from them.
        properties->propertiesPerLine = 1;
        properties->setPropetyViewCls<KrWideItemProperty>();
        properties->show(item);
        properties->setPosition(room.position());
        // Only ever shrinks: in a room 200 high, a panel of 400 gets scale 0.5 and one of 100
        // keeps scale 1. The inner maximum prevents a division by zero when there are no
        // properties.
        properties->setScale(std::min(1., room.height() / std::max(1., properties->height())));
        mcEmptySlot.addChild(properties);
    }

    KrBasicButton &btnEquip = child("btnEquip"), &btnNo = child("btnNo");
    Clip& mcEmptySlot = child("mcEmptySlot");
    Clip& mcComparisonHolder = child("mcComparisonHolder"); // its middle
    Accepted _accepted;
    // The arguments for _accepted, in this order; both are 0 until a recommendation is displayed.
    uint32_t _playerItemID = 0, _equipmentID = 0;
    Ref<KrItemComparisonPanel> _comparison;
};

namespace {
// Makes the class known to the screen system. With the class local to this file, it can't be
// created by type from elsewhere.
const ScreenClass<KrScreenEquipBetterItemRecommendation> KR_SCREEN_EQUIP_BETTER_ITEM_RECOMMENDATION;
}
