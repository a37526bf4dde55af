#include "client/battle/KrMechBattleData.h"
#include "client/dialogs/KrScreenPopUp.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/buttons/KrButton.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
using testing::ElementsAre;

struct PopUps : testing::Test {
    PopUps() { client.waitForBlackScreen(); }
    // Adds the screen again on each call and then looks it up, so a test can write open() both to
    // show the pop-up and to reach its buttons. The cast to a reference throws if another class
    // sits behind the name, which fails the test at once.
    KrScreenYesNoPopup& open(std::string_view variant = "") {
        client.screens().addScreen(SCR_YES_NO_POPUP, true, variant);
        return dynamic_cast<KrScreenYesNoPopup&>(client.screen(SCR_YES_NO_POPUP));
    }
    // The touch goes to global coordinates, hence bounds(nullptr), and takes effect in the tick
    // after it. A button at x 100 with width 40 is touched at x 120.
    void tap(const Node& node) {
        client.loop.advance(700); // to read what it is about
        const Rect place = node.bounds(nullptr);
        client.touch({place.x + place.width / 2, place.y + place.height / 2});
        client.tick();
    }
    bool isOpen(std::string_view name = SCR_YES_NO_POPUP) { return client.screens().isScreenOpened(name); }

    TestClient client;
};

TEST_F(PopUps, closeBeforeTheyAnswer) {
    std::vector<std::string> answers;
    const auto answer = [&](const char* text) {
        // The answer looks at the screen list at the moment it is called. If the pop-up were
        // closed only afterwards, the note would read "yes while open" and the list at the end
        // would not match.
        return Answer<>([&, text] { answers.push_back(std::string(text) + (isOpen() ? " while open" : "")); });
    };
    open().displayYesNoPopup("Sure?", "", "", answer("yes"), answer("no"));
    tap(open().btnYes);
    open().displayYesNoPopup("Sure?", "", "", answer("yes"), answer("no"));
    tap(open().child("btnNo"));
    // Without answers a tap still has to close the pop-up, and it adds nothing to the two notes
    // from before.
    open().displayYesNoPopup("Sure?");
    tap(open().btnYes);
    EXPECT_FALSE(isOpen());
    EXPECT_THAT(answers, ElementsAre("yes", "no"));

    // This answer opens the same screen name again. That works only because closing comes first;
    // the other way round, the new question would be closed together with the old one.
    open().displayYesNoPopup("Again?", "", "", [&] { open().displayYesNoPopup("And again?"); });
    tap(open().btnYes);
    EXPECT_TRUE(isOpen()) << "an answer may ask the next question";
}

/// What a design lacks is left out.
TEST_F(PopUps, everyDesignCanBeFilledAndClosed) {
    for (const char* variant : {"KrScreenYesNoPopup", "KrScreenYesNoPopup2", "KrScreenYesNoPopup3", "KrScreenYesNoPopup4",
                                "KrScreenYesNoPopup6", "KrScreenYesNoPopup7_baseBuilding", "KrScreenYesNoPopup8",
                                "KrScreenYesNoPopup9_nukesMaxed", "KrScreenYesNoPopup9_topRanks", "KrScreenVIPSubscriptionOffer"}) {
        KrScreenYesNoPopup& popup = open(variant);
        EXPECT_EQ(popup.designName(), variant);
        popup.displayYesNoPopup("Title", "First", "Second", {}, {}, "Yes", "No", KrScreenYesNoPopup::SIGN_NONE);
        popup.setDesc3Text("3");
        popup.setDesc4Text("4");
        popup.setDesc5Text("5");
        popup.activateGuideArrow(popup.btnYes);
        tap(popup.btnYes);
        EXPECT_FALSE(isOpen()) << variant;

        // The variant is opened a second time, because the tap above has closed it and the back
        // key needs an open pop-up.
        open(variant).displayYesNoPopup("Title");
        client.screens().tell(SCR_YES_NO_POPUP, "backClicked");
        EXPECT_FALSE(isOpen()) << "the back key closes " << variant;
    }
}

TEST_F(PopUps, pointAtAButton) {
    KrScreenYesNoPopup& popup = open();
    popup.displayYesNoPopup("Sure?");
    const Node& arrow = popup.child("mcGuideArrow");
    EXPECT_FALSE(arrow.isOnDisplay());
    const Rect button = popup.btnYes.bounds(&popup);
    popup.activateGuideArrow(popup.btnYes, "left");
    // The arrow's parent carries the place and the turn. For "left" it sits on the button's left
    // edge at half height: a button at 30, 200 with height 40 gives the point 30, 220.
    EXPECT_EQ(arrow.parent()->position(), Point(button.x, button.y + button.height / 2));
    EXPECT_EQ(arrow.parent()->rotation(), 180);
    // A new question takes the arrow away, so a pointer to an old button does not outlive its
    // text.
    popup.displayYesNoPopup("Something else");
    EXPECT_FALSE(arrow.isOnDisplay());
}

/// The bottom bar of a battle, whose fourth button is new.
struct BottomBar final : KrBaseScreen {
    BottomBar() {
        // Registers the clip under the name by which getMember finds it. It starts hidden, so that
        // seeing it later proves that the pop-up has shown it.
        member("btn4", *btn4);
        btn4->setVisible(false);
    }
    Ref<Clip> btn4 = make<Clip>();
};

TEST_F(PopUps, announceTheNewAttack) {
    const ScreenClass<BottomBar> bar("KrScreenBattleInterfaceBottom");
    const ScreenClass<NotingScreen> battle("KrScreenBattle");
    client.screens().addScreen(SCR_BATTLE_INTERFACE_BOTTOM);
    client.screens().addScreen(SCR_BATTLE);
    // The result is dropped on purpose: notes from opening the screens must not turn up in the
    // list checked at the end.
    NotingScreen::takeNotes();
    KrBaseScreen& popup = client.open(SCR_POPUP, "stompUnlocked", 0, 0);
    Node& button = *popup.getMember("btnOK");
    EXPECT_FALSE(button.isVisible());
    client.loop.advance(4000); // the button flies to its place
    EXPECT_EQ(dynamic_cast<TextField&>(*popup.getMember("txtTitle")).text(), "NEW MELEE ATTACK UNLOCKED !");
    ASSERT_TRUE(button.isVisible());
    EXPECT_TRUE(client.screen(SCR_BATTLE_INTERFACE_BOTTOM).getMember("btn4")->isVisible());

    tap(button);
    // The tap only starts the closing. The pop-up is still there right after it and gone within
    // the next 1000 ms, and the battle gets exactly one call.
    EXPECT_TRUE(isOpen(SCR_POPUP));
    client.loop.advance(1000);
    EXPECT_FALSE(isOpen(SCR_POPUP));
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("Battle.stompUnlockedPopUpClosed"));
}
} // namespace
