#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Singleton.h"
#include "client/game/GameModes.h"
#include "client/game/GameTypes.h"
#include "client/game/ServerClock.h"
#include "client/game/ServerSettings.h"
#include "client/items/OwnedItems.h"

class Achievements;
class Adverts;
class Analytics;
class BattleResults;
class BattleState;
class BattleTexts;
class ClanMarks;
class ComputerBattles;
class ComputerMechs;
class GameOptions;
class InstallationData;
class ItemCatalogues;
class ItemPictures;
class ItemTiles;
class KrBaseBuildingManager;
class KrBattleCreditsManager;
class KrBoxFragmentsManager;
class KrChainDiscountsResolver;
class KrChatData;
class KrClanWarsManager;
class KrContentPackResolver;
class KrGameOfWhalesManager;
class KrItemsExtraChanceData;
class KrKinManager;
class KrMechBoostRecommender;
class KrMechBuildsManager;
class KrMechEquipmentRecommender;
class KrNewsHandler;
class KrPVPWinningRewardPredictionData;
class KrPlayerSkillsManager;
class KrQuestsManager;
class KrRaidData;
class KrSinglePlayerManager;
class KrTipsManager;
class KrVIPAccountData;
class LadderRanks;
class LocalStores;
class LoginData;
class Offers;
class OutsideLinks;
class PlayerLevels;
class PlayerMechs;
class Replays;
class Rewards;
class ShopTables;
struct InspectionNotes;
struct MissionNotes;
struct ScreenNotes;

/// Everything the client knows about the game, reached as `dataM`. What nearly everybody asks for is inherited; each other area is a class
/// behind a pointer that is never empty, and whoever needs it includes it. Areas reach one another as `dataM`, too.
class KrDataManager final : public Object,
                            public Singleton<KrDataManager>,
                            public ManagerOfAreas,
                            public HoldsPlayerData,
                            public GameTypes,      // who plays: kind of game and player slots
                            public GameModes,      // guest or online, linked accounts, language
                            public ServerSettings, // what the server sets, with our defaults
                            public ServerClock,    // the server's time
                            public OwnedItems {    // items of every player slot
public:
    KrDataManager();
    ~KrDataManager() override;
    void initialize(); ///< once, by the root's start task
    void forgetPlayer() override;

    static constexpr uint32_t platformID = 3; ///< phones, in the server's lists
    static constexpr std::string_view COLOR_GOLD = "FF9900", COLOR_HARD = "FF9900", COLOR_TOKENS = "CC0000", COLOR_BAD = "CC0000",
                                      COLOR_INSANE = "CC0000", COLOR_GOOD = "33CC00", COLOR_GIFT_KEY = "FFFF00",
                                      COLOR_LIGHT_GRAY = "545454";
    static constexpr bool useDecals = true; ///< damage shows on mechs
    static constexpr double SELL_ORIGINAL_VALUE_RATIO = 0.25;
    static constexpr uint32_t TUTORIAL_BATTLES = 3, WINNING_WALL_MAX_MESSAGES = 6;

    // The account and the device.
    const Ref<LoginData> loginData;       ///< who is logged in, how the program was started
    const Ref<LocalStores> localStores;   ///< what the device keeps between starts
    const Ref<GameOptions> gameOptions;   ///< speed, autopilot, effects
    const Ref<Analytics> analytics;       ///< what the analytics service hears of
    const Ref<OutsideLinks> outsideLinks; ///< links, pictures from the web, rating
    const Ref<Adverts> adverts;           ///< interstitials and rewarded videos

    // Items and mechs.
    const Ref<ItemCatalogues> itemCatalogues; ///< the built-in items and the server's
    const Ref<ItemPictures> itemPictures;     ///< pictures and colours of items and mechs
    const Ref<ItemTiles> itemTiles;           ///< items in lists
    const Ref<PlayerMechs> playerMechs;       ///< mechs of every player slot
    const Ref<ComputerMechs> computerMechs;   ///< mechs that the client makes up
    const Ref<PlayerLevels> playerLevels;     ///< experience, and what levels unlock

    // Battles.
    const Ref<BattleState> battleState;         ///< the battle that is set up or fought
    const Ref<ComputerBattles> computerBattles; ///< how battles against the computer start
    const Ref<BattleResults> battleResults;     ///< what battles and missions bring
    const Ref<Replays> replays;                 ///< past battles
    const Ref<BattleTexts> battleTexts;         ///< what explains a battle

    // Rankings, shop and rewards.
    const Ref<LadderRanks> ladderRanks;         ///< ranks, seasons, ranking lists, who is online
    const std::unique_ptr<ClanMarks> clanMarks; ///< clan flags and weekly medals
    const Ref<ShopTables> shopTables;           ///< what can be bought
    const Ref<Offers> offers;                   ///< starter packs, mechs and boxes that wait
    const Ref<Rewards> rewards;                 ///< what the server gives
    const Ref<Achievements> achievements;       ///< what there is to be achieved

    // What screens leave for one another.
    const std::unique_ptr<InspectionNotes> inspectionNotes;
    const std::unique_ptr<MissionNotes> missionNotes;
    const std::unique_ptr<ScreenNotes> screenNotes;

    // The models of single features. Made by `initialize`, in this order, and kept as long as the program runs.
    Ref<KrSinglePlayerManager> singlePlayerM;
    Ref<KrMechBuildsManager> mechBuildsM;
    Ref<KrGameOfWhalesManager> gameOfWhalesM;
    Ref<KrKinManager> kinM;
    Ref<KrClanWarsManager> clanWarsM;
    Ref<KrRaidData> raidData;
    Ref<KrChatData> chatData;
    Ref<KrContentPackResolver> contentPackResolver;
    Ref<KrChainDiscountsResolver> chainDiscountsResolver;
    Ref<KrItemsExtraChanceData> itemsExtraChanceData;
    Ref<KrPlayerSkillsManager> playerSkillsManager;
    Ref<KrBaseBuildingManager> baseBuildingManager;
    Ref<KrBoxFragmentsManager> boxFragmentsManager;
    Ref<KrPVPWinningRewardPredictionData> pvpWinningRewardPredictionData;
    Ref<InstallationData> installationData;
    Ref<KrVIPAccountData> vipAccountData;
    Ref<KrMechEquipmentRecommender> mechEquipmentRecommander;
    Ref<KrMechBoostRecommender> mechBoostRecommender;
    Ref<KrBattleCreditsManager> battleCreditsManager;
    Ref<KrQuestsManager> questsManager;
    Ref<KrNewsHandler> newsHandler;
    Ref<KrTipsManager> tipsManager;

private:
    void createFeatures();
    void createGeneralDataBases();
    void activated();
};
