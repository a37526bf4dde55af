/*
 * Drives the reward display by ticks and taps, and checks both what it shows and what the player's
 * profile has received afterwards. Entries are shown one after another, and a currency is credited
 * when it has been collected, not when the screen opens. Entries cut off by a reload or joined by
 * later ones must still be credited exactly once. Tick counts in the tests follow the screen's
 * animations, so a change of timing there shows up here.
 */
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/battle/results/BattleResults.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/kit/widgets/KrBar.h"
#include "client/rewards/Rewards.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;
using Entry = KrDisplayRewardData;

struct RewardDisplayTest : TestItems {
    RewardDisplayTest() {
        client.waitForBlackScreen();
        client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
        NotingScreen::takeNotes();
    }
    static Ref<Entry> entry(std::string_view type, uint32_t amount = 0) {
        const auto entry = make<Entry>();
        entry->type = type;
        entry->amount = amount;
        return entry;
    }
    // The bar starts at 8 of 10, so three fragments carry it past its maximum.
    static Ref<Entry> fragments(uint32_t amount, int32_t gachaMachineID = 1) {
        const auto entry = RewardDisplayTest::entry(Entry::REWARD_TYPE_BOX_FRAGMENTS, amount);
        entry->gachaMachineID = gachaMachineID;
        entry->fillAnim_amountBefore = 8;
        entry->fillAnim_amountMax = 10;
        return entry;
    }
    // Opening the display while it is already open hands it further entries. The 16 ticks let it
    // come in.
    void show(const KrScreenDisplayReward::Entries& entries, const std::string& openedFrom = "") {
        client.open(SCR_DISPLAY_REWARD, entries, openedFrom);
        client.tick(16);
    }
    // Use only while the display is open; the cast throws if the screen is of another class.
    KrScreenDisplayReward& screen() { return dynamic_cast<KrScreenDisplayReward&>(client.screen(SCR_DISPLAY_REWARD)); }
    // Calls the click handler directly, so it doesn't matter where on the screen the hit area
    // lies.
    void tap(int ticks) {
        screen().hitAreaClickedSub();
        client.tick(ticks);
    }
    bool isOpened() { return client.screens().isScreenOpened(SCR_DISPLAY_REWARD); }
    std::string text(std::string_view name) { return screen().child(name).operator TextField&().text(); }
    std::string amount() { return screen().child("mcGoldXP").operator Clip&().child("txtAmount").operator TextField&().text(); }
    PlayerCampaign& campaign() { return *data.myProfile()->campaign; }
};

// The mission's end pays for all that was picked up in it.
TEST_F(RewardDisplayTest, leavesGoldToARunningMission) {
    const ScreenClass<NotingScreen> result("KrScreenBattleResult"), map("KrScreenMissionBaseMap");
    const int32_t gold = data.myProfile()->gold;
    campaign().missionID = 5;
    // Gold picked up in mission 5, which only the end of that mission may pay out.
    campaign().mission_gold = 300;
    show({entry(Entry::REWARD_TYPE_TOKENS, 5)});
    for (int i = 0; i < 10 && isOpened(); i++) tap(15);
    EXPECT_FALSE(isOpened());
    EXPECT_EQ(data.myProfile()->gold, gold);
    EXPECT_EQ(campaign().mission_gold, 300);

    campaign().missionID = 0; // over, and not paid
    show({entry(Entry::REWARD_TYPE_TOKENS, 5), entry(Entry::REWARD_TYPE_GOLD, 20)});
    // The display takes over the unpaid 300 as soon as it opens, so it can't be paid a second
    // time.
    EXPECT_EQ(campaign().mission_gold, 0);
    for (int i = 0; i < 20 && isOpened(); i++) tap(30);
    // The 300 left over from the mission plus the 20 of the entry.
    EXPECT_EQ(data.myProfile()->gold, gold + 320);
}

// At midnight, a menu is loaded anew.
TEST_F(RewardDisplayTest, whatNobodyHasSeenIsThePlayersAllTheSame) {
    const int32_t gold = data.myProfile()->gold, tokens = data.myProfile()->tokens;
    show({entry(Entry::REWARD_TYPE_TOKENS, 50), entry(Entry::REWARD_TYPE_GOLD, 12'000)});
    tap(1); // the first one flies to its counter
    // Reloading closes the display while the tokens are in flight and the gold hasn't been shown.
    // Both must be credited on the way out.
    KrPubSub::pub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS);
    client.tick(60);
    EXPECT_FALSE(isOpened());
    EXPECT_EQ(data.myProfile()->tokens, tokens + 50);
    EXPECT_EQ(data.myProfile()->gold, gold + 12'000);
}

// The server's sums have it before the player does.
TEST_F(RewardDisplayTest, saysWhatIsStillToTake) {
    const auto toTake = [&] { return std::pair(data.rewards->goldToTake(), data.rewards->tokensToTake()); };
    data.myProfile()->clan->clan_winsRewardGold = 5000;
    EXPECT_EQ(toTake(), std::pair(5000, 0));
    show({entry(Entry::REWARD_TYPE_GOLD, 300), entry(Entry::REWARD_TYPE_TOKENS, 7), entry(Entry::REWARD_TYPE_GOLD, 20)});
    // The 5000 waiting at the clan plus 300 and 20 in the display.
    EXPECT_EQ(toTake(), std::pair(5320, 7));
    const int32_t gold = data.myProfile()->gold;
    while (data.myProfile()->gold == gold) tap(1); // the first flies to its counter
    // The 300 has landed in the profile and no longer counts as still to take.
    EXPECT_EQ(toTake(), std::pair(5020, 7));
    // Fresh player data already includes what the display still holds, so only the clan's gold
    // remains to be taken.
    screen().newPlayerData();
    EXPECT_EQ(toTake(), std::pair(5000, 0));
}

TEST_F(RewardDisplayTest, countsDownInStepsOfEachKind) {
    const struct {
        std::string_view type;
        uint32_t amount;
        int ticks; ///< until the next one comes
        // Two ticks after the tap: tokens fall by 1 a tick, 5 to 3, XP by 7, 100 to 86, and clan
        // coins by 10, 25 to 5.
        std::string_view afterTwo;
    } cases[]{{Entry::REWARD_TYPE_TOKENS, 5, 4, "3"}, {Entry::REWARD_TYPE_XP, 100, 14, "86"}, {Entry::REWARD_TYPE_CLAN_COINS, 25, 3, "5"}};
    for (const auto& [type, amount, ticks, afterTwo] : cases) {
        SCOPED_TRACE(type);
        // The gold behind it gives the display something to go on to, so the panel's vanishing
        // marks the change.
        show({entry(type, amount), entry(Entry::REWARD_TYPE_GOLD, 1)});
        // Tokens lie open, while the other kinds arrive in a crate that takes a tap of its own.
        if (type != Entry::REWARD_TYPE_TOKENS) {
            client.tick(12);
            tap(1); // the crate
        }
        client.tick(12);
        const Clip& panel = screen().child("mcGoldXP");
        tap(2);
        EXPECT_EQ(this->amount(), afterTwo);
        // With the two ticks of the tap this makes one less than the expected number, so the panel
        // must still be there. The next tick completes it.
        client.tick(ticks - 3);
        EXPECT_TRUE(panel.isVisible());
        client.tick();
        EXPECT_FALSE(panel.isVisible());
        // Otherwise the gold that is left would be shown before the next case's entry.
        client.screens().removeScreen(SCR_DISPLAY_REWARD);
    }
}

TEST_F(RewardDisplayTest, fillsTheBarFragmentByFragment) {
    show({fragments(3)});
    client.tick(11);
    EXPECT_EQ(text("txtBarAmount"), "8 / 10");
    client.tick(10);
    EXPECT_EQ(text("txtBarAmount"), "9 / 10");
    client.tick(10);
    // The text isn't capped at the maximum: 8 and 3 make 11.
    EXPECT_EQ(text("txtBarAmount"), "11 / 10");
    client.tick(50);
    EXPECT_TRUE(isOpened()) << "it waits for a tap";
    tap(25);
    EXPECT_FALSE(isOpened());
}

TEST_F(RewardDisplayTest, clanWarBoxesLookAsPromised) {
    show({entry(Entry::REWARD_TYPE_GOLD, 1)});
    // The box clip belongs to the display, so the display must be open before its labels can be
    // looked up.
    const Clip& box = screen().child("mcItemBox");
    for (int look = 900; look <= 905; look++) EXPECT_TRUE(box.hasLabel("itemBox" + std::to_string(look))) << look;
}

TEST_F(RewardDisplayTest, opensItemsAsCardsEvenWithAFullInventory) {
    const ScreenClass<NotingScreen> cards("KrScreenItemCards");
    const auto box = entry(Entry::REWARD_TYPE_FREE_BOX);
    box->items = {{addItem("torso", "torso1"), 7}};
    // The false tells the display not to add the items to the inventory.
    client.open(SCR_DISPLAY_REWARD, KrScreenDisplayReward::Entries{box, entry(Entry::REWARD_TYPE_TOKENS, 1)}, "", false);
    client.tick(30);
    tap(1);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_ITEM_CARDS));
    client.screens().removeScreen(SCR_ITEM_CARDS);
    // The cards here are only a noting screen, so the test itself reports that they were closed.
    // The display waits for this before it goes on.
    screen().itemCardsScreenClosed();
    client.tick(12);
    EXPECT_TRUE(screen().child("mcGoldXP").operator Node&().isVisible()) << "the next one";
}

TEST_F(RewardDisplayTest, showsASingleItemThatPulses) {
    const auto single = entry(Entry::REWARD_TYPE_ITEM);
    single->itemID = addItem("torso", "torso1", {{"fullName", "Steady Hand"}});
    show({single});
    client.tick(14);
    // The icon is added last and so lies on top.
    const Node& icon = *screen().children().back();
    const double size = icon.scaleX();
    client.tick(5);
    EXPECT_GT(icon.scaleX(), size);
    tap(30);
    EXPECT_FALSE(isOpened());
}

TEST_F(RewardDisplayTest, showsWhatArrivesWhileItIsLeaving) {
    const int32_t tokens = data.myProfile()->tokens;
    // With no entries the display starts to leave at once.
    show({});
    client.tick(3);
    EXPECT_TRUE(isOpened()) << "it slides out";
    // The new entry has to call the leaving display back. If the slide ran to its end, the two
    // tokens would be lost with it.
    client.open(SCR_DISPLAY_REWARD, KrScreenDisplayReward::Entries{entry(Entry::REWARD_TYPE_TOKENS, 2)}, "");
    client.tick(40);
    EXPECT_TRUE(isOpened());
    tap(20);
    EXPECT_EQ(data.myProfile()->tokens, tokens + 2);
}

TEST_F(RewardDisplayTest, leavesAtOnceWhenNobodyCanSeeIt) {
    show({});
    client.tick(3);
    ASSERT_TRUE(isOpened()) << "it slides out";
    screen().endLeaving();
    EXPECT_FALSE(isOpened());

    show({entry(Entry::REWARD_TYPE_TOKENS, 2)});
    // Only a display that is already leaving may be ended. This one still has something to show
    // and ignores the call.
    screen().endLeaving();
    EXPECT_TRUE(isOpened()) << "this one has just come";
}

TEST_F(RewardDisplayTest, goesOnWithWhatWasLeftWhenMoreArrives) {
    const int32_t tokens = data.myProfile()->tokens;
    show({entry(Entry::REWARD_TYPE_TOKENS, 2), entry(Entry::REWARD_TYPE_TOKENS, 30)});
    client.tick(12);
    tap(1); // the first ones are being collected
    show({entry(Entry::REWARD_TYPE_TOKENS, 400)});
    for (int taps = 0; taps < 6 && isOpened(); ++taps) tap(20);
    EXPECT_FALSE(isOpened());
    // 2 in collection, 30 still waiting and 400 newly arrived, each credited once.
    EXPECT_EQ(data.myProfile()->tokens, tokens + 432);
}
}
