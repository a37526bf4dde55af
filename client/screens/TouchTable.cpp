/*
 * Lists what can be touched on the screens: member names with the operations to call on press, on
 * click or for a tooltip, and for some screens one on release. The dispatch finds a row by its
 * screen's name; within a row the first allowed match wins. Things without a fixed name are left
 * to functions that look at the pointer and return an action, or an empty one where there is
 * nothing. For a tap they are asked at the press and again at the lift, and just the last answer
 * is run, so they must leave every effect to the action they return.
 */
#include "client/screens/TouchTable.h"

#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/items/cards/KrItemCard.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/display/Stage.h"

namespace {
using Action = ScreenTouches::Action;

KrScreensManager& screens() { return *KrScreensManager::gi(); }
Point pointer() { return screens().screenLayers->stagePointer->pointer(); }
bool isOn(std::string_view screenName, std::string_view memberName) {
    return screens().touchDispatch->getMemberInCoordinates(screenName, memberName);
}

// The arguments are copied into the action, but both names are captured as views, so their text
// has to outlive it, as string literals do.
template<class... Arguments> Action tell(std::string_view screenName, std::string_view operation, Arguments... arguments) {
    return [=] { screens().tell(screenName, operation, arguments...); };
}

/// "btnBack" and "Clicked" make "backClicked". Capitals that belong together stay.
std::string operationOf(std::string_view button, std::string_view event) {
    // Drops the first three letters without looking at them; substr throws for a name shorter than
    // that. "btnGetGold" gives "getGoldClicked", while "btnOK" keeps its capitals and gives
    // "OKClicked".
    std::string name(button.substr(3));
    if (!name.starts_with("OK")) name[0] = char(std::tolower(name[0]));
    return name.append(event);
}

// Kinds of things in the table.

Touchable silent(Touchable button) { ///< it neither looks nor sounds pressed
    // Now press() doesn't ask coreOf() for the button's core, which throws for nodes of other
    // kinds. Without a press or a tooltip either, findThing passes the button over, and the
    // screen's otherPress is asked.
    button.looksPressed = false;
    return button;
}
Touchable optional(Touchable thing) { ///< only some designs of the screen have it
    thing.isOptional = true;
    return thing;
}
Touchable explained(Touchable button, std::string tooltip = "") {
    // "btnZoomIn" gets "zoomInMouseOver". No screen is set for the tooltip, so callOf sends it to
    // the touched screen, even where the click goes to another one, such as SCR_BATTLE.
    button.tooltip.name = tooltip.empty() ? operationOf(button.name, "MouseOver") : std::move(tooltip);
    return button;
}
Touchable explainedArea(std::string name, std::string tooltip, std::vector<Argument> arguments = {}) {
    // Because the click is empty, findClick passes the area over, and a tap on it can still reach
    // a later thing of the row or the screen's otherClick.
    Touchable area(std::move(name), "");
    area.tooltip = {std::move(tooltip), std::move(arguments)};
    return area;
}
Touchable pressedArea(std::string name, std::string press, std::string click = "") {
    Touchable area(std::move(name), std::move(click));
    // Runs as soon as the finger comes down, before it is known whether a tap will follow. The
    // click, if there is one, waits for a lift on the same area.
    area.press.name = std::move(press);
    return area;
}
/// Buttons from 1 on, which give their number, after others.
std::vector<Touchable> numbered(const std::string& name, int count, const std::string& click, std::vector<Touchable> things = {}) {
    // The given things stay in front, so they are found first where areas overlap. "btnEmote" with
    // a count of 8 adds "btnEmote1" to "btnEmote8" with the arguments 1 to 8. For a
    // KrButtonBattle, findClick replaces the number.
    for (int number = 1; number <= count; ++number) things.push_back({name + std::to_string(number), click, {number}});
    return things;
}
Touchable when(bool (*isAllowed)(), Touchable thing) {
    // Asked afresh at each lookup, after the member has been found under the finger. It is a plain
    // function pointer, so a lambda that captures something doesn't fit.
    thing.isAllowed = isAllowed;
    return thing;
}

// Conditions.

constexpr double TOP_BAR_HEIGHT = 45;

// The limit belongs to the bar: a finger at y = 45 is on it, one at 46 isn't.
bool isOnTopBar() { return pointer().y <= TOP_BAR_HEIGHT; }
// The position is checked first, so the screen is asked just for touches within the bar.
bool topBarAllowsClicks() { return isOnTopBar() && screens().ask<bool>(SCR_TOP_BAR, "canClickOnButton"); }
// While the answer is no, findThing goes past the box, and the tap is left to clickOnItemCard.
bool itemBoxWaits() { return screens().ask<bool>(SCR_ITEM_CARDS, "waitingForBoxClick"); }
bool tutorialAllowsOffer() {
    // The screen isn't checked for null here, because findThing asks the condition after it has
    // found this very member on that screen.
    return KrTutorialManager::gi()->isAllowedToClickOnClip(screens().getScreen(SCR_SPECIAL_OFFERS)->getMember("mcSpecialSalesHitArea"));
}

// What isn't a member with a name. Screens answer their lists ("itemCards", "chatAlerts", …) when they are asked for them.

/// Between the bars of a battle.
Action clickOnBattlefield() {
    constexpr double UPPER_BAR_ENDS = 111, LOWER_BAR_BEGINS = 385;
    constexpr double EMOTES_LEFT = 220, EMOTES_RIGHT = 580, EMOTES_BOTTOM = 180;
    const auto [x, y] = pointer();
    // The zoom buttons belong to another screen. findTap lets the later screen win, so without
    // this check a tap on them could end up on the battlefield.
    const bool isOnZoom = isOn(SCR_BATTLE_INTERFACE_TOP, "btnZoomIn") || isOn(SCR_BATTLE_INTERFACE_TOP, "btnZoomOut");
    // With the emotes open, a tap at (300, 150) gives nothing; with them closed, it reaches the
    // battlefield unless a zoom button is there.
    const bool isOnEmotes =
        screens().isScreenOpened(SCR_BATTLE_INTERFACE_EMOTES) && x >= EMOTES_LEFT && x <= EMOTES_RIGHT && y <= EMOTES_BOTTOM;
    if (y <= UPPER_BAR_ENDS || y >= LOWER_BAR_BEGINS || isOnZoom || isOnEmotes) return {};
    return tell(SCR_BATTLE_INTERFACE_BOTTOM, "mouseHitAreaClickedSub");
}

/// The figures of a mech, in the corner of its player.
Action pressOnStatistics() {
    // Each limit belongs to its corner: x = 340 is still player 1 and x = 460 already player 2,
    // while x = 400 gives nothing.
    constexpr double UPPER_BAR_ENDS = 155, LEFT_CORNER_ENDS = 340, RIGHT_CORNER_BEGINS = 460;
    const auto [x, y] = pointer();
    if (y > UPPER_BAR_ENDS || (x > LEFT_CORNER_ENDS && x < RIGHT_CORNER_BEGINS)) return {};
    const std::string player = x <= LEFT_CORNER_ENDS ? "player1_" : "player2_";
    for (const char* statistic : {"AP", "HP", "energy", "heat", "bullets", "rockets", "resist1", "resist2", "resist3"}) {
        const std::string area = "mcToolTip_" + player + statistic;
        // The name of the area goes along as a copy, since the string ends with this pass of the
        // loop. As an otherPress the action runs at once, without the countdown of the tooltips in
        // the table.
        if (isOn(SCR_BATTLE_INTERFACE_TOP, area)) return tell(SCR_BATTLE_INTERFACE_TOP, "toolTipAreaMouseOverSub", area);
    }
    return {};
}

/// The line under the finger has to be found before its player can be inspected. Who wipes over the lines means none of them.
Action clickOnChat(std::string_view screenName) {
    constexpr double TAP_DISTANCE = 20;
    // mouseDownDetector sets pressedAt before it looks for the tap, so at the press the distance
    // is 0 and the chat is found. At the lift it is how far the finger has moved.
    const Point at = pointer(), began = screens().touchDispatch->pressedAt;
    // A distance of exactly 20, such as 12 across and 16 down, is still a tap; beyond that it is a
    // wipe.
    const bool isWiped = std::hypot(at.x - began.x, at.y - began.y) > TAP_DISTANCE;
    if (isWiped || !isOn(screenName, "chatInterface.mcChatMouseHitArea")) return {};
    return [screenName] {
        screens().tell(screenName, "chatHistoryMouseOverHandler");
        screens().tell(screenName, "tryToInspectPlayerForMobile");
    };
}
Action clickInCampaignChat() { return clickOnChat(SCR_CAMPAIGN_CHAT); }
Action clickInChatRoom() {
    // While a player is inspected, the two backgrounds decide and the list of channels isn't
    // looked at. Otherwise the list covers the chat where the finger is on it, provided that it
    // was visible on the last frame.
    const bool isCovered = screens().isScreenOpened(SCR_MENU_MULTIPLAYER_INSPECT)
                               ? isOn(SCR_MENU_MULTIPLAYER_INSPECT, "mcBackground") || isOn(SCR_SELECT_ZELMORA_PER_PLAYER, "mcBackground")
                               : isOn(SCR_MULTIPLAYER_CHAT, "channelsList.mcFingerWheeling_channels") &&
                                     screens().ask<bool>(SCR_MULTIPLAYER_CHAT, "channelsVisibleOnLastFrame");
    return isCovered ? Action() : clickOnChat(SCR_MULTIPLAYER_CHAT);
}

Ref<KrMultiplayerLadderChatAlert> chatAlert() {
    // An alert that reaches beyond this area can't be touched there. Where alerts overlap, the
    // first in the screen's list wins.
    if (!isOn(SCR_MULTIPLAYER_LADDER, "mcSizer_chatAlertsHitArea")) return {};
    for (const auto& alert : screens().ask<std::vector<Ref<KrMultiplayerLadderChatAlert>>>(SCR_MULTIPLAYER_LADDER, "chatAlerts"))
        if (screens().touchDispatch->isInCoordinates(*alert)) return alert;
    return {};
}
Action pressOnChatAlert() {
    const auto alert = chatAlert();
    // The action holds a Ref, which keeps the alert alive until it has run.
    return alert ? [alert] { alert->mouseHitAreaMouseOverSub(); } : Action();
}
Action clickOnChatAlert() {
    // Looked up anew at the lift, so the alert under the finger at that moment gets the tap, not
    // necessarily the one that was pressed.
    const auto alert = chatAlert();
    return alert ? [alert] { alert->mouseHitAreaClickedSub(); } : Action();
}

Action clickOnItemCard() {
    const auto cards = screens().ask<std::vector<Ref<KrItemCard>>>(SCR_ITEM_CARDS, "itemCards");
    const auto card = std::ranges::find_if(cards, [](const auto& card) { return screens().touchDispatch->isItemCardInCoordinates(*card); });
    // Hands over the position in the list, counted from 0, so the third card gives 2. The screen's
    // list must still have the same order when the action runs.
    return card != cards.end() ? tell(SCR_ITEM_CARDS, "itemCardClicked", card - cards.begin()) : Action();
}

/// Of the offer of one more card. Who taps the cards instead is shown where its button is.
Action clickBesideOffer() { return screens().isScreenOpened(SCR_ITEM_CARDS) ? clickOnItemCard() : Action(); }

/// What the season's winners get.
Action pressOnReward() {
    // The screen isn't checked for null: this is the otherPress of SCR_NEWS, asked while that
    // screen can be touched.
    const Node* rewards = screens().getScreen(SCR_NEWS)->getMember("mcWeeklyWins");
    if (!rewards || !rewards->isVisible()) return {};
    for (const auto& tile : screens().ask<std::vector<Ref<KrTileListItem>>>(SCR_NEWS, "rewardsTileListItems")) {
        if (!tile->isVisible() || !screens().touchDispatch->isInCoordinates(*tile)) continue;
        // The position is worked out now and kept in the action: with the container at 300 and the
        // tile at 40, the holder goes to 300 + 40 - 285 = 55. The Ref keeps the tile alive until
        // its ID is read.
        return [tile, x = rewards->x() + tile->x() - 285] {
            KrToolTip& tooltip = *KrToolTip::gi();
            tooltip.showToolTip("newsItem", "", tile->tileListItemID());
            tooltip.allowRepositionForMobile = true;
            tooltip.mcMainHolder->setX(x);
        };
    }
    return {};
}

// Gives an action for any touch, so it takes the tap from the screens before it, unless one of
// those keeps its clicks. Screens after it can still take the tap.
Action clickOnStreak() { return tell(SCR_DAILY_LOGIN_STREAK_BONUS, "mouseHitAreaClickedSub"); } ///< wherever it is

// clang-format off
const std::vector<ScreenTouches> TOUCHES{
    // Boxes and panels.
    {SCR_DEBUGGER, {silent("btnClear"), silent("btnClose"), silent("btnLogout"), silent("btnRemoveDebugger")}},
    {SCR_CONFIRMATION, {
        {"btnLater", "cancelClicked"}, "btnCancel", {"btnCancelOnly", "cancelClicked"}, optional({"btnCancelSmall", "cancelClicked"}), "btnConfirm",
        {"btnOKOnly", "confirmClicked"}, "btnRegister", "btnHanger", "btnAppStore", "btnGetCredits", "btnGetTokens", optional("btnTorvane"),
        {"mcVMouseHitArea", "acceptTermsOfUseClickedSub"}, {"mcTermsOfUseLinkHitArea1", "termsOfUseLinkClicked"},
        {"mcTermsOfUseLinkHitArea2", "termsOfUseLinkClicked"}}},
    {.screen = SCR_YES_NO_POPUP, .otherClick = clickBesideOffer}, // hears its buttons itself
    {SCR_POPUP, {"btnOK", optional("btnFacebookPublish")}},
    {SCR_LOST_CONNECTION, {"btnBack", {"btnRefresh", "backClicked"}, {"mcContactSupportHitArea", "contactSupportClickedSub"}}},
    {SCR_WATCH_REWARDED_VIDEO, {"btnBack", {"mcSizer_btnWatch", "watchVideoClickedSub"}}},
    {SCR_YOUTUBE_VIDS_GUID, {"btnBack", {"mcSizer_channel", "channelClickedSub"}, {"mcSizer_channel2", "channelClickedSub"}}},

    // Login and account.
    {SCR_WELCOME_NEW_EXISITNG, {"btnNewPlayer", "btnExistingPlayer", "btnAlreadyHasAccount"}},
    {.screen = SCR_LANGUAGE_SELECTION, .cover = "mcBackground"}, // hears its flags itself
    {SCR_WELCOME_LOGIN, {
        "btnLogin", "btnBack", "btnRegister", "btnFacebookLogin", {"txtForgotPassword", "forgotPasswordClickedSub"},
        {"mcForgotPasswordHitArea", "forgotPasswordClickedSub"}}},
    {SCR_REGISTER, {
        "btnBack", "btnRegister", "btnCopyName", {"mcVMouseHitArea", "acceptTermsOfUseClickedSub"},
        {"mcTermsOfUseLinkHitArea1", "termsOfUseLinkClicked"}, {"mcTermsOfUseLinkHitArea2", "termsOfUseLinkClicked"}}},
    {SCR_REGISTER_OFFER, {"btnRegister", "btnFacebookLogin"}},
    {SCR_CHANGE_NAME, {"btnBack", {"btnCancel", "backClicked"}, "btnChange"}},
    {SCR_PROFILE_ACCOUNTS, {
        {"btnTorvaneConnect", "torvaneClicked"}, {"btnGooglePlayConnect", "googlePlayClicked"},
        silent({"btnItunesConnect", "itunesClicked"}), {"btnFacebookConnect", "facebookClicked"},
        {"btnTorvaneDisconnect", "torvaneClicked"}, {"btnGooglePlayDisconnect", "googlePlayClicked"},
        silent({"btnItunesDisconnect", "itunesClicked"}), {"btnFacebookDisconnect", "facebookClicked"}, "btnLogout"}},

    // Menus, profile and help.
    {SCR_TOP_BAR, {
        when(topBarAllowsClicks, explained("btnGetGold")), when(topBarAllowsClicks, explained("btnGetTokens")),
        when(topBarAllowsClicks, "btnKin"),
        when(topBarAllowsClicks, explainedArea("mcTooltip_gold", "tooltipMouseOverSub", {"gold"})),
        when(topBarAllowsClicks, explainedArea("mcTooltip_tokens", "tooltipMouseOverSub", {"tokens"})),
        when(isOnTopBar, explainedArea("mcLevelAndXp.mcTooltip_XP", "tooltipMouseOverSub", {"XP"})),
        when(isOnTopBar, explainedArea("mcLevelAndXp.mcTooltip_level", "tooltipMouseOverSub", {"level"}))}},
    {SCR_PROFILE_INFO, {
        "btnChangeName", "btnAdminTools", pressedArea("mcSoloMedalsTooltip", "soloMedalsMouseOverSub"),
        pressedArea("mcClanMedalsTooltip", "clanMedalsMouseOverSub")}},
    {SCR_PROFILE_OPTIONS, {
        "btnBreathingOff", "btnBreathingOn", "btnLanguages", "btnMusicOff", "btnMusicOn", "btnParticlesMinus", "btnParticlesPlus",
        "btnSoundOff", "btnSoundOn", "btnPushNotificationsOff", "btnPushNotificationsOn", "btnSeePerksOn", "btnSeePerksOff"}},
    {.screen = SCR_NEWS, .things = {"btnBack", {"mcMouseHitArea", "mouseHitAreaClickedSub"}, "btnPrevious", "btnNext"},
     .otherPress = pressOnReward},
    {SCR_HELP, {"btnReplay", "btnWiki"}},

    // Battle.
    {.screen = SCR_BATTLE_INTERFACE_TOP, .things = {
        explained({"btnZoomIn", "zoomClicked", {}, SCR_BATTLE}), explained({"btnZoomOut", "zoomClicked", {}, SCR_BATTLE}),
        explained({"btnQuit", "quitClicked", {}, SCR_BATTLE}), explained({"btnOptions", "optionsClicked", {}, SCR_BATTLE}),
        explained({"btnEmotesOpen", "openEmotesClicked"}), explained({"btnEmotesClose", "closeEmotesClicked"}),
        explained("btnPauseReplay"), explained("btnPlayReplay")},
     .otherPress = pressOnStatistics},
    {SCR_BATTLE_INTERFACE_EMOTES, numbered("btnEmote", 8, "emoteClicked", {
        {"btnSendMessage", "sendChatMessageClicked"}, "btnChatEnable", "btnChatDisable"})},
    {.screen = SCR_BATTLE_INTERFACE_BOTTOM, .things = numbered("btn", 10, "buttonMouseClicked"), .otherClick = clickOnBattlefield},
    {SCR_BATTLE_OPTIONS, {
        "btnBreathingOn", "btnBreathingOff", "btnParticlesMinus", "btnParticlesPlus", "btnMusicOn", "btnMusicOff", "btnSoundOn",
        "btnSoundOff", "btnBack",
        silent({"btnPerformanceFrame", "performanceClicked", {"frame"}}), silent({"btnPerformanceTimer1", "performanceClicked", {"timer1"}}),
        silent({"btnPerformanceTimer2", "performanceClicked", {"timer2"}}),
        silent({"btnPerformanceTimer3", "performanceClicked", {"timer3"}}),
        silent({"btnPerformanceTimer10", "performanceClicked", {"timer10"}}),
        silent({"btnSlowCPUOff", "performanceClicked", {"slowOff"}}), silent({"btnSlowCPUOn", "performanceClicked", {"slowOn"}})}},
    {SCR_VS, {"btnCancel"}},
    {SCR_CHANGE_MECHS_ORDER, {"btnBack", pressedArea("mcMouseHitArea", "mechsMouseDownSub")}, "mechsMouseUpSub"},
    {.screen = SCR_SELECT_ZELMORA_PER_PLAYER, .things = {
        {"btn1V1", "battleClicked", {1}}, {"btn2V2", "battleClicked", {2}}, {"btn3V3", "battleClicked", {3}}},
     .keepsClicks = true},

    // Campaign.
    {SCR_MISSION_WORLD_MAP, {"btnBack"}},
    {SCR_MISSION_BASE_MAP, {{"mcMapHitArea", "mapHitAreaClicked", {-1, -1, true}}, {"mcPickupsMouseHitArea", "upgradesClicked"}}},
    {.screen = SCR_CAMPAIGN_CHAT, .otherClick = clickInCampaignChat},

    // Arena, players and replays.
    {.screen = SCR_MULTIPLAYER_LADDER, .otherClick = clickOnChatAlert, .otherPress = pressOnChatAlert},
    {SCR_LADDER_STATUS, {"btnClose"}},
    {SCR_TQTV, {{"mcTQTV.mcHitAreaGeneral", "TQTVClickedSub"}}},
    {.screen = SCR_MULTIPLAYER_CHAT, .things = {
        "btnBackToLadder", "btnChannelsList", "btnSearchForPlayer", "btnBattleInvitationsEnabled", "btnBattleInvitationsDisabled"},
     .otherClick = clickInChatRoom},
    {SCR_MENU_MULTIPLAYER_INSPECT, {
        explained("btnSendBattleInvitation"), explained("btnAcceptBattleInvitation"), explained("btnDeclineBattleInvitation"),
        optional(explained("btnBlock")), optional(explained("btnUnBlock")), optional(explained("btnChat")), explained("btnInspect"), "btnClose",
        optional(explained("btnSendClanInvitation")), optional(explained("btnAcceptClanInvitation")),
        optional(explained("btnDeclineClanInvitation"))}},
    {SCR_SEARCH_FOR_PLAYER, {"btnBack", "btnSearch"}},
    {SCR_INSPECT_PLAYER, {
        "btnBack", explained("btnPreviousMech", "previousMechButtonMouseOver"), explained("btnNextMech", "nextMechButtonMouseOver"),
        "btnUp", "btnDown", explained("btnMechs"), explained("btnReplays"), explained("btnAchievements"), explained("btnClan"),
        pressedArea("mcPlayerMedalsTooltip", "playerMedalsTooltipMouseOverSub"),
        pressedArea("mcClanMedalsTooltip", "clanMedalsTooltipMouseOverSub")}},
    {SCR_RANKING_LIST, {"btnPlayers", "btnClans", {"mcShowOnline", "showOnlineClickedSub"}}},

    // Clans and raids.
    {SCR_SEACH_FOR_CLAN, {"btnClanCreate", "btnClanSearch"}},
    {SCR_CLAN_CREATE, {"btnBack", "btnCreate", {"btnCancel", "backClicked"}}},
    {SCR_CLAN_CHAT, {explainedArea("mcTooltipMedals", "medalsMouseOverSub")}},
    {SCR_CLAN_MEMBERS, {
        explained("btnAcceptRequest"), explained("btnDeclineRequest"), explained("btnInspect"), explained("btnKickMember"),
        explained("btnLeaveClan")}},

    // Items, shop and rewards.
    {.screen = SCR_ITEM_CARDS, .things = {"btnOK", when(itemBoxWaits, {"mcItemBoxClickHitArea", "itemBoxClickedSub"})},
     .otherClick = clickOnItemCard},
    {SCR_GLOBAL_SHOP, {
        "btnClose", silent({"btnGetTokens", "buyTokensClicked"}), silent({"btnGetGold", "buyGoldClicked"}),
        pressedArea("mcFingerWheeling", "scrollMouseDown", "scrollerClicked")}, "scrollMouseUp"},
    {SCR_SPECIAL_OFFERS, {when(tutorialAllowsOffer, {"mcSpecialSalesHitArea", "specialSaleHitAreaClickedSub"}), "btnBuy"}},
    {SCR_DISPLAY_REWARD, {optional("btnClose"), {"mcMouseHitArea", "hitAreaClickedSub"}}},
    {.screen = SCR_DAILY_LOGIN_STREAK_BONUS, .otherClick = clickOnStreak},
};
// clang-format on
}

// Lets a bare name stand for a whole entry of the table: "btnBack" gets the click "backClicked".
// The name needs a prefix of three letters, as operationOf cuts that much off.
Touchable::Touchable(const char* button) : Touchable(button, operationOf(button, "Clicked")) {}
// The parameter has been moved from by the time looksPressed is set, hence this->name. That relies
// on the class declaring name ahead of looksPressed, since members are initialised in the order of
// their declaration. Names such as "mcMouseHitArea" don't look pressed.
Touchable::Touchable(std::string name, std::string click, std::vector<Argument> arguments, std::string_view screen)
    : name(std::move(name)), click{std::move(click), std::move(arguments), screen}, looksPressed(this->name.starts_with("btn")) {}

// Null for a screen without a row, which callers have to check. The table is constant, so the
// pointer stays valid while the program runs, but it is filled at start-up: static initialisers in
// other files can't rely on it.
const ScreenTouches* touchesOf(std::string_view screenName) {
    const auto found = std::ranges::find(TOUCHES, screenName, &ScreenTouches::screen);
    return found != TOUCHES.end() ? &*found : nullptr;
}
