/*
 * Plays a prologue of three scenes as one timeline and then hands over to the next screen.
 * initialize notes the places of the panels and moves them out of view; startAnimation, which
 * needs those places, keeps the answer and fills the plan around four labelled times. The plan
 * finishes in ended, which removes this screen, adds the opening sequence and passes the answer on
 * to it.
 */
#include "client/campaign/sequences/KrScreenCampaignOpeningSequence.h"

#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/ImageUtils.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

namespace {
using Screen = KrScreenCampaignOpeningSequence;
const ScreenClass<Screen> KR_SCREEN_CAMPAIGN_OPENING_SEQUENCE;
const Ease::Function BACK = Ease::backOutBy(1);
}

KrScreenCampaignOpeningSequence::KrScreenCampaignOpeningSequence() { handler("startAnimation", &Screen::startAnimation); }

void KrScreenCampaignOpeningSequence::initialize() {
    SequenceScreen::initialize();
    setLanguageManagerScreenName("campaignOpeningSequence");
    // "2A" is both the key of a text and the end of a clip's name, mcScene2A.
    for (const char* scene : {"1", "2A", "2B", "2C"}) setDialog("mcScene" + std::string(scene), getScreenText(scene));
    updateTextAndFormat(txtScene3Title, getScreenText("theWorldNeeds"));
    _place1 = mcScene1.position();
    _place2A = mcScene2A.position();
    _place2B = mcScene2B.position();
    _place2C = mcScene2C.position();
    mcScene1.setY(-500);
    mcScene2A.setY(-500);
    mcScene2B.setX(-500);
    mcScene2C.setY(850);
    txtScene3Title.setAlpha(0);
    mcScene3.setVisible(false);
    // It falls in from twice its size: on a slow machine, little of that would be seen if its many lines were drawn anew on the way.
    mcScene3.addChild(ImageUtils::replaceByPicture({mcScene3.children().front().get()}));
    soundM->createMusic("music8_loop", "music8_loop");
}

void KrScreenCampaignOpeningSequence::startAnimation(Answer<> completed) {
    _completed = std::move(completed);
    plan->addLabel(SCENE_1, 0.3);
    plan->addLabel(SCENE_2_IN, 2.35);
    plan->addLabel(SCENE_2_OUT, 7.35);
    plan->addLabel(SCENE_3, 9.1);
    // The times below are offsets from these four, so what belongs to a label moves with it.
    const double first = plan->timeOf(SCENE_1), in = plan->timeOf(SCENE_2_IN), out = plan->timeOf(SCENE_2_OUT),
                 title = plan->timeOf(SCENE_3);

    playSound(first, "fireRocket1");
    move(mcScene1, {first, 0.5, Y, _place1.y, BACK});
    move(mcScene1, {first + 2, 0.25, Y, 500});

    playSound(in, "fireRocket1");
    move(mcScene2A, {in, 0.5, Y, _place2A.y, BACK});
    playSound(in + 1, "fireRocket1");
    move(mcScene2B, {in + 1, 0.5, X, _place2B.x, BACK});
    playSound(in + 2, "fireRocket1");
    move(mcScene2C, {in + 2, 0.5, Y, _place2C.y, BACK});

    // What changes on its way is painted anew in each frame, so nothing moves within the panels before the last one stands. They begin
    // one after another: the first frame of each takes longest.
    double begin = in + 2.5;
    // The last panel starts at 4.35 and stands at 4.85, so the pictures start at 4.85, 4.95 and
    // 5.05. They stop together at 7.35, as the panels leave.
    for (const Clip* panel : {&mcScene2A, &mcScene2B, &mcScene2C}) {
        Clip& picture = panel->child("mcPicture");
        plan->add(begin, &picture, &Clip::play);
        plan->add(out, &picture, &Clip::stop);
        begin += 0.1;
    }

    move(mcScene2A, {out, 0.25, X, -500});
    move(mcScene2B, {out, 0.25, Y, 500});
    move(mcScene2C, {out, 0.25, X, 850});
    move(txtScene3Title, {out + 0.25, 0.5, ALPHA, 1});

    move(txtScene3Title, {title, 0.2, ALPHA, 0});
    playSound(title, "doorsClose", 1.8);
    plan->add(title, [this] {
        mcScene3.setScale(2);
        mcScene3.setVisible(true);
    });
    // It lands at 9.6, springs back to 1.07 of its size and rests from 9.8 until it leaves at
    // 12.1.
    move(mcScene3, {title, 0.5, SCALE, 1, Ease::cubicIn});
    move(mcScene3, {title + 0.5, 0.1, SCALE, 1.07, Ease::linear});
    move(mcScene3, {title + 0.6, 0.1, SCALE, 1, Ease::linear});
    move(mcScene3, {title + 3, 0.25, X, 1300});
    plan->add(title + 3.25, this, &Screen::ended);
    plan->play();
}

void KrScreenCampaignOpeningSequence::ended() {
    plan->pause();
    removeMe();
    screensM->addScreen(SCR_OPENING_SEQUENCE);
    // The answer is not called here: the opening sequence calls it at its own end. That screen has
    // to be added before it can be told.
    screensM->tell(SCR_OPENING_SEQUENCE, "startAnimation", std::exchange(_completed, nullptr));
}
