#include "client/KrClient.h"
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/rules/Duel.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemCatalogues.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/initialData/ItemCatalogue.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/texts/KrLanguageManager.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Picture.h"
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

#include <cmath>
#include <iostream>

namespace {
constexpr const char* USAGE =
    R"(Fires a weapon on the battlefield and draws what happens as a strip of pictures: tools/film ANIMATION OUT.png [EVERY] [FROM]

ANIMATION is a weapon's, as client/battle/WeaponAnimations.h names it; EVERY so many ticks there is a picture, the first at tick FROM.
)";
constexpr int COLUMNS = 3, ROWS = 5;
constexpr double SCALE = 1.05;
constexpr Rect SHOWN{150, 170, 500, 210}; // of the stage
constexpr double TICKS_PER_SECOND = 35;

/// The client as it stands when its libraries are loaded, without a login.
struct Field {
    Field() {
        const Turn turn;
        client->removeListenersOf(client.get());
        stage->addChild(client);
        KrLanguageManager::gi()->initialize();
        data.initialize();
        KrEffecstManager::gi()->initialize();
        screens.initialize(*client);
        screens.screenLayers->setStagePointer(*stage);
        client->addChild(&screens);
        const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
        data.itemCatalogues->itemsDB_online = catalogue.items;
        data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
        data.itemCatalogues->setItemsCategoriesData(true);
        data.gameOptions->clipParticleEffectsLevel = 3;
        data.gameOptions->refreshClipParticlesRatio();
        data.generalSettings.set("newVisualEffectsEnabled", 1);
    }
    Loop loop{Loop::Time::Virtual};
    const std::vector<Ref<Library>> assets = Library::openLoose("assets");
    const Ref<Stage> stage = make<Stage>();
    const Ref<KrClient> client = make<KrClient>();
    KrDataManager& data = *KrDataManager::gi();
    KrScreensManager& screens = *KrScreensManager::gi();
};
}

namespace {
/// Two mechs of the catalogue, the first with the weapon in its right hand.
void prepare(Field& field, const std::string& animation) {
    const auto* item = [&]() -> const KrItemData* {
        for (const auto& [id, found] : field.data.itemCatalogues->itemsDB_online)
            if (found && found->animation == animation && found->type != KrMechStructure::PERK) return found.get();
        return nullptr;
    }();
    if (!item) throw std::runtime_error("no item of the catalogue has the animation " + animation);
    Fight fight;
    for (int seed = 1;; ++seed) {
        seedChance(uint64_t(seed));
        prepareDuel(fight, seed);
        const KrMechStructure& mech = *fight.attacker().mechStructure;
        if (const auto owned = field.data.getPlayerItemData(fight.currentPlayerID, mech.getSlot(KrMechStructure::SIDE_WEAPON_1))) {
            owned->itemID = item->itemID;
            break;
        }
    }
    BattleData& battle = field.data.battleState->battleData;
    battle.map.stepsTotal = 7;
    battle.player1.currentStep = 2;
    battle.player2.currentStep = 4;
}

void step(Field& field, KrScreenBattle& battle) {
    {
        const Turn turn;
        battle.onEnterFrameTrigger();
        KrEffecstManager::gi()->onEnterFrameTrigger();
    }
    field.loop.advance(1000 / TICKS_PER_SECOND);
}

void film(const std::string& animation, const std::string& file, int every, int from) {
    Field field;
    prepare(field, animation);
    field.screens.addScreen(SCR_BATTLE);
    const auto battle = field.screens.getScreen<KrScreenBattle>(SCR_BATTLE);
    {
        const Turn turn;
        battle->activateNextBattlePhase("initiate_startNewBattle");
        field.screens.tell(SCR_BATTLE, "screenVSStartedClosing");
    }
    for (int tick = 0; tick < 400 && !battle->queue->isSocketActionAllowed(); ++tick) step(field, *battle);
    for (int tick = 0; tick < 60; ++tick) step(field, *battle);
    {
        const Turn turn;
        battle->shots->fireLocallySub(KrMechStructure::SIDE_WEAPON, 1);
    }
    const int width = int(SHOWN.width * SCALE), height = int(SHOWN.height * SCALE);
    const auto strip = make<Container>();
    int tick = 0;
    for (int number = 0; number < COLUMNS * ROWS; ++number) {
        for (; tick < from + number * every; ++tick) step(field, *battle);
        const auto picture = make<Picture>(width, height);
        picture->draw(*battle, Matrix{SCALE, 0, 0, SCALE, -SHOWN.x * SCALE, -SHOWN.y * SCALE});
        const auto shown = make<PictureNode>(picture);
        shown->setPosition((number % COLUMNS) * (width + 4), (number / COLUMNS) * (height + 4));
        strip->addChild(shown);
    }
    const auto whole = make<Picture>(COLUMNS * (width + 4), ROWS * (height + 4));
    whole->draw(*strip);
    whole->save(file);
}
}

int main(int count, char** arguments) {
    try {
        if (count < 3) throw std::runtime_error(USAGE);
        film(arguments[1], arguments[2], count > 3 ? std::stoi(arguments[3]) : 3, count > 4 ? std::stoi(arguments[4]) : 0);
        std::_Exit(0); // without tidying up
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
