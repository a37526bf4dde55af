#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/widgets/KrBar.h"

class KrItemData;
class KrItemPropertiesPanel;
struct KrItemUpgradeData;

/// What a boost would bring: the level, the power and the figures that rise.
class BoostFigures final : public KrBaseClass {
public:
    BoostFigures();
    void show(const KrItemData& item, double power, const KrItemUpgradeData& boosted);

private:
    static double fillOf(const KrItemData& item, double power);

    TextField& txtLevel = child("txtLevel");
    TextField& txtNewLevel = child("txtNewLevel");
    TextField& txtMaxLevel = child("txtMaxLevel");
    Node& mcRises = child("mcRises");
    KrBar& mcBar = child("mcBar");
    KrBar& mcNewBar = child("mcNewBar");
    Node& mcPropertiesSizer = child("mcPropertiesSizer");
    const Ref<KrItemPropertiesPanel> _properties, _manyProperties; // one of them is shown
    int32_t _newLevel = 0;
};
