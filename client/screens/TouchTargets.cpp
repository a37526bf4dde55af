#include "client/screens/TouchTargets.h"

#include "client/battle/controls/KrButtonBattle.h"
#include "client/items/cards/KrItemCard.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenTable.h"
#include "runtime/display/Stage.h"

namespace {
using Targets = std::vector<std::string_view>;

// Stand for more than a name.
constexpr std::string_view ANY_STARTER_PACK = "any starter pack", VISIBLE_VS = "the visible versus screen";

/// A screen in the list, as a rule while it is open.
struct Listed {
    enum class When { Open, Always, Never };
    Listed(std::string_view screen, When when = When::Open) : screen(screen), when(when) {}
    std::string_view screen;
    When when;
};
Listed always(std::string_view screen) { return {screen, Listed::When::Always}; }
Listed without(std::string_view screen) { return {screen, Listed::When::Never}; } ///< takes it off the list again

/// What can be touched while a screen is open: as a rule, nothing but that screen.
struct Group {
    std::string_view screen;
    std::vector<Group> covers = {}; ///< the first one that is open counts instead
    std::vector<Listed> listed = {screen};
    std::vector<Group> parts = {}; ///< the first one that is open comes on top
};
/// Without the top bar, which lies unseen beneath it.
Group overAll(std::string_view screen) { return {screen, {}, {without(SCR_TOP_BAR), screen}}; }
/// What lies beneath takes no touch then, nor the back key.
const Group BATTLE_BEGINS{SCR_VS, {}, {}};
/// It lies over whatever comes while somebody writes.
const Group CAMPAIGN_CHAT{SCR_CAMPAIGN_CHAT, {{SCR_INSPECT_PLAYER}, {SCR_MENU_MULTIPLAYER_INSPECT}}};
/// The same of the chat room, with the question how many mechs shall fight.
const Group PLAYER_BOX{SCR_MENU_MULTIPLAYER_INSPECT, {}, {SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT}};

/// The first one that is open decides alone.
const std::vector<Group> GROUPS{
    {SCR_DEBUGGER},
    {SCR_RECONNECTING},
    {SCR_SUPPORT_TICKET, {{SCR_CONFIRMATION}}}, // which says that the letter is on its way, or isn't
    {SCR_LOST_CONNECTION},
    {SCR_LOAD_EXTERNAL_LIBRARY},
    {SCR_CONFIRMATION},
    {SCR_SELECT_ACCOUNT},
    {SCR_YES_NO_POPUP},
    {SCR_EQUIP_BETTER_ITEM_RECOMMENDATION},
    {SCR_BOOST_ITEM_RECOMMENDATION},
    {SCR_1V1_TO_2V2_TRANSITION_WARNING},
    {SCR_ECONOMY_GOLD_CONVERSION},
    {SCR_CONVERT_LEGACY_ITEMS},
    {SCR_WEB_VIEW},
    {SCR_WATCH_REWARDED_VIDEO},
    {SCR_ONE_TIME_SPECIAL_OFFERS},
    {SCR_ITEM_SPECIAL_OFFERS},
    {SCR_GLOBAL_SHOP,
     {{SCR_INVENTORY_FULL},
      {SCR_INVENTORY_EXPAND},
      {SCR_GET_ITEMS_NO_SPACE},
      {SCR_UNCLAIMED_BOXES},
      {SCR_LEVEL_UP_NEW, {{SCR_ITEM_CARDS}}}, // what a reward in the shop has brought
      {SCR_ITEM_CARDS},
      {SCR_DISPLAY_REWARD},
      {SCR_VIP_SUBSCRIPTION_STATUS},                              // or a touch beside it would buy what lies beneath
      {SCR_CONTENT_PACK_LIBRARY, {{SCR_CONTENT_PACK_ITEM_INFO}}}, // or the back key would close the shop beneath
      {SCR_SHOP_ITEM_INFO}}},
    {SCR_BUY_CONFIRMATION},
    {SCR_BATTLE_OPTIONS},
    {SCR_REGISTER},
    {SCR_POPUP},
    {SCR_BETA_OPT_IN},
    {SCR_INVENTORY_EXPAND},
    {SCR_INVENTORY_FULL},
    {SCR_GET_ITEMS_NO_SPACE},
    {SCR_UNCLAIMED_BOXES},
    {SCR_LEVEL_UP_NEW, {CAMPAIGN_CHAT, {SCR_INSPECT_PLAYER}, PLAYER_BOX, {SCR_ITEM_CARDS}}},
    {ANY_STARTER_PACK, // the top bar leads to Kin
     {{SCR_ITEM_CARDS}, {SCR_DISPLAY_REWARD}, {SCR_CONTENT_PACK_ITEM_INFO}, {SCR_KIN_SHOP}},
     {ANY_STARTER_PACK, always(SCR_TOP_BAR)}},
    {SCR_ITEM_CARDS, {CAMPAIGN_CHAT, {SCR_INSPECT_PLAYER}, PLAYER_BOX}},
    {SCR_DISPLAY_REWARD, {CAMPAIGN_CHAT, {SCR_INSPECT_PLAYER}, PLAYER_BOX}},
    {SCR_CONTENT_PACK_ITEM_INFO}, // of an offer, or of what a mission may bring
    {SCR_VIP_SUBSCRIPTION_STATUS},
    {SCR_DAILY_LOGIN_STREAK_BONUS},
    {SCR_OPENING_SEQUENCE},
    {SCR_CAMPAIGN_OPENING_SEQUENCE},
    {SCR_CAMPAIGN_ENDING_SEQUENCE},
    {SCR_WELCOME_NEW_EXISITNG, {}, {SCR_WELCOME_NEW_EXISITNG, always(SCR_WELCOME_BACKGROUND), SCR_LANGUAGE_SELECTION}},
    {SCR_WELCOME_LOGIN, {}, {SCR_WELCOME_LOGIN, always(SCR_WELCOME_BACKGROUND), SCR_LANGUAGE_SELECTION}},
    {SCR_WELCOME_LOGIN_WARNING},
    {SCR_WELCOME_LOGIN_AS, {}, {SCR_WELCOME_LOGIN_AS, always(SCR_WELCOME_BACKGROUND), SCR_LANGUAGE_SELECTION}},
    {SCR_CLAN_SETTINGS},
    {SCR_CLAN_WAR_INSPECT_PLAYER, {BATTLE_BEGINS}},
    {SCR_CLAN_WAR_LAST_WAR},
    {SCR_BATTLE,
     {CAMPAIGN_CHAT, BATTLE_BEGINS, {SCR_LADDER_STATUS}, {SCR_BATTLE_RESULT}},
     {SCR_BATTLE, SCR_BATTLE_INTERFACE_TOP, SCR_BATTLE_INTERFACE_EMOTES, SCR_BATTLE_INTERFACE_BOTTOM}},
    {SCR_MISSION_BASE_MAP,
     {CAMPAIGN_CHAT, BATTLE_BEGINS, {SCR_DIFFICULTY_UNLOCKED}, {SCR_BATTLE_RESULT}, {SCR_KIN_SHOP}},
     {SCR_MISSION_BASE_MAP, always(SCR_TOP_BAR)}},
    {SCR_NEWS},
    {SCR_REPLAYS, {{VISIBLE_VS}}},
    {SCR_KIN_SHOP},
    {SCR_CLAN_MENU,
     {{VISIBLE_VS}, {SCR_INSPECT_PLAYER}},
     {SCR_CLAN_MENU},
     {{SCR_CLAN_BOSS_CLAIM_REWARD},
      {SCR_CLAN_CHAT},
      {SCR_CLAN_MEMBERS},
      {SCR_CLAN_BOSS},
      {SCR_CLAN_SHOP, {}, {SCR_CLAN_SHOP, always(SCR_GLOBAL_SHOP)}},
      {SCR_CLAN_WAR_JOIN},
      {SCR_CLAN_WAR_PREPARATION},
      {SCR_CLAN_WAR_BATTLE}}},
    {SCR_CLAN_WAR_BASE, {BATTLE_BEGINS}},
    {SCR_BASE_BUILDING_ITEM_FACTORY},
    {SCR_BASE_BUILDING_STRUCTURES_MENU},
    {SCR_BASE_BUILDING_STRUCTURE_INFO},
};

/// Beneath all of those. The top bar comes before them, and the first one that is open follows.
const std::vector<Group> AREAS{
    {SCR_ADMIN_TOOLS, {{SCR_ADMIN_ITEM_TIER_LIST}, {SCR_MECH_GENERATOR}}},
    {SCR_MISSION_WORLD_MAP,
     {CAMPAIGN_CHAT,
      {SCR_DIFFICULTY_UNLOCKED},
      {SCR_BATTLE_RESULT}, // of nukes
      {SCR_LAUNCH_NUKES},
      {SCR_BATTLE_CREDITS_FULL},
      {SCR_FILL_BATTLE_CREDITS}},
     {SCR_MISSION_WORLD_MAP, SCR_REGISTER_OFFER}},
    {SCR_WORKSHOP, {{SCR_INVENTORY_GRACE_PERIOD}}},
    {SCR_HANGER_UPGRADE, {{SCR_HANGER_TRANSFORM_PREVIEW}, {SCR_HANGER_BOOST_COMPLETE}, {SCR_HANGER_TRANSFORM_COMPLETE}}},
    {SCR_RAID_MENU,
     {{VISIBLE_VS}, {SCR_INSPECT_PLAYER}, {SCR_RAID_CLAIM_REWARD}},
     {SCR_RAID_MENU},
     {{SCR_RAID_BATTLE}, {SCR_RAID_LEADERBOARD}, {SCR_RAID_RULES}}},
    {SCR_MAIN_MENU,
     {overAll(SCR_CLAN_BOSS_CLAIM_REWARD), // of a clan that has just thrown the player out
      overAll(SCR_CAMPAIGNS_MENU)},
     {SCR_MAIN_MENU, SCR_TOP_BAR},
     {{SCR_QUESTS, {}, {}}, {SCR_SPECIAL_OFFERS}}},
    {SCR_MULTIPLAYER_LADDER,
     {overAll(SCR_LADDER_STATUS), // of a battle that ended before it began
      overAll(VISIBLE_VS), overAll(SCR_LADDER_SEASON_END_NEW_LADDER_PROGRESS), overAll(SCR_LADDER_SEASON_END_REWARD),
      overAll(SCR_LADDER_SEASON_HIGHEST_LADDER_PROGRESS), overAll(SCR_CHANGE_MECHS_ORDER), overAll(SCR_YOUTUBE_VIDS_GUID),
      overAll(SCR_INSPECT_PLAYER)},
     {SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT, SCR_SPECIAL_OFFERS, SCR_MULTIPLAYER_LADDER, SCR_TQTV}},
    {SCR_MULTIPLAYER_CHAT,
     {{SCR_LADDER_STATUS},
      {SCR_VS},
      {SCR_INSPECT_PLAYER},
      {SCR_SEARCH_FOR_PLAYER, {}, {SCR_MENU_MULTIPLAYER_INSPECT, SCR_SELECT_ZELMORA_PER_PLAYER, SCR_SEARCH_FOR_PLAYER}}},
     {SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT, SCR_SPECIAL_OFFERS, SCR_MULTIPLAYER_CHAT}},
    {SCR_HELP},
    {SCR_PROFILE_INFO, {{SCR_LEGAL_AND_TERMS}, {SCR_CHANGE_NAME}}},
    {SCR_PROFILE_ACCOUNTS},
    {SCR_PROFILE_OPTIONS, {}, {SCR_PROFILE_OPTIONS, SCR_LANGUAGE_SELECTION}},
    {SCR_RANKING_LIST, {{VISIBLE_VS}, {SCR_INSPECT_PLAYER}, {SCR_LADDER_SEASON_INFO}}},
    {SCR_SEACH_FOR_CLAN, {{SCR_CLAN_CREATE}}},
};

/// The screen that is meant, or "" when it isn't open.
std::string_view openedScreen(std::string_view name) {
    const KrScreensManager& screens = *KrScreensManager::gi();
    if (name == ANY_STARTER_PACK) return screens.getBuyStarterPackScreenName();
    if (name == VISIBLE_VS) return screens.isScreenOpened(SCR_VS) && screens.getScreen(SCR_VS)->isVisible() ? SCR_VS : "";
    return screens.isScreenOpened(name) ? name : "";
}

void list(const Listed& listed, Targets& targets) {
    const std::string_view screen = listed.when == Listed::When::Open ? openedScreen(listed.screen) : listed.screen;
    if (listed.when == Listed::When::Never)
        std::erase(targets, screen);
    else if (!screen.empty())
        targets.push_back(screen);
}

/// Answers whether any of them is open.
bool listFirst(const std::vector<Group>& groups, Targets& targets) {
    const auto group = std::ranges::find_if(groups, [](const Group& group) { return !openedScreen(group.screen).empty(); });
    if (group == groups.end()) return false;
    if (listFirst(group->covers, targets)) return true;
    for (const Listed& listed : group->listed) list(listed, targets);
    listFirst(group->parts, targets);
    return true;
}

/// A late answer may bring a prize over an offer or a question of its layer, which would take its touches.
std::string_view prizeOnTop() {
    constexpr std::array PRIZES{SCR_DISPLAY_REWARD, SCR_ITEM_CARDS, SCR_LEVEL_UP_NEW};
    const auto shown = KrScreensManager::gi()->screenLayers->layer(ScreenLayers::TOP_LAYER)->children();
    const auto prize = shown.empty() ? PRIZES.end() : std::ranges::find(PRIZES, shown.back()->name());
    return prize == PRIZES.end() ? "" : *prize;
}
}

std::vector<std::string_view> TouchTargets::getTargetScreens() const {
    Targets targets;
    if (listFirst(GROUPS, targets)) {
        const std::string_view prize = prizeOnTop();
        if (!prize.empty() && !targets.empty() && layerOfScreen(targets.back()) == ScreenLayers::TOP_LAYER) return {prize};
        return targets;
    }
    list(SCR_TOP_BAR, targets);
    listFirst(AREAS, targets);
    return targets;
}

bool TouchTargets::isInReach(std::string_view screenName) const { return std::ranges::count(getTargetScreens(), screenName) > 0; }

// What the pointer is on.

Node* TouchTargets::getMemberInCoordinates(std::string_view screenName, std::string_view memberName) const {
    const auto screen = screensM->getScreen(screenName);
    if (!screen || !screen->isOnDisplay()) return nullptr;
    Node* member = findMember(*screen, memberName);
    return member && isInCoordinates(*member) && takesTouch(*screen, *member) ? member : nullptr;
}

Node* TouchTargets::findMember(const KrBaseScreen& screen, std::string_view name) {
    const size_t dot = name.find('.');
    Node* member = screen.getMember(name.substr(0, dot));
    if (dot == std::string_view::npos) return member;
    const auto* holder = dynamic_cast<Container*>(member);
    return holder ? holder->find(name.substr(dot + 1)) : nullptr;
}

bool TouchTargets::takesTouch(const KrBaseScreen& screen, const Node& member) {
    if (const auto* button = dynamic_cast<const KrButton*>(&member))
        return screen.isInteractive && button->isVisible() && button->buttonCore->isButtonClickable();
    if (const auto* button = dynamic_cast<const BattlePictureButton*>(&member)) {
        const auto* action = dynamic_cast<const KrButtonBattle*>(button);
        return button->isOnDisplay() && button->buttonCore->isButtonClickable() && !(action && action->isButtonBlocked());
    }
    // Texts whose pictures stand for them are off the display.
    return dynamic_cast<const TextField*>(&member) || (member.isVisible() && member.isOnDisplay());
}

bool TouchTargets::isInCoordinates(const Node& node) const {
    const Rect box = node.bounds(nullptr);
    const Point pointer = screensM->screenLayers->stagePointer->pointer();
    return pointer.x >= box.x && pointer.x <= box.right() && pointer.y >= box.y && pointer.y <= box.bottom();
}

/// The holder may be scaled. The card itself is narrow while it turns over, and still whole to the finger.
bool TouchTargets::isItemCardInCoordinates(const KrItemCard& card) const {
    if (!card.parent()) return false;
    const Point pointer = card.parent()->fromGlobal(screensM->screenLayers->stagePointer->pointer());
    return std::abs(pointer.x - card.x()) <= card.fixedWidth() / 2 && std::abs(pointer.y - card.y()) <= card.fixedHeight() / 2;
}
