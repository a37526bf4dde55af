/*
 * Asks for the size of a battle, with two or three choices, and reports the pick to the lobby or
 * to the inspect screen. The background's timeline drives it: refresh and closeScreen only start a
 * labelled stretch, and scripts on its frames show or hide the buttons as it plays. refresh also
 * stores _most, by which closeScreen picks the matching stretch, and _battleType, which decides
 * who gets the answer. The last frame of closing removes the screen.
 */
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

#include <array>

/// Asks how many mechs of each side shall fight.
class KrScreenSelectZelmoraPerPlayer final : public KrBaseScreen {
public:
    KrScreenSelectZelmoraPerPlayer() {
        member("btn1V1", btn1V1);
        member("btn2V2", btn2V2);
        member("btn3V3", btn3V3);
        // These defaults match the initial values of _most and _battleType: two choices, for the
        // ladder.
        handler("refreshScreen", &KrScreenSelectZelmoraPerPlayer::refresh, {2, std::string(LADDER)});
        handler("battleClicked", &KrScreenSelectZelmoraPerPlayer::battleClicked);
        handler("closeScreen", &KrScreenSelectZelmoraPerPlayer::closeScreen);
        handler("backClicked", &KrScreenSelectZelmoraPerPlayer::closeScreen);
        handler("getBattleType", &KrScreenSelectZelmoraPerPlayer::getBattleType);
    }
    void initialize() override;
    void refresh(uint32_t most, const std::string& battleType);
    void battleClicked(uint32_t mechsPerPlayer);
    // Only starts the animation, and backgroundClosed removes the screen at its end. The label has
    // to fit the way it was opened, hence the same test for 3 as in refresh.
    void closeScreen() { mcBackground.playFrom(_most == 3 ? "close3V3" : "close2V2"); }
    std::string getBattleType() const { return _battleType; }

private:
    static constexpr const char* LADDER = "ladder";

    // What the background's timeline calls.
    void idle() { mcBackground.stop(); }
    void showButton1() { show(1); }
    void showButton2() { show(2); }
    void backgroundOpened2V2() { opened(2); }
    void backgroundOpened3V3() { opened(3); }
    void hideButton2() { show(1); }
    void hideButton3() { show(2); }
    void backgroundClosed();

    void show(size_t buttons);
    void opened(size_t buttons);
    // Built anew on each call from the current Refs, so it is of use only after initialize has
    // created the buttons.
    std::array<KrButton*, 3> buttons() const { return {btn1V1.get(), btn2V2.get(), btn3V3.get()}; }

    Clip& mcBackground = child("mcBackground");
    Ref<KrButton> btn1V1, btn2V2, btn3V3;
    uint32_t _most = 2;
    std::string _battleType = LADDER;
};

namespace {
const ScreenClass<KrScreenSelectZelmoraPerPlayer> KR_SCREEN_SELECT_ZELMORA_PER_PLAYER;
}

void KrScreenSelectZelmoraPerPlayer::initialize() {
    KrBaseScreen::initialize();
    // In order: rest, opening with two, closing with two, opening with three, closing with three.
    // The numbers are tied to the background's timeline, so a change there has to be followed
    // here.
    constexpr std::pair<int, void (KrScreenSelectZelmoraPerPlayer::*)()> SCRIPTS[]{
        {1, &KrScreenSelectZelmoraPerPlayer::idle},
        {3, &KrScreenSelectZelmoraPerPlayer::showButton1},
        {5, &KrScreenSelectZelmoraPerPlayer::backgroundOpened2V2},
        {7, &KrScreenSelectZelmoraPerPlayer::hideButton2},
        {9, &KrScreenSelectZelmoraPerPlayer::backgroundClosed},
        {11, &KrScreenSelectZelmoraPerPlayer::showButton1},
        {13, &KrScreenSelectZelmoraPerPlayer::showButton2},
        {15, &KrScreenSelectZelmoraPerPlayer::backgroundOpened3V3},
        {17, &KrScreenSelectZelmoraPerPlayer::hideButton3},
        {19, &KrScreenSelectZelmoraPerPlayer::hideButton2},
        {21, &KrScreenSelectZelmoraPerPlayer::backgroundClosed}};
    for (const auto& [frame, script] : SCRIPTS) mcBackground.setScript(frame, this, script);
    createButton("btn1V1", "regular", {.caption = "1 VS 1", .colour = "green"});
    createButton("btn2V2", "regular", {.caption = "2 VS 2", .colour = "green"});
    createButton("btn3V3", "regular", {.caption = "3 VS 3", .colour = "green"});
}

void KrScreenSelectZelmoraPerPlayer::refresh(uint32_t most, const std::string& battleType) {
    _most = most;
    _battleType = battleType;
    // All buttons start hidden and appear as the timeline reaches their frames. They are enabled
    // again because battleClicked leaves them disabled after a pick.
    show(0);
    for (KrButton* button : buttons()) button->enableMe();
    // Every value but 3 opens the version with two choices.
    mcBackground.playFrom(most == 3 ? "open3V3" : "open2V2");
}

void KrScreenSelectZelmoraPerPlayer::battleClicked(uint32_t mechsPerPlayer) {
    screensM->tell(_battleType == LADDER ? SCR_MULTIPLAYER_LADDER : SCR_MENU_MULTIPLAYER_INSPECT, "zelmoraPerPlayerSelected",
                   mechsPerPlayer);
    closeScreen();
    // The buttons are still visible while the background closes, and a second click then would
    // report another pick.
    for (KrButton* button : buttons()) button->disableMe();
}

// Shows the first count buttons and hides the rest, so the same call serves opening and closing.
// show(2) leaves 1 VS 1 and 2 VS 2 and hides 3 VS 3.
void KrScreenSelectZelmoraPerPlayer::show(size_t count) {
    for (size_t i = 0; i < buttons().size(); ++i) buttons().at(i)->setVisible(i < count);
}

void KrScreenSelectZelmoraPerPlayer::opened(size_t count) {
    // Stops even when off display, or the timeline would run on into the frames that close it.
    mcBackground.stop();
    if (isOnDisplay()) show(count);
}

void KrScreenSelectZelmoraPerPlayer::backgroundClosed() {
    mcBackground.stopAt("animOff");
    // The lobby may have removed this screen while it was closing, as its notifyRemoved does, so
    // it is taken down only if it is still on display.
    if (isOnDisplay()) removeMe();
}
