/*
 * Ties a button of the bar to one action and passes its touches on with the id, type and equipment
 * it holds at that moment, so the bar can give the same button another action without new
 * handlers. Blocks set _blocked, which injectClick checks beside the enabled flag. Only
 * removeBlocks lifts them, and it wipes marks and uses too, so a refresh has to begin with it and
 * then show again whatever still applies.
 */
#include "client/battle/controls/KrButtonBattle.h"

namespace {
const ClipClass<KrButtonBattle> KR_BUTTON_BATTLE;

constexpr uint32_t MOST_USES = 4;
constexpr double FIRST_ICON_X = 57, ICON_DISTANCE = 24; // from right to left

/// The background's frame for each type of action; all others are "system".
const std::map<std::string_view, std::string_view> KINDS{
    {"movement", "move"},  {"walkLeft", "move"},    {"walkRight", "move"},    {"jumpLeft", "move"},
    {"jumpRight", "move"}, {"weapons", "weapon"},   {"sideWeapon", "weapon"}, {"topWeapon", "weapon"},
    {"leg", "weapon"},     {"finish", "weapon"},    {"specials", "special"},  {"drone", "special"},
    {"shield", "special"}, {"teleport", "special"}, {"charge", "special"},    {"harpoon", "special"},
};
}

void KrButtonBattle::initialize(std::string_view name, uint32_t id, std::string_view actionType, uint32_t equipment, ActionHandler click,
                                ActionHandler over, ActionHandler out, bool runAsMobile) {
    buttonID = id;
    type = actionType;
    equipmentID = equipment;
    _click = std::move(click);
    initializeCore(name, {.click = {this, &KrButtonBattle::injectClick}, .over = relay(over), .out = relay(out)}, runAsMobile);
    txtButtonNumber.setText("");
    removeBlocks();
}

Handler<> KrButtonBattle::relay(const ActionHandler& handler) {
    return {this, [this, handler] { handler(buttonID, type, equipmentID); }};
}

void KrButtonBattle::injectClick() {
    if (_clickFunctionEnabled && !_blocked) _click(buttonID, type, equipmentID);
}

void KrButtonBattle::setButtonNumber(uint32_t number) { txtButtonNumber.setText(std::to_string(number)); }

void KrButtonBattle::showBackground(bool isPressed) {
    const auto kind = KINDS.find(type);
    for (Clip* background : {&mcBackgroundUp, &mcBackgroundDown}) background->stopAt(kind != KINDS.end() ? kind->second : "system");
    BattlePictureButton::showBackground(isPressed);
}

void KrButtonBattle::showUses(uint32_t used, uint32_t total) {
    for (uint32_t i = 1; i <= std::min(total, MOST_USES); ++i) {
        // Uses are taken from the highest mark down: with 1 of 4 used, marks 1 to 3 are available
        // and 4 is used. Of a total of 6, all four marks stay available until the third use.
        use(i).stopAt(i + used <= total ? "available" : "used");
        use(i).setVisible(true);
    }
}

// Blocks.

void KrButtonBattle::showBlock(Node& icon) { showBlockAt(_blockIcons++, icon); }

// It takes the first place without counting up, so showing it twice changes nothing.
void KrButtonBattle::showGeneralBlock() { showBlockAt(0, mcBlockedIcon); }

void KrButtonBattle::showBlockAt(uint32_t place, Node& icon) {
    _blocked = true;
    mcBlockedBackground.setVisible(true);
    // The first icon stands at 57, the second at 33, the third at 9.
    icon.setX(FIRST_ICON_X - ICON_DISTANCE * place);
    icon.setVisible(true);
    buttonCore->disableMouseOverEffect();
    buttonCore->disableMouseDownEffect();
}

// Unlike the other blocks, this one leaves the blocked background and the mouse effects as they
// are.
void KrButtonBattle::showMechDestroyedBlock() {
    _blocked = true;
    mcMechDestroyed.setVisible(true);
}

void KrButtonBattle::removeBlocks() {
    _blocked = false;
    _blockIcons = 0;
    for (Node* mark : {&mcActivate, &mcDeactivate, &mcMechDestroyed, &mcBlockedBackground, &mcBlockedIcon, &mcRange, &mcRetreat,
                       &mcNotEnoughHP, &mcEnergy, &mcBullets, &mcRockets})
        mark->setVisible(false);
    for (uint32_t i = 1; i <= MOST_USES; ++i) use(i).setVisible(false);
    buttonCore->enableMouseOverEffect();
    buttonCore->enableMouseDownEffect();
}
