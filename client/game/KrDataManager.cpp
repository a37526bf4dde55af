/*
 * Builds the one object behind `dataM` in two stages, then leaves it to be used by everybody else.
 * The constructor makes the areas that must never be missing; `initialize` later adds the feature
 * models, starts analytics, fills the built-in tables and opens the local stores. The order inside
 * `initialize` matters, because code that runs early sees only the pointers assigned before it.
 * After the start, the work left here is to empty the online player's slot and to pass the app's
 * activation on as a message.
 */
#include "client/game/KrDataManager.h"

#include "client/account/InstallationData.h"
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTexts.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/replays/Replays.h"
#include "client/battle/results/BattleResults.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanMarks.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/events/KrPubSub.h"
#include "client/game/GameOptions.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/menu/KrNewsHandler.h"
#include "client/missions/MissionNotes.h"
#include "client/quests/Achievements.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/Rewards.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinManager.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/Offers.h"
#include "client/texts/KrTipsManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "client/workshop/KrMechEquipmentRecommender.h"
#include "runtime/device/Application.h"

// The areas are const members, so this list is the one place where they can be set. C++ makes them
// in the order in which the header declares them, whatever the order here; a new area has to be
// placed there with that in mind. `dataM` is assigned in the body, after all of them exist.
KrDataManager::KrDataManager()
    : loginData(area<LoginData>()), localStores(area<LocalStores>()), gameOptions(area<GameOptions>()), analytics(area<Analytics>()),
      outsideLinks(area<OutsideLinks>()), adverts(area<Adverts>()), itemCatalogues(area<ItemCatalogues>()),
      itemPictures(area<ItemPictures>()), itemTiles(area<ItemTiles>()), playerMechs(area<PlayerMechs>()),
      computerMechs(area<ComputerMechs>()), playerLevels(area<PlayerLevels>()), battleState(area<BattleState>()),
      computerBattles(area<ComputerBattles>()), battleResults(area<BattleResults>()), replays(area<Replays>()),
      battleTexts(area<BattleTexts>()), ladderRanks(area<LadderRanks>()), clanMarks(std::make_unique<ClanMarks>()),
      shopTables(area<ShopTables>()), offers(area<Offers>()), rewards(area<Rewards>()), achievements(area<Achievements>()),
      inspectionNotes(std::make_unique<InspectionNotes>()), missionNotes(std::make_unique<MissionNotes>()),
      screenNotes(std::make_unique<ScreenNotes>()) {
    dataM = this;
    shareManagers();
}
// Defaulted here and not in the header, which only forward-declares `ClanMarks` and the notes: a
// `unique_ptr` needs the complete type to delete what it owns.
KrDataManager::~KrDataManager() = default;

void KrDataManager::initialize() {
    OvLogger::log("KrDataManager initialized");
    generateSingletonClassesPointers("dataManager");
    shareManagers();
    // Has to come before `initAnalytics`, which needs the `chatData` that is assigned in here.
    createFeatures();
    analytics->initAnalytics(); // reads the stored session again, now that there is a chat
    Analytics::initCrashHandling();
    analytics->trackScreenView("Start");
    Application::current().on(APP_ACTIVATED, this, &KrDataManager::activated);

    createGeneralDataBases();
    itemCatalogues->createItemsDataBaseLocally();
    itemCatalogues->setItemsCategoriesData(false);
    localStores->initializeGuestLocalStore();
    localStores->initializePerUserLocalStore(); // sets the language
    localStores->initializeExternalLibraryLocalStore();

    // These three wait until the catalogue is built and the local stores are open. Up to this
    // point their pointers are unassigned, so nothing called earlier in `initialize` may go
    // through them.
    battleCreditsManager = area<KrBattleCreditsManager>();
    questsManager = area<KrQuestsManager>();
    newsHandler = area<KrNewsHandler>();
}

/// What there is before the server has sent anything.
void KrDataManager::createGeneralDataBases() {
    // Runs after `createFeatures`, so the constructor of a feature model cannot count on these
    // tables. The built-in items, in turn, are created only after this method has made the item
    // kinds.
    battleTexts->createInfoTextDB();
    battleTexts->createBattleInterfaceToolTipDB();
    playerLevels->createBuiltInLevels();
    itemCatalogues->createItemKinds();
    shopTables->createShopTables();
    // Assigned later than the models in `createFeatures`, and after analytics has started; neither
    // can use the tips while being set up.
    tipsManager = make<KrTipsManager>();
}

// A model that looks for another one through `dataM` while it is being made finds only those
// assigned further up. The order is the same as in the header, and moving a line can change what a
// constructor sees.
void KrDataManager::createFeatures() {
    // Comes from its own `gi()`, so this pointer and the singleton's accessor lead to the same
    // object.
    singlePlayerM = KrSinglePlayerManager::gi();
    mechBuildsM = area<KrMechBuildsManager>();
    gameOfWhalesM = area<KrGameOfWhalesManager>();
    kinM = area<KrKinManager>();
    clanWarsM = area<KrClanWarsManager>();
    raidData = area<KrRaidData>();
    chatData = area<KrChatData>();
    contentPackResolver = area<KrContentPackResolver>();
    chainDiscountsResolver = make<KrChainDiscountsResolver>();
    itemsExtraChanceData = make<KrItemsExtraChanceData>();
    playerSkillsManager = area<KrPlayerSkillsManager>();
    baseBuildingManager = area<KrBaseBuildingManager>();
    boxFragmentsManager = area<KrBoxFragmentsManager>();
    pvpWinningRewardPredictionData = area<KrPVPWinningRewardPredictionData>();
    installationData = make<InstallationData>();
    vipAccountData = area<KrVIPAccountData>();
    mechEquipmentRecommander = area<KrMechEquipmentRecommender>();
    mechBoostRecommender = area<KrMechBoostRecommender>();
}

/// A guest stays on the device.
void KrDataManager::forgetPlayer() {
    // Empties slot 3 alone. The guest in slot 1 keeps profile, data and inventory, and the
    // opponents' slots are left as they are. The game type, the current player slots and the item
    // id counters do not change either, so whoever looks up slot 3 afterwards must be ready to
    // find no profile.
    playersProfile.set(ONLINE_PLAYER_ID, nullptr);
    playersData.set(ONLINE_PLAYER_ID, nullptr);
    playersInventory.set(ONLINE_PLAYER_ID, {});
}

// Turns the platform's event into a published message, so that listeners subscribe to `KrPubSub`
// and need not know the application object.
void KrDataManager::activated() { KrPubSub::pub(MESSAGE_APP_ACTIVAED); }
