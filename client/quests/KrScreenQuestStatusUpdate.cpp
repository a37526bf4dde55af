#include "client/battle/versus/KrScreenVS.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/kit/widgets/KrBar.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "client/utils/ColourText.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

#include <deque>
#include <functional>

namespace {
constexpr uint32_t MESSAGE_DURATION_FOR_SINGLE_MESSAGE = 175, MESSAGE_DURATION_FOR_MULTIPLE_MESSAGES = 125;
constexpr double SCREEN_ORIGIN_Y_POS = -120, SLIDE_SECONDS = 0.3, RETURN_SECONDS = 0.2, LIGHT_STEP = 50;
constexpr uint32_t LIGHT_TICKS = 12, TICKS_BEFORE_FILLING = 20, TICKS_TO_READ = 70;

/// Where there is room between the buttons: on the screen's title, or below the top bar. Everywhere else notices wait: in battles and on
/// maps, and while the player is asked something or looks at what he has earned.
constexpr Point ON_TITLE{0, 4}, BELOW_TOP_BAR{0, 56}, BESIDE_KIN_STORE{-59, 52};
constexpr std::pair<std::string_view, Point> PLACES[]{
    {SCR_MAIN_MENU, BELOW_TOP_BAR},
    {SCR_MULTIPLAYER_LADDER, BESIDE_KIN_STORE},
    {SCR_BASE_BUILDING_MAIN, BELOW_TOP_BAR},
    {SCR_WORKSHOP, ON_TITLE},
    {SCR_HANGER_UPGRADE, ON_TITLE},
    {SCR_MISSION_WORLD_MAP, ON_TITLE},
    {SCR_VS, ON_TITLE}, // while an opponent is sought
};
}

/// Slides in from above when a quest is done or has come further: one notice after another.
class KrScreenQuestStatusUpdate final : public KrBaseScreen {
public:
    KrScreenQuestStatusUpdate() {
        handler("showQuestStatus", &KrScreenQuestStatusUpdate::showQuestStatus);
        handler("forgetBet", &KrScreenQuestStatusUpdate::forgetBet);
        handler("forgetQuest", &KrScreenQuestStatusUpdate::forgetQuest);
    }
    void initialize() override;
    void onEnterFrameTrigger() override;
    void showQuestStatus(const KrQuestStatusUpdateData& status);
    void forgetBet();                   ///< which is over: nothing that was said of it is true any more
    void forgetQuest(uint32_t questID); ///< whose reward the player has: he knows

private:
    void forget(const std::function<bool(const KrQuestStatusUpdateData&)>& isOver);
    void showFirst();
    void showNext();
    void showCompletion(const KrQuestStatusUpdateData& status);
    void showProgress(const KrQuestStatusUpdateData& status);
    void barFilled(double fill);
    void slide(double y, double seconds) { tween(*this, this).seconds(seconds).to(Y, y); }
    std::optional<Point> place() const;
    void clicked() { _ticksLeft = 1; }

    Clip& mcBackground = child("mcBackground");
    Clip& mcLightWindow = child("mcLightWindow"); // the plate
    Node& mcLightEffect = mcLightWindow.child("mcLightEffect");
    TextField& txtQuestCompleted = child("txtQuestCompleted");
    TextField& txtQuestProgressUpdateDesc = child("txtQuestProgressUpdateDesc");
    TextField& txtQuestProgressUpdateValue = child("txtQuestProgressUpdateValue");
    KrBar& mcProgressBar = child("mcProgressBar");
    const double _lightX = mcLightEffect.x();

    std::deque<KrQuestStatusUpdateData> _queue; // the first one is shown
    uint32_t _ticksLeft = 0, _ticksShown = 0, _lightTicks = 0;
    std::optional<Point> _place; // none while it waits above the display
    bool _hasWaited = false, _isSlidingOut = false;
};

namespace {
const ScreenClass<KrScreenQuestStatusUpdate> KR_SCREEN_QUEST_STATUS_UPDATE;
}

void KrScreenQuestStatusUpdate::initialize() {
    KrBaseScreen::initialize();
    mcProgressBar.initialize(KrBar::COLOR_BLUE);
    mcProgressBar.setFillSpeed(KrBar::FILL_SPEED_SLOW);
    mcProgressBar.setFillType(KrBar::FILL_TYPE_LINEAR);
    on(POINTER_CLICK, this, &KrScreenQuestStatusUpdate::clicked);
    setY(SCREEN_ORIGIN_Y_POS);
}

/// Of what a quest has to say, only the latest waits. A bet's takes the place of the one that is shown, too: it's about the
/// battle that begins, and quests wait.
void KrScreenQuestStatusUpdate::showQuestStatus(const KrQuestStatusUpdateData& status) {
    if (std::exchange(_isSlidingOut, false)) slide(_place ? _place->y : SCREEN_ORIGIN_Y_POS, RETURN_SECONDS);
    const auto firstWaiting = _queue.begin() + (_place && !status.isKin && !_queue.empty() ? 1 : 0);
    const auto isEarlier = [&](const KrQuestStatusUpdateData& waiting) {
        return status.isKin ? waiting.isKin : status.questID > 0 && waiting.questID == status.questID;
    };
    const auto earliest = std::find_if(firstWaiting, _queue.end(), isEarlier);
    const bool isNewFirst = status.isKin || earliest == _queue.begin(); // also of an empty queue
    const uint32_t lastProgress = earliest != _queue.end() ? earliest->lastProgress : status.lastProgress;
    _queue.erase(std::remove_if(firstWaiting, _queue.end(), isEarlier), _queue.end());
    auto& added = status.isKin ? _queue.emplace_front(status) : _queue.emplace_back(status);
    added.lastProgress = lastProgress;
    if (isNewFirst) showFirst();
}

void KrScreenQuestStatusUpdate::forgetBet() {
    forget([](const KrQuestStatusUpdateData& status) { return status.isKin; });
}

void KrScreenQuestStatusUpdate::forgetQuest(uint32_t questID) {
    forget([&](const KrQuestStatusUpdateData& status) { return status.questID == questID; });
}

void KrScreenQuestStatusUpdate::forget(const std::function<bool(const KrQuestStatusUpdateData&)>& isOver) {
    const bool isShown = !_queue.empty() && isOver(_queue.front());
    if (std::erase_if(_queue, isOver) == 0) return; // the last one may be sliding out
    if (_queue.empty())
        removeMe();
    else if (isShown)
        showFirst();
}

void KrScreenQuestStatusUpdate::showFirst() {
    const KrQuestStatusUpdateData& status = _queue.front();
    status.isCompleted ? showCompletion(status) : showProgress(status);
    mcLightEffect.setX(_lightX);
    _lightTicks = LIGHT_TICKS;
    _ticksShown = 0;
    _ticksLeft = _queue.size() > 1 ? MESSAGE_DURATION_FOR_MULTIPLE_MESSAGES : MESSAGE_DURATION_FOR_SINGLE_MESSAGE;
}

std::optional<Point> KrScreenQuestStatusUpdate::place() const {
    if (screensM->screenNavigation->isDialogOpened(SCR_VS) || screensM->isScreenOpened(SCR_QUESTS)) return {};
    const auto versus = screensM->getScreen<KrScreenVS>(SCR_VS);
    const bool isOfBet = !_queue.empty() && _queue.front().isKin; // told with the opponent, while the battle is there beneath
    const bool isClockThere = versus && versus->isVisible() && versus->isOpponentFound; // mechs are picked by it
    if (isClockThere) return isOfBet ? std::optional(ON_TITLE) : std::nullopt;

    auto targets = screensM->touchDispatch->getTargetScreens(); // without what another screen covers
    if (targets == std::vector{SCR_TOP_BAR} && screensM->isScreenOpened(SCR_BASE_BUILDING_MAIN)) targets = {SCR_BASE_BUILDING_MAIN};
    const auto* const found = std::ranges::find_if(PLACES, [&](const auto& place) { return isOneOf(place.first, targets); });
    if (found == std::end(PLACES)) return {};
    const auto map = found->first == SCR_MISSION_WORLD_MAP ? screensM->getScreen<KrScreenMissionWorldMap>(SCR_MISSION_WORLD_MAP) : nullptr;
    if (map && map->scrolling->isTitleShown()) return {}; // a chapter's name goes by itself
    return found->second;
}

void KrScreenQuestStatusUpdate::onEnterFrameTrigger() {
    if (!isTweening(*this)) { // the world map stops everything when it closes
        if (_isSlidingOut) return removeMe();
        setY(_place ? _place->y : SCREEN_ORIGIN_Y_POS);
    }
    if (const auto place = this->place(); !_isSlidingOut && place != _place) {
        if (_hasWaited && place && !_queue.empty()) showFirst();
        _place = place;
        if (place) setX(place->x);
        slide(place ? place->y : SCREEN_ORIGIN_Y_POS, SLIDE_SECONDS);
        if (!place && _ticksShown >= TICKS_TO_READ) return showNext(); // what has been read doesn't come again
    }
    _hasWaited = !_place;
    if (_hasWaited) return;
    if (_lightTicks > 0) {
        --_lightTicks;
        mcLightEffect.moveBy(LIGHT_STEP, 0);
    }
    ++_ticksShown;
    if (_ticksLeft > 0 && --_ticksLeft == 0) showNext();
}

void KrScreenQuestStatusUpdate::showNext() {
    if (!_queue.empty()) _queue.pop_front();
    if (!_queue.empty()) return showFirst();
    mcProgressBar.setFillChangedCallback({}); // it may still be filling
    _isSlidingOut = true;
    tween(*this, this).seconds(SLIDE_SECONDS).to(Y, SCREEN_ORIGIN_Y_POS).then(this, &KrScreenQuestStatusUpdate::removeMe);
}

void KrScreenQuestStatusUpdate::showCompletion(const KrQuestStatusUpdateData& status) {
    mcBackground.stopAt(status.isKin ? "kin" : "completed");
    mcProgressBar.setFillChangedCallback({});
    mcProgressBar.setVisible(false);
    for (TextField* text : {&txtQuestProgressUpdateDesc, &txtQuestProgressUpdateValue}) updateTextAndFormat(*text, "");
    updateTextInBox(txtQuestCompleted, coloured("FF9900", status.title) + "<BR>" + status.body);
}

void KrScreenQuestStatusUpdate::showProgress(const KrQuestStatusUpdateData& status) {
    mcBackground.stopAt("progress");
    updateTextInBox(txtQuestCompleted, "");
    updateTextInBox(txtQuestProgressUpdateDesc, status.body);
    const double required = std::max(status.progressRequired, 1u);
    mcProgressBar.setVisible(true);
    mcProgressBar.setFill(status.lastProgress / required);
    barFilled(status.lastProgress / required);
    mcProgressBar.setFillChangedCallback({this, &KrScreenQuestStatusUpdate::barFilled});
    mcProgressBar.setFill(status.currentProgress / required, true, TICKS_BEFORE_FILLING);
}

void KrScreenQuestStatusUpdate::barFilled(double fill) {
    const KrQuestStatusUpdateData& status = _queue.front();
    constexpr double UNNOTICED = 1e-6;
    const double reached = std::min(std::ceil(fill * status.progressRequired - UNNOTICED), double(status.currentProgress));
    updateTextInBox(txtQuestProgressUpdateValue,
                    TextUtils::getNumberWithComma(reached) + " / " + TextUtils::getNumberWithComma(status.progressRequired));
}
