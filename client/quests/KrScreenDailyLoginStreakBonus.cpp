/*
 * Shows the rewards of a login streak as a grid of tiles, seven to a row, and points at today's. A
 * refresh takes the pending reward out of the shop settings, rebuilds the grid and places the glow
 * and the finger on the tile whose place equals the streak. The first tap opens the reward's
 * popup, and a tap with no reward left closes the screen behind a black one. The reward is kept in
 * the screen from the refresh to that tap, so the two must come in this order.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"

namespace {
constexpr uint32_t DAYS_IN_A_ROW = 7;
constexpr double COLUMN = 100, ROW = 115, ROOM = 296;
constexpr int32_t LAST_GUIDED_LEVEL = 10;
constexpr uint32_t GUIDED_DAYS = 3, FINGER_TICKS = 20, FINGER_WAY = 11;

/// What a reward is known for.
std::string pictureOf(const KrRewardData& reward) {
    // The first match wins, so a reward of gold and boxes is shown as gold. The strings are frame
    // labels of the tile's clip.
    if (reward.gold > 0) return "gold";
    if (reward.tokens > 0) return "tokens";
    if (reward.battleCredits > 0) return "battleCredits";
    if (reward.hasItems()) return "crate";
    if (reward.hasBoxes()) {
        const auto machine = KrDataManager::gi()->shopTables->getGacheMachine(int32_t(reward.boxes.front()));
        // Just the first box decides the machine, while their number picks the frame: five silver
        // boxes are shown as three.
        if (machine && machine->imageID == 1) return "silverBoxX" + std::to_string(std::min<size_t>(reward.boxes.size(), 3));
        return machine && machine->imageID == 2 ? "goldBox" : "crate";
    }
    return reward.xp > 0 ? "xp" : "crate";
}
}

/// Every day that a player comes back brings more. The server has credited today's reward already; a tap shows it.
class KrScreenDailyLoginStreakBonus final : public KrBaseScreen {
public:
    KrScreenDailyLoginStreakBonus() {
        handler("mouseHitAreaClickedSub", &KrScreenDailyLoginStreakBonus::mouseHitAreaClickedSub);
        handler("closeScreen", &KrScreenDailyLoginStreakBonus::closeScreen);
        // Going back counts as a tap, so the reward is shown before the screen can be left.
        handler("backClicked", &KrScreenDailyLoginStreakBonus::mouseHitAreaClickedSub);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("dailyLoginStreakBonus");
    }
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void mouseHitAreaClickedSub();
    void closeScreen();
    void removeMe() override;

private:
    using Bonus = ShopSettings::DailyLoginStreakBonus;
    Bonus& bonus() const { return dataM->shopSettings->dailyLoginStreakBonus; }
    void setTexts() override;
    void addTile(uint32_t day, const Value& reward, bool isCollected);
    void pointAtToday(Point today);
    void stopPointing();

    Container& mcItemsHolder = child("mcItemsHolder");
    Clip& mcGlowPointer1 = child("mcGlowPointer1");
    Node& mcFinger = child("mcFinger");
    // The centre of a full row, 300 to the right of the first tile. It is taken at construction,
    // because refreshScreen moves the holder, and must stay declared after mcItemsHolder, from
    // which it is initialised.
    const Point _middle{mcItemsHolder.x() + COLUMN * (DAYS_IN_A_ROW - 1) / 2, mcItemsHolder.y()};
    Ref<KrRewardData> _reward; // until it is shown, also when another login tells no more of it
    uint32_t _fingerTicks = 0;
};

namespace {
const ScreenClass<KrScreenDailyLoginStreakBonus> KR_SCREEN_DAILY_LOGIN_STREAK_BONUS;
}

void KrScreenDailyLoginStreakBonus::refreshScreen() {
    languageUpdate();
    stopPointing();
    if (const auto reward = std::exchange(bonus().reward, nullptr)) _reward = reward;
    mcItemsHolder.removeChildren();
    const uint32_t today = bonus().dailyLoginStreak;
    // Rounds up: 7 days fill one row, 8 need two. Two rows are 230 high and keep their size; three
    // would take 345, so everything is scaled by 296 / 345, about 0.86. An empty table gives no
    // rows, and the division by zero ends as a scale of 1.
    const size_t days = dataM->shopSettings->dailyLoginStreakData.size(), rows = (days + DAYS_IN_A_ROW - 1) / DAYS_IN_A_ROW;
    const double columns = double(std::min<size_t>(days, DAYS_IN_A_ROW)), scale = std::min(1.0, ROOM / (ROW * double(rows)));
    for (Node* node : std::initializer_list<Node*>{&mcItemsHolder, &mcGlowPointer1, &mcFinger}) node->setScale(scale);
    mcItemsHolder.setPosition(_middle.x - COLUMN * (columns - 1) / 2 * scale, _middle.y - ROW * (double(rows) - 1) / 2 * scale);
    uint32_t position = 0;
    for (const auto& [day, reward] : dataM->shopSettings->dailyLoginStreakData) {
        // With a streak of 3, the first two tiles are collected and the third is pointed at. A
        // streak of 0 or one beyond the table points at none, and the finger stays hidden.
        addTile(day, reward, position + 1 < today);
        // The tile's position is in the holder's space, while glow and finger lie beside the
        // holder. The matrix translates it, so the holder must have its scale and position by now.
        if (++position == today) pointAtToday(mcItemsHolder.matrix().apply(mcItemsHolder.children().back()->position()));
    }
}

void KrScreenDailyLoginStreakBonus::setTexts() {
    using Texts = TextChanges;
    const std::string days = std::to_string(dataM->shopSettings->dailyLoginStreakData.size());
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    updateTextAndFormat(child("txtDescription"),
                        Texts::fillText(getScreenText("description"), {{"%DAYS%", days}, {"%COLOR%", colourTag("FF9900")}}));
}

void KrScreenDailyLoginStreakBonus::addTile(uint32_t day, const Value& reward, bool isCollected) {
    const auto tile = makeClip("mcDailyLoginStreakBonusItem1");
    // Day 9 has place 8, which is the second column of the second row. Day 0 is treated as day 1,
    // or the unsigned subtraction would wrap.
    const uint32_t place = std::max(day, 1u) - 1;
    tile->setPosition(COLUMN * (place % DAYS_IN_A_ROW), ROW * (place / DAYS_IN_A_ROW));
    tile->stopAt(isCollected ? "collected" : pictureOf(KrRewardData(reward)));
    updateTextAndFormat(tile->child("txtDay"), TextChanges::replaceStringInText(getScreenText("dayX"), "%DAY%", std::to_string(day)));
    mcItemsHolder.addChild(tile);
}

// Where to tap.

void KrScreenDailyLoginStreakBonus::pointAtToday(Point today) {
    mcGlowPointer1.setPosition(today);
    mcGlowPointer1.stopAt("animOn");
    mcFinger.setPosition(today);
    mcFinger.setVisible(dataM->myProfile()->level <= LAST_GUIDED_LEVEL || bonus().dailyLoginStreak <= GUIDED_DAYS);
}

void KrScreenDailyLoginStreakBonus::stopPointing() {
    mcGlowPointer1.stopAt("animOff");
    mcFinger.setVisible(false);
    _fingerTicks = 0;
}

// Ten ticks down by 10, 9 ... 1 and ten up by 1, 2 ... 10: 55 each way, so the finger ends where
// it began. That holds while FINGER_WAY is half of FINGER_TICKS plus one; a smaller one could also
// wrap below zero, as both are unsigned. stopPointing resets the count, so that a new cycle starts
// from the top.
void KrScreenDailyLoginStreakBonus::onEnterFrameTrigger() {
    if (!mcFinger.isVisible()) return;
    ++_fingerTicks;
    const bool isOnTheWayDown = _fingerTicks <= FINGER_TICKS / 2;
    mcFinger.moveBy(0, isOnTheWayDown ? double(FINGER_WAY - _fingerTicks) : -double(_fingerTicks - FINGER_TICKS / 2));
    if (_fingerTicks == FINGER_TICKS) _fingerTicks = 0;
}

// The reward.

void KrScreenDailyLoginStreakBonus::mouseHitAreaClickedSub() {
    stopPointing();
    constexpr bool IS_CREDITED = true;
    if (const auto reward = std::exchange(_reward, nullptr))
        dataM->rewards->giveRewardPopup(reward, "DailyLoginStreak", IS_CREDITED);
    else
        closeScreen(); // it has been shown
}

/// In the dark, or the title picture beneath would flash between two dark screens.
void KrScreenDailyLoginStreakBonus::closeScreen() {
    // The callback holds a Ref, so the screen outlives its own removeMe. If it was closed twice,
    // the second callback finds it off the display and does nothing.
    screensM->screenBlack()->activateBlackScreen([self = Ref(this)] {
        if (!self->isOnDisplay()) return;
        self->removeMe();
        self->screensM->tellIfOpened(SCR_DISPLAY_REWARD, "endLeaving"); // what comes next would wait for it in the light
        self->screensM->tell(SCR_WELCOME_BACKGROUND, "welcomeBackHandlerSub");
    });
}

void KrScreenDailyLoginStreakBonus::removeMe() {
    mcItemsHolder.removeChildren();
    stopPointing();
    KrBaseScreen::removeMe();
}
