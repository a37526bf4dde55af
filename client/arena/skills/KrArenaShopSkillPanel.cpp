/*
 * Fills in a skill's tile. initialize places the icon and stores the click handler, while
 * setLevels and setBonusText can be called again whenever the values change. A click doesn't
 * select the tile; it passes the skill's ID to the handler.
 */
#include "client/arena/skills/KrArenaShopSkillPanel.h"

#include "client/kit/widgets/KrBar.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/value/Numbers.h"

KrArenaShopSkillPanel::KrArenaShopSkillPanel() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("arenaShop");
    levelsBar.initialize(KrBar::COLOR_GREEN);
    TextUtils::outline(txtSkillLevel);
    mcHitArea.on(POINTER_CLICK, this, &KrArenaShopSkillPanel::tapped);
}

void KrArenaShopSkillPanel::initialize(uint32_t skillID, const Ref<Clip>& icon, Handler<uint32_t> click) {
    _skillID = skillID;
    _onClick = std::move(click);
    // The sizer's width serves for both sides, so the icon is square whatever the sizer's height.
    icon->setSize(mcIconSizer.width(), mcIconSizer.width());
    icon->setPosition(mcIconSizer.position());
    mcIconHolder.addChild(icon);
    setSelected(false);
}

void KrArenaShopSkillPanel::setLevels(uint32_t level, uint32_t levelsTotal) {
    // A skill with no levels counts as maxed too, which keeps the division below from dividing by
    // 0. Level 3 of 12 fills a quarter of the bar.
    const bool isMaxed = level >= levelsTotal;
    levelsBar.setFill(isMaxed ? 1 : double(level) / levelsTotal);
    updateTextAndFormat(txtSkillLevel, isMaxed ? getScreenText("max") : std::to_string(level) + " / " + std::to_string(levelsTotal));
}

void KrArenaShopSkillPanel::setBonusText(const Bonus& bonus) {
    constexpr std::string_view GREY = "999999", GOLD = "FFCC00", GREEN = "00FF00";
    // Zero is tested first, so a bonus of 0 is grey even when maxed.
    const std::string_view colour = bonus.value == 0 ? GREY : bonus.isMaxed ? GOLD : GREEN;
    const std::string number = numberText(bonus.value);
    // A reduction of 5 reads "-5%", a fixed bonus of 50 "+50", and a queue bonus of 20 "1 / 20".
    if (!bonus.isRewardInQueue)
        updateTextAndFormat(txtBonus, coloured(colour, (bonus.isReduction ? "-" : "+") + number + (bonus.isFixed ? "" : "%")));
    else if (bonus.value == 0)
        updateTextAndFormat(txtBonus, coloured(GREY, "0"));
    else
        updateTextAndFormat(txtBonus, coloured(GREY, "1 / ") + coloured(colour, number));
}
