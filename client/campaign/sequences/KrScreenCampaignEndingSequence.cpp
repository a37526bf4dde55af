/*
 * Plays an epilogue as one timeline: two panels slide in and out, a second scene fades in and
 * grows, then a third drops down with stars, sparks and the player's mech. initialize must come
 * first, since it notes where scenes belong and moves them away; startAnimation then fills the
 * plan and starts it. The plan calls startEffects, showMech and waitForTap in that order. Sparks
 * and mech run outside the plan until tapped stops them and removes the screen.
 */
#include "client/campaign/sequences/KrScreenCampaignEndingSequence.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechTeases.h"
#include "client/screens/ScreenClass.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/RandomUtils.h"
#include "runtime/input/PointerEvent.h"

namespace {
using Screen = KrScreenCampaignEndingSequence;
const ScreenClass<Screen> KR_SCREEN_CAMPAIGN_ENDING_SEQUENCE;
constexpr int SPARKS = 60;
// The fading is the tail of the flight and starts 2.8 - 0.8 = 2 seconds after the launch. It must
// stay shorter than the flight, or that delay would be negative.
constexpr double SPARK_WAY = 225, SPARK_SECONDS = 2.8, SPARK_FADING = 0.8;
constexpr uint32_t FRAMES_OF_TEASES[]{30, 80};
constexpr double PI = 3.14159265358979;
}

// A pointer to a method carries no default arguments, so the mode 0 of the declaration is given
// here again.
KrScreenCampaignEndingSequence::KrScreenCampaignEndingSequence() { handler("startAnimation", &Screen::startAnimation, {0}); }
KrScreenCampaignEndingSequence::~KrScreenCampaignEndingSequence() = default;

void KrScreenCampaignEndingSequence::initialize() {
    SequenceScreen::initialize();
    setLanguageManagerScreenName("campaignEndingSequence");
    setDialog("mcScene1B", getScreenText("1"));
    setDialog("mcScene2", getScreenText("2A"));
    updateTextAndFormat(mcScene2.child("txtTitle"), getScreenText("2B"));
    updateTextAndFormat(mcScene3.child("txtTitle1"), getScreenText("3A"));
    updateTextAndFormat(mcScene3.child("txtTitle2"), getScreenText("3B"));
    _place1A = mcScene1A.position();
    _place1B = mcScene1B.position();
    _place3 = mcScene3.position();
    mcScene1A.setX(-820);
    mcScene1B.setX(-820);
    mcScene3.setY(-500);
    mcScene3.setVisible(false); // its rays reach far down
    mcScene2.setAlpha(0);
    soundM->resetMusicTrackParameters(); // or the music of a short last battle would go on here
    soundM->createMusic("music8_loop", "music8_loop");
}

void KrScreenCampaignEndingSequence::startAnimation(uint32_t mode) {
    mode = std::min(mode, KrSinglePlayerManager::NUM_DIFFICULTY_MODES - 1);
    // Modes count from 0. With mode 2, stars 0 and 1 show frame 2 at once, and star 2 is left for
    // animateStar.
    for (uint32_t earned = 0; earned < mode; ++earned) {
        Clip& star = mcScene3.child("mcStar" + std::to_string(earned));
        star.stopAt(2);
    }
    Clip& star = mcScene3.child("mcStar" + std::to_string(mode));
    mcScene3.addChild(&star);
    star.setScale(0.2);

    playSound(0.3, "fireRocket1");
    move(mcScene1A, {0.3, 0.5, X, _place1A.x});
    playSound(0.55, "fireRocket1");
    move(mcScene1B, {0.55, 0.5, X, _place1B.x});
    move(mcScene1A, {4.05, 0.25, X, 820});
    move(mcScene1B, {4.3, 0.25, X, 820});

    playSound(4.55, "godModeAngry1");
    // The effects start five seconds before the third scene is seen: the last sparks set off at
    // about 7.55, so at 9.6 they are already spread out.
    plan->add(4.55, this, &Screen::startEffects);
    mcScene2.setScale(0.5);
    move(mcScene2, {4.55, 1.5, ALPHA, 1});
    move(mcScene2, {4.55, 1.5, SCALE, 1});
    TextField& title = mcScene2.child("txtTitle");
    title.setAlpha(0);
    move(title, {7.05, 0.7, ALPHA, 1});
    move(mcScene2, {9.05, 0.25, X, 1220});
    plan->add(9.3, this, &Screen::showMech);

    plan->add(9.6, [this] { soundM->removeAllMusic(); });
    playSound(9.6, "missionComplete");
    plan->add(9.6, [this] { mcScene3.setVisible(true); });
    move(mcScene3, {9.6, 0.25, Y, _place3.y});
    animateStar(star, 9.85);
    plan->add(10.75, this, &Screen::waitForTap);
    plan->play();
}

// The star grows from 0.2 to 1.5 of its size while it turns half white, then settles in its own
// colour. From 9.85 that takes 0.6 + 0.3 seconds, so waitForTap is planned for 10.75.
void KrScreenCampaignEndingSequence::animateStar(Clip& star, double at) {
    const Property white = tintBy(0xFFFFFF);
    plan->add(at, [&star] { star.stopAt(2); });
    move(star, {at, 0.6, SCALE, 1.5});
    move(star, {at, 0.6, white, 0.5});
    move(star, {at + 0.6, 0.3, SCALE, 1});
    move(star, {at + 0.6, 0.3, white, 0});
}

void KrScreenCampaignEndingSequence::startEffects() {
    Node& glow = mcScene3.child("mcGlow");
    tween(glow, this).seconds(40).ease(Ease::linear).by(ROTATION, 360).repeat(-1);
    Container& holder = mcScene3.child("mcSparksHolder");
    for (int i = 0; i < SPARKS; ++i) {
        const auto spark = makeClip(chance(2) == 0 ? "spark0" : "spark1");
        spark->setAlpha(0);
        holder.addChild(spark);
        flySpark(spark, RandomUtils::getRandom(0, 3));
    }
}

// The end of a flight starts the next one without delay, so the same 60 nodes are used again and
// again. The random delay of the first flight keeps them from leaving in step.
void KrScreenCampaignEndingSequence::flySpark(const Ref<Node>& spark, double delay) {
    after(delay, this, [this, spark] {
        const double angle = RandomUtils::getRandom(0, 2 * PI);
        spark->setPosition(0, 0);
        spark->setAlpha(1);
        tween(*spark, this)
            .seconds(SPARK_SECONDS)
            .to(X, std::cos(angle) * SPARK_WAY)
            .to(Y, std::sin(angle) * SPARK_WAY)
            .then([this, spark] { flySpark(spark, 0); });
        tween(*spark, this).delay(SPARK_SECONDS - SPARK_FADING).seconds(SPARK_FADING).to(ALPHA, 0);
    });
}

// The player's mech celebrates.

void KrScreenCampaignEndingSequence::showMech() {
    const auto mech = dataM->playersData[KrDataManager::ONLINE_PLAYER_ID]->mechStructures[1];
    // Without a mech or a torso _mech stays empty, and the scene goes on without it.
    if (!mech || mech->torso == 0) return;
    _mech = make<KrMechView>();
    _mech->initialize(KrDataManager::ONLINE_PLAYER_ID, "hanger", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, 0.8);
    // The callback holds its own Ref, so the view is still there if _mech is emptied before it
    // runs.
    _mech->buildMech(*mech, [view = _mech] {
        view->setY(-view->getSizerHeightFromCenterToBottom());
        view->breathing->activateBreathing();
    });
    Container& holder = mcScene3.child("mcMechHolder");
    holder.addChild(_mech);
    everyFrame(this, &Screen::stepMech);
}

void KrScreenCampaignEndingSequence::stepMech() {
    if (!_mech) return;
    _mech->onEnterFrameTrigger();
    // Counted in calls, not seconds: the 30th and the 80th after showMech.
    if (const uint32_t frame = ++_mechFrames; std::ranges::find(FRAMES_OF_TEASES, frame) != std::end(FRAMES_OF_TEASES))
        _mech->teases->activateTease(2);
}

// A tap closes it, or the back key, but only at the end.

void KrScreenCampaignEndingSequence::waitForTap() {
    on(POINTER_CLICK, this, &Screen::tapped);
    handler("backClicked", &Screen::tapped);
}

void KrScreenCampaignEndingSequence::tapped() {
    plan->pause();
    if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
    // The glow repeats without end and the sparks renew themselves, so neither would stop by
    // itself.
    stopTweensOf(this);
    stopEveryFrame(this, &Screen::stepMech);
    removeMe();
}
