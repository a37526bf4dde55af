/*
 * Dresses the main menu with flickering lamps, a picture for a special event and falling
 * snowflakes or leaves. initialize plans the flicker and reads both events from the server's
 * settings; the flicker itself waits for playLightFlicker, which needs that plan to exist. Falling
 * has no end of its own, as the end of one swing starts the next, so remove has to take the pieces
 * out of their holder.
 */
#include "client/menu/MenuScenery.h"

#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/menu/KrScreenMainMenu.h"
#include "client/utils/RandomUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/value/Json.h"

namespace {
constexpr int PIECES = 30;
constexpr double MARGIN = 70, ABOVE = -50, SECONDS_OF_A_SWING = 4, SWING = 200, TURN = 30, DROP = 50;

/// One that the server has set, if it is on. A setting that can't be read is none.
Value currentEvent(std::string_view setting, std::string_view duration, double secondsPerUnit) {
    // Times are in seconds, so an event of 48 hours, at 3600 a unit, ends 172,800 after its start.
    // Both ends count as on. Without a duration the end equals the start.
    const KrDataManager& data = *KrDataManager::gi();
    Value event;
    try {
        event = data.getStructuredSetting(setting);
    } catch (const JsonError&) {
        return {};
    }
    if (!event.isObject() || event["startTime"].isNothing()) return {};
    const double start = event["startTime"].toReal(), end = start + event[duration].toReal(0) * secondsPerUnit;
    return start <= data.currentTime() && data.currentTime() <= end ? event : Value();
}
}

void MenuScenery::initialize() {
    planLightFlicker();
    showEventPicture();
    startFallingPieces();
}

void MenuScenery::remove() {
    if (_lightFlicker) _lightFlicker->pause();
    Container& holder = menu.child("mcSnowFlakesHolder");
    holder.removeChildren();
}

// The lamps.

void MenuScenery::planLightFlicker() {
    _lightFlicker = make<TweenPlan>(&menu);
    double at = 0;
    const auto flicker = [&](double dark, double darkMore, double lit, double litMore) {
        // The first pair sets how long to wait before the light goes out, the second how long
        // before it comes back. With chance() at 0.5, the first two calls switch it off at 0, on
        // at 0.65, off at 0.7 and on at 1.0.
        at += dark + darkMore * chance();
        _lightFlicker->add(at, [this] { showLight(false); });
        at += lit + litMore * chance();
        _lightFlicker->add(at, [this] { showLight(true); });
    };
    flicker(0, 0, 0.5, 0.3);
    flicker(0.03, 0.04, 0.15, 0.3);
    for (int more = chance() < 0.5 ? 3 : 2; more > 0; --more) flicker(0.03, 0.03, 0.03, 0.1);
}

void MenuScenery::playLightFlicker() { _lightFlicker->play(); }

void MenuScenery::showLight(bool isOn) {
    menu.find("mcBgLight")->setVisible(isOn);
    menu.find("mcBgDark")->setVisible(!isOn);
}

// Seasons.

void MenuScenery::showEventPicture() {
    const std::string picture = currentEvent("specialEventImagesData", "durationInHours", 3600)["mainMenu"].toText();
    Container& holder = menu.child("mcSpecialEventImageHolder");
    if (!picture.empty()) holder.addChild(externalAssetsM->getAsset("general", picture));
}

void MenuScenery::startFallingPieces() {
    const Value season = currentEvent("snowFlakesData", "durationInDays", 86'400);
    if (season.isNothing()) return;
    Container& holder = menu.child("mcSnowFlakesHolder");
    holder.setTakesInput(false); // whoever taps a mech may meet one
    holder.setChildrenTakeInput(false);
    for (int i = 0; i < PIECES; ++i) {
        const auto piece = createPiece(season["effect"].toText() == "leaves");
        holder.addChild(piece);
        // Starts are spread over up to 60 seconds, so that the pieces come down scattered and not
        // as one row.
        fall(*piece, chance() < 0.5 ? 1 : -1, chance() * 2 * PIECES);
    }
}

Ref<Node> MenuScenery::createPiece(bool isLeaf) {
    const auto piece = makeClip(isLeaf ? "mcLeaf" + std::to_string(1 + chance(4)) : "mcSnowFlake");
    piece->setRotation(isLeaf ? RandomUtils::getRandom(-30, 30) : RandomUtils::getRandom(0, 360));
    const double size = RandomUtils::getRandom(0.3, 1.2);
    // A negative width mirrors the leaf, which gives more shapes from the same clips.
    piece->setScale(isLeaf && chance() < 0.5 ? -size : size, size);
    piece->setPosition(RandomUtils::getRandom(MARGIN, STAGE_WIDTH - MARGIN), ABOVE);
    return piece;
}

/// It swings to one side, and then to the other, until it is taken away.
void MenuScenery::fall(Node& piece, int side, double delay) {
    // Past the bottom it goes back above the stage: a piece 10 below the edge goes on at -40.
    if (piece.y() > STAGE_HEIGHT) piece.moveBy(0, ABOVE - STAGE_HEIGHT);
    // Worked out before the tweens move the piece, so that both halves of the drop add up to
    // exactly DROP.
    const double end = piece.y() + DROP;
    tween(piece, &menu)
        .delay(delay)
        .seconds(SECONDS_OF_A_SWING)
        .ease(Ease::cubicBoth)
        .by(X, side * SWING)
        .by(ROTATION, side * TURN)
        .then([this, &piece, side] { fall(piece, -side, 0); });
    tween(piece, &menu).delay(delay).seconds(1).ease(Ease::quadraticIn).by(Y, DROP / 2);
    // The drop takes 1 + 2.95 seconds and so ends just before the swing's 4. The next fall reads y
    // when the swing is done, and must find it at rest.
    tween(piece, &menu).delay(delay + 1).seconds(SECONDS_OF_A_SWING - 1.05).ease(Ease::backOutBy(3)).to(Y, end);
}
