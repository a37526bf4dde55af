/*
 * Fills the raid battle screen from the shared KrRaidData and lets the player start or replay the
 * mission. initialize ends in refreshScreen, which runs the show steps again at each call, so a
 * step has to undo what an earlier run left visible or moved. A tap on a battle button checks the
 * mechs and possible blocks here, then goes by name to the raid menu, which sends the request to
 * the server.
 */
#include "client/clans/Countdown.h"
#include "client/clans/RaidEnemyThumb.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/raid/RaidDayTitle.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/MissionReward.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/display/Stage.h"

/// Today's mission of the raid: its tier, who waits there, and what the first victory brings.
class KrScreenRaidBattle final : public KrBaseScreen {
public:
    static constexpr uint32_t RAID_DAYS = 6, MAX_REWARD_ROWS = 4, MAX_ENEMIES = 4;

    KrScreenRaidBattle();
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;

private:
    void setUpButtons();
    void showRewards();
    void showTier();
    void showTimeLeft();
    void showEnemies();
    void showTiers();
    void battleClicked();
    void mechBuildsClicked();

    const KrRaidData& raid() const { return *dataM->raidData; }
    RaidEnemyThumb& thumb(uint32_t number) const { return mcEnemyThumbsHolder.child("mcEnemyThumb" + std::to_string(number)); }

    KrBasicButton &btnBattle = child("btnBattle"), &btnBattle_short = child("btnBattle_short"),
                  &btnBattle2v2And3v3 = child("btnBattle2v2And3v3"), &btnBattle2v2And3v3_short = child("btnBattle2v2And3v3_short"),
                  &btnMechBuilds = child("btnMechBuilds");
    // Initialised from the button references above, so it must stay declared after them. The four
    // share one handler and one caption; setUpButtons leaves just one of them visible.
    const std::array<KrBasicButton*, 4> _battleButtons{&btnBattle, &btnBattle_short, &btnBattle2v2And3v3, &btnBattle2v2And3v3_short};
    TextField &txtScore = child("txtScore"), &txtRewards = child("txtRewards"), &txtTimeLeftTitle = child("txtTimeLeftTitle"),
              &txtPlayerCurrentDay = child("txtPlayerCurrentDay");
    KrTimer& mcTimer = child("mcTimer");
    Clip& mcEnemyThumbsHolder = child("mcEnemyThumbsHolder");
    // Position of the holder before any shift, read once at construction. showEnemies starts from
    // it, so that repeated refreshes don't add up their shifts. It has to be declared after
    // mcEnemyThumbsHolder.
    const double _thumbsX = mcEnemyThumbsHolder.x();
    uint32_t _rewards = 0; // rows that are filled
};

namespace {
using Screen = KrScreenRaidBattle;
const ScreenClass<Screen> KR_SCREEN_RAID_BATTLE;
constexpr std::string_view NOT_WON = "x", NOT_WON_YET = "c", WON = "v", WON_AND_RUNNING = "r", COLOR_SCORE = "00FFFF";

std::string withCommas(uint32_t number) { return TextUtils::getNumberWithComma(number); }
}

Screen::KrScreenRaidBattle() {
    for (KrBasicButton* button : _battleButtons) button->on(HIT, this, &Screen::battleClicked);
    btnMechBuilds.on(HIT, this, &Screen::mechBuildsClicked);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    refreshScreen();
}

void Screen::refreshScreen() {
    setUpButtons();
    showRewards();
    showTier();
    showTimeLeft();
    showEnemies();
    showTiers();
}

void Screen::setUpButtons() {
    const bool hasBuilds = dataM->mechBuildsM->isEnabled(), isTeam = raid().mechsPerPlayer > 1;
    const bool isReplay = raid().missionStatus == WON || raid().missionStatus == WON_AND_RUNNING;
    const std::string mechs = std::to_string(raid().mechsPerPlayer);
    for (KrBasicButton* button : _battleButtons) {
        button->setText(getScreenText(isReplay ? "replay" : "battle"));
        button->setVisible(false);
    }
    // One button for each pair of team and builds: with two mechs per player and builds enabled it
    // is btnBattle2v2And3v3_short, with "2 vs 2" as its sub text. The loop above has hidden all
    // four, so the one from an earlier refresh can't stay beside it.
    KrBasicButton& shown = isTeam ? (hasBuilds ? btnBattle2v2And3v3_short : btnBattle2v2And3v3) : hasBuilds ? btnBattle_short : btnBattle;
    shown.setVisible(true);
    if (isTeam) shown.setSubText(mechs + " vs " + mechs);
    btnMechBuilds.setVisible(hasBuilds);
}

void Screen::showRewards() {
    const bool isToWin = !raid().didCompleteCurrentLevelRaid();
    updateTextAndFormat(txtRewards, isToWin ? getScreenText("firstClearRewards") : "");
    _rewards = 0;
    // Fills the next free row, so a missing kind leaves no gap: gold 500, tokens 0 and xp 20 put
    // the gold into mcReward1 and the xp into mcReward2. The row limit keeps the child's name
    // within mcReward1 to mcReward4.
    const auto add = [this](std::string_view type, int32_t amount) {
        if (amount <= 0 || _rewards == MAX_REWARD_ROWS) return;
        MissionReward& row = child("mcReward" + std::to_string(++_rewards));
        row.setVisible(true);
        row.setIconByType(type);
        row.setText(TextUtils::getNumberWithComma(amount));
    };
    if (isToWin && raid().reward) {
        add("gold", raid().reward->gold);
        add("tokens", raid().reward->tokens);
        add("xp", raid().reward->xp);
        // Boxes appear as a plain 1, however many there are, because the row just tells that there
        // are some.
        add("boxes", raid().reward->hasBoxes() ? 1 : 0);
    }
    // Hides what was not filled this time, since an earlier refresh may have shown it. With two
    // rows filled these are rows 3 and 4; after the victory, or without a reward, it is all four.
    for (uint32_t row = _rewards + 1; row <= MAX_REWARD_ROWS; ++row)
        child("mcReward" + std::to_string(row)).operator MissionReward&().setVisible(false);
}

void Screen::showTier() {
    updateTextAndFormat(txtPlayerCurrentDay, getScreenText("tierCaps"));
    const uint32_t score = raid().currentLevelHighestScore;
    // No score yet empties the line instead of calling 0 today's best.
    updateTextAndFormat(txtScore, score == 0 ? ""
                                             : TextChanges::replaceStringInText(getScreenText("todaysBestScore"), "%SCORE%",
                                                                                coloured(COLOR_SCORE, withCommas(score))));
}

void Screen::showTimeLeft() {
    const bool isWon = raid().missionStatus == WON;
    updateTextAndFormat(txtTimeLeftTitle, getScreenText(isWon ? "nextRaid" : "timeLeft"));
    // Only WON counts down to the next mission. WON_AND_RUNNING still shows the time left, taken
    // from the same daily quests clock as the timer of the raid menu.
    mcTimer.initialize(countdown(isWon ? raid().secondsToNextMission() : dataM->questsManager->dailyQuestsSecLeft()));
}

/// All but the last kind have the raid's colour.
void Screen::showEnemies() {
    // There are four thumbs, so further kinds are left out. The limit also keeps the unsigned
    // subtraction at the end of this method from wrapping around.
    const auto kinds = uint32_t(std::min(raid().previewEnemiesCount.size(), size_t(MAX_ENEMIES)));
    const auto colours = make<KrMechViewManualColors>();
    colours->setSpecificColorForAll(int32_t(raid().getEnemiesColor()));
    const auto& all = raid().previewMechStructures;
    for (uint32_t kind = 1; kind <= MAX_ENEMIES; ++kind) {
        thumb(kind).setVisible(kind <= kinds);
        if (kind > kinds) continue;
        // The structures lie in one flat list, mechsPerPlayer of them for each kind. With two per
        // player, kind 3 takes the indices 4 and 5. Both ends are held to the size of the list, so
        // a list that is too short gives fewer mechs or none instead of a read past its end.
        const size_t first = std::min(size_t(kind - 1) * raid().mechsPerPlayer, all.size());
        const size_t end = std::min(first + raid().mechsPerPlayer, all.size());
        const std::vector<Ref<KrMechStructure>> mechs(all.begin() + ptrdiff_t(first), all.begin() + ptrdiff_t(end));
        const bool isLast = kind == kinds;
        thumb(kind).initialize_mechView(mechs, isLast ? nullptr : colours, raid().previewEnemiesCount[kind - 1], raid().themeID, isLast);
    }
    // Must come before the early return: with four kinds the holder stays here, and a shift from
    // an earlier refresh has to go.
    mcEnemyThumbsHolder.setX(_thumbsX);
    if (kinds == 0 || kinds == MAX_ENEMIES) return;
    // The distance between neighbouring thumbs. With two kinds and a step of 100 the holder moves
    // right by (4 - 2) * 100 / 2 = 100, half the width of the two hidden thumbs.
    const double step = thumb(2).x() - thumb(1).x();
    mcEnemyThumbsHolder.moveBy((MAX_ENEMIES - kinds) * step / 2, 0); // into the middle
}

void Screen::showTiers() {
    for (uint32_t tier = 0; tier < RAID_DAYS; ++tier) {
        RaidDayTitle& title = child("mcDay" + std::to_string(tier + 1));
        const bool isCurrent = tier == raid().currentLevel;
        // Tiers below the current one are done and those above are locked; for the current one the
        // mission's status decides. currentLevel counts from 0, but clips and captions count from
        // 1: level 2 completes mcDay1 and mcDay2 and makes mcDay3 the current one.
        const bool isDone = isCurrent ? raid().missionStatus != NOT_WON && raid().missionStatus != NOT_WON_YET : tier < raid().currentLevel;
        title.initialize(tier + 1, isCurrent ? RaidDayTitle::FRAME_CURRENT : RaidDayTitle::FRAME_NOT_CURRENT,
                         isDone      ? RaidDayTitle::FILL_COMPLETED
                         : isCurrent ? RaidDayTitle::FILL_CURRENT
                                     : RaidDayTitle::FILL_LOCKED);
    }
}

void Screen::onEnterFrameTrigger() {
    for (uint32_t kind = 1; kind <= MAX_ENEMIES; ++kind) thumb(kind).triggerMech();
}

void Screen::battleClicked() {
    const uint32_t mechs = raid().mechsPerPlayer;
    // Mechs are numbered from 1. The first one that isn't ready ends the attempt, and its number
    // goes into the message.
    for (uint32_t mech = 1; mech <= mechs; ++mech)
        if (!dataM->playerMechs->isMechReadyForBattle(mech))
            return screensM->screenConfirmation()->displayQuestionOrNotification("mechIsNotReady", mech);
    // An empty string means that nothing blocks the player; otherwise it is the key of the message
    // to show.
    if (const auto block = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(mechs); !block.empty())
        return screensM->screenConfirmation()->displayQuestionOrNotification(block);
    screensM->tell(SCR_RAID_MENU, "enterRaidClicked");
}

void Screen::mechBuildsClicked() {
    const auto hub = screensM->screenTransitionsManager();
    hub->mechBuildsClicked(raid().mechsPerPlayer);
    hub->cameFromRaid = true;
}
