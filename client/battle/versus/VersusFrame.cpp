/*
 * Moves the fixed pieces of the versus screen: the four backgrounds, the cancel button, the
 * centre, the title with its dots and the tip. rememberPlaces has to come first, while everything
 * is still where it was designed, because open and close reckon their starts and ends from those
 * points. open brings the pieces in and reports when the right half has arrived; close sends them
 * out again and reports when that half is gone. The title runs on its own between showTitle and
 * removeSearching.
 */
#include "client/battle/versus/VersusFrame.h"

#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/KrTipsManager.h"

namespace {
constexpr double BAR_DISTANCE = 100; // of what comes from above and below
constexpr double TITLE_OUTSIDE_Y = 500;
constexpr double TINY = 0.05;
constexpr int FRAMES_TO_SEE_LOBBY = 28;

// One of the dots behind "searching".
constexpr double SEARCHING_DOT_ALPHA_TIME = 0.25, SEARCHING_DOT_VISIBLE_WAIT_TIME = 1.5, SEARCHING_DOT_INVISIBLE_WAIT_TIME = 0.3;
constexpr double SEARCHING_DOT_DISTANCE = 14;
constexpr std::pair<std::string_view, double> DOTS[]{{"mcDot1", 0}, {"mcDot2", 0.2}, {"mcDot3", 0.4}};
}

void VersusFrame::rememberPlaces() {
    _top = screen.mcBackground_top.position();
    _bottom = screen.mcBackground_bottom.position();
    _left = screen.mcBackground_left.position();
    _right = screen.mcBackground_right.position();
    _title = screen.mcSearchingTitle.position();
    _cancel = screen.btnCancel->position();
}

void VersusFrame::open(std::function<void()> opened) {
    removeSearching();
    screen.find("mcVSCenterInterface")->setVisible(false);
    screen.mcCover.setVisible(true);
    for (Clip* half : {&screen.mcBackground_left, &screen.mcBackground_right}) {
        half->find("mcShadow")->setVisible(true);
        half->find("mcChampion")->setVisible(false);
    }
    screen.mcBackground_right.find("mcShadow")->setX(MECH_X_DISTANCE); // until somebody comes
    const auto slide = [&](Node& node, const Property& property, double from, double to, double seconds, double delay = 0) {
        return move(node).seconds(seconds).delay(delay).ease(Ease::cubicIn).from(property, from).to(property, to);
    };
    slide(screen.mcBackground_bottom, Y, _bottom.y + BAR_DISTANCE, _bottom.y, 0.15);
    slide(screen.mcBackground_top, Y, _top.y - BAR_DISTANCE, _top.y, 0.25);
    slide(screen.mcBackground_left, X, _left.x - MECH_X_DISTANCE, _left.x, 0.45);
    // Waits 0.1 s and slides for 0.45 s, so at 0.55 s it is the last of the backgrounds to arrive.
    // That is why opened hangs on this slide.
    slide(screen.mcBackground_right, X, _right.x + MECH_X_DISTANCE, _right.x, 0.45, 0.1).then(std::move(opened));
    screen.btnCancel->disableMe();
    slide(*screen.btnCancel, Y, _cancel.y - BAR_DISTANCE, _cancel.y, 0.25);
    const double x = screen.mechs->mainX(1);
    // Same distance, time and easing as the left half, so the mech seems to stand on it while both
    // move.
    if (const auto mech = screen.mechs->view(1)) slide(*mech, X, x - MECH_X_DISTANCE, x, 0.45);
    if (screen.isOnline()) screen.mechs->slideFakeMechIn(0.1, Ease::cubicIn); // with its half
}

void VersusFrame::showCentre() {
    Node& centre = *screen.find("mcVSCenterInterface");
    centre.setVisible(true);
    move(centre).seconds(0.3).ease(Ease::backOut).from(SCALE, TINY).to(SCALE, 1);
}

void VersusFrame::showTip() {
    constexpr const char* OWN_DIRECTION = "\u2068"; // "Tip:" is English everywhere, and would turn an Arabic sentence's end round
    std::string tip = dataM->tipsManager->getTip();
    // The isolate character goes behind the first blank, so the words after "Tip:" find their
    // direction by themselves. A tip without a blank stays as it is.
    if (const size_t blank = tip.find(' '); blank != std::string::npos) tip.insert(blank + 1, OWN_DIRECTION);
    screen.txtTip.setText(tip);
    screensM->screenBitmaps->createTextBitmap("vs_tip", screen.txtTip, " ", screen);
}

void VersusFrame::close(std::function<void()> closed) {
    screen.btnCancel->disableMe();
    screen.mcCover.setVisible(false);
    const double extra = timeForThreeMechs();
    const auto slide = [&](Node& node, const Property& property, double to, double delay) {
        return move(node).seconds(0.45).delay(delay + extra).to(property, to);
    };
    // The pieces leave one after the other, the right half first. Without extra time it is out at
    // 0.3 + 0.45 = 0.75 s and closed is called then, while the bottom still moves until 0.6 + 0.45
    // = 1.05 s.
    slide(screen.mcBackground_bottom, Y, _bottom.y + BAR_DISTANCE, 0.6);
    slide(screen.mcBackground_top, Y, _top.y - BAR_DISTANCE, 0.5);
    slide(screen.mcBackground_left, X, _left.x - MECH_X_DISTANCE, 0.4);
    slide(screen.mcBackground_right, X, _right.x + MECH_X_DISTANCE, 0.3).then(std::move(closed));
    Node& centre = *screen.find("mcVSCenterInterface");
    move(centre).seconds(0.2).delay(0.2 + extra).to(SCALE, TINY).then([&centre] { centre.setVisible(false); });
    const VersusMechs& mechs = *screen.mechs;
    // A mech that was put into a pick button has another parent by now and leaves with that
    // button. Its x is then counted within the button, so sliding it to a place on the screen
    // would throw it off.
    if (const auto mech = mechs.view(1); mech && mech->parent() == &mechs.holder(1)) slide(*mech, X, mechs.mainX(1) - MECH_X_DISTANCE, 0.4);
    if (const auto mech = mechs.view(2); mech && mech->parent() == &mechs.holder(2)) slide(*mech, X, mechs.mainX(2) + MECH_X_DISTANCE, 0.3);
    screensM->screenBitmaps->removeMultipleTextsBitmap("vs_tip");
    if (!screen.isOnline()) return;
    screensM->touchDispatch->ignoreSecondTap(FRAMES_TO_SEE_LOBBY); // the way out of the arena lies beneath the button
    moveCancelAway(0.45, 0.5 + extra);
    moveTitleAway();
    screen.mechs->slideFakeMechOut(true);
}

// What says that somebody is searched for.

void VersusFrame::showTitle(std::string_view text) {
    Clip& title = screen.mcSearchingTitle;
    TextField& field = title.child("txtSearching");
    field.setText(text);
    // The right end of a text centred in its field: at x 0, with a width of 300 and a text 100
    // wide, that is 200, and the dots stand at 214, 228 and 242.
    double x = field.x() + (field.width() + field.textWidth()) / 2;
    for (const auto& [name, delay] : DOTS) title.find(name)->setX(x += SEARCHING_DOT_DISTANCE);
    // A title that is already there just gets its new text and dot places. Going on would slide it
    // in again and start a second blinking chain on each dot.
    if (title.isVisible()) return;
    title.setVisible(true);
    move(title).seconds(0.2).from(Y, TITLE_OUTSIDE_Y).to(Y, _title.y);
    for (const auto& [name, delay] : DOTS) blink(*title.find(name), delay);
}

/// First it fades out; then it comes, stays and goes, for ever.
void VersusFrame::blink(Node& dot, double delay) {
    // One round takes 0.25 s out, 0.3 s dark, 0.25 s in and 1.5 s lit, 2.3 s in all. It is the
    // same for each dot, so they keep the 0.2 s between them that their first delays gave.
    move(dot).seconds(SEARCHING_DOT_ALPHA_TIME).delay(delay).to(ALPHA, 0).then([this, &dot] {
        move(dot).seconds(SEARCHING_DOT_ALPHA_TIME).delay(SEARCHING_DOT_INVISIBLE_WAIT_TIME).to(ALPHA, 1).then([this, &dot] {
            blink(dot, SEARCHING_DOT_VISIBLE_WAIT_TIME);
        });
    });
}

// The title stays visible down there, and showTitle slides in a hidden one only, so
// removeSearching belongs between the two.
void VersusFrame::moveTitleAway() { move(screen.mcSearchingTitle).seconds(0.2).to(Y, TITLE_OUTSIDE_Y); }

void VersusFrame::removeSearching() {
    for (const auto& [name, delay] : DOTS) {
        Node& dot = *screen.mcSearchingTitle.find(name);
        // Breaks the endless chain of blink. The dot may have been caught half faded, hence the
        // full alpha after it.
        stopTweens(dot);
        dot.setAlpha(1);
    }
    screen.mcSearchingTitle.setVisible(false);
}

void VersusFrame::moveCancelAway(double seconds, double delay) {
    move(*screen.btnCancel).seconds(seconds).delay(delay).to(Y, _cancel.y - BAR_DISTANCE);
}

void VersusFrame::showChampions() {
    for (Clip* half : {&screen.mcBackground_left, &screen.mcBackground_right}) {
        half->find("mcShadow")->setVisible(false);
        half->find("mcChampion")->setVisible(true);
        move(*half->find("mcChampion")).seconds(0.35).from(ALPHA, 0).to(ALPHA, 1);
    }
}
