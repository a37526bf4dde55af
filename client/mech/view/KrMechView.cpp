#include "client/mech/view/KrMechView.h"

#include "client/battle/BattleState.h"
#include "client/common/Unbuilt.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechAssembly.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"

namespace {
using Mech = KrMechStructure;

/// From back to front.
constexpr std::array<std::string_view, 11> HOLDERS{Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_2, Mech::HARPOON,
                                                   Mech::LEG_2,         Mech::DRONE,         Mech::TORSO,        Mech::TOP_WEAPON_1,
                                                   Mech::LEG_1,         Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_3};
}

KrMechView::KrMechView() = default;
KrMechView::~KrMechView() = default;

void KrMechView::initialize(uint32_t playerID, std::string_view viewType, Mech::ItemType structureType, double sizeRatio,
                            bool equipAnimations) {
    generateSingletonClassesPointers();
    _playerID = playerID;
    _isBattle = viewType == "battle";
    _structureType = structureType;
    _sizeRatio = sizeRatio;
    const bool isOpponent = playerID == KrDataManager::LOCAL_OPPONENT_ID || playerID == KrDataManager::ONLINE_OPPONENT_ID;
    _canBreathe = !(isOpponent && dataM->battleState->battleSubType == "turret");

    _legsShadowHolder = make<Container>();
    itemsHolder = make<Container>();
    mechSizer = make<Container>();
    for (const auto& child : {_legsShadowHolder, itemsHolder, mechSizer}) addChild(child);
    for (const std::string_view name : HOLDERS) {
        if (equipAnimations && name != Mech::HARPOON && name != Mech::DRONE) { // for what is taken off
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
    for (const auto& holder : std::exchange(_itemHolders, {}))
        if (holder->item) holder->item->removeMe();
    _assembly = nullptr;
    _isEnabled = false;
    removeFromParent();
}

Ref<KrMechView::ItemHolder> KrMechView::holder(std::string_view name) const {
    const auto found = std::ranges::find_if(_itemHolders, [&](const auto& holder) { return holder->hasName(name); });
    return found == _itemHolders.end() ? nullptr : *found;
}

// Building.

void KrMechView::setManualColors(const Ref<KrMechViewManualColors>& colors) { _manualColors = colors; }

void KrMechView::buildMech(const Mech& structure, Answer<> built) {
    _mechStructure = make<Mech>(_structureType);
    _mechStructure->initialize(structure.playerID, 0);
    _mechStructure->copyMechStructure(structure);
    if (!_mechStructure->torso) _mechStructure->resetStructure();
    if (_playerID == 0)
        for (const std::string_view slot : Mech::ALL_PARTS) _mechStructure->setColorID(slot, 0);
    const auto assembly = _assembly = make<MechAssembly>(*this, std::move(built));
    assembly->start();
}

void KrMechView::rebuildMechStructure() {
    if (const auto structure = _mechStructure)
        buildMech(*structure);
    else
        OvLogger::log("error mechView : rebuildMechStructure : _mechStructure is nulled");
}

void KrMechView::resetYPos() { setY((yPosPush - getSizerHeightFromCenterToBottom()) * std::abs(scaleX())); }

void KrMechView::showCenterPosition() {
    centerPosition = make<Container>();
    addChild(centerPosition);
}

// Animations.

void KrMechView::onEnterFrameTrigger() {
    if (!_isEnabled) return;
    breathe();
    _activeAnimations.clear();
    for (auto& done : std::exchange(_ending, {})) guarded([&] { done(); });
}

/// Until it is drawn, an animation ends as soon as it has begun.
void KrMechView::endOnNextTick(std::string name, Answer<> done) {
    unbuilt("KrMechView." + name);
    _activeAnimations.push_back(std::move(name));
    _ending.push_back(std::move(done));
}

void KrMechView::activateEntry1(bool, Answer<> done) { endOnNextTick("entry1", std::move(done)); }
void KrMechView::activateTease(uint32_t number, Answer<> done) { endOnNextTick("tease" + std::to_string(number), std::move(done)); }
void KrMechView::activateSword(uint32_t, Answer<> done, bool) { endOnNextTick("sword", std::move(done)); }
void KrMechView::setWalkingParameters(double, double, Answer<> done) { endOnNextTick("walkingForward", std::move(done)); }
void KrMechView::setBumpParameters(double, double) { unbuilt("KrMechView.setBumpParameters"); }
