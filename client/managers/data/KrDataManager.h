#pragma once

#include "client/common/Singleton.h"
#include "client/managers/data/Adverts.h"
#include "client/managers/data/Analytics.h"
#include "client/managers/data/BattleResults.h"
#include "client/managers/data/BattleState.h"
#include "client/managers/data/BuiltInTables.h"
#include "client/managers/data/ClanMarks.h"
#include "client/managers/data/ComputerBattles.h"
#include "client/managers/data/ComputerMechs.h"
#include "client/managers/data/GameModes.h"
#include "client/managers/data/GameOptions.h"
#include "client/managers/data/GameTypes.h"
#include "client/managers/data/ItemCatalogues.h"
#include "client/managers/data/ItemPictures.h"
#include "client/managers/data/ItemTiles.h"
#include "client/managers/data/LadderRanks.h"
#include "client/managers/data/LocalStores.h"
#include "client/managers/data/LoginData.h"
#include "client/managers/data/Offers.h"
#include "client/managers/data/OutsideLinks.h"
#include "client/managers/data/OwnedItems.h"
#include "client/managers/data/PlayerLevels.h"
#include "client/managers/data/PlayerMechs.h"
#include "client/managers/data/Replays.h"
#include "client/managers/data/Rewards.h"
#include "client/managers/data/ScreenNotes.h"
#include "client/managers/data/ServerClock.h"
#include "client/managers/data/ServerSettings.h"
#include "client/managers/data/ShopTables.h"
#include "client/managers/data/TextChanges.h"

class InstallationData;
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
class KrVIPAccountData;

/// Everything the client knows about the game, reached as `dataM`. Put together from areas; each reaches its neighbours as `dataM`, too.
class KrDataManager final : public Object,
                            public Singleton<KrDataManager>,
                            public GameTypes,       // who plays: kind of game and player slots
                            public GameModes,       // guest or online, linked accounts, language
                            public LoginData,       // who is logged in, how the program was started
                            public LocalStores,     // what the device keeps between starts
                            public ServerSettings,  // what the server sets, with our defaults
                            public ServerClock,     // the server's time
                            public TextChanges,     // placeholders, offensive words
                            public BuiltInTables,   // tables and texts that come with the program
                            public ItemCatalogues,  // the built-in items and the server's
                            public OwnedItems,      // items of every player slot
                            public PlayerMechs,     // mechs of every player slot
                            public PlayerLevels,    // experience, and what levels unlock
                            public LadderRanks,     // ranks, seasons, ranking lists, who is online
                            public ClanMarks,       // clan flags and weekly medals
                            public ShopTables,      // what can be bought
                            public Offers,          // starter packs, mechs and boxes that wait
                            public Rewards,         // what the server gives
                            public BattleState,     // the battle that is set up or fought
                            public ComputerBattles, // how battles against the computer start
                            public ComputerMechs,   // mechs that the client makes up
                            public BattleResults,   // what battles and missions bring
                            public Replays,         // past battles
                            public ItemPictures,    // pictures and colours of items and mechs
                            public ItemTiles,       // items in lists
                            public GameOptions,     // speed, autopilot, effects
                            public OutsideLinks,    // links, pictures from the web, rating
                            public Adverts,         // interstitials and rewarded videos
                            public Analytics,       // what the analytics service hears of
                            public ScreenNotes {    // what one screen leaves for the next
public:
    KrDataManager();
    ~KrDataManager() override;
    void initialize(); ///< once, by the root's start task

    static constexpr uint32_t platformID = 3; ///< phones, in the server's lists
    static constexpr std::string_view COLOR_GOLD = "FF9900", COLOR_HARD = "FF9900", COLOR_TOKENS = "CC0000", COLOR_BAD = "CC0000",
                                      COLOR_INSANE = "CC0000", COLOR_GOOD = "33CC00", COLOR_GIFT_KEY = "FFFF00",
                                      COLOR_LIGHT_GRAY = "545454";
    static constexpr bool useDecals = true; ///< damage shows on mechs
    static constexpr double SELL_ORIGINAL_VALUE_RATIO = 0.25;
    static constexpr uint32_t TUTORIAL_BATTLES = 3, WINNING_WALL_MAX_MESSAGES = 6;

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

private:
    void createFeatures();
    void activated();
};
