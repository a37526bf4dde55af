/*
 * Plays a shouted line as one run through an 88-frame clip: shout sets the text, builds a plate to
 * its width and drives the frame by a tween, after which rest puts the clip back on frame 1. The
 * tween of the current stage is kept in _running, which isShouting reads.
 */
#include "client/battle/controls/KrBattleAnnouncer.h"

#include "runtime/text/TextField.h"

namespace {
const ClipClass<KrBattleAnnouncer> KR_BATTLE_ANNOUNCER;

constexpr int FRAMES = 88, WIGGLE_BEGINS = 11, WIGGLE_ENDS = 30;
constexpr double PLATE_HEIGHT = 82, PLATE_ENDS = 170;
}

void KrBattleAnnouncer::rest() {
    _running.stop();
    stopAt(1);
}

void KrBattleAnnouncer::shout(const std::string& text, const Shout& shout) {
    rest();
    txtAnnouncer.setText(text);
    txtAnnouncer.setFormat({.colour = shout.colour});
    const double width = txtAnnouncer.textWidth() + PLATE_ENDS;
    mcBanner.removeChildren();
    const auto plate = makeClip("announcer", width, PLATE_HEIGHT);
    plate->setPosition(-width / 2, -PLATE_HEIGHT / 2);
    mcBanner.addChild(plate);
    setScale(shout.scale);

    const auto play = [this, seconds = shout.seconds](int from, int to) {
        _running = tween(*this, this).seconds(seconds * (to - from) / FRAMES).ease(Ease::linear).to(FRAME, to);
    };
    const auto playToEnd = [this, play](int from) {
        play(from, FRAMES);
        _running.then([this] { rest(); });
    };
    if (shout.wiggles) return playToEnd(0);
    play(0, WIGGLE_BEGINS);
    // Without the wiggle, frames 11 to 30 are jumped over but their time is waited out, so the
    // length stays the same: of 2 seconds, 0.25 lead in, 0.43 stand still and 1.32 play the rest.
    _running.then([this, playToEnd, seconds = shout.seconds] {
        stopAt(WIGGLE_ENDS);
        _running = tween(*this, this).delay(seconds * (WIGGLE_ENDS - WIGGLE_BEGINS) / FRAMES).then([playToEnd] { playToEnd(WIGGLE_ENDS); });
    });
}
