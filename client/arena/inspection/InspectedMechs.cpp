/*
 * Shows one mech of the inspected player at a time, with its drone. show() either asks the server
 * for the mechs or displays what the notes already hold; the answer arrives in mechsLoaded(),
 * which calls show() again. Each display puts the inspected inventory into a player slot of the
 * data manager and starts building a view; placing the mech and adding the drone wait until that
 * build has ended. From then on step() moves both, tick by tick. Which mech is chosen is kept in
 * the shared notes, not in the tab.
 */
#include "client/arena/inspection/InspectedMechs.h"

#include "client/arena/InspectionNotes.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "runtime/base/Chance.h"

namespace {
constexpr uint32_t SLOT = KrDataManager::INSPECT_PLAYER_ID;
constexpr double MECH_SCALE = 0.65;
constexpr Point DRONE_HOME{340, 165}, DRONE_SPREAD{15, 35};
}

InspectedMechs::InspectedMechs(KrScreenInspectPlayer& screen)
    : InspectionTab(screen), mcBlackScreen(screen.stage.child("mcBlackScreen")), mcMechLamps(screen.stage.child("mcMechLamps")),
      mcIconsHolder(screen.stage.child("mcIconsHolder")) {}
InspectedMechs::~InspectedMechs() = default;

void InspectedMechs::show() {
    mcBlackScreen.setVisible(true);
    mcBlackScreen.stopAt("animOff");
    // An entry exists once an answer has been stored, even if no mech in it is complete, so such a
    // player isn't asked for again and again.
    const auto known = notes().inspectPlayerData.find(notes().inspectPlayer_playerID);
    if (known == notes().inspectPlayerData.end()) {
        inspection.waitForServer(false);
        return remoteM->players->lobby_getPlayerMechs(notes().inspectPlayer_playerID);
    }
    notes().inspectPlayer_activeMechIDs = known->second.activeMechIDs;
    notes().inspectPlayer_currentMechSlot = 0;
    if (!known->second.activeMechIDs.empty()) notes().inspectPlayer_currentMechID = known->second.activeMechIDs.front();
    const bool hasSeveral = known->second.activeMechIDs.size() > 1;
    btnPreviousMech->setVisible(hasSeveral);
    btnNextMech->setVisible(hasSeveral);
    displayPlayerMech();
}

void InspectedMechs::hide() {
    removeMech();
    // The button refs start out empty, so each is tested before it is hidden.
    for (Node* node : std::initializer_list<Node*>{btnPreviousMech.get(), btnNextMech.get(), &mcBlackScreen, &mcMechLamps})
        if (node) node->setVisible(false);
}

void InspectedMechs::mechsLoaded(uint32_t playerID) {
    // An answer for another player or another tab is not lost: it is in the notes already and
    // show() finds it there later.
    if (!inspection.isShown("mechs", playerID)) return;
    inspection.waitingEnded();
    show();
}

void InspectedMechs::choose(int direction) {
    const auto& mechs = notes().inspectPlayer_activeMechIDs;
    if (mechs.size() < 2) return;
    uint32_t& slot = notes().inspectPlayer_currentMechSlot;
    // The size is added so that a step back from slot 0 works in unsigned numbers: with 3 mechs, 0
    // + 3 - 1 = 2, the last one. A step on from slot 2 gives 6 % 3 = 0.
    slot = uint32_t((slot + mechs.size() + size_t(direction)) % mechs.size());
    notes().inspectPlayer_currentMechID = mechs[slot];
    displayPlayerMech();
}

// The mech.

void InspectedMechs::displayPlayerMech() {
    removeMech();
    // The inventory goes in first, then the player data is created; the mech structure below and
    // the drone's item are both looked up under this slot.
    dataM->playersInventory.set(SLOT, notes().inspectPlayerData[notes().inspectPlayer_playerID].inventory);
    dataM->playerMechs->createPlayerData(SLOT);
    showLamps();
    mcBlackScreen.stopAt("animOn");
    const auto mech = dataM->playersData[SLOT]->mechStructures[notes().inspectPlayer_currentMechID];
    if (!mech || !mech->canBeDisplayed()) return;
    mechView = make<KrMechView>();
    mechView->initialize(SLOT, "hanger", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, MECH_SCALE);
    // The player may have moved on before a build ends. Only the view that is still the current
    // one gets placed; mechView is set before the build starts, so the comparison holds even if
    // the callback comes at once.
    mechView->buildMech(*mech, onEnd([this, view = mechView] {
        if (view == mechView) mechBuilt();
    }));
}

/// It stands in the middle; one that is lower than its place stands half as much higher.
void InspectedMechs::mechBuilt() {
    const Node& sizer = *inspection.find("mcSizer_mech");
    mechView->breathing->activateBreathing();
    mechView->setPosition(sizer.x() + sizer.width() / 2, sizer.y() + sizer.height() - mechView->getSizerHeightFromCenterToBottom());
    // If the place is 300 high and the mech 240, it moves up by 30. A mech taller than its place
    // isn't moved.
    mechView->moveBy(0, -std::max(sizer.height() - mechView->mechSizer->height(), 0.0) / 2);
    // Index 0 puts it behind the medals, which share this holder.
    mcIconsHolder.addChildAt(mechView, 0);
    addDrone();
}

void InspectedMechs::removeMech() {
    // The member is emptied before the view goes, so a build that ends late no longer matches it.
    if (const auto view = std::exchange(mechView, nullptr)) view->removeMe();
    if (const auto item = std::exchange(drone, nullptr)) item->removeMe();
}

/// One for each mech that could fight.
void InspectedMechs::showLamps() {
    constexpr uint32_t LAMPS = 3;
    constexpr double STEP = 30;
    const auto count = std::min(uint32_t(notes().inspectPlayer_activeMechIDs.size()), LAMPS);
    mcMechLamps.setVisible(count > 0);
    for (uint32_t i = 0; i < LAMPS; ++i) {
        Clip& lamp = mcMechLamps.child("mcLamp" + std::to_string(i + 1));
        lamp.setVisible(i < count);
        // Lamps are centred on 0: two stand at -15 and 15, three at -30, 0 and 30.
        lamp.setX((i - (count - 1) / 2.0) * STEP);
        lamp.stopAt(i == notes().inspectPlayer_currentMechSlot ? "on" : "off");
    }
}

// The drone.

void InspectedMechs::addDrone() {
    const auto owned = dataM->getPlayerItemData(SLOT, mechView->mechStructure()->drone);
    if (!owned) return;
    drone = make<KrItem>();
    drone->initialize(drone->ID(), 0, 0, ItemPictures::getItemClip(*dataM->itemsDB[owned->itemID]));
    dataM->itemPictures->colorItem(*drone, owned->colorID);
    drone->setScale(MECH_SCALE);
    drone->setPosition(DRONE_HOME);
    inspection.addChild(drone);
    hoverOn();
}

void InspectedMechs::hoverOn() {
    // A chance from 0 to 1 becomes a factor from -1 to 1, so targets lie between 325 and 355
    // across and 130 and 200 down.
    const auto around = [](double home, double spread) { return home + (2 * chance() - 1) * spread; };
    _droneTarget = {around(DRONE_HOME.x, DRONE_SPREAD.x), around(DRONE_HOME.y, DRONE_SPREAD.y)};
    _droneRestsFor = 0;
}

void InspectedMechs::step() {
    if (mechView) mechView->onEnterFrameTrigger();
    if (!drone || !drone->parent()) return;
    if (_droneRestsFor > 0) {
        if (--_droneRestsFor == 0) hoverOn();
        return;
    }
    constexpr double SHARE_OF_WAY = 0.05;
    // Each tick covers a twentieth of what is left, so the drone slows down as it nears and never
    // quite arrives; that is why less than 1 counts as there. From 35 away this takes about 70
    // ticks.
    drone->moveBy((_droneTarget.x - drone->x()) * SHARE_OF_WAY, (_droneTarget.y - drone->y()) * SHARE_OF_WAY);
    if (std::abs(_droneTarget.y - drone->y()) < 1) _droneRestsFor = 51 + chance(100);
}
