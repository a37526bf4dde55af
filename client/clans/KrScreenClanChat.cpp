/*
 * Shows the clan's standing beside its chat: flag, rank emblem, medals, members, points and the
 * way to the next reward. initialize() wires the buttons and the chat and ends in show(), which
 * redraws from the profile's clan and runs again on new player data or a "membersUpdate" message.
 * The medals give way to waiting boxes and to the leader's settings button, so refreshMedals() and
 * refreshClaimRewardButton() work on the same holder. Other screens reach the private methods by
 * the names registered in the constructor; the clan menu, for instance, sends "openSettings".
 */
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/chat/KrChatData.h"
#include "client/chat/KrChatInterface.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/KrClanRewardData.h"
#include "client/clans/MedalRow.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/kit/widgets/KrBar.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/rewards/MissionReward.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"

/// The clan's home: its flag, its medals, what it has won and what comes next, and its chat.
class KrScreenClanChat final : public KrBaseScreen {
public:
    KrScreenClanChat();
    void initialize() override;
    void newPlayerData() override { show(); }
    void onEnterFrameTrigger() override { chatInterface.onEnterFrameTrigger(); }

private:
    void show();
    void showFlag();
    void initClanRewardInterface();
    void showReward(const KrRewardData& reward);
    void refreshMedals();
    void medalsMouseOverSub();
    void refreshClaimRewardButton();
    void freeBoostClaimed() { refreshClaimRewardButton(); }
    void claimRewardsClicked();
    void settingsClicked();
    void openSettings();
    void clanRankingListClicked() { screensM->tell(SCR_CLAN_MENU, "goToClanRankingList"); }
    // Asked afresh on each call, so a change of leader shows at the next show() without any state
    // to reset here.
    bool isLeader() const { return clan().clanLeaderID() == dataM->loginData->userID; }
    PlayerClan& clan() const { return *dataM->myProfile()->clan; }

    KrChatInterface& chatInterface = child("chatInterface");
    KrBasicButton &btnSettings = child("btnSettings"), &btnClanRankingList = child("btnClanRankingList"),
                  &btnClaimRewards = child("btnClaimRewards");
    TextHolder& mcRewardsCounter = child("mcRewardsCounter");
    MissionReward& mcReward = child("mcReward");
    KrBar& winsBar = child("winsBar");
    Container& mcMedalsHolder = child("mcMedalsHolder");
    Node &mcTooltipMedals = child("mcTooltipMedals"), &mcSizer_medals = child("mcSizer_medals");
    // The width as laid out, read once before refreshMedals() narrows the sizer. Reading the sizer
    // there instead would take the room for the settings off again at each refresh. It must stay
    // declared after mcSizer_medals, since members are initialized in that order.
    const double _medalsWidth = mcSizer_medals.width();
    // Kept so that showFlag() can take the old ones down before it adds new ones; either may be
    // null.
    Ref<Clip> mcClanFlag, mcRank;
    MedalRow _medals;
};

namespace {
using Screen = KrScreenClanChat;
const ScreenClass<Screen> KR_SCREEN_CLAN_CHAT;

constexpr double BETWEEN_LINES = 28, ROOM_OF_SETTINGS = 55;
std::string withCommas(double number) { return TextUtils::getNumberWithComma(number); }

/// The one that the clan fights for, and the wins at which the last one came. Without a next one all have been reached.
struct Goal {
    // Borrowed from the list given to goalOf(), so it must not outlive that list.
    const KrClanRewardData* next = nullptr;
    uint32_t from = 0;
};
// Needs the rewards in ascending order of winsRequired, because it stops at the first one above
// the wins. With rewards at 5, 10 and 20, 12 wins give next = 20 and from = 10; exactly 10 wins
// give the same, as a reward is reached at its number.
Goal goalOf(uint32_t wins, const std::vector<Ref<KrClanRewardData>>& rewards) {
    Goal goal;
    for (const auto& reward : rewards) {
        if (reward->winsRequired > wins) {
            goal.next = reward.get();
            break;
        }
        goal.from = reward->winsRequired;
    }
    return goal;
}
}

Screen::KrScreenClanChat() {
    handler("openSettings", &Screen::openSettings);
    handler("membersUpdate", &Screen::show);
    handler("freeBoostClaimed", &Screen::freeBoostClaimed);
    handler("medalsMouseOverSub", &Screen::medalsMouseOverSub);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clan");
    dataM->chatData->currentChannelPlayerID = KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID;
    chatInterface.initialize({}, {}, KrChatInterface::CHAT_TYPE_CLAN); // a name in the clan's chat leads nowhere
    btnSettings.on(HIT, this, &Screen::settingsClicked);
    btnClanRankingList.on(HIT, this, &Screen::clanRankingListClicked);
    btnClaimRewards.on(HIT, this, &Screen::claimRewardsClicked);
    sub(MESSAGE_FREE_PACKAGES_UPDATED, &Screen::refreshClaimRewardButton); // the clan wins while one looks at it
    winsBar.initialize(KrBar::COLOR_BLUE);
    winsBar.addSeparateorLines(BETWEEN_LINES);
    TextUtils::outline(child("txtWinsValue"));
    show();
}

void Screen::show() {
    showFlag();
    updateTextInBox(child("txtTitle"), escapeMarkup(clan().clanName()));
    updateTextAndFormat(child("txtMembers"),
                        std::to_string(clan().clanMembers()) + " / " + std::to_string(dataM->clanSettings->clanMaxMembers));
    updateTextAndFormat(child("txtArenaPoints"), withCommas(clan().clan_arenaPoints));
    // The settings button and the long rail exclude each other: the leader sees the button,
    // everybody else the rail.
    btnSettings.setVisible(isLeader());
    mcMedalsHolder.find("mcLongRail")->setVisible(!isLeader());
    initClanRewardInterface();
    refreshMedals();
    refreshClaimRewardButton();
}

void Screen::showFlag() {
    // show() runs many times on the same screen, so without this the flags and emblems would pile
    // up.
    for (const auto& old : {mcClanFlag, mcRank})
        if (old) old->removeFromParent();
    mcClanFlag = KrClanFlag::make(clan().clanFlag(), child("mcSizer_clanFlag"));
    if (mcClanFlag) find<Container>("mcFlagHolder")->addChild(mcClanFlag);
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(clan().clanLadderProgress());
    mcRank = addRankEmblem(rank, *find<Container>("mcRankHolder"), *find("mcSizer_rank"));
}

// The next reward.

void Screen::initClanRewardInterface() {
    const auto& rewards = dataM->clanSettings->clanRewards;
    const auto wins = uint32_t(clan().clanLadderWins());
    const auto [next, from] = goalOf(wins, rewards);
    mcReward.setVisible(next);
    // With 12 wins between 10 and 20 the bar is at (12 - 10) / (20 - 10) = 0.2. The unsigned
    // subtraction can't wrap and the divisor can't be 0, because goalOf() keeps from <= wins <
    // next. With nothing left to win the bar is full.
    winsBar.setFill(next ? double(wins - from) / (next->winsRequired - from) : 1);
    // When all rewards are reached, the last threshold stands in as the maximum, so the text can
    // read more wins than the maximum.
    updateTextAndFormat(child("txtWinsValue"),
                        TextChanges::fillText(getScreenText("barWins"),
                                              {{"%CURRENT%", withCommas(wins)}, {"%MAX%", withCommas(next ? next->winsRequired : from)}}));
    if (next) showReward(*next->reward);
}

/// There is room for one thing: the best of what the clan gets.
void Screen::showReward(const KrRewardData& reward) {
    // Ordered from the least to the best. The loop doesn't stop at a hit, so the last entry that
    // isn't 0 overwrites those before it: 500 gold and two items end as the items' icon with "x
    // 2". The two flags count as 1 or 0 and serve just to pass the test below.
    const std::pair<std::string_view, double> amounts[]{
        {"gold", reward.gold},        {"tokens", reward.tokens},   {"xp", reward.xp}, {"battleCredits", reward.battleCredits},
        {"boxes", reward.hasBoxes()}, {"items", reward.hasItems()}};
    for (const auto& [type, amount] : amounts) {
        if (amount == 0) continue;
        mcReward.setIconByType(type, reward.items);
        mcReward.setText(type == "boxes" ? "" : type == "items" ? "x " + std::to_string(reward.items.size()) : withCommas(amount));
    }
}

// Medals. They make room for boxes that wait to be opened, and for the leader's settings.

void Screen::refreshMedals() {
    const auto& winners = dataM->clanMarks->weeklyTopClans;
    const auto own = winners.find(clan().clanID);
    // Always worked out from the original width: 300 would become 245 for the leader and stay 300
    // for others. The area of the tooltip gets the same width, so it doesn't reach under the
    // settings button.
    const double width = _medalsWidth - (isLeader() ? ROOM_OF_SETTINGS : 0);
    mcSizer_medals.setWidth(width);
    mcTooltipMedals.setWidth(width);
    // A clan that isn't among the week's winners gets a default set of medals, so the row is
    // redrawn and doesn't keep an earlier state.
    _medals.show(mcMedalsHolder, mcSizer_medals, {{"medalClan", own != winners.end() ? own->second : ClanMarks::Medals()}});
}

void Screen::medalsMouseOverSub() {
    // Outside a clan the text stays empty, and an empty text shows no tooltip.
    const std::string text = clan().isInClan() ? weeklyWinsText("Clan", dataM->clanMarks->weeklyTopClans, clan().clanID) : "";
    if (!text.empty()) tooltip->showToolTip("regularText", text);
}

void Screen::refreshClaimRewardButton() {
    // Boxes and medals swap: one waiting box is enough to hide the medals. The counter keeps its
    // old text at 0, which is harmless as it is hidden then.
    const uint32_t boxes = KrShopManager::gi()->getFreePackagesAmount(false, true);
    btnClaimRewards.setVisible(boxes > 0);
    mcRewardsCounter.setVisible(boxes > 0);
    if (boxes > 0) mcRewardsCounter.setText(std::to_string(boxes));
    mcMedalsHolder.setVisible(boxes == 0);
}

void Screen::claimRewardsClicked() {
    // The button shows just while boxes were counted, so a negative ID here means that the count
    // and the shop manager disagree. That is treated as a programming error and thrown, not passed
    // on as a claim.
    const int32_t boxID = KrShopManager::gi()->getNextClanRewardPackageID();
    if (boxID < 0) throw std::logic_error("KrScreenClanChat claimRewardsClicked error: no reward to claim");
    // The button isn't changed here; it follows when "freeBoostClaimed" or the packages message
    // arrives.
    KrShopManager::gi()->tryToClaimFreeBoost(boxID);
}

// The leader's settings.

void Screen::settingsClicked() {
    // The button's visibility dates from the last show(), and the leader may have changed since.
    if (!isLeader()) return;
    openSettings();
    soundM->createSound("buttonClick");
}

// Doesn't ask who leads: settingsClicked() and the clan menu check that before they come here. The
// settings open first, then the hub takes down its current screen and itself.
void Screen::openSettings() {
    screensM->openRefreshed(SCR_CLAN_SETTINGS);
    const auto hub = screensM->screenTransitionsManager();
    hub->removeCurrentScreen();
    hub->removeMe();
}
