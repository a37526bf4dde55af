/*
 * Gives each screen one constant, so that opening, telling and closing a screen all use the same
 * key. The text is what the lookups compare, character by character, and the class name is derived
 * from the same word; changing a text therefore means changing the class with it. The constants
 * are views of literals, which live as long as the program, and being `constexpr` they can fill
 * tables such as those for the logout. Being `inline`, they are the same objects in every source
 * file.
 */
#pragma once

#include <string_view>

/// The names of all screens. `KrScreenNews` is the class of "screenNews"; its constant is SCR_NEWS.
// clang-format off

// The framework's own.
inline constexpr std::string_view SCREEN_TRANSITIONS_MANAGER = "screenTransitionsManager";
// Covers the way back to the login, and so must survive the logout that happens under it.
inline constexpr std::string_view SCR_BLACK = "screenBlack";
// Stays open at logout. The capitals in "FPS" belong to the key.
inline constexpr std::string_view SCR_FPS_TRACKER = "screenFPSTracker";
// Stays at logout; only a click on the debugger button closes it and opens it afresh.
inline constexpr std::string_view SCR_DEBUGGER = "screenDebugger";
// Isn't listed as staying at logout, so an open one is closed by the sweep. Its urgent message is
// reset separately afterwards, if the screen can still be found.
inline constexpr std::string_view SCR_CONFIRMATION = "screenConfirmation";
// Written "Popup" here but "PopUp" in the next name. Keys are case-sensitive, so the two spellings
// can't be exchanged.
inline constexpr std::string_view SCR_YES_NO_POPUP = "screenYesNoPopup";
inline constexpr std::string_view SCR_POPUP = "screenPopUp";
inline constexpr std::string_view SCR_WEB_VIEW = "screenWebView";
inline constexpr std::string_view SCR_LOAD_EXTERNAL_LIBRARY = "screenLoadExternalLibrary";
// Survives the logout, unlike the lost connection screen below, which the sweep removes when it is
// open.
inline constexpr std::string_view SCR_RECONNECTING = "screenReconnecting";
inline constexpr std::string_view SCR_LOST_CONNECTION = "screenLostConnection";
// Gets no special treatment at logout: if it is open, it goes with the rest.
inline constexpr std::string_view SCR_SERVER_RESTART_COUNTDOWN = "screenServerRestartCountdown";

// Login and account.
inline constexpr std::string_view SCR_WELCOME_BACKGROUND = "screenWelcomeBackground";
// Listed as staying, yet removed at the end of the logout if it is open. A hidden one is kept.
inline constexpr std::string_view SCR_WELCOME_LOGIN = "screenWelcomeLogin";
// Can stand on the welcome background or over the game. Without an open background it is removed
// at the start of the logout, otherwise just after the background when the login is shown again.
inline constexpr std::string_view SCR_WELCOME_LOGIN_AS = "screenWelcomeLoginAs";
inline constexpr std::string_view SCR_WELCOME_LOGIN_WARNING = "screenWelcomeLoginWarning";
// The constant and its text are spelled differently, so a search for one doesn't find the other.
inline constexpr std::string_view SCR_WELCOME_NEW_EXISITNG = "screenWelcomeNewExisting";
inline constexpr std::string_view SCR_REGISTER = "screenRegister";
// Begins with the whole name of the screen above. Lookups compare complete names, so neither is
// mistaken for the other.
inline constexpr std::string_view SCR_REGISTER_OFFER = "screenRegisterOffer";
inline constexpr std::string_view SCR_SELECT_ACCOUNT = "screenSelectAccount";
// Closed at logout through its own "removeMe", not by plain removal.
inline constexpr std::string_view SCR_CHANGE_NAME = "screenChangeName";
// Stays at logout, as a choice of language isn't tied to a session there.
inline constexpr std::string_view SCR_LANGUAGE_SELECTION = "screenLanguageSelection";
inline constexpr std::string_view SCR_BETA_OPT_IN = "screenBetaOptIn";
// The text has "New" in it and another spelling than the constant; the text is what counts in
// lookups.
inline constexpr std::string_view SCR_ECONOMY_GOLD_CONVERSION = "screenNewEconomyGoldConvertion";

// Menus, profile and help.
inline constexpr std::string_view SCR_MAIN_MENU = "screenMainMenu";
// One name can be served by several classes: `addScreen` accepts a class name such as
// "KrScreenTopBarClone" while the key stays this one.
inline constexpr std::string_view SCR_TOP_BAR = "screenTopBar";
inline constexpr std::string_view SCR_EXTRA_OPTIONS = "screenExtraOptions";
inline constexpr std::string_view SCR_PROFILE_INFO = "screenProfileInfo";
inline constexpr std::string_view SCR_PROFILE_OPTIONS = "screenProfileOptions";
inline constexpr std::string_view SCR_PROFILE_ACCOUNTS = "screenProfileAccounts";
inline constexpr std::string_view SCR_NEWS = "screenNews";
inline constexpr std::string_view SCR_HELP = "screenHelp";
// Constant and text end differently, "GUID" against "Guide"; the key is the text.
inline constexpr std::string_view SCR_YOUTUBE_VIDS_GUID = "screenYouTubeVidsGuide";
inline constexpr std::string_view SCR_LEGAL_AND_TERMS = "screenLegalAndTerms";
inline constexpr std::string_view SCR_SUPPORT_TICKET = "screenSupportTicket";
inline constexpr std::string_view SCR_SKIP_TUTORIAL = "screenSkipTutorial";
inline constexpr std::string_view SCR_ADMIN_TOOLS = "screenAdminTools";
inline constexpr std::string_view SCR_ADMIN_ITEM_TIER_LIST = "screenAdminItemTierList";
inline constexpr std::string_view SCR_MECH_GENERATOR = "screenMechGenerator";

// Battle.
inline constexpr std::string_view SCR_BATTLE = "screenBattle";
inline constexpr std::string_view SCR_BATTLE_INTERFACE_TOP = "screenBattleInterfaceTop";
inline constexpr std::string_view SCR_BATTLE_INTERFACE_BOTTOM = "screenBattleInterfaceBottom";
inline constexpr std::string_view SCR_BATTLE_INTERFACE_EMOTES = "screenBattleInterfaceEmotes";
inline constexpr std::string_view SCR_BATTLE_OPTIONS = "screenBattleOptions";
// Closed by its own "removeMe" before the battle is interrupted, whereas the battle options are
// removed after it has been cleaned.
inline constexpr std::string_view SCR_BATTLE_RESULT = "screenBattleResult";
inline constexpr std::string_view SCR_VS = "screenVS";
inline constexpr std::string_view SCR_CHANGE_MECHS_ORDER = "screenChangeMechsOrder";
inline constexpr std::string_view SCR_SELECT_ZELMORA_PER_PLAYER = "screenSelectZelmoraPerPlayer";
inline constexpr std::string_view SCR_FILL_BATTLE_CREDITS = "screenFillBattleCredits";
inline constexpr std::string_view SCR_BATTLE_CREDITS_FULL = "screenBattleCreditsFull";

// Campaign.
inline constexpr std::string_view SCR_CAMPAIGNS_MENU = "screenCampaignsMenu";
inline constexpr std::string_view SCR_MISSION_WORLD_MAP = "screenMissionWorldMap";
// Can be open during a battle. Both closing paths also close a displayed reward; only the one
// without a battle removes the top bar as well.
inline constexpr std::string_view SCR_MISSION_BASE_MAP = "screenMissionBaseMap";
inline constexpr std::string_view SCR_CAMPAIGN_CHAT = "screenCampaignChat";
inline constexpr std::string_view SCR_CAMPAIGN_OPENING_SEQUENCE = "screenCampaignOpeningSequence";
inline constexpr std::string_view SCR_CAMPAIGN_ENDING_SEQUENCE = "screenCampaignEndingSequence";
// A different screen from the campaign's opening sequence above, whose key has "Campaign" in it.
inline constexpr std::string_view SCR_OPENING_SEQUENCE = "screenOpeningSequence";
inline constexpr std::string_view SCR_DIFFICULTY_UNLOCKED = "screenDifficultyUnlocked";
inline constexpr std::string_view SCR_LAUNCH_NUKES = "screenLaunchNukes";

// Arena, players and replays.
inline constexpr std::string_view SCR_MULTIPLAYER_LADDER = "screenMultiPlayerLadder";
inline constexpr std::string_view SCR_MULTIPLAYER_CHAT = "screenMultiPlayerChat";
inline constexpr std::string_view SCR_MENU_MULTIPLAYER_INSPECT = "screenMenuMultiPlayerInspect";
inline constexpr std::string_view SCR_1V1_TO_2V2_TRANSITION_WARNING = "screen1V1To2V2TransitionWarning";
// Removed first of all when a battle is closed at logout.
inline constexpr std::string_view SCR_LADDER_STATUS = "screenLadderStatus";
inline constexpr std::string_view SCR_LADDER_SEASON_INFO = "screenLadderSeasonInfo";
// This screen and the two below are closed before the ladder is removed. The season info above
// isn't part of that step and is left to the sweep.
inline constexpr std::string_view SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS = "screenLadderSeasonEndNewLadderProgress";
inline constexpr std::string_view SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS = "screenLadderSeasonHighestLadderProgress";
inline constexpr std::string_view SCR_LADDER_SEASON_END_REWARD = "screenLadderSeasonEndReward";
inline constexpr std::string_view SCR_RANKING_LIST = "screenRankingList";
// Leaves at logout through "backClicked", the same operation name that the closing table holds for
// no other screen.
inline constexpr std::string_view SCR_INSPECT_PLAYER = "screenInspectPlayer";
inline constexpr std::string_view SCR_SEARCH_FOR_PLAYER = "screenSearchForPlayer";
inline constexpr std::string_view SCR_REPLAYS = "screenReplays";
inline constexpr std::string_view SCR_TQTV = "screenTQTV";
inline constexpr std::string_view SCR_ARENA_SHOP = "screenArenaShop";

// Items and workshop.
inline constexpr std::string_view SCR_WORKSHOP = "screenWorkshop";
inline constexpr std::string_view SCR_MECH_BUILDS = "screenMechBuilds";
inline constexpr std::string_view SCR_ITEM_CARDS = "screenItemCards";
// Three keys end in "ItemInfo": this one, the content pack's and the shop's. Each is a separate
// screen.
inline constexpr std::string_view SCR_ITEM_INFO = "screenItemInfo";
inline constexpr std::string_view SCR_EQUIP_BETTER_ITEM_RECOMMENDATION = "screenEquipBetterItemRecommendation";
inline constexpr std::string_view SCR_BOOST_ITEM_RECOMMENDATION = "screenBoostItemRecommendation";
inline constexpr std::string_view SCR_HANGER_UPGRADE = "screenHangerUpgrade";
inline constexpr std::string_view SCR_HANGER_UPGRADE_MASS_SELECTION = "screenHangerUpgradeMassSelection";
inline constexpr std::string_view SCR_HANGER_TRANSFORM_PREVIEW = "screenHangerTransformPreview";
inline constexpr std::string_view SCR_HANGER_TRANSFORM_COMPLETE = "screenHangerTransformComplete";
inline constexpr std::string_view SCR_HANGER_BOOST_COMPLETE = "screenHangerBoostComplete";
inline constexpr std::string_view SCR_CONVERT_LEGACY_ITEMS = "screenConvertLegacyItems";
// Closed through "removeMe" at logout; its item info has no such entry.
inline constexpr std::string_view SCR_CONTENT_PACK_LIBRARY = "screenContentPackLibrary";
inline constexpr std::string_view SCR_CONTENT_PACK_ITEM_INFO = "screenContentPackItemInfo";
inline constexpr std::string_view SCR_INVENTORY_EXPAND = "screenInventoryExpand";
inline constexpr std::string_view SCR_INVENTORY_FULL = "screenInventoryFull";
// The text ends in "Info", which the constant leaves out.
inline constexpr std::string_view SCR_INVENTORY_GRACE_PERIOD = "screenInventoryGracePeriodInfo";
inline constexpr std::string_view SCR_GET_ITEMS_NO_SPACE = "screenGetItemsNoSpace";
inline constexpr std::string_view SCR_UNCLAIMED_BOXES = "screenUnclaimedBoxes";

// Shop and offers.
inline constexpr std::string_view SCR_GLOBAL_SHOP = "screenGlobalShop";
inline constexpr std::string_view SCR_SHOP_ITEM_INFO = "screenShopItemInfo";
inline constexpr std::string_view SCR_BUY_CONFIRMATION = "screenBuyConfirmation";
inline constexpr std::string_view SCR_MORE_PAYMENT_OPTIONS = "screenMorePaymentOptions";
inline constexpr std::string_view SCR_CLAIM_MINED_TOKENS = "screenClaimMinedTokens";
inline constexpr std::string_view SCR_KIN_SHOP = "screenKinShop";
inline constexpr std::string_view SCR_VIP_SUBSCRIPTION_STATUS = "screenVIPSubscriptionStatus";
inline constexpr std::string_view SCR_WATCH_REWARDED_VIDEO = "screenWatchRewardedVideo";
inline constexpr std::string_view SCR_SPECIAL_OFFERS = "screenSpecialOffers";
inline constexpr std::string_view SCR_ONE_TIME_SPECIAL_OFFERS = "screenOneTimeSpecialOffers";
inline constexpr std::string_view SCR_ITEM_SPECIAL_OFFERS = "screenItemSpecialOffers";
// Starts the longest family of names. At logout the manager is asked which offer is open, and that
// one is told "closeScreen" before it is removed.
inline constexpr std::string_view SCR_BUY_STARTER_PACK = "screenBuyStarterPack";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_BOXES_AND_CURRENCY = "screenBuyStarterPackBoxesAndCurrency";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_BOXES_ONLY = "screenBuyStarterPackBoxesOnly";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_MECH_ONLY = "screenBuyStarterPackMechOnly";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_MECH_AND_CURRENCY = "screenBuyStarterPackMechAndCurrency";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_IMPROVE_YOUR_MECH = "screenBuyStarterPackImproveYourMech";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_TOKENS = "screenBuyStarterPackTokens";
// The underscore and the small w are part of the key, here and in the gold offer with a badge.
inline constexpr std::string_view SCR_BUY_STARTER_PACK_TOKENS_WITH_BADGE = "screenBuyStarterPackTokens_withBadge";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_GOLD = "screenBuyStarterPackGold";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_GOLD_WITH_BADGE = "screenBuyStarterPackGold_withBadge";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_GOLD_AND_TOKENS = "screenBuyStarterPackGoldAndTokens";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_ITEM_AND_TOKENS = "screenBuyStarterPackItemAndTokens";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_GUARANTEED_LEGENDARY_BOX = "screenBuyStarterPackGuaranteedLegendaryBox";
inline constexpr std::string_view SCR_BUY_STARTER_PACK_BUNDLE = "screenBuyStarterPackBundle";

// Quests and rewards.
inline constexpr std::string_view SCR_QUESTS = "screenQuests";
inline constexpr std::string_view SCR_QUEST_STATUS_UPDATE = "screenQuestStatusUpdate";
// Can lie over several areas, so the logout tries to close it in more than one branch and again
// from the table. Once it is closed, further attempts do nothing.
inline constexpr std::string_view SCR_DISPLAY_REWARD = "screenDisplayReward";
// Closed at logout as something lying over the welcome background, together with a displayed
// reward.
inline constexpr std::string_view SCR_DAILY_LOGIN_STREAK_BONUS = "screenDailyLoginStreakBonus";
inline constexpr std::string_view SCR_LEVEL_UP_NEW = "screenLevelUpNew";

// Clans and raids.
inline constexpr std::string_view SCR_SEACH_FOR_CLAN = "screenSearchForClan";
inline constexpr std::string_view SCR_CLAN_CREATE = "screenClanCreate";
inline constexpr std::string_view SCR_CLAN_MENU = "screenClanMenu";
inline constexpr std::string_view SCR_CLAN_CHAT = "screenClanChat";
inline constexpr std::string_view SCR_CLAN_MEMBERS = "screenClanMembers";
inline constexpr std::string_view SCR_CLAN_SETTINGS = "screenClanSettings";
inline constexpr std::string_view SCR_CLAN_SHOP = "screenClanShop";
inline constexpr std::string_view SCR_CLAN_BOSS = "screenClanBoss";
inline constexpr std::string_view SCR_CLAN_BOSS_MISSION_DETAILS = "screenClanBossMissionDetails";
inline constexpr std::string_view SCR_CLAN_BOSS_CLAIM_REWARD = "screenClanBossClaimReward";
inline constexpr std::string_view SCR_CLAN_WAR_JOIN = "screenClanWarJoin";
inline constexpr std::string_view SCR_CLAN_WAR_PREPARATION = "screenClanWarPreparation";
inline constexpr std::string_view SCR_CLAN_WAR_BATTLE = "screenClanWarBattle";
inline constexpr std::string_view SCR_CLAN_WAR_BASE = "screenClanWarBase";
// Not the same key as "screenInspectPlayer", so the "backClicked" closing doesn't apply to it.
inline constexpr std::string_view SCR_CLAN_WAR_INSPECT_PLAYER = "screenClanWarInspectPlayer";
inline constexpr std::string_view SCR_CLAN_WAR_LAST_WAR = "screenClanWarLastWar";
// The raid screen with a closing operation of its own at logout; those below are removed by the
// sweep.
inline constexpr std::string_view SCR_RAID_MENU = "screenRaidMenu";
inline constexpr std::string_view SCR_RAID_BATTLE = "screenRaidBattle";
inline constexpr std::string_view SCR_RAID_LEADERBOARD = "screenRaidLeaderboard";
inline constexpr std::string_view SCR_RAID_RULES = "screenRaidRules";
inline constexpr std::string_view SCR_RAID_CLAIM_REWARD = "screenRaidClaimReward";

// Base building.
inline constexpr std::string_view SCR_BASE_BUILDING_MAIN = "screenBaseBuildingMain";
inline constexpr std::string_view SCR_BASE_BUILDING_STRUCTURES_MENU = "screenBaseBuildingStructuresMenu";
inline constexpr std::string_view SCR_BASE_BUILDING_ITEM_FACTORY = "screenBaseBuildingItemFactory";
inline constexpr std::string_view SCR_BASE_BUILDING_STRUCTURE_INFO = "screenBaseBuildingStructureInfo";
// clang-format on
