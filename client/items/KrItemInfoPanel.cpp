/*
 * Fills one panel with either an owned item or a mech's totals; both modes share the name, level
 * and properties nodes. For an item, the rows are laid out first, then the background grows for
 * their number, then the rows are scaled into the room that is left. Nodes held by pointer may be
 * absent from a layout, so each use of one is guarded.
 */
#include "client/items/KrItemInfoPanel.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/KrWorkshopItemProperty.h"
#include "client/mech/KrMechStructure.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "runtime/display/Graphics.h"

namespace {
const ClipClass<KrItemInfoPanel> KR_ITEM_INFO_PANEL;
}

KrItemInfoPanel::KrItemInfoPanel() {
    generateSingletonClassesPointers();
    propertiesPanel.setPropetyViewCls<KrWorkshopItemProperty>();
}

void KrItemInfoPanel::setName(std::string_view name, std::string_view colour) { updateTextInBox(txtItemName, coloured(colour, name)); }

void KrItemInfoPanel::showItemInfo(const KrPlayerItemData& playerItem) {
    _playerItemID = playerItem.playerItemID;
    const KrItemData& item = *dataM->itemsDB[playerItem.itemID];
    setName(languageM->getItemNameByItemData(item), ItemRarityResolver::getItemTierColor(item.specialStatus));
    updateTextAndFormat(txtPowerLevel, item.isMaxEvolved() ? getGeneralText("powerLevelMaxed")
                                                           : getGeneralText("powerLevel") + ": " + std::to_string(item.displayLevel));
    if (mcItemLine) mcItemLine->setVisible(true);
    showTiers(item);
    if (itemPropertiesPos) propertiesPanel.setY(itemPropertiesPos->y());
    // Read while the rows are placed, so it must be set before show().
    propertiesPanel.propertiesPerLine = item.type == KrMechStructure::SHIELD ? 1 : 2;
    propertiesPanel.show(item);
    // Must precede fitProperties(), which measures the background in the frame chosen here.
    growFor(propertiesPanel.propertiesCount());
    fitProperties();
}

void KrItemInfoPanel::showTiers(const KrItemData& item) {
    constexpr double LONGER_LABEL = 30;
    if (itemTiersHolder) {
        dataM->itemPictures->showItemTransformRange(item, *itemTiersHolder);
        const double offset = dataM->languageID == KrLanguageManager::LANGUAGE_RUSSIAN ? LONGER_LABEL : 0;
        // Moves by the change since the last call: switching to Russian gives 30, Russian again 0,
        // back to another language -30.
        itemTiersHolder->moveBy(offset - std::exchange(_tiersHolderXOffset, offset), 0);
    }
    if (!txtTransform) return;
    updateTextAndFormat(*txtTransform, getGeneralText("transformRange") + ":");
    txtTransform->setVisible(true);
}

/// Upwards: what lies below the panel stays where it is.
void KrItemInfoPanel::growFor(uint32_t rows) {
    constexpr uint32_t REGULAR = 10, MORE = 12;
    constexpr double STEP = 20;
    if (!mcBackground) return;
    const int steps = rows <= REGULAR ? 0 : rows <= MORE ? 1 : 2;
    if (!_originYPos) _originYPos = y();
    // Counted from the first y, so repeated calls do not add up: 11 rows lift the panel by 20, 13
    // by 40.
    setY(*_originYPos - steps * STEP);
    mcBackground->stopAt(std::array{"regular", "extra1", "extra2"}[size_t(steps)]);
}

void KrItemInfoPanel::fitProperties() {
    constexpr double BORDER = 12;
    if (!mcBackground) return;
    // Back to full size first, or the scale left by the previous content would enter the
    // measurement.
    propertiesPanel.setScale(1);
    const double room = mcBackground->height() - BORDER - propertiesPanel.y();
    // Shrinks but never enlarges: room 300 for rows 400 high gives 0.75. The lower bound of 1
    // avoids dividing by zero when there are no rows.
    propertiesPanel.setScale(std::min(1., room / std::max(1., propertiesPanel.height())));
}

void KrItemInfoPanel::showMech(const KrMechStructure& mech) {
    setName(getSpecificText("workshop_mechSummary"), "FFFFFF");
    updateTextAndFormat(txtPowerLevel, "");
    if (itemTiersHolder) itemTiersHolder->graphics().clear();
    // showItemInfo() makes these visible again.
    for (Node* ofItems : std::initializer_list<Node*>{txtTransform, mcItemLine})
        if (ofItems) ofItems->setVisible(false);
    if (mechPropertiesPos) propertiesPanel.setY(mechPropertiesPos->y());
    propertiesPanel.propertiesPerLine = 2;
    propertiesPanel.showMech(mech);
    fitProperties();
}
