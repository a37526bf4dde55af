/*
 * Drives the confirmation dialog inside a test client and checks what it says, how it takes
 * answers and when it may open by itself. A test usually opens a question on the box, answers by
 * touch, key or direct call, then looks at the type shown next. Tests that log in also look at the
 * requests which reached a TestPeer over the socket. Time moves only when a test ticks the client
 * or advances or settles its loop, so delays can be checked to the tick. One test reads the
 * client's own sources to find the questions, and so depends on the working directory.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/staff/StaffSettings.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/input/KeyEvent.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/client/link/TestPeer.h"

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Fixture with an online player who has an empty profile and empty player data. No connection
// exists until logIn is called, and some tests rely on that. The launch parameters are static, so
// the destructor clears them; otherwise the port set by logIn would still be there for the next
// test.
struct KrScreenConfirmationTest : testing::Test {
    KrScreenConfirmationTest() {
        client.waitForBlackScreen();
        client.screens().removeScreen(SCR_WELCOME_BACKGROUND);
        // Each test has its own stage, so the manager behind gi() has to be pointed at the current
        // one before a question with an input opens.
        KrKeyboardManager::gi()->setStagePointer(*client.stage);
        // myProfile and myPlayerData are dereferenced without a check throughout the tests, so the
        // player's ID and the keys of both entries have to agree.
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.set(KrDataManager::ONLINE_PLAYER_ID, make<KrPlayerProfile>());
        data.playersData.set(KrDataManager::ONLINE_PLAYER_ID, make<KrPlayerData>());
        profile().level = 4;
    }
    ~KrScreenConfirmationTest() override { KrvClientLaunchVars::programParameters.clear(); }

    KrPlayerProfile& profile() { return *data.myProfile(); }
    bool isOpen() { return client.screens().isScreenOpened(SCR_CONFIRMATION); }
    // The type of the open question, or an empty string when the box is closed, so that one
    // comparison covers both.
    std::string shown() { return isOpen() ? box.getQuestionOrNotificationType() : ""; }
    // Touches the middle of the member's bounds and ticks once for the touch to take effect. It
    // goes through the stage, so unlike confirmClicked it also depends on the member's place and
    // on whether the box accepts touches yet.
    void tap(std::string_view member) {
        const Rect place = box.getMember(member)->bounds(nullptr);
        client.touch({place.x + place.width / 2, place.y + place.height / 2});
        client.tick();
    }
    TextField& input() { return dynamic_cast<Clip&>(*box.getMember("mcInput")).child("txtInput1"); }

    void logIn() {
        // The port has to be in the parameters before mvSocketApp runs, since that call opens the
        // connection to this test's peer.
        KrvClientLaunchVars::programParameters["port"] = std::to_string(server->port());
        KrRemoteManager::gi()->socketM->mvSocketApp();
        client.loop.settle();
        KrLoginManager::gi()->endLoginFlow();
        profile().tutorialLevel = 114;
        // Throws away what the login itself has sent, so that the next call returns only what the
        // test causes.
        requests();
    }
    // Settles the loop first, so that messages under way have arrived. Received messages are
    // handed out once: tests call this repeatedly and expect only the newest.
    std::vector<Value> requests() {
        client.loop.settle();
        return server->received();
    }

    // Members are initialised in this order, and the box is taken from the client's screens, so
    // the client has to stay ahead of it.
    TestClient client;
    const Ref<TestPeer> server = make<TestPeer>();
    KrDataManager& data = *KrDataManager::gi();
    KrScreenConfirmation& box = *client.screens().screenConfirmation();
};

// What it shows.

/// Every question that the sources register, ask or have a text for.
std::set<std::string> questionTypes() {
    std::set<std::string> types{"buyTokens_cannotBeCompleted", "facebookPublish_levelUp", "friendshipSendingFailed"}; // not asked today
    // The patterns contain a bracket followed by a quotation mark, which would end a plain raw
    // string, hence the re delimiter. In all three the first group is the question's type. The
    // word pattern matches any quoted word and is useful only with the filter applied below.
    const std::regex registered(R"re(\bask\(\s*"(\w+)")re"), word(R"re("(\w+)")re"),
        asked(R"re((?:displayQuestionOrNotification|displayUrgentMessage|\bopens)\(\s*"(\w+)")re");
    // The path is relative, so the tests must run from the directory that holds client; without it
    // the iterator throws.
    for (const auto& entry : std::filesystem::recursive_directory_iterator("client")) {
        if (entry.path().extension() != ".cpp") continue;
        std::ifstream file(entry.path());
        const std::string source{std::istreambuf_iterator<char>(file), {}};
        const auto add = [&](const std::regex& pattern, auto isQuestion) {
            for (std::sregex_iterator found(source.begin(), source.end(), pattern), end; found != end; ++found)
                if (const std::string type = (*found)[1]; isQuestion(type)) types.insert(type);
        };
        const auto any = [](const std::string&) { return true; };
        // A call named ask counts as a registration only in sources whose name ends in Questions,
        // as it may mean something else elsewhere.
        if (entry.path().stem().string().ends_with("Questions")) add(registered, any);
        add(asked, any);
        // Catches types that reach the box by way of a variable or a table. A quoted word counts
        // if the language has a text under its name with confirmation_ in front; other words are
        // dropped.
        add(word, [](const std::string& type) { return !KrLanguageManager::gi()->getText("confirmation_" + type).empty(); });
    }
    return types;
}

/// Keys, placeholders and tags are written by hand in long tables.
TEST_F(KrScreenConfirmationTest, hasATextAndAWayOutForEveryQuestion) {
    // Questions without any button. The comparison below works both ways: a type listed here fails
    // if it has a button, and one that is not listed fails if it has none. A new waiting notice
    // therefore has to be added here.
    const std::set<std::string> closedByOthers{"customLoading",
                                               "customLockedMessage",
                                               "savingMech",
                                               "buyingPackage",
                                               "exitingBattle",
                                               "battleInvitationCancelling",
                                               "alreadyLoggedIn",
                                               "errorOccured",
                                               "loggingOut",
                                               "pleaseWait",
                                               "loadingExternalAssets",
                                               "pleaseWaitFacebookWeb",
                                               "loadingGeneralLibraryExtension"};
    // One ID serves every table, so that a question finds an entry whichever table it looks up
    // with id1 or id2.
    constexpr int ID = 1;
    const auto box = make<KrBoostData>();
    box->type = "randomItems";
    data.shopTables->boostsDB.set(ID, box);
    data.itemsDB.set(ID, make<KrItemData>());
    data.ladderRanks->clansRankingList.set(ID, make<KrClanRankingListData>());
    profile().starterPacks->starterPackData = make<KrStarterPackData>();
    profile().clan->clanData = make<KrClanData>();
    profile().clan->clanData->members = {make<KrClanMemberData>(), make<KrClanMemberData>()};

    // The local boost named box hides the fixture's dialog, hence this.
    this->box.serverNotification_text = "Restart";
    const std::set<std::string> types = questionTypes();
    // Guards against a scan that finds next to nothing, for which the loop below would pass
    // without checking much.
    EXPECT_GT(types.size(), 140u);
    for (const std::string& type : types) {
        const QuestionContent content = contentOf({.type = type, .id1 = ID, .id2 = ID, .text = "Hello"});
        // A question that presents the item itself needs no message; otherwise five characters are
        // the least that counts as a text.
        EXPECT_TRUE(content.itemID == ID || type == "notEnoughMoneyForItem" || content.message.size() > 4) << type;
        // Finds placeholders left unfilled, such as %NAME% or %NAME2%. A plain percentage like 20%
        // does not match.
        EXPECT_THAT(content.message, Not(testing::ContainsRegex("%[A-Z]+[0-9]?%"))) << type;
        const bool hasButton = std::ranges::any_of(content.parts, [](auto part) { return part.starts_with("btn"); });
        EXPECT_NE(hasButton, closedByOthers.contains(type)) << type;
    }
}

// Registering a type twice throws, so all() getting through proves that no two places claim the
// same question.
TEST(QuestionsTest, haveOneOwnerEach) {
    EXPECT_NO_THROW(Questions::all());
    Questions ask;
    ask("tryToLeaveClan", {});
    EXPECT_THROW(ask("tryToLeaveClan", {}), std::logic_error);
}

TEST_F(KrScreenConfirmationTest, saysWhatABoxHolds) {
    data.playerLevels->LEVEL_MAX = 150;
    // Puts a package under ID 7, replacing the one before, and returns the text offered to a
    // player of the given level. The price in Tokens stays at 1500, so a case with gold above 0
    // shows that the Gold price is then the one named.
    const auto offer = [&](int32_t level, uint32_t amount, double ratioMythical, uint32_t gold) {
        const auto box = make<KrBoostData>();
        box->type = "randomItems";
        box->costTokens = 1500;
        box->costGold = gold;
        box->levelDifference = 3;
        box->amount = amount;
        box->ratioMythical = ratioMythical;
        data.shopTables->boostsDB.set(7, box);
        profile().level = level;
        return contentOf({.type = "buyPackage", .id1 = 7}).message;
    };
    // With a difference of 3, level 4 reaches up to 4 + 3 = 7, while the lower end is 2 and not 1.
    // At level 15 the range is no longer built from the difference: it runs from the player's own
    // level to LEVEL_MAX.
    EXPECT_THAT(offer(4, 5, 0, 0), AllOf(HasSubstr("<FONT COLOR='#CC0000'>1,500</FONT> Tokens"), HasSubstr("levels 2 - 7")));
    EXPECT_THAT(offer(15, 5, 0, 9000), AllOf(HasSubstr("<FONT COLOR='#FF9900'>9,000</FONT> Gold"), HasSubstr("levels 15 - 150")));
    EXPECT_THAT(offer(4, 1, 100, 9000), HasSubstr("a random <FONT COLOR='#FF6633'>Mythical</FONT> item"));
    EXPECT_THAT(offer(4, 3, 100, 0), HasSubstr("3 random <FONT COLOR='#FF6633'>Mythical</FONT> items"));
}

TEST_F(KrScreenConfirmationTest, saysWhetherAMechIsUnfinishedOrMissing) {
    EXPECT_THAT(contentOf({.type = "mechIsNotReady", .id1 = 1}).message, HasSubstr("Your mech is not ready"));
    // For this question id1 is no key into a table but selects one of two texts.
    EXPECT_THAT(contentOf({.type = "mechIsNotReady", .id1 = 2}).message, HasSubstr("another battle-ready mech"));
}

// Messages are written with markup, so a name put in as it is would lose its tags and turn bold.
// The field's plain text has to contain the name character for character.
TEST_F(KrScreenConfirmationTest, showsOtherPlayersNamesAsTheyAre) {
    box.urgentMessageClanMemberName = "<B>Rust</B> & Co";
    box.displayQuestionOrNotification("newClanMember");
    const TextField& message = dynamic_cast<TextField&>(*box.getMember("txtNotification"));
    EXPECT_THAT(message.text(), HasSubstr("<B>Rust</B> & Co has joined"));
}

TEST_F(KrScreenConfirmationTest, hasRoomForLongTexts) {
    std::string text;
    // Makes 60 times 12, or 720 characters. The text has to stay between the upper limit and the
    // OK button.
    for (int i = 0; i < 60; i++) text += "maintenance ";
    box.displayCustomMessage(text);
    const Rect message = box.getMember("txtNotification")->bounds(nullptr);
    EXPECT_GT(message.y, 115);
    EXPECT_LT(message.bottom(), box.getMember("btnOKOnly")->bounds(nullptr).y);
}

// Answers.

TEST_F(KrScreenConfirmationTest, answersByTouch) {
    std::vector<bool> answers;
    const auto note = [&](bool confirmed) { answers.push_back(confirmed); };
    // Replaced before it is answered, so its callback must not run. The three answers come from
    // the questions after it: Yes by touch, No by touch, and No by the back key.
    box.displayCustomYesNoQuestion("Overtaken?", note);
    box.displayCustomYesNoQuestion("Yes?", note);
    tap("btnConfirm");
    EXPECT_EQ(shown(), "");
    box.displayCustomYesNoQuestion("No?", note);
    tap("btnCancel");
    box.displayCustomYesNoQuestion("Back?", note);
    box.backClicked();
    // In a choice both buttons mean something, so going back closes the box without calling back
    // at all. That is why there is no fourth answer.
    box.displayCustomChoice("Neither?", note);
    box.backClicked();
    EXPECT_EQ(shown(), "");
    EXPECT_THAT(answers, ElementsAre(true, false, false));

    box.displayCustomMessage("Only OK");
    box.backClicked();
    EXPECT_EQ(shown(), "customMessage") << "there is nothing to cancel";
    tap("btnOKOnly");
    EXPECT_EQ(shown(), "");
}

TEST_F(KrScreenConfirmationTest, keepsTheNumbersOfAQuestionThatAnAnswerAsks) {
    logIn();
    const auto offered = make<KrBoostData>();
    offered->type = "randomItems";
    data.shopTables->boostsDB.set(7, offered);
    // The callback opens the next question in the same box while the first is still being
    // confirmed. Closing the first must therefore neither close the second nor wipe its ID 7,
    // which the request below has to carry.
    box.displayCustomYesNoQuestion("Have a look?", [&](bool) { box.displayQuestionOrNotification("buyPackage", 7); });
    box.confirmClicked();
    EXPECT_EQ(shown(), "buyPackage");
    box.confirmClicked();
    const auto sent = requests();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0]["cmd"].toText(), "KRV_TOKENS_BUY_PACKAGE_NEW");
    EXPECT_EQ(sent[0]["packageID"].toInt(), 7);
    EXPECT_EQ(shown(), "buyingPackage");

    // Without a connection the confirmed purchase must not leave the player in buyingPackage, a
    // wait that has no button to close it.
    KrLoginManager::gi()->disconnect();
    box.displayQuestionOrNotification("buyPackage", 7);
    box.confirmClicked();
    EXPECT_EQ(shown(), "");
}

TEST_F(KrScreenConfirmationTest, asksAgainForWhatIsTooShort) {
    logIn();
    // Each row gives the question, what is typed, the type shown afterwards and the command sent,
    // empty for none. The pairs sit on either side of the limits: a replay code needs 4 characters
    // and a clan search 3. The notice about a short search leads back to the search.
    const struct {
        std::string_view type, typed, next, request;
    } cases[]{
        {"loadReplayByCode", "abc", "invalidReplayCode", ""},
        {"loadReplayByCode", "abcd", "pleaseWait", "KRV_LOBBY_GET_REPLAY_BY_CODE"},
        {"clanSearch", "ab", "clanSearchTextTooShort", ""},
        {"clanSearchTextTooShort", "", "clanSearch", ""},
        {"clanSearch", "abc", "pleaseWait", "KRV_CLAN_SEARCH_CLAN"},
        {"findPlayer", "1234", "pleaseWait", "KRV_LOBBY_SEARCH_FOR_PLAYER"},
    };
    for (const auto& [type, typed, next, request] : cases) {
        box.displayQuestionOrNotification(type);
        input().setText(typed);
        // Questions with a visible input are answered with Enter, which tests the key as well. A
        // notice has no input to take the key, so it is confirmed directly.
        if (input().parent()->isVisible()) {
            client.stage->keyDown(Key::ENTER, 0);
            client.stage->keyUp(Key::ENTER, 0);
        } else {
            box.confirmClicked();
        }
        EXPECT_EQ(shown(), next) << type;
        const auto sent = requests();
        EXPECT_EQ(sent.empty() ? "" : sent[0]["cmd"].toText(), request) << type;
    }
}

TEST_F(KrScreenConfirmationTest, takesANameOnlyWithTheTerms) {
    logIn();
    const struct {
        // Spaces are cut at both ends but kept inside. The reserved name is compared after that
        // cut, whatever its case, and only as a whole, so servers passes.
        std::string_view typed, name;
    } cases[]{{"  Rust  Queen ", "Rust  Queen"}, {" SERVER ", "Torvane Player"}, {"servers", "servers"}};
    for (const auto& [typed, name] : cases) {
        client.loop.advance(1000);
        box.displayQuestionOrNotification("changePlayerNameAndTermsOfUse_online");
        // A name of nothing but spaces is refused, and the input is emptied.
        input().setText("   ");
        client.stage->keyDown(Key::ENTER, 0);
        client.stage->keyUp(Key::ENTER, 0);
        EXPECT_EQ(input().text(), "");

        input().setText(typed);
        // The name is valid but the terms are not accepted, so the question stays and nothing is
        // sent. This holds in later rounds too: the box must forget the consent each time it
        // opens.
        tap("btnOKOnly");
        EXPECT_EQ(shown(), "changePlayerNameAndTermsOfUse_online");
        EXPECT_THAT(requests(), IsEmpty());
        // The only difference from the refused attempt, so this tap is what accepts the terms.
        // Pressing Enter is then enough, without its release.
        tap("mcVMouseHitArea");
        client.stage->keyDown(Key::ENTER, 0);
        EXPECT_EQ(requests().at(0)["name"].toText(), name);
        EXPECT_EQ(profile().playerName, name);
        EXPECT_EQ(shown(), "pleaseWait");
        EXPECT_EQ(KrKeyboardManager::gi()->activator(), "");
    }
}

TEST_F(KrScreenConfirmationTest, letsTheTutorialGoOnWithTheName) {
    profile().playerName = "Mason";
    // The callback shows a wait in the same box, and confirming must not close it afterwards.
    // There is no login here, so the name is expected in the login data and not in a request.
    box.displayQuestionOrNotification("changePlayerName_tutorial", -1, -1, [&](bool) { box.displayQuestionOrNotification("pleaseWait"); });
    client.tick();
    // Typed into the stage and not set on the field, so it arrives only if the question has given
    // its input the focus.
    client.stage->typed("Ironclad");
    EXPECT_EQ(input().text(), "Ironclad"); // in place of the proposed one
    box.confirmClicked();
    EXPECT_EQ(data.loginData->userName, "Ironclad");
    EXPECT_EQ(shown(), "pleaseWait");
}

TEST_F(KrScreenConfirmationTest, locksTheStaffsToolsAfterFourWrongCodes) {
    const ScreenClass<NotingScreen> tools("KrScreenAdminTools");
    // Removes the tools again after every try, so that a screen left from an earlier success
    // cannot pass for a new one.
    const auto opens = [&](std::string_view code) {
        box.displayQuestionOrNotification("openAdminTools");
        input().setText(code);
        box.confirmClicked();
        const bool isOpened = client.screens().isScreenOpened(SCR_ADMIN_TOOLS);
        client.screens().removeScreen(SCR_ADMIN_TOOLS);
        return isOpened;
    };
    EXPECT_FALSE(opens("")) << "no code is set";
    StaffSettings::ours().adminToolsAccessCode = "Code12";
    EXPECT_TRUE(opens("Code12"));
    // The wrong code differs only in the case of its first letter. After four of these even the
    // right code no longer opens the tools.
    for (int i = 0; i < 4; i++) EXPECT_FALSE(opens("code12"));
    EXPECT_FALSE(opens("Code12"));
}

// Without the player.

TEST_F(KrScreenConfirmationTest, keepsAWaitOpenWhileItsTextChanges) {
    // Fetched once, before anything opens: the box has to refill this same field rather than
    // replace it when the text changes.
    const TextField& message = dynamic_cast<TextField&>(*box.getMember("txtNotification"));
    box.displayQuestionOrNotification("logout");
    for (const char* text : {"10%", "20%"}) box.displayCustomLoading(text);
    EXPECT_EQ(message.text(), "20%");
    EXPECT_EQ(shown(), "customLoading");
}

// The message has to wait through a battle, the base map, the workshop, the item cards and a
// running director task. Every new obstacle is set up before the old one goes, so there is no free
// moment between them. Nothing here closes the message, so the single check after nine quiet ticks
// would also reveal one that opened too early.
TEST_F(KrScreenConfirmationTest, urgentMessagesWaitForTheirMoment) {
    const ScreenClass<NotingScreen> battle("KrScreenBattle"), baseMap("KrScreenMissionBaseMap"), workshop("KrScreenWorkshop");
    const auto created = [&](uint32_t playerItemID) {
        const auto item = make<KrPlayerItemData>();
        item->playerItemID = playerItemID;
        data.screenNotes->newItemsCreated.push_back(item);
        data.itemsDB.set(0, make<KrItemData>());
        box.displayUrgentMessage("newItemsCreated");
    };
    client.screens().addScreen(SCR_BATTLE);
    created(50);
    client.tick(20);
    client.screens().addScreen(SCR_MISSION_BASE_MAP);
    client.screens().removeScreen(SCR_BATTLE);
    client.tick(20);
    client.screens().addScreen(SCR_WORKSHOP);
    client.screens().removeScreen(SCR_MISSION_BASE_MAP);
    client.tick(20);
    client.screens().addScreen(SCR_ITEM_CARDS);
    client.screens().removeScreen(SCR_WORKSHOP);
    client.tick(20);
    client.screens().screensDirector->addSequenceTask(KrScreensDirectorTask::SEQUENCE_WAIT, 10);
    client.screens().removeScreen(SCR_ITEM_CARDS);
    client.tick(20);
    client.screens().screensDirector->dropAllTasks();
    data.screenNotes->newPlayerData(); // of the arena's link, which leaves the inventory as it is
    client.tick(9);
    EXPECT_EQ(shown(), "");
    // The tenth tick without an obstacle is the one that opens it. The 20 ticks spent on each
    // obstacle above are well beyond that.
    client.tick(1);
    EXPECT_EQ(shown(), "newItemsCreated");
    // The item was only put among the notes, so it has to have been added to the inventory along
    // the way.
    EXPECT_EQ(data.myPlayerData()->items.size(), 1u);

    // Questions opened on request react to a tap at once, as answersByTouch shows. A message that
    // opens by itself ignores touches for a moment.
    tap("btnOKOnly");
    EXPECT_EQ(shown(), "newItemsCreated") << "the finger was on its way to something else";
    client.tick(20);
    tap("btnOKOnly");
    EXPECT_EQ(shown(), "");
}

TEST_F(KrScreenConfirmationTest, urgentMessagesWaitForEachOther) {
    data.clanSettings->clanWinsRewardValue = 1000;
    data.clanSettings->clanWinsWinsRequired = 20;
    const int32_t before = data.myProfile()->gold;
    box.displayCustomMessage("Something else");
    // Waiting messages of equal text are joined, so the third adds nothing and two remain.
    for (const char* text : {"Restart soon", "Restart now", "Restart soon"}) box.displayCustomUrgentMessage(text);
    for (int time = 0; time < 2; ++time)
        (*MessageHandlers::all().find("KRV_CLAN_WIN_REWARD"))(Value::object({{"rewardType", "gold"}, {"rewardValue", 1000}}));
    for (const auto& [type, name] : {std::pair("newClanMember", "Rook"), {"clanMemberLeft", "Umber"}, {"newClanMember", "Vale"}}) {
        // The name is overwritten in the next round, so displayUrgentMessage has to take it over
        // at once. Rook and Vale end up in one message although Umber's departure was reported
        // between them.
        box.urgentMessageClanMemberName = name;
        box.displayUrgentMessage(type);
    }
    std::vector<std::string> seen;
    // Six messages and then an empty box. The 20 ticks leave room for the quiet time that an
    // urgent message needs before it opens.
    for (int time = 0; time < 7; ++time) {
        client.tick(20);
        seen.push_back(shown().empty() ? "" : dynamic_cast<TextField&>(*box.getMember("txtNotification")).text());
        box.confirmClicked();
    }
    EXPECT_THAT(seen, ElementsAre("Something else", "Restart soon", "Restart now", AllOf(HasSubstr("won 40 battles"), HasSubstr("2,000")),
                                  AllOf(HasSubstr("Rook has joined"), HasSubstr("Vale has joined")), HasSubstr("Umber has left"), ""));
    EXPECT_EQ(data.myProfile()->gold, before + 2000);

    // Several names are separated by line breaks. Ferro is the sixth and still named; Crank, the
    // seventh, is left out.
    box.urgentMessageClanMemberName = "Rook\nUmber\nVale\nHex\nBo\nFerro\nCrank\nTuesday";
    box.displayQuestionOrNotification("newClanMember");
    EXPECT_THAT(dynamic_cast<TextField&>(*box.getMember("txtNotification")).text(),
                AllOf(HasSubstr("Ferro has joined"), Not(HasSubstr("Crank"))))
        << "when a clan opens, many come in at once";
}

TEST_F(KrScreenConfirmationTest, asksNothingMoreOfWhoHasBeenLoggedOut) {
    data.loginData->sessionManager()->createSession();
    for (const auto& [message, notice] :
         {std::pair("KRV_ERROR_NOT_LOGGED_IN", "notLoggedIn"), {"KRV_ERROR_ALREADY_LOGGED_IN", "loggingOut"}}) {
        // Closes the notice of the round before, which would otherwise still hold the box against
        // the next one.
        client.screens().removeScreen(SCR_CONFIRMATION);
        (*MessageHandlers::all().find(message))(Value::object());
        box.displayQuestionOrNotification("changePlayerName_tutorial");
        EXPECT_EQ(box.getQuestionOrNotificationType(), notice);
    }
}

TEST_F(KrScreenConfirmationTest, leadsBackToTheLoginWhateverIsShownMeanwhile) {
    box.displayQuestionOrNotification("loggingOut");
    box.displayQuestionOrNotification("pleaseWait");
    // Integer division makes this 1666, and the second step adds 66 + 1 to reach 1733. At 30
    // frames to 1000 the black screen has to come after frame 50 and by about frame 52. The
    // countdown starts with loggingOut and must survive pleaseWait taking its place in the box.
    client.loop.advance(50 * 1000 / 30);
    EXPECT_FALSE(client.screens().screenBlack()->isActive());
    client.loop.advance(2 * 1000 / 30 + 1);
    EXPECT_TRUE(client.screens().screenBlack()->isActive());
}
} // namespace
