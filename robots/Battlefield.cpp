/*
 * Sets up a client without a login and brings two mechs into a battle, where weapons can be fired
 * at will. The constructor does it in a fixed order: start the client, let it settle, prepare the
 * mechs, open the battle screen, then step until the battle accepts actions. After that, fire
 * shoots and step moves the virtual clock, which stands still otherwise.
 */
#include "robots/Battlefield.h"

#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/rules/Duel.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"

namespace {
constexpr double TICKS_PER_SECOND = 35;
// All counted in ticks: the longest entry of 400 is a little over 11 seconds on the virtual clock.
constexpr int TICKS_TO_WELCOME = 5, LONGEST_ENTRY = 400, TICKS_TO_REST = 60;
constexpr int32_t STEPS = 7, FIRST_STEP = 2, SECOND_STEP = 4;
}

Battlefield::Battlefield(std::string_view weaponAnimation, uint32_t world)
    : _data(*KrDataManager::gi()), _screens(*KrScreensManager::gi()) {
    {
        const Turn turn;
        startClient();
    }
    // Has to come before prepareMechs, whose changes would be lost by it.
    step(TICKS_TO_WELCOME); // which sets the game back
    {
        const Turn turn;
        prepareMechs(weaponAnimation);
        _data.battleState->battle_backgroundID = world;
        _screens.addScreen(SCR_BATTLE);
        battle().activateNextBattlePhase("initiate_startNewBattle");
        _screens.tell(SCR_BATTLE, "screenVSStartedClosing");
    }
    // Goes on as soon as the battle accepts actions. After 400 ticks it goes on as well, without
    // an error.
    for (int tick = 0; tick < LONGEST_ENTRY && !battle().queue->isSocketActionAllowed(); ++tick) step();
    battle().getMechBattleData(battle().fight.currentPlayerID)->droneActive = _equipmentType == KrMechStructure::DRONE;
    _screens.removeScreen(SCR_WELCOME_BACKGROUND);
    step(TICKS_TO_REST);
}

// The singletons go last. _data and _screens refer to two of them, so nothing may use these
// members afterwards.
Battlefield::~Battlefield() {
    const Turn turn;
    stage->removeChildren();
    _client = nullptr;
    forgetSingletons();
}

// Holds from the moment the constructor has added SCR_BATTLE; before that there is no screen to
// refer to.
KrScreenBattle& Battlefield::battle() const { return *_screens.getScreen<KrScreenBattle>(SCR_BATTLE); }

// Does by hand what is needed of the client's start. The catalogue comes from the local server's
// file, by a path relative to the working folder, and has to be in place before prepareMechs
// searches it.
void Battlefield::startClient() {
    _client->removeListenersOf(_client.get()); // it would log in
    stage->addChild(_client);
    KrLanguageManager::gi()->initialize();
    _data.initialize();
    KrEffecstManager::gi()->initialize();
    KrTutorialManager::gi()->initialize();
    KrLoginManager::gi()->initialize();
    KrRemoteManager::gi()->initialize();
    _client->sessionManager = make<KrSessionManager>();
    _client->sessionManager->initialize();
    _screens.initialize(*_client);
    _screens.screenLayers->setStagePointer(*stage);
    _client->addChild(&_screens);
    const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
    _data.itemCatalogues->itemsDB_online = catalogue.items;
    _data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
    _data.itemCatalogues->setItemsCategoriesData(true);
    _data.generalSettings.set("newVisualEffectsEnabled", 1);
    _data.gameOptions->clipParticleEffectsLevel = 3;
    _data.gameOptions->refreshClipParticlesRatio();
}

// Takes the first catalogue entry with that animation that does damage, and gives it to the
// attacker in place of an item it already owns.
void Battlefield::prepareMechs(std::string_view weaponAnimation) {
    const auto& catalogue = _data.itemCatalogues->itemsDB_online;
    const auto weapon = std::ranges::find_if(catalogue, [&](const auto& entry) {
        return entry.second && entry.second->animation == weaponAnimation && entry.second->damageBase > 0;
    });
    if (weapon == catalogue.end()) throw std::runtime_error("no weapon of the catalogue has the animation " + std::string(weaponAnimation));
    _equipmentType = weapon->second->type;
    const std::string slot = KrMechStructure::getEquipmentSlotByTypeAndID(_equipmentType, 1);
    Ref<KrPlayerItemData> owned;
    // The seeds always begin at 1, so the same catalogue and weapon type lead to the same duel
    // each time. Each try makes a new Fight and ends the search once the attacker owns something
    // in the slot.
    for (int seed = 1; !owned; ++seed) { // until a mech has that slot
        seedChance(uint64_t(seed));
        Fight fight;
        prepareDuel(fight, seed);
        owned = _data.getPlayerItemData(fight.currentPlayerID, fight.attacker().mechStructure->getSlot(slot));
    }
    // Changing just the itemID leaves the item in its slot on the mech, so nothing has to be
    // equipped anew.
    owned->itemID = weapon->second->itemID;
    BattleData& battle = _data.battleState->battleData;
    // On a map of 7 steps the mechs stand at 2 and 4, two steps apart.
    battle.map.stepsTotal = STEPS;
    battle.player1.currentStep = FIRST_STEP;
    battle.player2.currentStep = SECOND_STEP;
}

// Uses the type that prepareMechs found and the same number 1 with which it chose the slot. What
// follows from the shot takes calls of step.
void Battlefield::fire() {
    const Turn turn;
    battle().shots->fireLocallySub(_equipmentType, 1);
}

// A tick is 1000 / 35, about 28.6 milliseconds, so step(35) is one second. Zero or less does
// nothing.
void Battlefield::step(int ticks) {
    while (ticks-- > 0) _loop.advance(1000 / TICKS_PER_SECOND); // the game steps what is open
}
