/*
 * Shows the ring of buttons around a touched place. The constructor notes where the buttons were
 * designed to stand, init() connects them and closes the ring, and open() places it and lets the
 * buttons fly out. refresh() decides from the structure's data which are visible and where they
 * stand; it can run on its own while the ring is open. Taps leave through one handler, by the name
 * of the button.
 */
#include "client/base/KrBaseBuildingFlowerMenu.h"

#include "client/base/KrBaseBuildingStructureData.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/time/Tween.h"

#include <algorithm>
#include <map>

namespace {
const ClipClass<KrBaseBuildingFlowerMenu> KR_BASE_BUILDING_FLOWER_MENU;
using Menu = KrBaseBuildingFlowerMenu;

// A dead button has the same caption as its living twin. Info isn't in the list and gets no text.
constexpr std::pair<std::string_view, const char*> CAPTIONS[]{{Menu::BTN_COLLECT_GOLD, "baseBuilding_collectAction"},
                                                              {Menu::BTN_COLLECT_ITEMS, "baseBuilding_collectAction"},
                                                              {Menu::BTN_BUILD, "baseBuilding_buildAction"},
                                                              {Menu::BTN_BUILD_DISABLED, "baseBuilding_buildAction"},
                                                              {Menu::BTN_PRODUCE, "baseBuilding_produceAction"},
                                                              {Menu::BTN_PRODUCE_DISABLED, "baseBuilding_produceAction"},
                                                              {Menu::BTN_UPGRADE, "baseBuilding_upgradeAction"},
                                                              {Menu::BTN_UPGRADE_DISABLED, "baseBuilding_upgradeAction"},
                                                              {Menu::BTN_SKIP, "baseBuilding_skipAction"}};

// The living and the dead form of a button exclude each other. Skipping gives way while there is
// something worth collecting.
bool isOffered(std::string_view button, const KrBaseBuildingStructureData& data) {
    const std::map<std::string_view, bool> offered{{Menu::BTN_INFO, data.hasInfo},
                                                   {Menu::BTN_COLLECT_GOLD, data.canCollectGold()},
                                                   {Menu::BTN_COLLECT_ITEMS, data.canCollectItems()},
                                                   {Menu::BTN_BUILD, data.canBuild && !data.buildDisabled},
                                                   {Menu::BTN_BUILD_DISABLED, data.canBuild && data.buildDisabled},
                                                   {Menu::BTN_PRODUCE, data.canProduce && !data.produceDisabled},
                                                   {Menu::BTN_PRODUCE_DISABLED, data.canProduce && data.produceDisabled},
                                                   {Menu::BTN_UPGRADE, data.canUpgrade && !data.upgradeDisabled},
                                                   {Menu::BTN_UPGRADE_DISABLED, data.canUpgrade && data.upgradeDisabled},
                                                   {Menu::BTN_SKIP, data.canSkip && !data.isWorthCollecting()}};
    // at() throws for a name that isn't in the map, so a new button needs an entry here as well.
    return offered.at(button);
}
}

KrBaseBuildingFlowerMenu::KrBaseBuildingFlowerMenu() {
    // Has to happen before refresh() or open() moves anything, since places are later worked out
    // from these positions.
    std::ranges::transform(ALL_BUTTONS, _designed.begin(), [this](std::string_view name) { return button(name).position(); });
    // The shadow and its children let touches through.
    mcShadow.setTakesInput(false);
    mcShadow.setChildrenTakeInput(false);
}

void KrBaseBuildingFlowerMenu::init(Handler<std::string_view> clicked) {
    _clicked = std::move(clicked);
    for (const std::string_view name : ALL_BUTTONS) button(name).on(HIT, this, &KrBaseBuildingFlowerMenu::buttonClicked);
    for (const auto& [name, key] : CAPTIONS) button(name).setText(KrLanguageManager::gi()->getText(key));
    close();
}

/// A dead upgrade button reports the same as the living one: whoever carries it out says why it can't begin.
void KrBaseBuildingFlowerMenu::buttonClicked(const Event& event) {
    const std::string name = dynamic_cast<Node&>(*event.target).name();
    // The name handed over may view this method's local string, so a handler that keeps it needs a
    // copy.
    _clicked(name == BTN_UPGRADE_DISABLED ? BTN_UPGRADE : name);
}

Point KrBaseBuildingFlowerMenu::getButtonOriginPos(std::string_view name) const {
    // The index in ALL_BUTTONS is also the index in _designed; the name must be one of that list.
    return _designed[size_t(std::ranges::find(ALL_BUTTONS, name) - ALL_BUTTONS.begin())];
}

/// The first stands below, the second beside it, the third on the other side.
Point KrBaseBuildingFlowerMenu::getDynamicButtonOriginPos(size_t slot) const {
    const Point first = getButtonOriginPos(BTN_UPGRADE), second = getButtonOriginPos(BTN_COLLECT_GOLD);
    if (slot == 0) return first;
    // The third mirrors the second about the first: with x at 10 and 70, it gets 2 * 10 - 70 =
    // -50, at the second's height.
    return slot == 1 ? second : Point{2 * first.x - second.x, second.y};
}

void KrBaseBuildingFlowerMenu::open(Point at, const KrBaseBuildingStructureData& data) {
    constexpr double SECONDS = 0.3;
    setPosition(at);
    setVisible(true);
    // Comes before the loop, which takes the positions set here as the goals of the flight.
    refresh(data);
    for (const std::string_view name : ALL_BUTTONS) {
        KrBasicButton& button = this->button(name);
        const Point to = button.position();
        // Puts the button's middle on the ring's origin, from where it flies to its place.
        button.setPosition(-button.width() / 2, -button.height() / 2);
        tween(button, this).seconds(SECONDS).to(X, to.x).to(Y, to.y);
    }
}

void KrBaseBuildingFlowerMenu::showSkipPrice(uint32_t tokens) {
    button(BTN_SKIP).fitSubText(tokens == 0 ? KrLanguageManager::gi()->getText("general_free") : std::to_string(tokens));
}

void KrBaseBuildingFlowerMenu::refresh(const KrBaseBuildingStructureData& data) {
    constexpr double HEIGHT_FOR_ONE = 0.65;
    // Stops a flight still under way, which would otherwise go on moving buttons away from the
    // places set below.
    stopTweensOf(this);
    showSkipPrice(data.skipCostTokens());
    size_t shown = 0;
    for (const std::string_view name : ALL_BUTTONS) {
        KrBasicButton& button = this->button(name);
        button.setVisible(isOffered(name, data));
        // Visible buttons take the slots in the order of ALL_BUTTONS. Info keeps its designed
        // place and uses up no slot, and hidden buttons go back to theirs.
        button.setPosition(button.isVisible() && name != BTN_INFO ? getDynamicButtonOriginPos(shown++) : getButtonOriginPos(name));
    }
    // Info isn't counted, so a ring with info alone has no shadow; with one other button the
    // shadow is lowered to 0.65 of its height.
    mcShadow.setVisible(shown > 0);
    mcShadow.setScaleY(shown == 1 ? HEIGHT_FOR_ONE : 1);
}
