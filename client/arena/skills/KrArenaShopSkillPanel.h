/*
 * Declares a tile that is set up once through initialize and then updated through its setters;
 * initialize must run before the first click, since it supplies the handler.
 */
#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

class KrBar;

/// A skill's tile in the arena's shop: its icon, its level and what it brings.
class KrArenaShopSkillPanel final : public KrBaseClass {
public:
    /// How a bonus is written.
    struct Bonus {
        double value = 0;
        // The sign and the unit come from these flags and not from the value, so a reduction is
        // passed as a positive number.
        bool isFixed = false, isMaxed = false, isReduction = false, isRewardInQueue = false;
    };

    KrArenaShopSkillPanel();
    void initialize(uint32_t skillID, const Ref<Clip>& icon, Handler<uint32_t> click);
    void setLevels(uint32_t level, uint32_t levelsTotal);
    void setBonusText(const Bonus& bonus);
    // The marker's visibility is the state itself, so there is no separate flag that could
    // disagree with it.
    bool selected() const { return mcSelected.isVisible(); }
    void setSelected(bool selected) { mcSelected.setVisible(selected); }

private:
    void tapped() { _onClick(_skillID); }

    TextField& txtSkillLevel = child("txtSkillLevel");
    TextField& txtBonus = child("txtBonus");
    KrBar& levelsBar = child("levelsBar");
    Node& mcSelected = child("mcSelected");
    Node& mcHitArea = child("mcHitArea");
    Node& mcIconSizer = child("mcIconSizer");
    Clip& mcIconHolder = child("mcIconHolder");
    uint32_t _skillID = 0;
    // Empty until initialize stores the caller's handler, and tapped calls it without a check.
    Handler<uint32_t> _onClick;
};
