/*
 * Shows three panels that slide in one after another, come alive with mechs, cards and sparks, and
 * slide out again. initialize sets the words; startAnimation then moves panels and elements to
 * their starting points and plans the way back to where the layout has them. Elements move within
 * their own panel, so their motions add to the panel's. When the plan is over, ended stops the
 * music, removes the screen and calls the answer.
 */
#include "client/campaign/sequences/KrScreenOpeningSequence.h"

#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrNotificationsManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"

namespace {
using Screen = KrScreenOpeningSequence;
const ScreenClass<Screen> KR_SCREEN_OPENING_SEQUENCE;
constexpr double OUT_OF_VIEW = 1000;
// Has to match the loop in startAnimation, where the third panel comes after two steps of 0.75.
constexpr double FIGHT = 1.5; // when the third panel comes
}

KrScreenOpeningSequence::KrScreenOpeningSequence() { handler("startAnimation", &Screen::startAnimation); }

void KrScreenOpeningSequence::initialize() {
    SequenceScreen::initialize();
    setWords();
}

/// The English ones are part of the pictures.
void KrScreenOpeningSequence::setWords() {
    // Without a text for the first key, a language gets the English pictures; the other two keys
    // aren't checked.
    const bool isEnglish = dataM->languageID == KrLanguageManager::LANGUAGE_ENGLISH || getSpecificText("introSequence_build").empty();
    const auto words = [&](const char* key) { return isEnglish ? "" : getSpecificText(key); };
    setDialog("mcFrame1", words("introSequence_build"));
    setDialog("mcFrame2", words("introSequence_upgrade"));
    setDialog("mcFrame3", words("introSequence_fight"));
    for (const Clip* frame : {&mcFrame1, &mcFrame2}) {
        Node& cover = frame->child("mcCover");
        cover.setVisible(!isEnglish);
    }
    Node& lettering = mcFrame3.child("mcEngText");
    lettering.setVisible(isEnglish);
}

// The element is displaced at once, not at its time, and its place is read just before. mcWeapon,
// with dy -120, waits 120 above its place and is back there at 0.1 + 0.6 = 0.7 seconds.
void KrScreenOpeningSequence::arrive(const Arrival& arrival, const Ease::Function& ease) {
    const Clip& frame = child(arrival.frame);
    Node& element = frame.child(arrival.element);
    const Point place = element.position();
    element.moveBy(arrival.dx, arrival.dy);
    move(element, {arrival.at, arrival.seconds, X, place.x, ease});
    move(element, {arrival.at, arrival.seconds, Y, place.y, ease});
}

void KrScreenOpeningSequence::startAnimation(Answer<> completed) {
    _completed = std::move(completed);
    double at = 0, leavesAt = 6;
    // The panels come at 0, 0.75 and 1.5 and leave at 6, 6.25 and 6.5. The last is out at 6.75,
    // just before ended at 6.8.
    for (Clip* frame : {&mcFrame1, &mcFrame2, &mcFrame3}) {
        const double x = frame->x();
        frame->setX(x - OUT_OF_VIEW);
        playSound(at, "fireRocket1");
        move(*frame, {at, 0.3, X, x});
        move(*frame, {leavesAt, 0.25, X, 900});
        at += 0.75;
        leavesAt += 0.25;
    }
    arrive({"mcFrame1", "mcMech", 200, 0, 0.1, 0.6});
    arrive({"mcFrame1", "mcWeapon", 0, -120, 0.1, 0.6});
    // The cards start when their panel stands, at 0.75 + 0.3. The farther one comes from, the
    // longer it takes: they arrive at 2.2, 2.35 and 2.5.
    arrive({"mcFrame2", "mcCard2", -30, 0, 1.05, 1.15}, Ease::exponentialOut);
    arrive({"mcFrame2", "mcCard3", -65, 0, 1.05, 1.3}, Ease::exponentialOut);
    arrive({"mcFrame2", "mcCard4", -100, 0, 1.05, 1.45}, Ease::exponentialOut);
    buildFight();
    for (const double second : {1, 2, 3}) addSparks(second);
    plan->add(6.8, this, &Screen::ended);
    plan->play();
}

void KrScreenOpeningSequence::buildFight() {
    arrive({"mcFrame3", "mcMech1", -150, 0, FIGHT, 2});
    for (const char* element : {"mcExplosion", "mcMech2", "mcRays"}) arrive({"mcFrame3", element, -30, 0, FIGHT, 2.5});
    const Clip& mech = mcFrame3.child("mcMech1");
    Node &fire = mech.child("mcFire"), &explosion = mcFrame3.child("mcExplosion"), &rays = mcFrame3.child("mcRays");
    const double width = fire.width();
    // The fire starts 120 wider than it is drawn and shrinks while the mech slides in, both in 2
    // seconds.
    fire.setWidth(width + 120);
    move(fire, {FIGHT, 2, WIDTH, width});
    move(explosion, {FIGHT, 2.5, SCALE, 2});
    move(explosion, {FIGHT, 2.5, ROTATION, 40});
    move(rays, {FIGHT, 2.5, SCALE, 1.2});
    move(rays, {FIGHT, 2.5, ROTATION, 80});
    for (const char number : {'1', '2', '3', '4', '5', '6'}) {
        // Spark and target share a parent, so the target's coordinates can be used for the spark
        // as they are.
        Node &spark = mcFrame3.child(std::string("mcSpark") + number), &target = mcFrame3.child(std::string("mcSparkTarget") + number);
        move(spark, {FIGHT, 2.5, X, target.x()});
        move(spark, {FIGHT, 2.5, Y, target.y()});
    }
}

void KrScreenOpeningSequence::addSparks(double at) {
    plan->add(at, [this] {
        constexpr std::pair<const char*, uint32_t> PLACES[]{{"mcSparksPosition1", 9}, {"mcSparksPosition2", 14}, {"mcSparksPosition3", 9}};
        // One call asks for 3 x (9 + 14 + 9) = 96 sparks.
        for (const auto& [marker, waves] : PLACES) {
            const Node& place = mcFrame1.child(marker);
            effectsM->createSparksMC(mcFrame1, {.at = place.position(),
                                                .countPerWave = 3,
                                                .waves = waves,
                                                .lifeTicks = 30,
                                                .colour = "blue",
                                                .reactsToFloor = false,
                                                .scale = 0.7});
        }
    });
}

/// Whoever is told finds nothing moving.
void KrScreenOpeningSequence::notifyRemoved() {
    stopAllTweens();
    KrBaseScreen::notifyRemoved();
}

void KrScreenOpeningSequence::ended() {
    soundM->removeAllMusic();
    KrNotificationsManager::gi(); // asks for the player's permission
    // The answer is taken out first and called last, from a local variable, so it doesn't depend
    // on the screen once that is removed.
    Answer<> completed = std::exchange(_completed, nullptr);
    removeMe();
    completed();
}
