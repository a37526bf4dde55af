#include "client/upgrade/BoostFigures.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/upgrade/KrBoostCompleteItemProperty.h"
#include "client/upgrade/UpgradeCosts.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<BoostFigures> BOOST_FIGURES;
constexpr double ROW_HEIGHT = 30, LARGEST_ROWS = .85;
}

BoostFigures::BoostFigures() : _properties(make<KrItemPropertiesPanel>()) {
    generateSingletonClassesPointers();
    mcNewBar.initialize(KrBar::COLOR_GREEN);
    mcBar.initialize(KrBar::COLOR_ORANGE);
    mcBar.child("mcBackground").operator Node&().setVisible(false);
    _properties->propertiesPerLine = 1;
    _properties->setPropetyViewCls<KrBoostCompleteItemProperty>();
    child("mcProperties").operator Container&().addChild(_properties);
}

double BoostFigures::fillOf(const KrItemData& item, double power) {
    if (item.isMaxLevel() || item.powerToUpgrade <= item.minPowerToHave) return 1;
    return (power - item.minPowerToHave) / (item.powerToUpgrade - item.minPowerToHave);
}

/// What is there is orange, what comes is green. A new level begins with an empty bar.
void BoostFigures::show(const KrItemData& item, double power, const KrItemUpgradeData& boosted) {
    const KrItemData& next = *boosted.newItemData;
    const bool rises = next.displayLevel > item.displayLevel;
    updateTextAndFormat(txtLevel, std::to_string(item.displayLevel));
    updateTextAndFormat(txtNewLevel, rises ? std::to_string(next.displayLevel) : "");
    mcRises.setVisible(rises);
    if (rises && next.displayLevel != _newLevel) tween(txtNewLevel, this).seconds(.25).from(ALPHA, 0).to(ALPHA, 1);
    _newLevel = next.displayLevel;

    mcBar.setFill(rises ? 0 : fillOf(item, power));
    mcNewBar.setFill(fillOf(next, boosted.newPower), true);
    updateTextAndFormat(txtPower, next.isMaxLevel() ? getSpecificText("upgrade_maxLevelCaps")
                                                    : TextUtils::getNumberWithComma(boosted.newPower) + " / " +
                                                          TextUtils::getNumberWithComma(next.powerToUpgrade));

    _properties->setVisible(rises);
    if (!rises) return;
    _properties->showDifference(item, next);
    const double room = mcPropertiesSizer.height(), needed = _properties->propertiesCount() * ROW_HEIGHT;
    _properties->setScale(std::min(LARGEST_ROWS, room / std::max(needed, 1.0)));
}
