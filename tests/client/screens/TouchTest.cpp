/*
 * Checks which screen and button a touch reaches, which handler it ends in and when it is ignored.
 * Tests put named buttons and areas on NotingScreens, send touches through the client or its
 * stage, and compare the notes that the handlers leave, such as "News.backClicked". The answers
 * set on a screen are what it replies when it is asked something during a touch. Notes are shared
 * by the screens and have to be taken after each step, or they turn up in the next comparison.
 * Where a tap may come too soon, the loop is advanced by hand to fix the time between two touches.
 */
#include "client/battle/controls/KrButtonBattle.h"
#include "client/items/cards/KrItemCard.h"
#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Not;

namespace {
// Returns a plain reference, which stays good as long as the holder keeps the node; the caller's
// own Ref may be gone by then.
template<class T> T& add(Container& holder, std::string_view name, const Ref<T>& node, Point at) {
    node->setName(name);
    node->setPosition(at);
    holder.addChild(node);
    return *node;
}
Clip& addArea(Container& holder, std::string_view name, const Rect& box) {
    const auto area = make<Clip>();
    // The rectangle is what a touch can hit. It starts at 0, 0 because the corner of the box
    // becomes the position of the clip.
    area->graphics().fill(0, 0).rect(0, 0, box.width, box.height);
    return add(holder, name, area, {box.x, box.y});
}
KrButton& addButton(Container& holder, std::string_view name, const Rect& box) {
    // The button that makeButton returns lives until the end of this statement, by which time the
    // new Ref holds it. Another kind of button would give null here, and the next line relies on a
    // KrButton.
    const Ref<KrButton> button = dynamic_cast<KrButton*>(makeButton("regular", box.width, box.height).get());
    button->initialize("");
    return add(holder, name, button, {box.x, box.y});
}

struct Touches : testing::Test {
    Touches() {
        // Touches are ignored under the cover, so the one from the start has to be gone before a
        // test begins.
        client.waitForBlackScreen();
        // Without it no screen is a target at first, which the empty first case of the table
        // relies on.
        screens.removeScreen(SCR_WELCOME_BACKGROUND);
        NotingScreen::notes.clear();
    }
    NotingScreen& open(std::string_view name) {
        // Turns screenNews into KrScreenNews by dropping the first letter and putting KrS in
        // front. The registration is needed just while the next line makes the screen.
        const ScreenClass<NotingScreen> stands("KrS" + std::string(name.substr(1)));
        screens.addScreen(name);
        // Throws std::bad_cast if a screen of another class was already there under this name.
        return dynamic_cast<NotingScreen&>(client.screen(name));
    }
    std::vector<std::string> tap(Point at) {
        client.touch(at);
        return NotingScreen::takeNotes();
    }

    TestClient client;
    KrScreensManager& screens = client.screens();
};

TEST_F(Touches, reachWhatLiesOnTop) {
    const ScreenClass<SilentScreen> menu{"KrScreenMainMenu"}, workshop{"KrScreenWorkshop"}, clan{"KrScreenClanMenu"},
        clanShop{"KrScreenClanShop"}, defender{"KrScreenClanWarInspectPlayer"}; // they need a player
    using Names = std::vector<std::string_view>;
    // Each row opens its screens in the order given, which can matter. The expected list is
    // compared in order too; it may name a screen twice, like the top bar around the main menu, or
    // one that isn't open, like the top bar beside the mission base map.
    const struct {
        Names opened;
        // Later names win: where several of these screens have something under the finger, the
        // last one gets the touch.
        Names expected;
    } cases[]{
        {{}, {}},
        {{SCR_TOP_BAR}, {SCR_TOP_BAR}},
        {{SCR_SPECIAL_OFFERS, SCR_MAIN_MENU, SCR_TOP_BAR}, {SCR_TOP_BAR, SCR_MAIN_MENU, SCR_TOP_BAR, SCR_SPECIAL_OFFERS}},
        {{SCR_MAIN_MENU, SCR_TOP_BAR, SCR_SPECIAL_OFFERS, SCR_QUESTS}, {SCR_TOP_BAR, SCR_MAIN_MENU, SCR_TOP_BAR}},
        {{SCR_MAIN_MENU, SCR_TOP_BAR, SCR_CAMPAIGNS_MENU}, {SCR_CAMPAIGNS_MENU}},
        {{SCR_MAIN_MENU, SCR_TOP_BAR, SCR_CAMPAIGNS_MENU, SCR_CONFIRMATION}, {SCR_CONFIRMATION}},
        {{SCR_MAIN_MENU, SCR_TOP_BAR, SCR_CLAN_BOSS_CLAIM_REWARD},
         {SCR_CLAN_BOSS_CLAIM_REWARD}}, // of a clan that has thrown the player out
        {{SCR_MULTIPLAYER_LADDER, SCR_TOP_BAR}, {SCR_TOP_BAR, SCR_MULTIPLAYER_LADDER}},
        {{SCR_MULTIPLAYER_LADDER, SCR_TOP_BAR, SCR_LADDER_SEASON_END_REWARD}, {SCR_LADDER_SEASON_END_REWARD}},
        {{SCR_MAIN_MENU, SCR_VIP_SUBSCRIPTION_STATUS}, {SCR_VIP_SUBSCRIPTION_STATUS}},
        {{SCR_LOST_CONNECTION, SCR_SUPPORT_TICKET}, {SCR_SUPPORT_TICKET}},
        {{SCR_MAIN_MENU, SCR_CONFIRMATION, SCR_SUPPORT_TICKET}, {SCR_CONFIRMATION}},
        {{SCR_MAIN_MENU, SCR_GLOBAL_SHOP, SCR_VIP_SUBSCRIPTION_STATUS}, {SCR_VIP_SUBSCRIPTION_STATUS}},
        {{SCR_MAIN_MENU, SCR_GLOBAL_SHOP, SCR_LEVEL_UP_NEW}, {SCR_LEVEL_UP_NEW}},
        {{SCR_MAIN_MENU, SCR_VIP_SUBSCRIPTION_STATUS, SCR_DISPLAY_REWARD}, {SCR_DISPLAY_REWARD}},
        {{SCR_MAIN_MENU, SCR_ITEM_SPECIAL_OFFERS, SCR_DISPLAY_REWARD}, {SCR_DISPLAY_REWARD}}, // which came late
        {{SCR_MAIN_MENU, SCR_BATTLE_OPTIONS, SCR_DISPLAY_REWARD, SCR_ITEM_CARDS}, {SCR_ITEM_CARDS}},
        {{SCR_MAIN_MENU, SCR_ITEM_CARDS, SCR_POPUP}, {SCR_POPUP}},
        {{SCR_MAIN_MENU, SCR_SUPPORT_TICKET, SCR_CONFIRMATION, SCR_DISPLAY_REWARD}, {SCR_CONFIRMATION}},
        {{SCR_MAIN_MENU, SCR_VIP_SUBSCRIPTION_STATUS, SCR_POPUP}, {SCR_POPUP}},
        {{SCR_BATTLE, SCR_BATTLE_INTERFACE_BOTTOM, SCR_BATTLE_INTERFACE_TOP},
         {SCR_BATTLE, SCR_BATTLE_INTERFACE_TOP, SCR_BATTLE_INTERFACE_BOTTOM}},
        {{SCR_BATTLE, SCR_BATTLE_RESULT, SCR_VS}, {}},
        {{SCR_CLAN_WAR_BASE, SCR_VS}, {}},
        {{SCR_CLAN_WAR_BASE, SCR_CLAN_WAR_INSPECT_PLAYER, SCR_VS}, {}},
        {{SCR_BATTLE, SCR_CAMPAIGN_CHAT, SCR_MENU_MULTIPLAYER_INSPECT}, {SCR_MENU_MULTIPLAYER_INSPECT}},
        {{SCR_BATTLE, SCR_CAMPAIGN_CHAT, SCR_BATTLE_RESULT}, {SCR_CAMPAIGN_CHAT}}, // which lies over the results
        {{SCR_MISSION_BASE_MAP, SCR_CAMPAIGN_CHAT, SCR_VS}, {SCR_CAMPAIGN_CHAT}},
        {{SCR_MISSION_BASE_MAP, SCR_CAMPAIGN_CHAT, SCR_BATTLE_RESULT}, {SCR_CAMPAIGN_CHAT}},
        {{SCR_MISSION_WORLD_MAP, SCR_CAMPAIGN_CHAT, SCR_DISPLAY_REWARD}, {SCR_CAMPAIGN_CHAT}},
        {{SCR_MISSION_WORLD_MAP, SCR_CAMPAIGN_CHAT, SCR_BATTLE_RESULT}, {SCR_CAMPAIGN_CHAT}}, // of nukes that were still flying
        {{SCR_CLAN_MENU, SCR_INSPECT_PLAYER, SCR_DISPLAY_REWARD}, {SCR_INSPECT_PLAYER}},      // it covers the reward that came late
        {{SCR_MULTIPLAYER_CHAT, SCR_MENU_MULTIPLAYER_INSPECT, SCR_DISPLAY_REWARD}, {SCR_MENU_MULTIPLAYER_INSPECT}},
        {{SCR_MISSION_BASE_MAP}, {SCR_MISSION_BASE_MAP, SCR_TOP_BAR}},
        {{SCR_MISSION_WORLD_MAP, SCR_TOP_BAR, SCR_CAMPAIGN_CHAT, SCR_BATTLE_CREDITS_FULL}, {SCR_TOP_BAR, SCR_CAMPAIGN_CHAT}},
        {{SCR_MAIN_MENU, SCR_BUY_STARTER_PACK_GOLD}, {SCR_BUY_STARTER_PACK_GOLD, SCR_TOP_BAR}},
        {{SCR_MAIN_MENU, SCR_BUY_STARTER_PACK_GOLD, SCR_ITEM_CARDS}, {SCR_ITEM_CARDS}},
        {{SCR_MAIN_MENU, SCR_BUY_STARTER_PACK_GOLD, SCR_KIN_SHOP}, {SCR_KIN_SHOP}},
        {{SCR_MAIN_MENU, SCR_BUY_STARTER_PACK_GOLD, SCR_CONTENT_PACK_ITEM_INFO}, {SCR_CONTENT_PACK_ITEM_INFO}},
        {{SCR_CLAN_MENU, SCR_CLAN_SHOP}, {SCR_CLAN_MENU, SCR_CLAN_SHOP, SCR_GLOBAL_SHOP}},
        {{SCR_MULTIPLAYER_CHAT, SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT},
         {SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT, SCR_MULTIPLAYER_CHAT}},
        {{SCR_MULTIPLAYER_CHAT, SCR_SELECT_ZELMORA_PER_PLAYER, SCR_MENU_MULTIPLAYER_INSPECT, SCR_SEARCH_FOR_PLAYER},
         {SCR_MENU_MULTIPLAYER_INSPECT, SCR_SELECT_ZELMORA_PER_PLAYER, SCR_SEARCH_FOR_PLAYER}},
    };
    for (const auto& [opened, expected] : cases) {
        for (const auto name : opened) screens.addScreen(name);
        EXPECT_THAT(screens.touchDispatch->getTargetScreens(), ElementsAreArray(expected)) << testing::PrintToString(opened);
        // The next row has to start with nothing open, since leftovers would change its targets.
        for (const auto name : opened) screens.removeScreen(name);
    }

    screens.addScreen(SCR_VS);
    for (const auto area : {SCR_CLAN_MENU, SCR_MULTIPLAYER_LADDER}) {
        screens.addScreen(area);
        // The same open screen is shown and hidden by hand: visible it takes every touch for
        // itself, hidden it leaves them to the area beneath.
        client.screen(SCR_VS).setVisible(true);
        EXPECT_THAT(screens.touchDispatch->getTargetScreens(), ElementsAre(SCR_VS)) << area;
        client.screen(SCR_VS).setVisible(false); // until it has somebody to show
        EXPECT_THAT(screens.touchDispatch->getTargetScreens(), ElementsAre(area));
        screens.removeScreen(area);
    }
}

TEST_F(Touches, callHandlersByTheNamesOfButtons) {
    NotingScreen& news = open(SCR_NEWS);
    KrButton& back = addButton(news, "btnBack", {100, 100, 80, 40});
    // Covers the button and is added after it, yet the button gets the taps on its own 80 by 40:
    // buttons go before the hit area.
    addArea(news, "mcMouseHitArea", {100, 100, 400, 200});
    // The box ends at 100 + 80 = 180 and 100 + 40 = 140. That corner still counts, and one step
    // further right the tap goes to the area.
    EXPECT_THAT(tap({180, 140}), ElementsAre("News.backClicked")) << "edges belong to it";
    EXPECT_THAT(tap({181, 140}), ElementsAre("News.mouseHitAreaClickedSub"));
    EXPECT_THAT(tap({700, 400}), IsEmpty());

    back.disableMe();
    EXPECT_THAT(tap({120, 120}), ElementsAre("News.mouseHitAreaClickedSub"));
    back.enableMe();
    // This stops the buttons of the screen but not its hit area, which gets the tap instead.
    news.isInteractive = false;
    EXPECT_THAT(tap({120, 120}), ElementsAre("News.mouseHitAreaClickedSub"));
    news.isInteractive = true;
    news.setPosition(300, 0);
    // The screen has moved by 300, so the button that began at 100 now begins at 400.
    EXPECT_THAT(tap({420, 120}), ElementsAre("News.backClicked"));
}

TEST_F(Touches, areIgnoredUnderTheCoverAndOnceOnDemand) {
    addButton(open(SCR_POPUP), "btnOK", {100, 100, 80, 40});
    screens.touchDispatch->disableNextClickForMobile = true;
    EXPECT_THAT(tap({120, 120}), IsEmpty());
    // The first tap has used up the flag, so the second one counts.
    EXPECT_THAT(tap({120, 120}), ElementsAre("PopUp.OKClicked"));
    screens.touchDispatch->disableNextClickForMobile = true;
    // A frame without a tap clears the flag as well; otherwise it would swallow a tap that comes
    // much later.
    client.tick();
    EXPECT_THAT(tap({120, 120}), ElementsAre("PopUp.OKClicked"));

    screens.btnDebugger->setVisible(true);
    // With true the cover stays until unBlockOpeningScreen() is called, so the two seconds below
    // pass in the dark.
    screens.screenBlack()->activateBlackScreen({}, true);
    EXPECT_THAT(tap({120, 120}), IsEmpty());
    tap({700, 10});
    EXPECT_FALSE(screens.isScreenOpened(SCR_DEBUGGER));
    client.loop.advance(2000); // for a slow server
    screens.screenBlack()->unBlockOpeningScreen();
    client.waitForBlackScreen();
    tap({700, 10});
    EXPECT_FALSE(screens.isScreenOpened(SCR_DEBUGGER)) << "it was decided on while all was black";
    // The cover has gone, but a tap right afterwards is still dropped; half a second later the
    // same tap opens the debugger.
    client.loop.advance(500);
    tap({700, 10});
    EXPECT_TRUE(screens.isScreenOpened(SCR_DEBUGGER));
}

TEST_F(Touches, goToTheLastScreenUnderTheFinger) {
    addArea(open(SCR_MISSION_BASE_MAP), "mcMapHitArea", {0, 0, 800, 480});
    NotingScreen& topBar = open(SCR_TOP_BAR);
    addButton(topBar, "btnGetGold", {100, 10, 80, 60});
    // A button that the top bar refuses doesn't swallow the tap: it goes on to the map beneath.
    topBar.answers["canClickOnButton"] = false;
    EXPECT_THAT(tap({120, 20}), ElementsAre("MissionBaseMap.mapHitAreaClicked -1 -1 true"));
    topBar.answers["canClickOnButton"] = true;
    EXPECT_THAT(tap({120, 20}), ElementsAre("TopBar.getGoldClicked"));
    // The button reaches from y 10 to 70, so 46 lies on it, and still the map gets the tap: low
    // down, the top bar leaves touches to what lies beneath.
    EXPECT_THAT(tap({120, 46}), ElementsAre("MissionBaseMap.mapHitAreaClicked -1 -1 true"));
    for (const auto name : {SCR_MISSION_BASE_MAP, SCR_TOP_BAR}) screens.removeScreen(name);

    addButton(open(SCR_MULTIPLAYER_CHAT), "btnChannelsList", {0, 0, 800, 100});
    addButton(open(SCR_SELECT_ZELMORA_PER_PLAYER), "btn2V2", {0, 0, 100, 100});
    // Both buttons lie under x 50 and the last target wins; x 150 is past the small one, so the
    // chat gets that tap.
    EXPECT_THAT(tap({50, 50}), ElementsAre("SelectZelmoraPerPlayer.battleClicked 2"));
    EXPECT_THAT(tap({150, 50}), ElementsAre("MultiPlayerChat.channelsListClicked"));
}

TEST_F(Touches, inspectWhoeverSpeaksInTheChatRoom) {
    NotingScreen& chat = open(SCR_MULTIPLAYER_CHAT);
    // The lines of the chat cover x 100 to 500 on the stage, and the channels below cover x 100 to
    // 200 of them.
    addArea(add(chat, "chatInterface", make<Clip>(), {100, 100}), "mcChatMouseHitArea", {0, 0, 400, 300});
    addArea(add(chat, "channelsList", make<Clip>(), {100, 100}), "mcFingerWheeling_channels", {0, 0, 100, 300});
    const auto inspects = [this](Point at) {
        const auto notes = tap(at);
        // Only the last note is looked at, so a tap may leave others before it.
        return !notes.empty() && notes.back() == "MultiPlayerChat.tryToInspectPlayerForMobile";
    };
    EXPECT_TRUE(inspects({150, 200}));
    client.stage->pointerDown({150, 200});
    client.stage->pointerMove({150, 300});
    client.stage->pointerUp({150, 300});
    EXPECT_THAT(NotingScreen::takeNotes(), Not(Contains("MultiPlayerChat.tryToInspectPlayerForMobile")))
        << "who wipes over the lines means none of them";
    // Once the channels are shown they take x 150, while 250 is beside them and still means a line
    // of the chat.
    chat.answers["channelsVisibleOnLastFrame"] = true;
    EXPECT_FALSE(inspects({150, 200}));
    EXPECT_TRUE(inspects({250, 200}));
    // The panel spans x 200 to 300: it hides the lines at 250 and leaves them free at 350.
    addArea(open(SCR_MENU_MULTIPLAYER_INSPECT), "mcBackground", {200, 100, 100, 300});
    EXPECT_FALSE(inspects({250, 200}));
    EXPECT_TRUE(inspects({350, 200}));
}

struct BattleTouches : Touches {
    BattleTouches() {
        open(SCR_BATTLE);
        addButton(top, "btnQuit", {700, 0, 60, 40});
        addButton(top, "btnZoomIn", {700, 200, 60, 40});
    }
    // Both interfaces are opened as members, hence before the constructor's body opens the battle
    // and puts its buttons on top.
    NotingScreen& top = open(SCR_BATTLE_INTERFACE_TOP);
    NotingScreen& bottom = open(SCR_BATTLE_INTERFACE_BOTTOM);
};

TEST_F(BattleTouches, reachTheFreeField) {
    const auto isFree = [this](Point at) { return tap(at) == std::vector<std::string>{"BattleInterfaceBottom.mouseHitAreaClickedSub"}; };
    // The free field runs from y 112 to 384 with both ends included; one step beyond either end
    // belongs to the interfaces.
    for (const double y : {112, 384}) EXPECT_TRUE(isFree({400, y}));
    for (const double y : {111, 385}) EXPECT_FALSE(isFree({400, y}));
    // The zoom button lies within the field and goes before it. It sits on the top interface, but
    // the battle handles it.
    EXPECT_THAT(tap({720, 210}), ElementsAre("Battle.zoomClicked"));

    open(SCR_BATTLE_INTERFACE_EMOTES);
    // The emotes take a corner out of the field: 220, 180 belongs to them, while one step left or
    // one step down is free again.
    EXPECT_FALSE(isFree({220, 180}));
    EXPECT_TRUE(isFree({219, 180}));
    EXPECT_TRUE(isFree({220, 181}));
}

TEST_F(BattleTouches, tellWhichActionIsMeant) {
    const auto action = make<KrButtonBattle>();
    action->initialize("btn3", 3, "sideWeapon", 2);
    add(bottom, "btn3", action, {200, 10});
    bottom.setPosition(0, 380);
    // The bottom interface stands at y 380 and the button at 10 in it, so it begins at 390 on the
    // stage. The note carries the three values given to initialize().
    EXPECT_THAT(tap({210, 400}), ElementsAre("BattleInterfaceBottom.buttonMouseClicked 3 sideWeapon 2"));
    action->showGeneralBlock();
    // A blocked button takes no tap, and y 400 is below the free field, so nothing else answers
    // either.
    EXPECT_THAT(tap({210, 400}), IsEmpty());
}

TEST_F(BattleTouches, explainWhatIsHeld) {
    const auto hold = [this](Point at, int ticks) {
        client.stage->pointerDown(at);
        client.tick(ticks);
        // The finger is lifted away from where it was pressed, so that the hold doesn't end as a
        // click and add a note.
        client.stage->pointerUp({400, 20});
        return NotingScreen::takeNotes();
    };
    // A button explains itself only after a while: 9 ticks are too few and 30 are enough.
    EXPECT_THAT(hold({720, 20}, 9), IsEmpty());
    EXPECT_THAT(hold({720, 20}, 30), ElementsAre("BattleInterfaceTop.quitMouseOver"));

    addArea(top, "mcToolTip_player2_heat", {400, 50, 300, 100});
    for (const double x : {470, 600})
        EXPECT_THAT(hold({x, 100}, 0), ElementsAre("BattleInterfaceTop.toolTipAreaMouseOverSub mcToolTip_player2_heat"));
    // The area starts at x 400, but 450 gives nothing and 470 does: the left part of this one
    // doesn't explain anything.
    EXPECT_THAT(hold({450, 100}, 0), IsEmpty());
}

TEST_F(Touches, buttonsLookPressedUntilTheFingerIsLifted) {
    NotingScreen& popup = open(SCR_POPUP);
    KrButton& ok = addButton(popup, "btnOK", {100, 100, 80, 40});
    const Node& pressed = ok.child("selectedEffect");
    const auto press = [&] {
        client.stage->pointerDown({120, 120});
        EXPECT_TRUE(pressed.isVisible());
        EXPECT_TRUE(screens.touchDispatch->mobileMouseDown);
    };
    press();
    // Lifting the finger far from the button must still end the pressed look, and it must not
    // count as a click.
    client.stage->pointerUp({500, 300});
    EXPECT_FALSE(pressed.isVisible());
    press();
    screens.screenBlack()->activateBlackScreen();
    // The finger leaves while the cover is up. Touches are ignored then, but the release has to
    // get through, or the button would look pressed for good.
    client.stage->pointerLeft();
    EXPECT_FALSE(pressed.isVisible());
    EXPECT_FALSE(screens.touchDispatch->mobileMouseDown);
    EXPECT_THAT(NotingScreen::notes, IsEmpty());
}

TEST_F(Touches, areHeardOnce) {
    const ScreenClass<SilentScreen> menu{"KrScreenMainMenu"};
    screens.addScreen(SCR_MAIN_MENU); // it lists the top bar once more
    const std::pair<std::string_view, std::string_view> buttons[]{{SCR_TOP_BAR, "btnGetGold"}, {SCR_MISSION_WORLD_MAP, "btnBack"}};
    for (const auto& [screen, button] : buttons) {
        NotingScreen& opened = open(screen);
        opened.answers["canClickOnButton"] = true;
        int clicks = 0;
        // The callback counts in a local of this round, so the screen with the button is removed
        // before the round ends.
        addButton(opened, button, {100, 5, 80, 30}).activateSoundFunctions({&opened, [&] { ++clicks; }}, {});
        client.touch({120, 20});
        EXPECT_EQ(clicks, 1) << button;
        screens.removeScreen(screen);
    }
}

TEST_F(Touches, endForTheShopThoughSomethingCoversIt) {
    NotingScreen& shop = open(SCR_GLOBAL_SHOP);
    addArea(shop, "mcFingerWheeling", {0, 100, 800, 300});
    client.stage->pointerDown({400, 200});
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("GlobalShop.scrollMouseDown"));
    screens.screenBlack()->activateBlackScreen();
    // The end of a scroll is passed on even under the cover; without it the shop would go on
    // following a finger that is gone.
    client.stage->pointerUp({300, 200});
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("GlobalShop.scrollMouseUp"));
}

TEST_F(Touches, openTheCardThatIsShown) {
    NotingScreen& screen = open(SCR_ITEM_CARDS);
    const auto holder = make<Clip>();
    // At half size the cards at 0 and 200 stand at x 400 and 500 on the stage.
    add(screen, "mcCardsHolder", holder, {400, 100}).setScale(0.5);
    std::vector<Ref<KrItemCard>> cards;
    for (const double x : {0, 200}) {
        const auto card = make<KrItemCard>();
        card->setX(x);
        holder->addChild(card);
        cards.push_back(card);
    }
    // The cards are asked for by this name, and the index in the list is the number in the note.
    screen.answers["itemCards"] = cards;
    EXPECT_THAT(tap({500, 100}), ElementsAre("ItemCards.itemCardClicked 1"));
    cards[1]->setScaleX(0.1); // turning over
    // A card is centred on its position, so its edge is half its width away, and a quarter at half
    // size. The fixed size counts: the narrow look of a turning card doesn't make it harder to
    // hit.
    const Point corner{500 + cards[1]->fixedWidth() / 4, 100 + cards[1]->fixedHeight() / 4};
    EXPECT_THAT(tap(corner), ElementsAre("ItemCards.itemCardClicked 1"));
    EXPECT_THAT(tap({corner.x + 1, corner.y}), IsEmpty());

    open(SCR_YES_NO_POPUP); // offers one more
    client.loop.advance(700);
    EXPECT_THAT(tap({500, 100}), ElementsAre("ItemCards.itemCardClicked 1"));
    screens.removeScreen(SCR_ITEM_CARDS);
    // With the cards gone the popup alone is left, and nothing in it answers here.
    EXPECT_THAT(tap({500, 100}), IsEmpty());
}

TEST_F(Touches, showThatThePlayerIsThere) {
    client.touch({400, 400});
    // The player counts as active for 3000 ticks after a touch, and no longer with the next one.
    client.tick(3000);
    EXPECT_TRUE(screens.touchDispatch->isPlayerActive());
    client.tick();
    EXPECT_FALSE(screens.touchDispatch->isPlayerActive());
    screens.screenBlack()->activateBlackScreen();
    // The cover keeps this touch from doing anything, yet it shows that somebody is there.
    client.touch({400, 400});
    EXPECT_TRUE(screens.touchDispatch->isPlayerActive());
}
/// Opens another screen when it is tapped, and hears its taps itself.
struct SelfListening final : KrBaseScreen {
    SelfListening() { addArea(*this, "mcOpener", {100, 100, 80, 40}).on(POINTER_CLICK, this, &SelfListening::tapped); }
    void tapped() {
        removeMe();
        // The screen has just removed itself; next is static, so nothing of the object is needed
        // for this call.
        next();
    }
    static inline std::function<void()> next;
};

TEST_F(Touches, haveOneEffectWhateverOpensMeanwhile) {
    // The new button lies exactly where the opener was tapped, so a tap handed on to it would show
    // up as "News.backClicked".
    const auto openNews = [&] { addButton(open(SCR_NEWS), "btnBack", {100, 100, 80, 40}); };
    SelfListening::next = openNews;
    const ScreenClass<SelfListening> opener("KrScreenPopUp");
    screens.addScreen(SCR_POPUP);
    EXPECT_THAT(tap({120, 120}), IsEmpty()) << "the new screen's button doesn't get the tap that opened it";
    EXPECT_TRUE(screens.isScreenOpened(SCR_NEWS));
    EXPECT_THAT(tap({120, 120}), ElementsAre("News.backClicked"));

    screens.addScreen(SCR_POPUP); // over the news, and still there afterwards
    // Now the tap only closes the popup, which leaves the button of the news bare under the finger
    // while the tap is still being handled.
    SelfListening::next = [] {};
    EXPECT_THAT(tap({120, 120}), IsEmpty()) << "what lies beneath doesn't get it either";
}

TEST_F(Touches, ofAnImpatientFingerAreForWhatWasThere) {
    SelfListening::next = [&] { addButton(open(SCR_NEWS), "btnBack", {100, 100, 80, 40}); };
    const ScreenClass<SelfListening> opener("KrScreenPopUp");
    screens.addScreen(SCR_POPUP);
    // Presses and lifts without advancing the loop, so the advances between the calls are all the
    // time that passes.
    const auto tapAt = [&](Point at) {
        client.stage->pointerDown(at);
        client.stage->pointerUp(at);
        return NotingScreen::takeNotes();
    };
    tapAt({120, 120});
    const auto input = make<TextField>();
    input->setInput(true);
    screens.getScreen(SCR_NEWS)->addChild(input);
    client.stage->setFocus(input.get());
    client.loop.advance(200);
    // 200 ms after a tap opened the screen the next tap is dropped, and the text field keeps its
    // focus; at 400 ms taps count again.
    EXPECT_THAT(tapAt({115, 125}), IsEmpty());
    EXPECT_EQ(client.stage->focus(), input.get()) << "who goes on typing is heard";
    client.loop.advance(200);
    EXPECT_THAT(tapAt({115, 125}), ElementsAre("News.backClicked"));

    screens.removeScreen(SCR_NEWS);
    // The screen comes 600 ms after the last tap, as if it were the answer to it, so the same
    // pause applies from its opening.
    client.loop.advance(600);
    addButton(open(SCR_NEWS), "btnBack", {100, 100, 80, 40}); // after an answer
    client.loop.advance(200);
    EXPECT_THAT(tapAt({115, 125}), IsEmpty()) << "who has waited doesn't see yet that it is there";
    client.loop.advance(200);
    EXPECT_THAT(tapAt({115, 125}), ElementsAre("News.backClicked"));
    screens.removeScreen(SCR_NEWS);
    // After three seconds without a tap a new screen no longer counts as an answer, so even a tap
    // at once is taken.
    client.loop.advance(3000);
    addButton(open(SCR_NEWS), "btnBack", {100, 100, 80, 40}); // by itself
    EXPECT_THAT(tapAt({115, 125}), ElementsAre("News.backClicked"));
}

TEST_F(Touches, ofAnImpatientFingerBuyNothingBeneathANotice) {
    open(SCR_FILL_BATTLE_CREDITS);
    open(SCR_POPUP);
    tap({120, 120});
    screens.removeScreen(SCR_POPUP);
    const auto isIgnored = [this](Point place) {
        const Node* touched = client.stage->inputAt(place);
        // A tap is swallowed where the node that would take it is mcSecondTap; there may also be
        // no node at all.
        return touched && touched->hasName("mcSecondTap");
    };
    // Counted from the closing of the notice, taps are ignored everywhere at 200 ms, only around
    // the last tap at 400 ms and nowhere at 700 ms.
    client.loop.advance(200);
    EXPECT_TRUE(isIgnored({500, 300})) << "the finger was on its way to what lay over the price";
    client.loop.advance(200);
    EXPECT_TRUE(isIgnored({120, 120})) << "the price wasn't to be read yet";
    EXPECT_FALSE(isIgnored({500, 300}));
    client.loop.advance(300);
    EXPECT_FALSE(isIgnored({120, 120}));

    screens.removeScreen(SCR_FILL_BATTLE_CREDITS);
    client.loop.advance(3000);
    open(SCR_BUY_CONFIRMATION); // by itself, after a lost battle
    // This screen holds taps back even though it opened by itself after three seconds of rest,
    // where the news let them through.
    EXPECT_TRUE(isIgnored({500, 300}));
}

TEST_F(BattleTouches, ofAnImpatientFingerAreNotForTheFieldEither) {
    const auto tapFor = [this](double milliseconds) {
        client.stage->pointerDown({400, 300});
        // Time passes between press and lift, so a test can tell which of the two moments decides.
        client.loop.advance(milliseconds);
        client.stage->pointerUp({400, 300});
        return NotingScreen::takeNotes();
    };
    EXPECT_THAT(tapFor(0), ElementsAre("BattleInterfaceBottom.mouseHitAreaClickedSub"));
    open(SCR_BATTLE_INTERFACE_EMOTES);
    client.loop.advance(200);
    // Pressed 200 ms after the emotes opened and lifted at 400: the press decides, so the tap is
    // lost. The next one is pressed at 400 and counts.
    EXPECT_THAT(tapFor(200), IsEmpty()) << "although it is lifted late";
    EXPECT_THAT(tapFor(0), ElementsAre("BattleInterfaceBottom.mouseHitAreaClickedSub"));
}

TEST_F(Touches, endWhereTheyBegan) {
    NotingScreen& news = open(SCR_NEWS);
    const KrButton& back = addButton(news, "btnBack", {100, 100, 80, 40});
    addButton(news, "btnNext", {300, 100, 80, 40});
    client.stage->pointerDown({120, 120});
    EXPECT_TRUE(back.find("selectedEffect")->isVisible());
    client.stage->pointerMove({320, 120});
    // The look follows the finger with the tick: once it has left the button, the effect goes
    // although the finger is still down.
    client.tick();
    EXPECT_FALSE(back.find("selectedEffect")->isVisible());
    client.stage->pointerUp({320, 120});
    // Pressed on one button and lifted on the other, the touch is a click on neither.
    EXPECT_THAT(NotingScreen::takeNotes(), IsEmpty());
}
}
