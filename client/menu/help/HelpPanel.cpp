/*
 * Shows one mech's figures as bars, numbers and icons, driven by two tables that pair a display
 * name with members of MechFigures. The names of the children are put together from a prefix and
 * that name, so the tables and the design have to agree. initialize prepares the bars, show and
 * hide switch the panel and its cover, refresh writes the figures, and mark starts a glow that
 * hide ends.
 */
#include "client/menu/help/HelpPanel.h"

#include "client/battle/rules/MechFigures.h"
#include "client/kit/widgets/KrBar.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"

namespace {
const ClipClass<HelpPanel> HELP_PANEL;

using Mech = MechFigures;
struct BarValue {
    std::string_view name;
    int32_t Mech::*now, Mech::*most;
    std::string_view colour;
    bool isAmmunition = false; ///< a mech without any doesn't show it
};
constexpr BarValue BARS[]{{"HP", &Mech::HP, &Mech::HPMax, KrBar::COLOR_GREEN},
                          {"Energy", &Mech::energy, &Mech::energyMax, KrBar::COLOR_BLUE},
                          {"Heat", &Mech::heat, &Mech::heatMax, KrBar::COLOR_ORANGE},
                          {"Bullets", &Mech::bullets, &Mech::bulletsMax, KrBar::COLOR_YELLOW, true},
                          {"Rockets", &Mech::rockets, &Mech::rocketsMax, KrBar::COLOR_YELLOW, true}};
constexpr std::pair<std::string_view, int32_t Mech::*> RESISTANCES[]{
    {"Resist1", &Mech::resist1}, {"Resist2", &Mech::resist2}, {"Resist3", &Mech::resist3}};

std::string part(std::string_view kind, std::string_view name) { return std::string(kind) + std::string(name); }
}

void HelpPanel::initialize(std::string_view fillDirection) {
    constexpr double SEPARATORS = 20; // as in a battle
    for (const BarValue& value : BARS) {
        auto* bar = find<KrBar>(part("bar", value.name));
        if (!bar) continue;
        bar->initialize(value.colour, fillDirection);
        bar->addSeparateorLines(SEPARATORS);
        TextUtils::outline(child(part("txt", value.name)), TextUtils::CLOSED);
    }
    mcBlackCover.setTakesInput(false);
}

void HelpPanel::show(std::string_view topic) {
    setVisible(true);
    mcBlackCover.stopAt(topic);
}

// Direct children that have an "animOff" frame are stopped there, so a glow that mark started
// isn't still on when the panel is shown again.
void HelpPanel::hide() {
    setVisible(false);
    for (const auto& child : children())
        if (auto* marker = dynamic_cast<Clip*>(child.get()); marker && marker->hasLabel("animOff")) marker->stopAt("animOff");
}

void HelpPanel::refresh(const MechFigures& mech, bool animate) {
    for (const BarValue& value : BARS) {
        auto* bar = find<KrBar>(part("bar", value.name));
        if (!bar) continue;
        const int32_t now = mech.*value.now, most = mech.*value.most;
        // Only ammunition disappears at a maximum of 0: a mech without rockets loses bar, icon and
        // text, while an energy without a maximum stays as "0 / 0".
        const bool isShown = most > 0 || !value.isAmmunition;
        bar->setVisible(isShown);
        find(part("icon_", value.name))->setVisible(isShown);
        updateTextAndFormat(child(part("txt", value.name)), isShown ? std::to_string(now) + " / " + std::to_string(most) : "");
        // The cast keeps the fraction, so 30 of 120 fills 0.25 where whole numbers would give 0. A
        // maximum of 0 gives an empty bar instead of a division by 0.
        bar->setFill(most > 0 ? double(now) / most : 0, animate);
    }
    for (const auto& [name, resistance] : RESISTANCES) {
        Node* icon = find(part("icon_", name));
        if (!icon) continue;
        const bool isShown = mech.*resistance > 0;
        icon->setVisible(isShown);
        updateTextAndFormat(child(part("txt", name)), isShown ? std::to_string(mech.*resistance) : "");
    }
}

void HelpPanel::mark(std::string_view value) { child(part("mcMarker", value)).operator Clip&().stopAt("animOn"); }
