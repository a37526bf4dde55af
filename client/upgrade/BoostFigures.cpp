/*
 * Shows what a boost would do to an item: the level before and after, the power bars, and the
 * properties that change. Two panels receive the same difference, and the number of properties
 * decides which is seen: a few are listed one per line with names, more are shown compactly as an
 * icon, a value and its gain. The properties appear just when the level rises. BoostGain draws one
 * compact entry and shrinks its texts when they would not fit.
 */
#include "client/upgrade/BoostFigures.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/upgrade/KrBoostCompleteItemProperty.h"
#include "client/upgrade/UpgradeCosts.h"
#include "runtime/time/Tween.h"

/// A figure and what it gains, without its name.
class BoostGain final : public KrDefaultItemProperty {
public:
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool, bool, bool, bool isNameOnly) override {
        if (isNameOnly) return KrDefaultItemProperty::init(icon, name, figures, true, false, false, true); // it has the line for itself
        const auto picture = externalAssetsM->getAsset("general", icon, iconSizer.width(), iconSizer.height());
        picture->setPosition(iconSizer.position());
        addChild(picture);
        updateTextAndFormat(txtMain, valueText(figures));
        // Placed by the measured width of the value, so the text must have been set before; fit
        // measures both and therefore comes last.
        txtBonus->setX(txtMain.x() + txtMain.textWidth() + 4);
        showGain(figures);
        fit();
    }

private:
    /// Damage is a range, and what it gains would lie in the next column or outside.
    void fit() {
        constexpr double LINE = 29;
        const TextField& gain = txtBonus->child("textField");
        // With the value at 40, the gain at 100 and 60 wide, and a sizer of 130, the width is 120
        // and the room 90, which gives a scale of .75.
        const double start = txtMain.x(), width = txtBonus->x() + gain.textWidth() - start, room = ownSizer.width() - start;
        if (width <= room) return;
        const double scale = room / width;
        for (Node* text : std::initializer_list<Node*>{&txtMain, txtBonus}) {
            text->setScale(scale);
            // Distances from the start shrink with the text, so a gain at 100 moves to 85. Half of
            // the lost line height, 3.625 here, is added to keep the text centred in its line.
            text->setPosition(start + (text->x() - start) * scale, text->y() * scale + LINE * (1 - scale) / 2);
        }
    }
    Node& ownSizer = child("mcGeneralSizer");
};

namespace {
const ClipClass<BoostFigures> BOOST_FIGURES;
constexpr double ROW_HEIGHT = 30, LARGEST_ROWS = .85;
constexpr uint32_t FEW = 4; // that have room for their names
}

BoostFigures::BoostFigures() : _properties(make<KrItemPropertiesPanel>()), _manyProperties(make<KrItemPropertiesPanel>()) {
    generateSingletonClassesPointers();
    mcNewBar.initialize(KrBar::COLOR_GREEN);
    mcBar.initialize(KrBar::COLOR_ORANGE);
    mcBar.child("mcBackground").operator Node&().setVisible(false);
    // Each name needs a line of its own here; the other panel is reckoned with two entries per
    // line.
    _properties->propertiesPerLine = 1;
    _properties->setPropetyViewCls<KrBoostCompleteItemProperty>();
    _manyProperties->setPropetyViewCls<BoostGain>();
    for (const auto& panel : {_properties, _manyProperties}) child("mcProperties").operator Container&().addChild(panel);
}

double BoostFigures::fillOf(const KrItemData& item, double power) {
    // A full bar for the highest level, and where the span is empty, which would otherwise divide
    // by zero. With a minimum of 100 and 300 needed, a power of 150 fills a quarter.
    if (item.isMaxLevel() || item.powerToUpgrade <= item.minPowerToHave) return 1;
    return (power - item.minPowerToHave) / (item.powerToUpgrade - item.minPowerToHave);
}

/// What is there is orange, what comes is green. A new level begins with an empty bar.
void BoostFigures::show(const KrItemData& item, double power, const KrItemUpgradeData& boosted) {
    // The boosted data must carry a new item, as it is dereferenced without a check.
    const KrItemData& next = *boosted.newItemData;
    const bool rises = next.displayLevel > item.displayLevel;
    updateTextAndFormat(txtLevel, std::to_string(item.displayLevel));
    updateTextAndFormat(txtNewLevel, rises ? std::to_string(next.displayLevel) : "");
    mcRises.setVisible(rises);
    // Fades in just when the level differs from the one last shown, so adding power within the
    // same new level does not make it flicker.
    if (rises && next.displayLevel != _newLevel) tween(txtNewLevel, this).seconds(.25).from(ALPHA, 0).to(ALPHA, 1);
    _newLevel = next.displayLevel;

    mcBar.setFill(rises ? 0 : fillOf(item, power));
    // Measured against the limits of the new item, since after a rise the old ones no longer
    // apply.
    mcNewBar.setFill(fillOf(next, boosted.newPower), true);
    updateTextAndFormat(txtMaxLevel, next.isMaxLevel() ? getSpecificText("upgrade_maxLevelCaps") : "");

    // Both are filled first, because the count that chooses between them comes from the panel
    // itself.
    for (const auto& panel : {_properties, _manyProperties}) panel->showDifference(item, next);
    const uint32_t count = _properties->propertiesCount();
    _properties->setVisible(rises && count <= FEW);
    _manyProperties->setVisible(rises && count > FEW);
    const double room = mcPropertiesSizer.height() / ROW_HEIGHT;
    // A height of 90 has room for 3 rows: 4 properties are scaled to .75, while 2 would allow 1.5
    // and are held at .85. The lower bound of 1 avoids dividing by zero.
    _properties->setScale(std::min(LARGEST_ROWS, room / std::max(count, 1U)));
    // The integer division rounds an odd count up to whole lines: 7 entries take 4, and with room
    // for 3 the scale is .75.
    _manyProperties->setScale(std::min(1.0, room / ((count + 1) / 2)));
}
