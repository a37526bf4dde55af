#pragma once

#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/BattleResults.h"
#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/Replays.h"
#include "client/clans/ClanMarks.h"
#include "client/common/Singleton.h"
#include "client/game/BuiltInTables.h"
#include "client/game/GameModes.h"
#include "client/game/GameOptions.h"
#include "client/game/GameTypes.h"
#include "client/game/LocalStores.h"
#include "client/game/ServerClock.h"
#include "client/game/ServerSettings.h"
#include "client/items/ItemCatalogues.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTiles.h"
#include "client/items/OwnedItems.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/rewards/Rewards.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/Offers.h"
#include "client/shop/ShopTables.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/PlayerLevels.h"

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
struct InspectionNotes;
struct MissionNotes;
struct ScreenNotes;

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
                            public Analytics {      // what the analytics service hears of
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

private:
    void createFeatures();
    void activated();
};
