/*
 * Sets up the picture of a mech and steps its animations. After initialize has made a named holder
 * for each item place, buildMech copies a structure and hands the view to a MechAssembly that
 * fills the holders. On each tick the handlers in TICK run in order over the same holders, and the
 * leg shadows follow at the end. The motions live in part objects owned by the view, which share
 * its holders and its list of active animation names. removeMe takes everything apart and stops
 * the handlers.
 */
#include "client/mech/view/KrMechView.h"

#include "client/battle/BattleState.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechAssembly.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechEntries.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechFinishes.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechHarpoon.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechJumps.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShield.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"

namespace {
using Mech = KrMechStructure;

/// From back to front.
constexpr std::array<std::string_view, 11> HOLDERS{Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_2, Mech::HARPOON,
                                                   Mech::LEG_2,         Mech::DRONE,         Mech::TORSO,        Mech::TOP_WEAPON_1,
                                                   Mech::LEG_1,         Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_3};

/// What a tick does. Several animations may run at once; a later one sees, and may overrule, what an earlier one has moved.
constexpr void (*TICK[])(KrMechView& view){
    // The entry order is the order of execution. The shield's followBody stands last, so that it
    // sees where the other handlers have left the body in this tick.
    [](KrMechView& view) { view.walk->walkingHandler(); },
    [](KrMechView& view) { view.walk->wheelsAnimationHandler(); },
    [](KrMechView& view) { view.hits->bumpAnimationHandler(); },
    [](KrMechView& view) { view.hits->getHitAnimationHandler(); },
    [](KrMechView& view) { view.hits->getPushedAnimationHandler(); },
    [](KrMechView& view) { view.shield->shieldHandler(); },
    [](KrMechView& view) { view.weapons->weaponsFeedbackHandler(); },
    [](KrMechView& view) { view.weapons->machineGunBarrelHandler(); },
    [](KrMechView& view) { view.shutdown->shutDownHandler(); },
    [](KrMechView& view) { view.jumps->crouchBeforeJumpHandler(); },
    [](KrMechView& view) { view.breathing->breathingHandler(); },
    [](KrMechView& view) { view.melee->swordHandler(); },
    [](KrMechView& view) { view.melee->wandHandler(); },
    [](KrMechView& view) { view.melee->stompHandler(); },
    [](KrMechView& view) { view.harpoon->harpoonHandler(); },
    [](KrMechView& view) { view.chargeEngine->chargeHandler(); },
    [](KrMechView& view) { view.weapons->grenadeLauncherHandler(); },
    [](KrMechView& view) { view.weapons->weaponFiringAngleHandler(); },
    [](KrMechView& view) { view.jumps->fireJumpHandler(); },
    [](KrMechView& view) { view.teases->teaseHandler(); },
    [](KrMechView& view) { view.entries->entryHandler(); },
    [](KrMechView& view) { view.shutdown->defeatedHandler(); },
    [](KrMechView& view) { view.shutdown->overheatHandler(); },
    [](KrMechView& view) { view.finishes->finishHandler(); },
    [](KrMechView& view) { view.equipping->equipAnimationHandler(); },
    [](KrMechView& view) { view.equipping->unequipAnimationHandler(); },
    [](KrMechView& view) { view.shield->followBody(); },
};
}

// The parts get a reference to a view that is still under construction. _itemHolders is declared
// after them and filled in initialize, so their constructors may keep the reference but must not
// look up holders.
KrMechView::KrMechView()
    : breathing(std::make_unique<MechBreathing>(*this)), walk(std::make_unique<MechWalk>(*this)), hits(std::make_unique<MechHits>(*this)),
      shield(std::make_unique<MechShield>(*this)), weapons(std::make_unique<MechWeapons>(*this)),
      shutdown(std::make_unique<MechShutdown>(*this)), jumps(std::make_unique<MechJumps>(*this)), melee(std::make_unique<MechMelee>(*this)),
      harpoon(std::make_unique<MechHarpoon>(*this)), chargeEngine(std::make_unique<MechChargeEngine>(*this)),
      teases(std::make_unique<MechTeases>(*this)), entries(std::make_unique<MechEntries>(*this)),
      finishes(std::make_unique<MechFinishes>(*this)), equipping(std::make_unique<MechEquipping>(*this)),
      glows(std::make_unique<MechGlows>(*this)), decals(std::make_unique<MechDecals>(*this)) {}
// Defined here because the header only declares the part classes, and unique_ptr needs their full
// types to delete them.
KrMechView::~KrMechView() = default;

// Must run before the first buildMech, since it creates the holders that the items hang in.
void KrMechView::initialize(uint32_t playerID, std::string_view viewType, Mech::ItemType structureType, double sizeRatio,
                            bool equipAnimations) {
    generateSingletonClassesPointers();
    _playerID = playerID;
    _isBattle = viewType == "battle";
    _structureType = structureType;
    _sizeRatio = sizeRatio;
    const bool isOpponent = playerID == KrDataManager::LOCAL_OPPONENT_ID || playerID == KrDataManager::ONLINE_OPPONENT_ID;
    // The battle state is read only for an opponent, thanks to the order of the conditions.
    _canBreathe = !(isOpponent && dataM->battleState->battleSubType == "turret");

    legsShadowHolder = make<Container>();
    itemsHolder = make<Container>();
    mechSizer = make<Container>();
    // Children added later are drawn in front, so the shadows lie behind the items.
    for (const auto& child : {legsShadowHolder, itemsHolder, mechSizer}) addChild(child);
    for (const std::string_view name : HOLDERS) {
        if (equipAnimations && name != Mech::HARPOON && name != Mech::DRONE) { // for what is taken off
            // Added just before the holder of the same place, so it is drawn right behind it. It
            // stays out of _itemHolders, and holder() doesn't find it.
            const auto leaving = make<Container>();
            leaving->setName("unequip_" + std::string(name));
            itemsHolder->addChild(leaving);
        }
        const auto& holder = _itemHolders.emplace_back(make<ItemHolder>());
        holder->setName(name);
        itemsHolder->addChild(holder);
    }
}

void KrMechView::removeMe() {
    // The list is emptied before the items are removed, so code that runs during their removal
    // finds no holders.
    for (const auto& holder : std::exchange(_itemHolders, {}))
        if (holder->item) holder->item->removeMe();
    _legShadows.clear();
    _assembly = nullptr;
    // Also ends a tick in progress, because onEnterFrameTrigger checks this before each handler.
    _isEnabled = false;
    removeFromParent();
}

// Null for a name that is not in HOLDERS, and for any name before initialize or after removeMe.
Ref<KrMechView::ItemHolder> KrMechView::holder(std::string_view name) const {
    const auto found = std::ranges::find_if(_itemHolders, [&](const auto& holder) { return holder->hasName(name); });
    return found == _itemHolders.end() ? nullptr : *found;
}

// Building.

void KrMechView::setManualColors(const Ref<KrMechViewManualColors>& colors) { _manualColors = colors; }

// Works on a copy, so the caller's structure may change afterwards. A structure without a torso is
// reset, and for player 0 the colour IDs of the parts are cleared.
void KrMechView::buildMech(const Mech& structure, Answer<> built) {
    _mechStructure = make<Mech>(_structureType);
    _mechStructure->initialize(structure.playerID, 0);
    _mechStructure->copyMechStructure(structure);
    if (!_mechStructure->torso) _mechStructure->resetStructure();
    if (_playerID == 0)
        for (const std::string_view slot : Mech::ALL_PARTS) _mechStructure->setColorID(slot, 0);
    // The local reference keeps the assembly alive during start: the answer may come at once, and
    // whoever gets it may begin another build or remove the view, which replaces _assembly.
    const auto assembly = _assembly = make<MechAssembly>(*this, std::move(built));
    assembly->start();
}

void KrMechView::rebuildMechStructure() {
    // Holds on to the old structure, because buildMech replaces _mechStructure before it copies
    // from its argument.
    if (const auto structure = _mechStructure)
        buildMech(*structure);
    else
        OvLogger::log("error mechView : rebuildMechStructure : _mechStructure is nulled");
}

bool KrMechView::isLoading() const { return _assembly && _assembly->isWaiting(); }

// The scale is taken without its sign because a mech that looks left has a negative one. With a
// push of 20, a height of 300 and a scale of -0.5 the result is (20 - 300) * 0.5 = -140.
void KrMechView::resetYPos() { setY((yPosPush - getSizerHeightFromCenterToBottom()) * std::abs(scaleX())); }

void KrMechView::showCenterPosition() {
    centerPosition = make<Container>();
    // A child of the view and not of itemsHolder, so moving the items leaves it in place.
    addChild(centerPosition);
}

// Animations.

void KrMechView::onEnterFrameTrigger() {
    // Keeps the view alive to the end of the tick, even if a handler drops the last other
    // reference.
    const Ref<KrMechView> self = this;
    for (const auto handler : TICK)
        if (_isEnabled) guarded([&] { handler(*this); }); // one may remove the picture
    moveLegShadows();
}

/// They mirror the feet, which stay on the ground while the legs stretch.
void KrMechView::moveLegShadows() {
    constexpr double SMOOTH = 1e-6;
    for (const auto& [leg, shadow, origin] : _legShadows) {
        if (!leg->origin) continue;
        const bool isStretched = std::abs(leg->scaleY() - 1) > SMOOTH;
        // A leg lifted by 10 has a y of 10 less than its origin, and its shadow goes 10 further
        // down. While the leg is stretched its y shifts only to keep the foot in place, so that
        // shift is left out.
        shadow->setPosition(origin.x + leg->x() - leg->origin->x, origin.y - (isStretched ? 0 : leg->y() - leg->origin->y));
    }
}

void KrMechView::addActiveAnimation(std::string_view name) {
    // A name is listed once however often it is added, so it is no count of running animations:
    // one removal ends it.
    if (std::ranges::find(_activeAnimations, name) == _activeAnimations.end()) _activeAnimations.emplace_back(name);
}

void KrMechView::removeActiveAnimation(std::string_view name) { std::erase(_activeAnimations, name); }

void KrMechView::removeAllTeaseActiveAnimations() {
    // Relies on the names of tease animations beginning with "tease".
    std::erase_if(_activeAnimations, [](const std::string& name) { return name.starts_with("tease"); });
}
