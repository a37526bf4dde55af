/*
 * Compares an item with what it would turn into and changes nothing itself. initialize() hangs the
 * property panel into the screen once; refreshScreen() then fills it with the differences, draws a
 * background to fit the number of rows and centres the whole. It can be filled again for another
 * pair, and it closes on either button or when new player data arrive.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"
#include "client/upgrade/ItemShow.h"
#include "client/upgrade/KrTransformItemProperty.h"

/// What an item would become, figure by figure.
class KrScreenHangerTransformPreview final : public KrBaseScreen {
public:
    KrScreenHangerTransformPreview() {
        handler("refreshScreen", &KrScreenHangerTransformPreview::refreshScreen);
        handler("backClicked", &KrScreenHangerTransformPreview::backClicked);
    }
    void initialize() override;
    void refreshScreen(int32_t oldItemID, int32_t newItemID);
    void backClicked() override { removeMe(); }
    // The figures were worked out from the earlier data, so the screen closes and does not try to
    // update them.
    void newPlayerData() override { removeMe(); }

private:
    void showStatus(TextField& field, const KrItemData& item, bool withLevel);

    const Ref<KrItemPropertiesPanel> _properties = make<KrItemPropertiesPanel>();
};

namespace {
const ScreenClass<KrScreenHangerTransformPreview> KR_SCREEN_HANGER_TRANSFORM_PREVIEW;
}

void KrScreenHangerTransformPreview::initialize() {
    KrBaseScreen::initialize();
    child("closeBtn").operator KrBasicButton&().on(HIT, this, &KrScreenHangerTransformPreview::removeMe);
    _properties->propertiesPerLine = 1;
    _properties->setPropetyViewCls<KrTransformItemPreviewProperty>();
    child("mcItemPreviewProperyHolder").operator Container&().addChild(_properties);
}

void KrScreenHangerTransformPreview::refreshScreen(int32_t oldItemID, int32_t newItemID) {
    // Both IDs must be in itemsDB; the entries are used without a test.
    const auto oldItem = dataM->itemsDB[oldItemID], newItem = dataM->itemsDB[newItemID];
    updateTextAndFormat(child("txtTitle"), languageM->getItemNameByItemData(*newItem));
    showStatus(child("txtOldStat"), *oldItem, true);
    // An ascended item is shown by its rarity alone, without a level.
    showStatus(child("txtNewStat"), *newItem, newItem->specialStatus != ItemRarityResolver::RARITY_ASCENDED);
    // Has to come before the height is worked out, which depends on the number of rows it yields.
    _properties->showDifference(*oldItem, *newItem, false);

    constexpr double WIDTH = 620, ROW_HEIGHT = 26, AROUND_ROWS = 126;
    // Five rows give 126 + 26 * 5 = 256.
    const double height = AROUND_ROWS + ROW_HEIGHT * _properties->propertiesCount();
    Container& panel = child("mcPanel");
    // Removes the background of an earlier call, which would otherwise stay beneath the new one.
    panel.removeChildren();
    panel.addChild(makeClip("panel", WIDTH, height));
    // The whole screen is moved, not the panel, so the panel's own offset is taken off. On a stage
    // 600 high, with a height of 256 and the panel at 40, the screen goes to 172 - 40 = 132 and
    // the panel's top lies at 172.
    setY((STAGE_HEIGHT - height) / 2 - panel.y());
}

void KrScreenHangerTransformPreview::showStatus(TextField& field, const KrItemData& item, bool withLevel) {
    // The level ends in a space because the name of the rarity follows directly; both take the
    // rarity's colour.
    const std::string level = withLevel ? getGeneralText("level") + " " + std::to_string(item.displayLevel) + " " : "";
    updateTextAndFormat(field, inRarityColour(item.specialStatus, level + ItemRarityResolver::getItemTierName(item.specialStatus)));
}
