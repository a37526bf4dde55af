/*
 * Shows one item with its tile and coloured name and asks whether to boost it.
 * displayRecommendation is reached by name and receives a callback along with the owned item.
 * Accepting closes the screen and calls back with the ID of that item; declining only closes it,
 * so the caller hears nothing.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "runtime/text/TextField.h"

/// Proposes to boost an item of the player's mech.
class KrScreenBoostItemRecommendation final : public KrBaseScreen {
public:
    KrScreenBoostItemRecommendation() {
        // Callers reach these methods by name, so the strings must match what they pass.
        handler("displayRecommendation", &KrScreenBoostItemRecommendation::displayRecommendation);
        handler("backClicked", &KrScreenBoostItemRecommendation::backClicked);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("boostRecommendation");
        updateTextAndFormat(child("txtTitle"), getScreenText("title"));
        updateTextInBox(child("txtDesc"), getScreenText("desc"));
        btnBoost.setText(getScreenText("boost"));
        btnNo.setText(getScreenText("noThanks"));
        btnBoost.on(HIT, this, &KrScreenBoostItemRecommendation::boostClicked);
        btnNo.on(HIT, this, &KrScreenBoostItemRecommendation::backClicked);
    }

    void displayRecommendation(Answer<uint32_t> accepted, const Ref<KrPlayerItemData>& playerItem) {
        _accepted = std::move(accepted);
        // This is the ID of the player's own copy, which the callback hands back; itemID, used
        // below, looks up the kind of item in itemsDB.
        _playerItemID = playerItem->playerItemID;
        // The sizer marks the place: the tile takes its width and position.
        const Node& place = child("mcSizer_item");
        const auto tile = dataM->itemTiles->createInventoryTileListItem2(_playerItemID, {}, place.width());
        tile->setPosition(place.position());
        addChild(tile);
        const auto item = dataM->itemsDB[playerItem->itemID];
        TextField& name = child("txtItemName");
        // specialStatus serves as the rarity that picks the colour.
        name.setFormat({.colour = colourOf(ItemRarityResolver::getItemTierColor(item->specialStatus))});
        updateTextAndFormat(name, languageM->getItemNameByItemData(*item));
        growIntoPlace();
    }

    // Serves both the "no" button and the "backClicked" message.
    void backClicked() override { removeMe(); }

private:
    void boostClicked() {
        removeMe();
        _accepted(_playerItemID);
    }

    KrBasicButton& btnBoost = child("btnBoost");
    KrBasicButton& btnNo = child("btnNo");
    Answer<uint32_t> _accepted;
    uint32_t _playerItemID = 0;
};

namespace {
const ScreenClass<KrScreenBoostItemRecommendation> KR_SCREEN_BOOST_ITEM_RECOMMENDATION;
}
