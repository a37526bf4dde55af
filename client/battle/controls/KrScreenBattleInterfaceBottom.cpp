#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrButtonBattle.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/game/BuiltInTables.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Analytics.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
using Slots = KrMechStructure;
const ScreenClass<KrScreenBattleInterfaceBottom> KR_SCREEN_BATTLE_INTERFACE_BOTTOM;

constexpr double BUTTON_SIZE = 76, FIRST_BUTTON = 6, BETWEEN_BUTTONS = 3.5, ROW_Y = 398;
constexpr double INTERFACE_HEIGHT = 90, INTERFACE_MOTION_RATIO = 0.3;
constexpr double DISABLED_BUTTON_Y_ADDON = 7, ITEM_DISTANCE_FROM_BORDER = 10;
constexpr size_t MAX_BUTTONS_IN_ROW_REGULAR = 10, MAX_BUTTONS_IN_ROW_REGULAR_WITH_AUTO_PILOT = 8;
constexpr int32_t ALERT_FRAMES = 65, ERROR_LINGERS = 4;
constexpr uint32_t SIDE_WEAPONS = 4, TOP_WEAPONS = 2, KITS = 2;
constexpr uint32_t FINISHES[]{1, 6, 8, 2, 3, 4, 5, 7};

bool isCategory(std::string_view type) { return type == "weapons" || type == "kits" || type == "specials" || type == "switchMech"; }
bool hasPictureOfItem(std::string_view type) { return type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON || type == Slots::KIT; }
}

struct KrScreenBattleInterfaceBottom::Availability {
    using Reason = void (KrButtonBattle::*)();
    std::vector<Reason> against;
    bool isPossible = true; // else there is nothing to be used
    int32_t uses = 0, usesMax = 0;
    std::optional<bool> isOn;
};

KrScreenBattleInterfaceBottom::KrScreenBattleInterfaceBottom() {
    for (size_t number = 1; number <= _allButtons.size(); ++number) member("btn" + std::to_string(number), _allButtons[number - 1]);
    handler("newBattleStarted", &KrScreenBattleInterfaceBottom::newBattleStarted);
    handler("enableInterface", &KrScreenBattleInterfaceBottom::enableInterface, {""});
    handler("disableInterface", &KrScreenBattleInterfaceBottom::disableInterface);
    handler("isEnabled", &KrScreenBattleInterfaceBottom::isEnabled);
    handler("showInterface", &KrScreenBattleInterfaceBottom::showInterface, {""});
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
    handler("activateActionErrorMessage", &KrScreenBattleInterfaceBottom::activateActionErrorMessage);
    handler("deactivateActionErrorMessage", &KrScreenBattleInterfaceBottom::deactivateActionErrorMessage);
    handler("resetActionErrorMessage", &KrScreenBattleInterfaceBottom::resetActionErrorMessage);
    handler("setHeatCriticalAlertCountdown", &KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdown);
    handler("setHeatCriticalAlertCountdownToMax", &KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdownToMax);
    handler("setShuttingDownAlertCountdown", &KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdown);
    handler("setShuttingDownAlertCountdownToMax", &KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdownToMax);
}
KrScreenBattleInterfaceBottom::~KrScreenBattleInterfaceBottom() = default;

void KrScreenBattleInterfaceBottom::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleInterfaceBottom");
}

void KrScreenBattleInterfaceBottom::refreshScreen() {
    _enabled = false;
    if (_buttons) return;
    _buttons = make<Container>();
    mcButtonsHolder.addChild(_buttons);
    for (uint32_t number = 1; number <= _allButtons.size(); ++number) {
        const auto button = make<KrButtonBattle>();
        button->initialize("btn" + std::to_string(number), number, "", 0);
        const auto sound = [this](auto method) { return Handler<>(this, [this, method] { (screensM->buttonFactory.get()->*method)(); }); };
        button->activateSoundFunctions(sound(&ButtonFactory::sound_buttonClicked), sound(&ButtonFactory::sound_buttonRollover));
        button->setSize(BUTTON_SIZE, BUTTON_SIZE);
        _allButtons[number - 1] = button;
    }
    _offset = INTERFACE_HEIGHT;
    mcButtonsHolder.setY(_offset);
}

void KrScreenBattleInterfaceBottom::newBattleStarted() { _kitsUsed.clear(); }

Ref<KrScreenBattle> KrScreenBattleInterfaceBottom::battle() const { return screensM->getScreen<KrScreenBattle>(SCR_BATTLE); }

// Whether it can be used, and seen.

void KrScreenBattleInterfaceBottom::enableInterface(const std::string&) {
    if (_enabled) return;
    _enabled = true;
    for (const auto& button : _allButtons) button->enableMe();
    refreshInterfaceType();
}

void KrScreenBattleInterfaceBottom::disableInterface() {
    _enabled = false;
    for (const auto& button : _allButtons)
        if (button) button->disableMe();
    deactivateActionErrorMessage();
    if (const auto battle = this->battle()) battle->actionRange->hideMe();
}

void KrScreenBattleInterfaceBottom::showInterface(const std::string&) { _isShown = true; }

void KrScreenBattleInterfaceBottom::hideInterface(bool immediately, bool force) {
    _isShown = false;
    _isHiddenByForce = force;
    if (!immediately) return;
    _offset = INTERFACE_HEIGHT;
    mcButtonsHolder.setY(_offset);
}

void KrScreenBattleInterfaceBottom::showSpecificInterfaceType(const std::string& type) {
    _interfaceType = type;
    refreshInterfaceType();
}

void KrScreenBattleInterfaceBottom::deleteMechPictures() {}

void KrScreenBattleInterfaceBottom::onEnterFrameTrigger() {
    if (!_buttons || !screensM->isScreenOpened(SCR_BATTLE)) return;
    _isLaidOut = false;
    slide();
    tellErrorMessage();
    pressedLong();
}

void KrScreenBattleInterfaceBottom::slide() {
    const bool staysForAutopilot = dataM->gameOptions->userAutopilot && !_isHiddenByForce;
    const double target = _isShown || staysForAutopilot ? 0 : INTERFACE_HEIGHT;
    _offset += (target - _offset) * INTERFACE_MOTION_RATIO;
    if (std::abs(target - _offset) < 1) _offset = target;
    mcButtonsHolder.setY(_offset);
}

// What stands in the row.

std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::movements() const {
    const MechFigures& mech = battle()->fight.attacker();
    if (mech.stepsPerJump > 0) return {{"jumpLeft"}, {"walkLeft"}, {"walkRight"}, {"jumpRight"}};
    if (mech.stepsPerWalk > 1) return {{"movement"}};
    if (mech.stepsPerWalk > 0) return {{"walkLeft"}, {"walkRight"}};
    return {};
}

std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::itemsOf(std::string_view type, uint32_t most) const {
    const MechFigures& mech = battle()->fight.attacker();
    std::vector<Action> items;
    for (uint32_t number = 1; number <= most; ++number)
        if (mech.mechStructure->getSlot(Slots::getEquipmentSlotByTypeAndID(type, number)))
            if (type != Slots::KIT || !_kitsUsed.contains({mech.mechID, number})) items.push_back({std::string(type), number});
    return items;
}

std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::specials() const {
    const MechFigures& mech = battle()->fight.attacker();
    std::vector<Action> owned;
    for (const std::string_view slot : {Slots::DRONE, Slots::SHIELD, Slots::TELEPORT, Slots::CHARGE, Slots::HARPOON})
        if (mech.mechStructure->getSlot(slot)) owned.push_back({std::string(slot)});
    return owned;
}

/// Only a choice when more than one is left.
std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::mechs() const {
    std::vector<Action> all;
    int alive = 0;
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID) {
        all.push_back({"selectMech", mechID});
        const auto mech = battle()->fight.getMechBattleData(dataM->player1PlayerID, mechID);
        if (mech && mech->HP > 0) ++alive;
    }
    return alive > 1 ? all : std::vector<Action>{};
}

std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::allActions() const {
    std::vector<Action> all = movements();
    const auto add = [&](const std::vector<Action>& more) { all.insert(all.end(), more.begin(), more.end()); };
    add(itemsOf(Slots::SIDE_WEAPON, SIDE_WEAPONS));
    add(itemsOf(Slots::TOP_WEAPON, TOP_WEAPONS));
    add(specials());
    add(itemsOf(Slots::KIT, KITS));
    add({{std::string(Slots::LEG)}, {"shutDown"}});
    add(mechs());
    return all;
}

/// The first battles teach one thing after the other.
std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::beginnersRow() const {
    if (!dataM->playingVSComputer()) return {};
    const uint32_t wins = dataM->myProfile()->battles->winsVSComputer;
    const Action weapon{std::string(Slots::SIDE_WEAPON), 1};
    if (wins == 0) return battle()->fight.turn >= 2 ? std::vector<Action>{{"walkRight"}, weapon} : std::vector<Action>{weapon};
    if (wins == 1) return {{"walkLeft"}, {"walkRight"}, weapon, {std::string(Slots::LEG)}};
    return {};
}

std::vector<KrScreenBattleInterfaceBottom::Action> KrScreenBattleInterfaceBottom::rowOf(std::string_view interfaceType) const {
    if (interfaceType == "moveToStepSelection") return {{"cancel"}};
    std::vector<Action> row;
    if (interfaceType == "finish") {
        for (const uint32_t finish : FINISHES) row.push_back({"finish", finish});
        return row;
    }
    if (const auto beginners = beginnersRow(); !beginners.empty()) return beginners;
    const auto all = allActions();
    const size_t most = dataM->gameOptions->isAutopilotAllowed() ? MAX_BUTTONS_IN_ROW_REGULAR_WITH_AUTO_PILOT : MAX_BUTTONS_IN_ROW_REGULAR;
    if (all.size() <= most) return all;

    // Too many for one row: by kinds.
    const auto add = [&](const std::vector<Action>& more) { row.insert(row.end(), more.begin(), more.end()); };
    if (interfaceType == "movement" || isCategory(interfaceType)) row.push_back({"back"});
    if (interfaceType == "movement") {
        add(movements());
    } else if (interfaceType == "weapons") {
        add(itemsOf(Slots::SIDE_WEAPON, SIDE_WEAPONS));
        add(itemsOf(Slots::TOP_WEAPON, TOP_WEAPONS));
    } else if (interfaceType == "kits") {
        add(itemsOf(Slots::KIT, KITS));
    } else if (interfaceType == "specials") {
        add(specials());
    } else if (interfaceType == "switchMech") {
        add(mechs());
    } else {
        row = {{movements().empty() ? "" : "movement"},
               {"weapons"},
               {specials().empty() ? "" : "specials"},
               {itemsOf(Slots::KIT, KITS).empty() ? "" : "kits"},
               {std::string(Slots::LEG)},
               {"shutDown"}};
        if (!mechs().empty()) row.push_back({"switchMech"});
    }
    const bool isEmptied = interfaceType == "kits" && row.size() == 1;
    return isEmptied ? rowOf("menu") : row;
}

/// Once a tick at most.
void KrScreenBattleInterfaceBottom::refreshInterfaceType() {
    if (_isLaidOut || !_buttons || !battle() || !battle()->getMechBattleData(battle()->currentPlayerID())) return;
    _isLaidOut = true;
    placeRow(rowOf(_interfaceType));
}

void KrScreenBattleInterfaceBottom::placeRow(const std::vector<Action>& row) {
    _buttons->removeChildren();
    for (size_t place = 0; place < std::min(row.size(), _allButtons.size()); ++place) {
        if (row[place].type.empty()) continue;
        KrButtonBattle& button = *_allButtons[place];
        if (button.type != row[place].type || button.equipmentID != row[place].equipmentID) showAction(button, row[place]);
        button.setPosition(FIRST_BUTTON + double(place) * (BUTTON_SIZE + BETWEEN_BUTTONS), ROW_Y);
        button.deactivatePressedEffect();
        _buttons->addChild(&button);
        refreshButton(button);
    }
}

void KrScreenBattleInterfaceBottom::showAction(KrButtonBattle& button, const Action& action) {
    button.type = action.type;
    button.equipmentID = action.equipmentID;
    button.removeBlocks();
    if (const auto item = hasPictureOfItem(action.type) ? itemOf(action) : nullptr) {
        const auto picture = externalAssetsM->getAsset(BuiltInTables::itemTypeSourceDB(item->type), item->grp());
        return button.setPicture(picture, ITEM_DISTANCE_FROM_BORDER);
    }
    const std::string name = action.type == Slots::LEG     ? "stomp"
                             : action.type == "finish"     ? "finish" + std::to_string(action.equipmentID)
                             : action.type == "selectMech" ? "switchMech"
                                                           : action.type;
    button.setPicture(externalAssetsM->getAsset("general", "action_" + name));
}

// What can be done now, and why not.

Ref<KrItemData> KrScreenBattleInterfaceBottom::itemOf(const Action& action) const {
    const Fight& fight = battle()->fight;
    return fight.itemOf(fight.attacker(), Slots::getEquipmentSlotByTypeAndID(action.type, action.equipmentID));
}

void KrScreenBattleInterfaceBottom::judgeMove(const Action& action, Availability& available) const {
    const Fight& fight = battle()->fight;
    const MechFigures& mech = fight.attacker();
    const bool isJump = action.type.starts_with("jump");
    const int32_t reach = isJump ? mech.stepsPerJump : mech.stepsPerWalk;
    const int32_t target = mech.currentStepCode + (action.type.ends_with("Left") ? -reach : reach);
    available.isPossible = reach > 0;
    if (getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, target, isJump ? "jump" : "walk") < 0)
        available.against.push_back(&KrButtonBattle::showOutOfRangeBlock);
}

void KrScreenBattleInterfaceBottom::judgeKit(const KrItemData& kit, Availability& available) const {
    const MechFigures& mech = battle()->fight.attacker();
    const bool isUseless = kit.HPBase > 0       ? mech.HP >= mech.HPMax
                           : kit.energyBase > 0 ? mech.energy >= mech.energyMax
                           : kit.heatBase > 0   ? mech.heat == 0
                           : kit.bullets > 0    ? mech.bullets >= mech.bulletsMax
                           : kit.rockets > 0    ? mech.rockets >= mech.rocketsMax
                                                : false;
    if (isUseless) available.against.push_back(&KrButtonBattle::showGeneralBlock);
}

void KrScreenBattleInterfaceBottom::judgeItem(const Action& action, Availability& available) const {
    const Fight& fight = battle()->fight;
    const MechFigures& mech = fight.attacker();
    const auto item = itemOf(action);
    if (!item) return void(available.isPossible = false);
    if (action.type == Slots::KIT) return judgeKit(*item, available);
    if (action.type == Slots::DRONE) return void(available.isOn = mech.droneActive);
    if (action.type == Slots::SHIELD) {
        available.isOn = mech.shieldActive;
        if (!mech.shieldActive && mech.shieldType == "energy" && mech.energy == 0)
            available.against.push_back(&KrButtonBattle::showNotEnoughEnergyBlock);
        return;
    }
    const std::string slot = Slots::getEquipmentSlotByTypeAndID(action.type, action.equipmentID);
    const auto count = [&](const auto& counts) { return counts.contains(slot) ? counts.find(slot)->second : 0; };
    available.uses = count(mech.uses);
    available.usesMax = count(mech.usesMax);
    if (available.usesMax > 0 && available.uses >= available.usesMax)
        return available.against.push_back(&KrButtonBattle::showUsesDepletedBlock);

    const bool isShot = action.type == Slots::SIDE_WEAPON || action.type == Slots::TOP_WEAPON || action.type == Slots::LEG;
    const auto block = [&](bool applies, Availability::Reason reason) {
        if (applies) available.against.push_back(reason);
    };
    const bool isInRange = isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, item->itemID);
    block(isShot && mech.weaponAlreadyFired.contains(slot), &KrButtonBattle::showWeaponAlreadyFiredBlock);
    block(action.type != Slots::TELEPORT && !isInRange, &KrButtonBattle::showOutOfRangeBlock);
    block(action.type == Slots::HARPOON && isInRange && doesOpponentHasNoneMovableTorso(fight), &KrButtonBattle::showOutOfRangeBlock);
    if (isShot) {
        block(isAttackingMechWeaponInRetreatBlock(fight, fight.currentPlayerID, fight.opponentPlayerID, *item),
              &KrButtonBattle::showRetreatBlock);
        block(!doesAttackerHasEnoughHPToFireWeapon(fight, fight.currentPlayerID, *item), &KrButtonBattle::showHPBlock);
    }
    block(item->costEnergy > mech.energy, &KrButtonBattle::showNotEnoughEnergyBlock);
    block(isShot && item->bullets > mech.bullets, &KrButtonBattle::showNotEnoughBulletsBlock);
    block(isShot && item->rockets > mech.rockets, &KrButtonBattle::showNotEnoughRocketsBlock);
}

KrScreenBattleInterfaceBottom::Availability KrScreenBattleInterfaceBottom::availabilityOf(const Action& action) const {
    Availability available;
    if (action.type.starts_with("walk") || action.type.starts_with("jump")) {
        judgeMove(action, available);
    } else if (action.type == "selectMech") {
        const KrPlayerData& player = *dataM->playersData[dataM->player1PlayerID];
        const auto mech = battle()->fight.getMechBattleData(dataM->player1PlayerID, action.equipmentID);
        const uint32_t switches =
            std::array{player.switchMech1Uses, player.switchMech2Uses, player.switchMech3Uses}.at(action.equipmentID - 1);
        available.uses = int32_t(switches);
        available.usesMax = 1;
        if (switches > 0) available.against.push_back(&KrButtonBattle::showUsesDepletedBlock);
        if (player.selectedMechID == action.equipmentID) available.against.push_back(&KrButtonBattle::showGeneralBlock);
        if (!mech || mech->HP <= 0) available.against.push_back(&KrButtonBattle::showMechDestroyedBlock);
    } else if (!isCategory(action.type) && action.type != "movement" && action.type != "back" && action.type != "cancel" &&
               action.type != "shutDown" && action.type != "finish") {
        judgeItem(action, available);
    }
    return available;
}

void KrScreenBattleInterfaceBottom::refreshButton(KrButtonBattle& button) {
    const Availability available = availabilityOf({button.type, button.equipmentID});
    button.removeBlocks();
    if (available.isOn) *available.isOn ? button.showDeactivate() : button.showActivate();
    for (const auto reason : available.against) (button.*reason)();
    if (!available.against.empty()) {
        button.setY(ROW_Y + DISABLED_BUTTON_Y_ADDON);
        button.activatePressedEffect();
    }
    if (available.usesMax > 0) button.showUses(uint32_t(available.uses), uint32_t(available.usesMax));
    if (!_enabled) return;
    available.isPossible ? button.enableMe() : button.disableMe();
    available.isPossible ? button.enableClickFunction() : button.disableClickFunction();
}

void KrScreenBattleInterfaceBottom::refreshButtonsWithUses() {
    for (const auto& button : _allButtons) {
        if (!button || !button->parent()) continue;
        const Availability available = availabilityOf({button->type, button->equipmentID});
        if (available.usesMax > 0) button->showUses(uint32_t(available.uses), uint32_t(available.usesMax));
    }
}

// Touches.

void KrScreenBattleInterfaceBottom::buttonMouseClicked(uint32_t buttonID, const std::string& type, uint32_t equipmentID) {
    const auto battle = this->battle();
    if (!battle || !_enabled || dataM->gameOptions->userAutopilot) return;
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "BattleAction", type, std::to_string(buttonID), equipmentID);
    const auto open = [this](std::string_view interfaceType) { showSpecificInterfaceType(std::string(interfaceType)); };
    tooltip->hideToolTip();
    const MechFigures& mech = battle->fight.attacker();
    if (isCategory(type)) return open(type);
    if (type == "back") return open("menu");
    if (type == "cancel") return cancelMoveToStepSelectionClicked();
    if (type == "movement") {
        if (mech.stepsPerJump == 0) return startStepSelection("walk");
        if (mech.stepsPerWalk >= 2 && mech.stepsPerJump >= 3) return startStepSelection("walkAndJump");
        return open("movement");
    }
    if (type == "walkLeft") return battle->movement->walkLeftClicked();
    if (type == "walkRight") return battle->movement->walkRightClicked();
    if (type == "jumpLeft") return battle->movement->jumpLeftClicked();
    if (type == "jumpRight") return battle->movement->jumpRightClicked();
    if (type == "shutDown") return battle->upkeep->shutDownClicked();
    if (type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON) return battle->shots->fireWeapon(type, equipmentID);
    if (type == Slots::LEG) return battle->shots->fireWeapon(type, 0);
    if (type == Slots::DRONE) return battle->upkeep->activateDeactivateDrone();
    if (type == Slots::SHIELD) return battle->upkeep->activateDeactivateShield();
    if (type == Slots::TELEPORT) return startStepSelection("teleport");
    if (type == Slots::CHARGE) return battle->specials->chargeClicked();
    if (type == Slots::HARPOON) return battle->specials->harpoonClicked();
    if (type == Slots::KIT) {
        _kitsUsed.emplace(mech.mechID, equipmentID);
        return battle->upkeep->useKit(equipmentID);
    }
    if (type == "selectMech") return battle->mechSwitch->switchMechClicked(equipmentID);
    if (type == "finish") battle->finishMoves->activateFinishMove(equipmentID);
}

// A step is chosen on the field.

bool KrScreenBattleInterfaceBottom::isMoveMechToStepActive() const { return !_stepMode.empty(); }

void KrScreenBattleInterfaceBottom::startStepSelection(std::string_view mode) {
    _stepMode = mode;
    battle()->movement->activateManualZoomOut();
    showSteps();
    showSpecificInterfaceType("moveToStepSelection");
}

void KrScreenBattleInterfaceBottom::showSteps() const {
    const Fight& fight = battle()->fight;
    const MechFigures& mech = fight.attacker();
    const int32_t last = dataM->battleState->battleData.map.stepsTotal - 1, step = mech.currentStepCode,
                  other = fight.defender().currentStepCode;
    const int32_t reach = _stepMode == "teleport" ? last : _stepMode == "walk" ? mech.stepsPerWalk : mech.stepsPerJump;
    int32_t from = std::max(0, step - reach), to = std::min(last, step + reach);
    if (_stepMode == "walk") (other < step ? from : to) = other < step ? std::max(from, other + 1) : std::min(to, other - 1);
    battle()->actionRange->displayRange({.firstStep = from, .steps = to - from + 1, .skipped = {step, other}, .colour = "green"});
}

void KrScreenBattleInterfaceBottom::mouseHitAreaClickedSub() {
    if (_stepMode.empty() || dataM->gameOptions->userAutopilot) return;
    const auto battle = this->battle();
    const Fight& fight = battle->fight;
    const MechFigures& mech = fight.attacker();
    const Point touched = screensM->screenLayers->stagePointer->pointer();
    const Point at = battle->holder_effects->fromGlobal(touched);
    const int32_t last = dataM->battleState->battleData.map.stepsTotal - 1;
    const int32_t step = std::clamp(int32_t(std::floor(at.x / KrScreenBattle::FLOOR_STEP_SIZE)), 0, last);
    const int32_t distance = std::abs(step - mech.currentStepCode);
    const auto reaches = [&](std::string_view motion) {
        return getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, step, motion) == step;
    };
    const std::string mode = _stepMode;
    const bool isValid =
        reaches(mode) && (mode != "walk" || distance <= mech.stepsPerWalk) && (mode != "walkAndJump" || distance <= mech.stepsPerJump);
    if (!isValid) return;
    const bool walks = mode == "walk" || (distance <= mech.stepsPerWalk && reaches("walk"));
    _interfaceType = "menu";
    endStepSelection();
    if (mode == "teleport")
        battle->specials->teleportLocationClicked(step);
    else
        battle->movement->moveMechToStep(walks ? "walk" : "jump", step);
}

void KrScreenBattleInterfaceBottom::endStepSelection() {
    if (_stepMode.empty()) return;
    _stepMode.clear();
    battle()->movement->teleportCanceled();
    battle()->actionRange->hideMe();
}

void KrScreenBattleInterfaceBottom::cancelMoveToStepSelectionClicked(bool quiet) {
    if (_stepMode.empty() || !battle()) return;
    _interfaceType = "menu";
    endStepSelection();
    if (quiet) return;
    battle()->turns->enableInterface();
    refreshInterfaceType();
}

// A finger that rests on a button shows what it would do.

void KrScreenBattleInterfaceBottom::pressedLong() {
    constexpr int32_t TICKS_HELD = 5;
    int32_t held = -1;
    const TouchDispatch& touch = *screensM->touchDispatch;
    for (size_t i = 0; i < _allButtons.size() && held < 0 && touch.mobileMouseDown && touch.mobileMouseDownFrames >= TICKS_HELD; ++i)
        if (_allButtons[i]->parent() && _allButtons[i]->bounds(nullptr).contains(screensM->screenLayers->stagePointer->pointer()))
            held = int32_t(i);
    const int32_t last = std::exchange(_heldButton, held);
    const auto tell = [this](int32_t button, auto method) {
        const KrButtonBattle& shown = *_allButtons[size_t(button)];
        (this->*method)(shown.buttonID, shown.type, shown.equipmentID);
    };
    if (held >= 0 && held != last) tell(held, &KrScreenBattleInterfaceBottom::buttonMouseOver);
    if (held < 0 && last >= 0) tell(last, &KrScreenBattleInterfaceBottom::buttonMouseOut);
}

void KrScreenBattleInterfaceBottom::buttonMouseOver(uint32_t, const std::string& type, uint32_t equipmentID) {
    if (const auto item = itemOf({type, equipmentID})) showReach(*item);
}

void KrScreenBattleInterfaceBottom::buttonMouseOut(uint32_t, const std::string&, uint32_t) {
    deactivateActionErrorMessage();
    if (_stepMode.empty()) battle()->actionRange->hideMe();
    tooltip->hideToolTip();
}

void KrScreenBattleInterfaceBottom::showReach(const KrItemData& item) const {
    const Fight& fight = battle()->fight;
    const int32_t step = fight.attacker().currentStepCode, last = dataM->battleState->battleData.map.stepsTotal - 1;
    const bool isLeft = fight.defender().currentStepCode < step;
    const int32_t from = isLeft ? std::max(0, step - item.rangeBase - item.rangeAddon) : step + item.rangeBase + 1;
    const int32_t to = isLeft ? step - item.rangeBase - 1 : std::min(last, step + item.rangeBase + item.rangeAddon);
    if (from <= to)
        battle()->actionRange->displayRange({.firstStep = from,
                                             .steps = to - from + 1,
                                             .leftBorder = isLeft || item.rangeBase > 0,
                                             .rightBorder = !isLeft || item.rangeBase > 0});
}

// Why something can't be done.

void KrScreenBattleInterfaceBottom::activateActionErrorMessage(const std::string& key) {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    auto* message = top ? dynamic_cast<Clip*>(top->getMember("mcActionErrorMessage")) : nullptr;
    if (!message) return;
    _error = key;
    TextField& text = message->child("txtError");
    text.setText(getScreenText("error_" + key));
}

void KrScreenBattleInterfaceBottom::deactivateActionErrorMessage() {
    if (!_error.empty()) _errorLingers = ERROR_LINGERS;
    _error.clear();
}

void KrScreenBattleInterfaceBottom::resetActionErrorMessage() {
    _error.clear();
    _errorLingers = 0;
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (Node* message = top ? top->getMember("mcActionErrorMessage") : nullptr) message->setScale(0);
}

void KrScreenBattleInterfaceBottom::tellErrorMessage() {
    const auto countDown = [this](int32_t& countdown, std::string_view error) {
        if (countdown > 0 && --countdown == 0 && _error == error) deactivateActionErrorMessage();
    };
    countDown(_heatCriticalAlert, "heatCritical");
    countDown(_shuttingDownAlert, "shuttingDown");
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    Node* message = top ? top->getMember("mcActionErrorMessage") : nullptr;
    if (!message) return;
    if (_error.empty() && _errorLingers > 0) return void(--_errorLingers);
    message->setScale(std::clamp(message->scaleX() + (_error.empty() ? -0.2 : 0.2), 0.0, 1.0));
}

void KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdown(int32_t ticks) { _heatCriticalAlert = ticks; }
void KrScreenBattleInterfaceBottom::setHeatCriticalAlertCountdownToMax() { _heatCriticalAlert = ALERT_FRAMES; }
void KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdown(int32_t ticks) { _shuttingDownAlert = ticks; }
void KrScreenBattleInterfaceBottom::setShuttingDownAlertCountdownToMax() { _shuttingDownAlert = ALERT_FRAMES; }
