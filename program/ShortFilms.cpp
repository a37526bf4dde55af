/*
 * Plays a film over the stage and reports it as an advertising network does. The film only signals
 * that it has run out or was closed; the network turns that into reports for a video or an
 * interstitial, by the kind noted when it was shown. One film runs at a time.
 */
#include "program/ShortFilms.h"

#include "client/kit/buttons/KrBasicButton.h"
#include "runtime/display/Clip.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"

/// Covers the game, which hears no touches meanwhile.
class ShortFilm final : public Clip {
public:
    ShortFilm() {
        for (const char* touch : {POINTER_DOWN, POINTER_CLICK}) on(touch, this, &ShortFilm::keepFromGame);
        btnClose.on(HIT, this, &ShortFilm::close);
        everyFrame(this, &ShortFilm::showTimeLeft);
    }

private:
    void keepFromGame(const Event& event) { event.isStopped = true; }
    void close() { dispatch(VIDEO_CLOSED); }
    void showTimeLeft() {
        const int left = totalFrames() - currentFrame();
        txtSeconds.setText(std::to_string(int(std::ceil(left / FRAMES_PER_SECOND))));
        if (left > 0) return;
        // Stopped first, so that the end is told once.
        stopEveryFrame(this, &ShortFilm::showTimeLeft);
        dispatch(VIDEO_ENDED);
    }

    TextField& txtSeconds = child("txtSeconds");
    KrBasicButton& btnClose = child("btnClose");
};

ShortFilms::ShortFilms(Ref<Stage> stage) : _stage(std::move(stage)) {}
ShortFilms::~ShortFilms() {
    // The stage holds the film too, and would go on showing it.
    if (_film) _film->removeFromParent();
}

void ShortFilms::setUp(const std::string&) {
    _isSetUp = true;
    for (const char* report : {INTERSTITIAL_SET_UP, VIDEO_SET_UP, VIDEO_AVAILABILITY_CHANGED}) tell(report);
}

void ShortFilms::loadInterstitial() { after(0, this, &ShortFilms::loaded); }

void ShortFilms::loaded() {
    _isLoaded = true;
    dispatch(INTERSTITIAL_READY);
}

void ShortFilms::showInterstitial(const std::string&) { show(false); }
void ShortFilms::showVideo(const std::string&) { show(true); }

void ShortFilms::show(bool isForReward) {
    // Refused before anything changes, because the running film still needs its own _isForReward
    // when it closes.
    if (_film) return tell(isForReward ? VIDEO_SHOW_FAILED : INTERSTITIAL_SHOW_FAILED);
    _isForReward = isForReward;
    // After a film of either kind, an interstitial has to be loaded again.
    _isLoaded = false;
    _film = make<ShortFilm>();
    _film->on(VIDEO_ENDED, this, &ShortFilms::ended);
    _film->on(VIDEO_CLOSED, this, &ShortFilms::closed);
    _stage->addChild(_film);
    for (const char* report : isForReward ? std::array{VIDEO_OPENED, VIDEO_STARTED} : std::array{INTERSTITIAL_OPENED, INTERSTITIAL_SHOWN})
        tell(report);
}

/// Whoever has seen it all is rewarded before it closes.
void ShortFilms::ended() {
    if (_isForReward)
        for (const char* report : {VIDEO_ENDED, VIDEO_REWARDED}) dispatch(report);
    closed();
}

void ShortFilms::closed() {
    if (!_film) return;
    // _film is empty before the report goes out, so a listener that asks at once finds the next
    // video available.
    std::exchange(_film, nullptr)->removeFromParent();
    dispatch(_isForReward ? VIDEO_CLOSED : INTERSTITIAL_CLOSED);
}
