/*
 * Runs the row of action buttons below a battle: it lays out what the current mech can do, marks
 * what is blocked and turns a touch into a call on the part of the battle that carries it out.
 * refreshScreen has to build the buttons first. A layout then goes from getActionRow through
 * placeRow and refreshButton to pointAt, at most once between two ticks, which _isLaidOut ensures.
 * onEnterFrameTrigger drives whatever takes time: greying, sliding, tooltips and the long press
 * that explains an action. _enabled decides whether touches count.
 */
#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"

#include "client/KrClient.h"
#include "client/account/LoginData.h"
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/controls/ActionAvailability.h"
#include "client/battle/controls/KrButtonBattle.h"
#include "client/battle/controls/KrMechBattleTooltip.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/chat/KrChatData.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Analytics.h"
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
using Slots = KrMechStructure;
const ScreenClass<KrScreenBattleInterfaceBottom> KR_SCREEN_BATTLE_INTERFACE_BOTTOM;

constexpr double BUTTON_SIZE = 76, FIRST_BUTTON = 6, BETWEEN_BUTTONS = 3.5, ROW_Y = 398;
constexpr double INTERFACE_HEIGHT = 96, INTERFACE_MOTION_RATIO = 0.3; // with its inked edge
constexpr double DISABLED_BUTTON_Y_ADDON = 7, ITEM_DISTANCE_FROM_BORDER = 10, MECH_DISTANCE_FROM_BORDER = 2, SIGN_DISTANCE_FROM_BORDER = 4;
constexpr double MECH_BATTLE_TOOLTIP_X_POS = 90;
constexpr int TICKS_TO_GREY = 4; // a tenth of a second

bool isCategory(std::string_view type) { return type == "weapons" || type == "kits" || type == "specials" || type == "switchMech"; }
bool hasPictureOfItem(std::string_view type) { return type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON || type == Slots::KIT; }
}

KrScreenBattleInterfaceBottom::KrScreenBattleInterfaceBottom() {
    for (size_t number = 1; number <= _allButtons.size(); ++number) member("btn" + std::to_string(number), _allButtons[number - 1]);
    // These names are strings, so the compiler can't tell when a caller and this list no longer
    // agree.
    handler("newBattleStarted", &KrScreenBattleInterfaceBottom::newBattleStarted);
    handler("enableInterface", &KrScreenBattleInterfaceBottom::enableInterface);
    handler("disableInterface", &KrScreenBattleInterfaceBottom::disableInterface);
    handler("isEnabled", &KrScreenBattleInterfaceBottom::isEnabled);
    handler("showInterface", &KrScreenBattleInterfaceBottom::showInterface);
    handler("hideInterface", &KrScreenBattleInterfaceBottom::hideInterface, {false, false});
    handler("showSpecificInterfaceType", &KrScreenBattleInterfaceBottom::showSpecificInterfaceType);
    handler("refreshButtonsWithUses", &KrScreenBattleInterfaceBottom::refreshButtonsWithUses);
    handler("deleteMechPictures", &KrScreenBattleInterfaceBottom::deleteMechPictures);
    handler("buttonMouseClicked", &KrScreenBattleInterfaceBottom::buttonMouseClicked);
    handler("buttonMouseOver", &KrScreenBattleInterfaceBottom::buttonMouseOver);
    handler("buttonMouseOut", &KrScreenBattleInterfaceBottom::buttonMouseOut);
    handler("mouseHitAreaClickedSub", &KrScreenBattleInterfaceBottom::mouseHitAreaClickedSub);
    handler("isMoveMechToStepActive", &KrScreenBattleInterfaceBottom::isMoveMechToStepActive);
    handler("cancelMoveToStepSelectionClicked", &KrScreenBattleInterfaceBottom::cancelMoveToStepSelectionClicked, {false});
    operation("activateActionErrorMessage", _error, &ActionErrorMessage::activateActionErrorMessage);
    operation("deactivateActionErrorMessage", _error, &ActionErrorMessage::deactivateActionErrorMessage);
    operation("resetActionErrorMessage", _error, &ActionErrorMessage::resetActionErrorMessage);
    operation("setHeatCriticalAlertCountdown", _error, &ActionErrorMessage::setHeatCriticalAlertCountdown);
    operation("setHeatCriticalAlertCountdownToMax", _error, &ActionErrorMessage::setHeatCriticalAlertCountdownToMax);
    operation("setShuttingDownAlertCountdown", _error, &ActionErrorMessage::setShuttingDownAlertCountdown);
    operation("setShuttingDownAlertCountdownToMax", _error, &ActionErrorMessage::setShuttingDownAlertCountdownToMax);
    handler("displayToolTips", &KrScreenBattleInterfaceBottom::displayToolTips);
    handler("hideToolTips", &KrScreenBattleInterfaceBottom::hideToolTips, {false});
    handler("activateUserAutopilotArrow", &KrScreenBattleInterfaceBottom::activateUserAutopilotArrow);
    handler("endAutopilot", &KrScreenBattleInterfaceBottom::endAutopilot);
    member("mcTutorialArrow_interface", mcTutorialArrow_interface);
}
KrScreenBattleInterfaceBottom::~KrScreenBattleInterfaceBottom() = default;

void KrScreenBattleInterfaceBottom::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleInterfaceBottom");
}

void KrScreenBattleInterfaceBottom::refreshScreen() {
    _enabled = false;
    // Forces the next layout to set every picture anew, even where a button seems to hold the same
    // action already.
    _isToBeRenewed = true;
    const Handler<> takeOver(this, [this] { screensM->tell(SCR_BATTLE, "autopilotSwitchedOn"); });
    mcAutoplayAndGameSpeedPanel.initialize({.autopilotOn = takeOver, .inBattleScreen = true});
    // Everything above is reset at each call; everything below is built once and kept for later
    // battles.
    if (_buttons) return;
    _buttons = make<Container>();
    // Inserted at the arrow's own position, the buttons push the arrow one place up, so it is
    // drawn over them.
    mcButtonsHolder.addChildAt(_buttons, mcButtonsHolder.positionOf(&mcTutorialArrow_interface));
    mcTutorialArrow_interface.setTakesInput(false);
    for (uint32_t number = 1; number <= _allButtons.size(); ++number) {
        const auto button = make<KrButtonBattle>();
        // The number counts from 1 and serves as both name and id; buttonMouseClicked subtracts 1
        // to find the button again.
        button->initialize("btn" + std::to_string(number), number, "", 0);
        const auto sound = [this](auto method) { return Handler<>(this, [this, method] { (screensM->buttonFactory.get()->*method)(); }); };
        button->activateSoundFunctions(sound(&ButtonFactory::sound_buttonClicked), sound(&ButtonFactory::sound_buttonRollover));
        button->setSize(BUTTON_SIZE, BUTTON_SIZE);
        _allButtons[number - 1] = button;
    }
    createToolTips();
    miniChat.initialize();
    miniChat.setY(_yOfMiniChat + INTERFACE_HEIGHT);
    // The bar starts fully lowered, so that its first appearance is a slide.
    _offset = INTERFACE_HEIGHT;
    mcButtonsHolder.setY(_offset);
}

/// They lie in the upper bar, one on each side.
void KrScreenBattleInterfaceBottom::createToolTips() {
    // This runs only at the first refreshScreen, so the upper bar has to exist by then. Otherwise
    // the entries of _toolTips stay empty, which the loops over them allow for.
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    auto* holder = top ? dynamic_cast<Container*>(top->getMember("mcBattleTooltipHolder")) : nullptr;
    if (!holder) return;
    for (const uint32_t side : {1, 2}) {
        const auto toolTip = _toolTips[side - 1] = make<KrMechBattleTooltip>();
        toolTip->initialize(side);
        toolTip->setTargetXPos(side == 1 ? MECH_BATTLE_TOOLTIP_X_POS : STAGE_WIDTH - MECH_BATTLE_TOOLTIP_X_POS);
        holder->addChild(toolTip);
    }
}

// Both tooltips get the same action; each decides by its side whether it shows the costs or the
// effects, and one with nothing to show does nothing.
void KrScreenBattleInterfaceBottom::displayToolTips(uint32_t playerID, const std::string& type, uint32_t equipmentID) {
    screensM->clientPointer->ignoreNextLongPress(); // reading takes as long as it takes
    for (const auto& toolTip : _toolTips)
        if (toolTip) toolTip->displayToolTip(playerID, type, equipmentID);
}

void KrScreenBattleInterfaceBottom::hideToolTips(bool immediately) {
    _error.deactivateActionErrorMessage();
    for (const auto& toolTip : _toolTips)
        if (toolTip) toolTip->hideToolTip(immediately);
}

void KrScreenBattleInterfaceBottom::newBattleStarted() {
    // What was done in the last battle would otherwise still influence which row getActionRow
    // chooses and what it points at.
    _done = {};
    _isLaidOut = false;
    mcAutoplayAndGameSpeedPanel.setVisible(true);
    hideToolTips(true);
}

void KrScreenBattleInterfaceBottom::endAutopilot() {
    if (dataM->gameOptions->userAutopilot) mcAutoplayAndGameSpeedPanel.manuallyClickAutopilotOff();
    mcAutoplayAndGameSpeedPanel.hideMe();
}

Ref<KrScreenBattle> KrScreenBattleInterfaceBottom::battle() const { return screensM->getScreen<KrScreenBattle>(SCR_BATTLE); }

// Whether it can be used, and seen.

void KrScreenBattleInterfaceBottom::enableInterface() {
    if (_enabled) return;
    _enabled = true;
    for (const auto& button : _allButtons) {
        button->enableMe();
        // If the row was already laid out in this tick, refreshInterfaceType below returns at
        // once. The buttons are therefore refreshed here, or enableMe would leave usable even
        // those whose action isn't possible. _enabled has to be set before, because refreshButton
        // leaves the buttons' state alone without it.
        if (_isLaidOut && button->parent()) refreshButton(*button);
    }
    refreshInterfaceType();
}

void KrScreenBattleInterfaceBottom::disableInterface() {
    // A choice of step that is still open is ended first, and its row replaced. This has to come
    // before the loop below, since a layout enables buttons again while _enabled is set.
    if (_steps.isActive() && battle()) {
        _steps.end();
        refreshInterfaceType();
    }
    _enabled = false;
    for (const auto& button : _allButtons)
        if (button) button->buttonCore->disableMe(_ticksAfterGrey > 0);
    // If the row was grey until a moment ago, the loop above has greyed it at once. Otherwise the
    // greying is put off for 4 ticks, and greyOut drops it if the bar is enabled again by then.
    if (_ticksAfterGrey == 0) _ticksToGrey = TICKS_TO_GREY;
    _error.deactivateActionErrorMessage();
    hideToolTips();
    mcTutorialArrow_interface.stopAt("animOff");
    if (const auto battle = this->battle()) battle->actionRange->hideMe();
}

void KrScreenBattleInterfaceBottom::showInterface() { _isShown = true; }

void KrScreenBattleInterfaceBottom::hideInterface(bool immediately, bool force) {
    _isShown = false;
    // Remembered for slide, which otherwise raises the bar under the autopilot even though it was
    // told to hide.
    _isHiddenByForce = force;
    if (!immediately) return;
    _offset = INTERFACE_HEIGHT;
    mcButtonsHolder.setY(_offset);
}

void KrScreenBattleInterfaceBottom::showSpecificInterfaceType(const std::string& type) {
    _interfaceType = type;
    refreshInterfaceType();
}

void KrScreenBattleInterfaceBottom::onEnterFrameTrigger() {
    if (!_buttons || !screensM->isScreenOpened(SCR_BATTLE)) return;
    if (!battle()->setup->opponentAvailable) return;
    // Opens the way for one new layout, which may come from any of the calls until the next tick.
    _isLaidOut = false;
    greyOut();
    slide();
    for (const auto& toolTip : _toolTips)
        if (toolTip && toolTip->isVisible()) toolTip->onEnterFrameTrigger();
    _error.step();
    pressedLong();
}

/// Most actions count at once, and the next one may be chosen: the whole row would flicker at each of them. Where that one has been chosen
/// already, the row is free for a moment only, and grey again at once.
void KrScreenBattleInterfaceBottom::greyOut() {
    // This counts only while the bar is enabled: it measures how long the row has been free since
    // it was last grey, and after 4 such ticks the next greying is delayed again.
    if (_enabled) _ticksAfterGrey = std::max(0, _ticksAfterGrey - 1);
    // The order of the tests matters: 0 means that no greying is due and must not be counted down
    // further. When the count reaches 0, the row turns grey unless it has been enabled in the
    // meantime.
    if (_ticksToGrey == 0 || --_ticksToGrey > 0 || _enabled) return;
    for (const auto& button : _allButtons) button->buttonCore->addDisabledEffect();
    _ticksAfterGrey = TICKS_TO_GREY;
}

/// The autopilot's player sees what is done; with the campaign's chat, its lines.
void KrScreenBattleInterfaceBottom::slide() {
    const bool isFlown = dataM->gameOptions->userAutopilot, hasChat = dataM->chatData->useCampaignChat();
    double target = _isShown ? 0 : INTERFACE_HEIGHT;
    // With the campaign's chat the bar makes room for the lines. Without it the bar is put in
    // place at once, not slid, unless it was hidden by force.
    if (isFlown && hasChat) target = INTERFACE_HEIGHT;
    if (isFlown && !hasChat && !_isHiddenByForce) _offset = target = 0;
    const auto approach = [](double from, double to) {
        // Each tick covers 30 percent of what is left: from 96 to 0 it goes 67.2, 47.0, 32.9 and
        // so on. Less than one unit from the target it jumps there, as the ratio alone would only
        // creep towards it.
        const double next = from + (to - from) * INTERFACE_MOTION_RATIO;
        return std::abs(to - next) < 1 ? to : next;
    };
    _offset = approach(_offset, target);
    mcButtonsHolder.setY(_offset);
    miniChat.setY(approach(miniChat.y(), _yOfMiniChat + (isFlown ? 0 : INTERFACE_HEIGHT)));
    miniChat.setChildrenTakeInput(isFlown); // a high window has room below the picture, where it waits
}

// What stands in the row.

/// Once a tick at most.
void KrScreenBattleInterfaceBottom::refreshInterfaceType() {
    // A request that comes after the layout of the same tick is dropped, not put off.
    // showSpecificInterfaceType still keeps its type, which then takes effect with the next layout
    // that is asked for.
    if (_isLaidOut || !_buttons || !battle() || !battle()->getMechBattleData(battle()->currentPlayerID())) return;
    _isLaidOut = true;
    const ActionRow row = getActionRow(battle()->fight, _interfaceType, _done);
    // The answer may name another type than the one asked for; that one is kept, so the next
    // layout starts from what is really shown.
    _interfaceType = row.interfaceType;
    placeRow(row);
    pointAt(row);
}

void KrScreenBattleInterfaceBottom::placeRow(const ActionRow& row) {
    const uint32_t mechID = battle()->fight.attacker().mechID;
    if (std::exchange(_mechOfRow, mechID) != mechID) _isToBeRenewed = true; // the same slots hold other items
    // Buttons without an action stay out of the container. Having a parent is thus the sign of
    // standing in the row, which enableInterface, refreshButtonsWithUses and pressedLong test.
    _buttons->removeChildren();
    for (size_t place = 0; place < std::min(row.actions.size(), _allButtons.size()); ++place) {
        const BattleAction& action = row.actions[place];
        KrButtonBattle& button = *_allButtons[place];
        // The third button, at place 2, stands at 6 + 2 * 79.5 = 165.
        const Point at{FIRST_BUTTON + double(place) * (BUTTON_SIZE + BETWEEN_BUTTONS), ROW_Y};
        // An action without a type is a gap: a blank takes its place, and the actions after it
        // keep their positions.
        if (action.type.empty()) {
            const auto blank = makeClip("mcBlankBattleButton");
            blank->setPosition(at);
            _buttons->addChild(blank);
            // The cleared type differs from any real action, so the comparison below sets the
            // picture again when this place is next used.
            button.type.clear();
            continue;
        }
        // Pictures are set only where the action has changed; a layout that merely follows a
        // change of energy or range leaves them alone.
        if (_isToBeRenewed || BattleAction{button.type, button.equipmentID} != action) showAction(button, action);
        // A click or a block may have lowered and pressed the button. Both are undone here, before
        // refreshButton lowers it again if there is still a reason.
        button.setPosition(at);
        button.deactivatePressedEffect();
        _buttons->addChild(&button);
        refreshButton(button);
    }
    _isToBeRenewed = false;
}

void KrScreenBattleInterfaceBottom::showAction(KrButtonBattle& button, const BattleAction& action) {
    button.type = action.type;
    button.equipmentID = action.equipmentID;
    button.removeBlocks();
    // While the mech's picture is being built there is none to show, and the code goes on to the
    // general sign for switching. mechPictureBuilt replaces that sign later.
    if (const auto mech = action.type == "selectMech" ? pictureOfMech(action.equipmentID) : nullptr)
        return button.setPicture(mech, MECH_DISTANCE_FROM_BORDER);
    if (const auto item = hasPictureOfItem(action.type) ? itemOf(action) : nullptr) {
        const auto picture = externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item->type), item->grp());
        return button.setPicture(picture, ITEM_DISTANCE_FROM_BORDER);
    }
    // The name completes that of an asset: a finish with equipment 2 becomes "action_finish2", and
    // types without a case of their own are used as they are.
    const std::string name = action.type == Slots::LEG     ? "stomp"
                             : action.type == "finish"     ? "finish" + std::to_string(action.equipmentID)
                             : action.type == "selectMech" ? "switchMech"
                                                           : action.type;
    button.setPicture(externalAssetsM->getAsset("general", "action_" + name), SIGN_DISTANCE_FROM_BORDER);
}

void KrScreenBattleInterfaceBottom::refreshButton(KrButtonBattle& button) {
    const ActionAvailability available = getActionAvailability(battle()->fight, {button.type, button.equipmentID});
    button.removeBlocks();
    // The mark shows what a touch would do, not the present state: something that is on gets the
    // mark for deactivating. Actions that can't be switched have no value here and get neither.
    if (available.isOn) *available.isOn ? button.showDeactivate() : button.showActivate();
    // Each reason is a pointer to one of the button's methods that show a block, so several
    // reasons line up their icons in the order of this list.
    for (const auto reason : available.against) (button.*reason)();
    if (!available.against.empty()) {
        // The button is only ever lowered here; placeRow is what brings it back up to ROW_Y.
        button.setY(ROW_Y + DISABLED_BUTTON_Y_ADDON);
        button.activatePressedEffect();
    }
    if (available.usesMax > 0) button.showUses(uint32_t(available.uses), uint32_t(available.usesMax));
    // While the bar is disabled only the looks are updated. Enabling buttons here would open them
    // outside the player's turn.
    if (!_enabled) return;
    available.isPossible ? button.enableMe() : button.disableMe();
    available.isPossible ? button.enableClickFunction() : button.disableClickFunction();
}

// Updates nothing but the marks for uses. It doesn't depend on _isLaidOut, so it also works after
// the row has been laid out in the same tick, and it leaves blocks and positions alone.
void KrScreenBattleInterfaceBottom::refreshButtonsWithUses() {
    for (const auto& button : _allButtons) {
        if (!button || !button->parent()) continue;
        const ActionAvailability available = getActionAvailability(battle()->fight, {button->type, button->equipmentID});
        if (available.usesMax > 0) button->showUses(uint32_t(available.uses), uint32_t(available.usesMax));
    }
}

/// In their first battles players are shown what to do next.
void KrScreenBattleInterfaceBottom::pointAt(const ActionRow& row) {
    mcTutorialArrow_interface.stopAt("animOff");
    // The place in the row is also the index of the button, as placeRow gives each action the
    // button of its own place. The arrow takes its position from that button, so placeRow has to
    // run first.
    const auto place = std::ranges::find(row.actions, row.next);
    if (row.next.type.empty() || dataM->loginData->tutorialSkipped || place == row.actions.end()) return;
    const KrButtonBattle& button = *_allButtons[size_t(place - row.actions.begin())];
    // From the side the arrow stands at the middle of the right edge, otherwise at the middle of
    // the top: for a first button at 6, 398 that is 44, 398.
    const Point offset = row.isPointedAtFromTheSide ? Point{BUTTON_SIZE, BUTTON_SIZE / 2} : Point{BUTTON_SIZE / 2, 0};
    mcTutorialArrow_interface.setPosition(button.x() + offset.x, button.y() + offset.y);
    mcTutorialArrow_interface.setRotation(row.isPointedAtFromTheSide ? 0 : -90);
    mcTutorialArrow_interface.stopAt("animOn");
}

// Pictures of the player's mechs.

/// Nothing while it is built.
Ref<Clip> KrScreenBattleInterfaceBottom::pictureOfMech(uint32_t mechID) {
    constexpr double SIZE_RATIO = 0.4;
    // The entry is made when building starts, so a second call in the meantime finds it, returns
    // its empty picture and doesn't build the mech twice.
    if (const auto known = _mechPictures.find(mechID); known != _mechPictures.end()) return known->second.finished;
    const auto view = _mechPictures[mechID].view = make<KrMechView>();
    view->initialize(dataM->player1PlayerID, "battle", Slots::ITEM_TYPE_PLAYER_ITEM_ID, SIZE_RATIO);
    // The bar is held weakly, because it may be gone by the time the mech is built.
    view->buildMech(*getMechStructure(dataM->player1PlayerID, mechID), [weak = Weak<KrScreenBattleInterfaceBottom>(this), mechID] {
        if (const Ref<KrScreenBattleInterfaceBottom> bar = weak.get()) bar->mechPictureBuilt(mechID);
    });
    // Looked up again after buildMech: if that reported back at once, the finished picture is
    // already there.
    return _mechPictures[mechID].finished;
}

/// It is drawn once, for the button that waits for it and for all later ones.
void KrScreenBattleInterfaceBottom::mechPictureBuilt(uint32_t mechID) {
    const auto found = _mechPictures.find(mechID);
    if (found == _mechPictures.end()) return; // the battle is over
    // The view is taken out of the entry and let go at the end of this method; from then on only
    // the flat picture is kept.
    const auto view = std::exchange(found->second.view, nullptr);
    // The sizer has to go before the bounds are measured, or it would count towards them and be
    // drawn too.
    view->mechSizer->removeFromParent();
    const Rect bounds = view->ownBounds();
    const auto picture = make<Picture>(int(std::ceil(bounds.width)), int(std::ceil(bounds.height)));
    // The view's content needn't begin at its origin, so it is shifted by the corner of its bounds
    // to start at 0, 0 of the picture.
    picture->draw(*view, Matrix{.tx = -bounds.x, .ty = -bounds.y});
    const auto finished = found->second.finished = make<Clip>();
    finished->addChild(make<PictureNode>(picture));
    for (const auto& button : _allButtons)
        if (button->type == "selectMech" && button->equipmentID == mechID) button->setPicture(finished, MECH_DISTANCE_FROM_BORDER);
}

// A mech still being built loses its entry here, and by that mechPictureBuilt knows to drop the
// result.
void KrScreenBattleInterfaceBottom::deleteMechPictures() { _mechPictures.clear(); }

// Touches.

Ref<KrItemData> KrScreenBattleInterfaceBottom::itemOf(const BattleAction& action) const {
    const Fight& fight = battle()->fight;
    return fight.itemOf(fight.attacker(), Slots::getEquipmentSlotByTypeAndID(action.type, action.equipmentID));
}

void KrScreenBattleInterfaceBottom::buttonMouseClicked(uint32_t buttonID, const std::string& type, uint32_t equipmentID) {
    const auto battle = this->battle();
    // Under the autopilot a touch doesn't act; it points at the switch that gives control back.
    if (dataM->gameOptions->userAutopilot) return activateUserAutopilotArrow();
    if (!battle || !_enabled || battle->currentPlayerID() != dataM->player1PlayerID) return;
    screensM->touchDispatch->ignoreSecondTap(TouchDispatch::FRAMES_TO_NEXT_ACTION); // another one, or another row, stands there at once
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "BattleAction", type, std::to_string(buttonID), equipmentID);
    const auto open = [this](std::string_view interfaceType) { showSpecificInterfaceType(std::string(interfaceType)); };
    tooltip->hideToolTip();
    if (buttonID >= 1 && buttonID <= _allButtons.size()) {
        // The pressed look is given at once, before the action runs. It lasts until the next
        // layout puts the button back.
        _allButtons[buttonID - 1]->setY(ROW_Y + DISABLED_BUTTON_Y_ADDON);
        _allButtons[buttonID - 1]->activatePressedEffect();
    }
    const MechFigures& mech = battle->fight.attacker();
    if (isCategory(type)) return open(type);
    if (type == "back") return open("menu");
    if (type == "cancel") return cancelMoveToStepSelectionClicked();
    if (type == "movement") {
        // A mech that can't jump has only walking to choose from, so the step is picked on the
        // field straight away.
        if (mech.stepsPerJump == 0) return _steps.start("walk");
        // With a walk of at least 2 and a jump of at least 3, both are offered on the field
        // together. Shorter ones, such as 1 and 2, get the row with a button for each direction
        // instead.
        if (mech.stepsPerWalk >= 2 && mech.stepsPerJump >= 3) return _steps.start("walkAndJump");
        return open("movement");
    }
    if (type == "walkLeft") return battle->movement->walkLeftClicked();
    if (type == "walkRight") {
        // Kept in _done for getActionRow, as are the kits below; newBattleStarted clears both.
        _done.walkedRight = true;
        return battle->movement->walkRightClicked();
    }
    if (type == "jumpLeft") return battle->movement->jumpLeftClicked();
    if (type == "jumpRight") return battle->movement->jumpRightClicked();
    if (type == "shutDown") return battle->upkeep->shutDownClicked();
    if (type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON) return battle->shots->fireWeapon(type, equipmentID);
    if (type == Slots::LEG) return battle->shots->fireWeapon(type, 0);
    if (type == Slots::DRONE) return battle->upkeep->activateDeactivateDrone();
    if (type == Slots::SHIELD) return battle->upkeep->activateDeactivateShield();
    if (type == Slots::TELEPORT) return _steps.start("teleport");
    if (type == Slots::CHARGE) return battle->specials->chargeClicked();
    if (type == Slots::HARPOON) return battle->specials->harpoonClicked();
    if (type == Slots::KIT) {
        // Stored with the mech's id, so that the same kit number on another mech counts
        // separately.
        _done.kits.emplace(mech.mechID, equipmentID);
        return battle->upkeep->useKit(equipmentID);
    }
    if (type == "selectMech") return battle->mechSwitch->switchMechClicked(equipmentID);
    if (type == "finish") battle->finishMoves->activateFinishMove(equipmentID);
}

// A step is chosen on the field.

bool KrScreenBattleInterfaceBottom::isMoveMechToStepActive() const { return _steps.isActive(); }

void KrScreenBattleInterfaceBottom::mouseHitAreaClickedSub() {
    if (!dataM->gameOptions->userAutopilot) _steps.fieldClicked();
}

// Quiet only ends the choice. Otherwise the turn's interface is enabled again and the row for
// choosing a step is replaced, so a quiet caller has to see to both itself.
void KrScreenBattleInterfaceBottom::cancelMoveToStepSelectionClicked(bool quiet) {
    if (!_steps.isActive() || !battle()) return;
    _steps.end();
    if (quiet) return;
    battle()->turns->enableInterface();
    refreshInterfaceType();
}

// A finger that rests on a button shows what it would do.

void KrScreenBattleInterfaceBottom::pressedLong() {
    constexpr int32_t TICKS_HELD = 5;
    int32_t held = -1;
    const TouchDispatch& touch = *screensM->touchDispatch;
    // held stays -1 unless a finger has been down for 5 ticks and lies on a button of the row, so
    // lifting it counts as leaving the button.
    for (size_t i = 0; i < _allButtons.size() && held < 0 && touch.mobileMouseDown && touch.mobileMouseDownFrames >= TICKS_HELD; ++i)
        if (_allButtons[i]->parent() && _allButtons[i]->bounds(nullptr).contains(screensM->screenLayers->stagePointer->pointer()))
            held = int32_t(i);
    const int32_t last = std::exchange(_heldButton, held);
    const auto tell = [this](int32_t button, auto method) {
        const KrButtonBattle& shown = *_allButtons[size_t(button)];
        (this->*method)(shown.buttonID, shown.type, shown.equipmentID);
    };
    // Nothing happens while the finger stays on one button. Sliding from one to the next first
    // tells the old one that it was left, then the new one that it was reached.
    if (held == last) return;
    if (last >= 0) tell(last, &KrScreenBattleInterfaceBottom::buttonMouseOut); // nothing of it stays beside what the next one does
    if (held >= 0) tell(held, &KrScreenBattleInterfaceBottom::buttonMouseOver);
}

void KrScreenBattleInterfaceBottom::buttonMouseOver(uint32_t, const std::string& type, uint32_t equipmentID) {
    if (!battle() || type.empty()) return;
    displayToolTips(dataM->player1PlayerID, type, equipmentID);
    if (battle()->currentPlayerID() == dataM->player1PlayerID) explain({type, equipmentID}); // the autopilot's row stays for both turns
}

/// The last reason that is told stays.
void KrScreenBattleInterfaceBottom::explain(const BattleAction& action) {
    const Fight& fight = battle()->fight;
    if (action.type == "finish") return tooltip->showToolTip("regularText", getScreenText("finish" + std::to_string(action.equipmentID)));
    // For a mech the uses count against it from the first one on; unlike below, there is no
    // comparison with a maximum.
    if (action.type == "selectMech" && getActionAvailability(fight, action).uses > 0) _error.activateActionErrorMessage("usesDepleted");
    const auto item = itemOf(action);
    // Actions without an item, such as walking, have nothing further to explain.
    if (!item || action.type == Slots::SHIELD) return;
    if (action.type == Slots::KIT) {
        const std::string reason = getUselessnessOfKit(fight, *item);
        if (!reason.empty()) _error.activateActionErrorMessage(reason);
        return;
    }
    const MechFigures& mech = fight.attacker();
    const std::string slot = Slots::getEquipmentSlotByTypeAndID(action.type, action.equipmentID);
    const bool isWeapon = action.type == Slots::SIDE_WEAPON || action.type == Slots::TOP_WEAPON;
    const bool hasReach = isWeapon || action.type == Slots::LEG || action.type == Slots::CHARGE || action.type == Slots::HARPOON;
    // Told first, and so the weakest reason: a weapon that is out of range and has already fired
    // is explained as fired.
    if (hasReach && !isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, item->itemID))
        _error.activateActionErrorMessage("outOfRange");
    // At most one of the next three reasons is told, in the order in which they are tested. The
    // retreat after them is tested on its own and replaces whichever was told before.
    const ActionAvailability available = getActionAvailability(fight, action);
    if (action.type != Slots::LEG && available.usesMax > 0 && available.uses >= available.usesMax)
        _error.activateActionErrorMessage("usesDepleted");
    else if (isWeapon && mech.weaponAlreadyFired.contains(slot))
        _error.activateActionErrorMessage("alreadyFired");
    else if (isWeapon && !doesAttackerHasEnoughHPToFireWeapon(fight, fight.currentPlayerID, *item))
        _error.activateActionErrorMessage("notEnoughHP");
    const bool isThrownBack = isWeapon && (item->isRecoilWeapon() || item->isFireJumpWeapon());
    if (isThrownBack && isAttackingMechWeaponInRetreatBlock(fight, fight.currentPlayerID, fight.opponentPlayerID, *item))
        _error.activateActionErrorMessage("cannotRetreat");
    const bool reachesEverywhere = action.type == Slots::DRONE && item->rangeAddon >= RANGE_EVERYWHERE;
    if (action.type != Slots::TELEPORT && !reachesEverywhere) showReach(*item);
}

void KrScreenBattleInterfaceBottom::buttonMouseOut(uint32_t, const std::string&, uint32_t) {
    // While a step is being chosen, the marks on the field belong to that choice and must stay
    // when a finger leaves a button.
    if (!_steps.isActive() && battle()) battle()->actionRange->hideMe();
    hideToolTips();
    tooltip->hideToolTip();
}

void KrScreenBattleInterfaceBottom::showReach(const KrItemData& item) const {
    const Fight& fight = battle()->fight;
    const int32_t step = fight.attacker().currentStepCode, last = dataM->battleState->battleData.map.stepsTotal - 1;
    const bool isLeft = fight.defender().currentStepCode < step;
    // The steps next to the mech, as many as rangeBase, are left out. From step 5 with a base of 2
    // and an addon of 3, the range is 8 to 10 on the right and 0 to 2 on the left, each cut off at
    // the end of the field.
    const int32_t from = isLeft ? std::max(0, step - item.rangeBase - item.rangeAddon) : step + item.rangeBase + 1;
    const int32_t to = isLeft ? step - item.rangeBase - 1 : std::min(last, step + item.rangeBase + item.rangeAddon);
    // Nothing is drawn if the range lies wholly outside the field or has no steps. The far end
    // gets a border in each case, the near end only if steps were left out between it and the
    // mech.
    if (from <= to)
        battle()->actionRange->displayRange({.firstStep = from,
                                             .steps = to - from + 1,
                                             .leftBorder = isLeft || item.rangeBase > 0,
                                             .rightBorder = !isLeft || item.rangeBase > 0});
}
