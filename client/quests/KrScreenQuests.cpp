/*
 * Shows the daily quests or the achievements as a strip of views that the finger can drag, and
 * claims the reward of a view that is tapped. Opening asks the manager for the quests and hides
 * the tabs; onQuestsDataUpdated then builds the strip, shows the tabs and starts the clock. When
 * the day has run out, the clock stops and the quests are loaded again, which closes the circle.
 * The tab, the marked quest and the list of views are shared by all these steps, and showList
 * brings them together.
 */
#include "client/quests/KrScreenQuests.h"

#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "client/utils/TimeUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

namespace {
const ScreenClass<KrScreenQuests> KR_SCREEN_QUESTS;

constexpr int32_t DAILY = 1, ACHIEVEMENTS = 2;
constexpr double OPEN_Y = 52, OPENING_SECONDS = 0.5, CLOSING_SECONDS = 0.3, LONGEST_TAP = 50, FASTEST_TAP = 2;
}

KrScreenQuests::KrScreenQuests() {
    member("btnClose", btnClose);
    handler("doOpenAnim", &KrScreenQuests::doOpenAnim, {1, -1});
    handler("onQuestsDataUpdated", &KrScreenQuests::onQuestsDataUpdated);
    handler("backClicked", &KrScreenQuests::backClicked);
}
KrScreenQuests::~KrScreenQuests() = default;

void KrScreenQuests::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("quests");
    createButton("btnClose", "pictureB", {.picture = "interface_cancel", .click = {this, &KrScreenQuests::backClicked}});
    for (const int32_t tab : {DAILY, ACHIEVEMENTS}) {
        updateTextAndFormat(background(tab).child("txtTab1"), getScreenText("dailyQuests"));
        updateTextAndFormat(background(tab).child("txtTab2"), getScreenText("achievements"));
    }
    updateTextAndFormat(background(DAILY).child("txtTimer"), "");
    updateTextAndFormat(txtLoading, getGeneralText("loading"));
    mcTab1Btn.on(HIT, this, &KrScreenQuests::dailyTabClicked);
    mcTab2Btn.on(HIT, this, &KrScreenQuests::achievementsTabClicked);
    mcListSizer.on(POINTER_DOWN, this, &KrScreenQuests::pressed);
    on(POINTER_WHEEL, this, &KrScreenQuests::wheelTurned);
    screensM->screenLayers->stagePointer->on(POINTER_UP, this, &KrScreenQuests::released); // wherever the finger is lifted
    screensM->screenLayers->stagePointer->on(POINTER_LEFT_STAGE, this, &KrScreenQuests::lost);
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrScreenQuests::secondPassed);
    refreshCounters();
    loadQuestsData();
}

void KrScreenQuests::doOpenAnim(int32_t tab, int32_t questID) {
    // Whatever isn't the daily tab opens the achievements.
    _tab = tab == DAILY ? DAILY : ACHIEVEMENTS;
    _markedQuestID = questID;
    for (const int32_t each : {DAILY, ACHIEVEMENTS}) background(each).setAlpha(each == _tab ? 1 : 0);
    stopTween(*this, Y);                   // it may still be closing, and would take this opening with it
    // Visible tabs mean that the data has arrived. Before that the list is left to
    // onQuestsDataUpdated, since showList uses up the marked quest and would waste it on a list
    // without quests.
    if (mcTab1Btn.isVisible()) showList(); // of the other tab
    setY(-STAGE_HEIGHT);
    tween(*this, this).seconds(OPENING_SECONDS).to(Y, OPEN_Y);
}

void KrScreenQuests::backClicked() {
    screensM->touchDispatch->disableNextClickForMobile = true;
    screensM->tellIfOpened(SCR_MAIN_MENU, "onHideQuestsScreen");
    // The screen is removed only at the end of the slide, so until then doOpenAnim can stop it and
    // bring the screen back.
    tween(*this, this).seconds(CLOSING_SECONDS).to(Y, -STAGE_HEIGHT).then(this, &KrScreenQuests::removeMe);
}

void KrScreenQuests::notifyRemoved() {
    _timer->stop();
    KrBaseScreen::notifyRemoved();
}

// Data.

void KrScreenQuests::loadQuestsData() {
    for (Node* tab : {&mcTab1Btn, &mcTab2Btn}) tab->setVisible(false);
    for (Node* sign : {&iconLoading, static_cast<Node*>(&txtLoading)}) {
        sign->setVisible(true);
        sign->setAlpha(0);
        tween(*sign, this).seconds(1.5).to(ALPHA, 1);
    }
    dataM->questsManager->loadQuestData();
}

void KrScreenQuests::onQuestsDataUpdated() {
    dataM->questsManager->resetNew();
    for (Node* sign : {&iconLoading, static_cast<Node*>(&txtLoading)}) {
        // The signs may still be fading in from loadQuestsData.
        stopTweens(*sign);
        sign->setVisible(false);
    }
    showList();
    for (Node* tab : {&mcTab1Btn, &mcTab2Btn}) tab->setVisible(true);
    refreshCounters();
    // Needed after each answer, because secondPassed stops the clock before it asks.
    _timer->start();
    showSecondsLeft();
}

void KrScreenQuests::refreshCounters() {
    const std::pair<TextHolder&, uint32_t> counters[]{{mcCounter1, KrQuestsManager::TYPE_DAILY_QUEST},
                                                      {mcCounter2, KrQuestsManager::TYPE_ACHIEVEMENT_QUEST}};
    for (const auto& [counter, type] : counters) {
        const uint32_t completed = dataM->questsManager->getNumOfCompletedQuests(type);
        counter.setVisible(completed > 0);
        if (completed > 0) counter.setText(std::to_string(completed));
    }
}

int32_t KrScreenQuests::showSecondsLeft() {
    // The manager's count goes below 0 while the new day is awaited; the player sees 0.
    const int32_t left = std::max(dataM->questsManager->dailyQuestsSecLeft(), 0);
    updateTextAndFormat(background(DAILY).child("txtTimer"), TimeUtils::formatTimeLeft(left));
    return left;
}

/// A server whose day isn't over yet is asked once a second.
void KrScreenQuests::secondPassed() {
    if (showSecondsLeft() > 0) return;
    // Stopped until the answer comes, so a slow server isn't asked again in the meantime.
    _timer->stop();
    loadQuestsData();
}

// The list.

void KrScreenQuests::selectTab(int32_t tab) {
    // Both are looked up before _tab changes. Choosing the same tab again just rebuilds the list.
    Clip &before = background(_tab), &now = background(tab);
    _tab = tab;
    showList();
    if (&before == &now) return;
    before.setAlpha(1);
    // The new background must lie above the old one, which stays opaque, or its fade would go on
    // unseen beneath.
    if (positionOf(&before) > positionOf(&now)) swapChildren(&before, &now);
    now.setAlpha(0);
    tween(now, this).seconds(0.12).to(ALPHA, 1);
}

void KrScreenQuests::showList() {
    _finger = {};
    // A press that began on the old views must not claim what lies under the finger in the new
    // list, so its release is ignored.
    _isPressed = false;
    mcTileListHolder.removeChildren();
    _views.clear();
    mcTileListHolder.setX(mcListSizer.x());
    using Quests = KrQuestsManager;
    const std::vector<uint32_t> types = _tab == DAILY ? std::vector<uint32_t>{Quests::TYPE_DAILY_QUEST}
                                                      : std::vector<uint32_t>{Quests::TYPE_ACHIEVEMENT_QUEST, Quests::TYPE_SALE_QUEST};
    for (const auto& quest : dataM->questsManager->getQuestsOfTypes(types)) {
        const bool isDaily = quest->type == Quests::TYPE_DAILY_QUEST;
        // The first arm is converted explicitly, as the two kinds of view need a common type here.
        const Ref<KrQuestView> view = isDaily ? Ref<KrQuestView>(make<KrDailyQuestView>()) : make<KrAchievementQuestView>();
        view->setX(view->width() * double(_views.size()));
        // Compared as signed 64 bits, so that -1, for no quest, can't turn into a large unsigned
        // id.
        view->setData(*quest, int64_t(quest->questID) == _markedQuestID);
        view->on(HIT, this, &KrScreenQuests::viewClicked);
        mcTileListHolder.addChild(view);
        _views.push_back(view);
    }
    // The mark serves for one list: changing tabs or new data shows the quests without it.
    _markedQuestID = -1;
}

void KrScreenQuests::viewClicked(const Event& event) { claimReward(dynamic_cast<const KrQuestView&>(*event.current).playerQuestID); }

void KrScreenQuests::claimReward(int32_t playerQuestID) {
    // Looked up at the tap, as the quest may have changed or gone since the view was built.
    const auto playerQuest = dataM->questsManager->getPlayerQuest(playerQuestID);
    if (playerQuest && playerQuest->isReadyToClaim()) dataM->questsManager->claimQuestReward(playerQuestID);
}

// The finger.

double KrScreenQuests::pointerX() const { return screensM->screenLayers->stagePointer->pointer().x - x(); }

void KrScreenQuests::pressed() {
    _isPressed = true;
    _finger.press(pointerX());
}

void KrScreenQuests::onEnterFrameTrigger() {
    const double speed = _finger.step(pointerX());
    // A strip that fits stays where it is. moveStrip relies on this: with a narrower one its lower
    // bound would exceed the upper, which std::clamp doesn't allow.
    if (speed != 0 && mcTileListHolder.width() > mcListSizer.width()) moveStrip(mcTileListHolder.x() + speed);
}

void KrScreenQuests::moveStrip(double x) {
    // The least x, at which the strip's right end meets that of the sizer. With left at 10, a
    // sizer of 600 and a strip of 900, x runs from -290 to 10.
    const double left = mcListSizer.x(), rightmost = left + mcListSizer.width() - mcTileListHolder.width();
    mcTileListHolder.setX(std::clamp(x, rightmost, left));
}

// A pointer that leaves the stage ends the drag without counting as a tap.
void KrScreenQuests::lost() {
    _isPressed = false;
    _finger.release();
}

void KrScreenQuests::released() {
    // The whole stage reports here, so a lift counts only if the press began on the list.
    if (!std::exchange(_isPressed, false)) return;
    // Both must hold: a finger that moved just 30 but is still going at 5 is swiping.
    const bool isTap = _finger.travelled() < LONGEST_TAP && std::abs(_finger.speed()) < FASTEST_TAP;
    _finger.release();
    if (!isTap || _views.empty()) return;
    // A tab holds one kind of view, so the first one's width serves for all. With views 150 wide
    // and the strip at -200, a pointer at 130 gives 330 / 150, hence place 2, the third view.
    // Rounding down keeps a point left of the strip negative, where a plain cast would make -0.3
    // the first view.
    const double place = std::floor((pointerX() - mcTileListHolder.x()) / _views.front()->width());
    if (place >= 0 && place < double(_views.size())) claimReward(_views[size_t(place)]->playerQuestID);
}
