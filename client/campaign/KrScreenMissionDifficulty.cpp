/*
 * Shows a chosen mission beside the world map, with its modes, possible rewards and price, and
 * leads on to the battle, the nukes or a bonus. The map sets worldMap and calls settle() once;
 * after that show() and hide() slide the panel in and out. show(), a click on another tab and new
 * player data for an open panel go through refreshTab(), which works out rewards and buttons
 * afresh from _missionSlot, _mode and the player's data. The mission itself is not kept:
 * location() looks it up whenever it is called, so the slot must be set first.
 */
#include "client/campaign/KrScreenMissionDifficulty.h"

#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrNukesResolver.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldMissions.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/map/MapMechValues.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/KrRewardRange.h"
#include "client/rewards/MissionReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Panel = KrScreenMissionDifficulty;
const ClipClass<Panel> KR_SCREEN_MISSION_DIFFICULTY;

constexpr std::string_view REWARD_ITEM_FRAGMENTS = "ItemFragments", REWARD_TOKENS = "Tokens", REWARD_GOLD = "Gold", REWARD_BOXES = "Boxes",
                           REWARD_XP = "XP", REWARD_CLAN_BOSS_TICKETS = "ClanBossTickets";
// placeReward() looks a kind up here and uses the result unchecked, so a new kind needs an entry.
// Fragments have none, because addFragmentTile() builds their picture.
constexpr std::pair<std::string_view, std::string_view> ICONS[]{{REWARD_TOKENS, "localIcon_tokensCentered"},
                                                                {REWARD_GOLD, "localIcon_gold"},
                                                                {REWARD_BOXES, "mcEmptyItemBox"},
                                                                {REWARD_XP, "localIcon_xpStar"},
                                                                {REWARD_CLAN_BOSS_TICKETS, "localIcon_clanBossTicketCentered"}};
constexpr double REWARD_ROW_PADDING_PIXELS = 7, SECOND_COLUMN = 140;
constexpr size_t MOST_REWARDS_IN_ONE_COLUMN = 4;
constexpr double FRAGMENT_TILE = 100;
constexpr double OUT_OF_VIEW = 100, SLIDE = 0.3;
constexpr double PLACE_OF_BATTLE_BESIDE_NUKES = 30;
constexpr double Y_WITH_BONUS_BUTTONS = 22;
constexpr std::string_view PLACEMENT = "Pre_Campaign_Mission_Bonus";
constexpr uint32_t BESIDE_THIS_PANEL = 2; // where the refill's panel stands

std::string fill(std::string_view text, std::string_view placeholder, std::string_view words) {
    return TextChanges::replaceStringInText(text, placeholder, words);
}
}

// worldMap is still null here, so what runs from the constructor must not ask for the storyID or
// the mission.
KrScreenMissionDifficulty::KrScreenMissionDifficulty() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("missionDifficulty");
    on("removed", this, &Panel::notifyRemoved);
    sub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, &Panel::premiumPackageBought);
    const std::pair<KrBasicButton&, void (Panel::*)()> buttons[]{
        {battleBtn, &Panel::battleClicked},   {battleLockedBtn, &Panel::lockedClicked}, {closeBtn, &Panel::backClicked},
        {premiumBtn, &Panel::premiumClicked}, {videoBtn, &Panel::videoClicked},         {nukeBtn, &Panel::nukeClicked},
        {nukeEmptyBtn, &Panel::nukeClicked}};
    for (const auto& [button, clicked] : buttons) button.on(HIT, this, clicked);
    for (uint32_t mode = 0; mode < Campaign::NUM_DIFFICULTY_MODES; ++mode) tab(mode).on(HIT, this, &Panel::tabClicked);
    updateTextAndFormat(txtRewardsTitle, getScreenText("rewards"));
    ImageUtils::swapTextFieldWithBitMap(txtRewardsTitle, *this);
    battleLockedBtn.setText(getScreenText("locked"));
    showBonusButtons();
    // The designed place, from which refreshTab() starts when it makes room for a nuke button.
    _battleButtonX = battleBtn.x();
    setChildrenTakeInput(false); // until a mission is chosen
}
KrScreenMissionDifficulty::~KrScreenMissionDifficulty() = default;

KrIntractable& KrScreenMissionDifficulty::tab(uint32_t mode) const { return child("btnTab" + std::to_string(mode)); }
Ref<KrWorldMapLocationData> KrScreenMissionDifficulty::location() const {
    return dataM->singlePlayerM->getSpecificMissionDB(worldMap->storyID(), _missionSlot);
}

std::string KrScreenMissionDifficulty::getTextForMode(int32_t mode) {
    constexpr std::string_view KEYS[]{"general_normal", "general_hard", "general_insane"};
    return mode >= 0 && std::cmp_less(mode, std::size(KEYS)) ? KrLanguageManager::gi()->getText(KEYS[mode]) : "";
}

// In and out.

/// The panel lies beside the view until a mission is chosen.
void KrScreenMissionDifficulty::settle() {
    // A second run would take the place beside the view for the designed one.
    if (std::exchange(_isSettled, true)) return;
    _place = position();
    // _place keeps the designed y, to which showPremium() returns once the bonus buttons are gone.
    if (videoBtn.isVisible() || premiumBtn.isVisible()) setY(Y_WITH_BONUS_BUTTONS);
    // With a designed x of 500 and a width of 300, the panel waits at 900.
    setX(_place.x + width() + OUT_OF_VIEW);
}

void KrScreenMissionDifficulty::show(int32_t missionSlot, uint32_t mode) {
    _isOpen = true;
    setChildrenTakeInput(true);
    _missionSlot = missionSlot;
    const auto mission = location();
    // A nameless mission gets a general title, chosen by whether it lies on the main path. Either
    // kind of title may hold %VALUE%, which becomes the displayed number.
    const std::string title = !mission->name.empty() ? mission->name : getScreenText(mission->mainPath ? "mission" : "sideMission");
    setTitle(fill(title, "%VALUE%", std::to_string(mission->displayNumber)));
    // A mode beyond the last tab opens the last one.
    selectTab(std::min(mode, Campaign::NUM_DIFFICULTY_MODES - 1));
    tween(*this, this).seconds(SLIDE).to(X, _place.x);
    for (uint32_t cleared = 0; cleared < Campaign::NUM_DIFFICULTY_MODES; ++cleared) {
        Clip& star = child("mcStar" + std::to_string(cleared));
        // Frame 2 marks a cleared mode, frame 1 one that is not.
        star.stopAt(dataM->singlePlayerM->didCompleteSlot(worldMap->storyID(), _missionSlot, cleared) ? 2 : 1);
    }
}

void KrScreenMissionDifficulty::hide() {
    _isOpen = false;
    setChildrenTakeInput(false);
    tween(*this, this).seconds(SLIDE).to(X, _place.x + width() + OUT_OF_VIEW);
}

// The selection is the map's, so closing goes through it instead of calling hide() here.
void KrScreenMissionDifficulty::backClicked() { worldMap->missions->unSelectMission(); }

/// Rewards and the fuel that it costs. The nukes' screen lies over this one.
void KrScreenMissionDifficulty::newPlayerData() {
    if (dataM->shopTables->isPremiumAccountActive()) showPremium(); // the answer to its purchase may have been lost
    if (!_isOpen) return;
    refreshTab();
    // Sends mission and price again, so that the open nukes' screen counts with the new credits
    // and nukes.
    if (screensM->isScreenOpened(SCR_LAUNCH_NUKES)) tellNukes();
}

void KrScreenMissionDifficulty::setTitle(std::string_view text) {
    updateTextInBox(txtScreenTitle, text);
    ImageUtils::swapTextFieldWithBitMap(txtScreenTitle, *this);
}

// Modes.

void KrScreenMissionDifficulty::tabClicked(const Event& event) {
    // The tab that is already open is left alone, so a second click neither fades nor rebuilds it.
    for (uint32_t mode = 0; mode < Campaign::NUM_DIFFICULTY_MODES; ++mode)
        if (event.current == &tab(mode) && mode != _mode) return selectTab(mode);
}

void KrScreenMissionDifficulty::selectTab(uint32_t mode) {
    _mode = mode;
    dataM->myProfile()->campaign->setLastSelectedMissionSlotAndMode(worldMap->storyID(), _missionSlot, mode);
    // Each mode has a background of its own, with the names of the modes written on it, so the
    // names are set anew on the one that comes up. It starts transparent and fades in within 0.12
    // seconds.
    const Ref<Clip> background = static_cast<Clip*>(mcTabsBg.child("mcTabBg" + std::to_string(mode)));
    for (uint32_t other = 0; other < Campaign::NUM_DIFFICULTY_MODES; ++other)
        updateTextAndFormat(background->child("txt" + std::to_string(other)), getTextForMode(int32_t(other)));
    mcTabsBg.addChild(background);
    background->setAlpha(0);
    tween(*background, this).seconds(0.12).to(ALPHA, 1);
    refreshTab();
}

bool KrScreenMissionDifficulty::isPlayable() const {
    // A dungeon counts as playable in whatever mode is open; other missions depend on their start
    // state.
    return location()->isDungeon() ||
           dataM->singlePlayerM->getMissionStartState(worldMap->storyID(), _missionSlot, _mode) == Campaign::MISSION_START_STATE_CAN_START;
}

// Runs again for the same tab when new player data comes, so it first undoes what the last run
// did. Without putting the battle button back, a button at 200 would stand at 170 after one run
// and at 140 after the next.
void KrScreenMissionDifficulty::refreshTab() {
    refreshRewards();
    nukeBtn.setVisible(false);
    nukeEmptyBtn.setVisible(false);
    battleBtn.setX(_battleButtonX);
    battleBtn.setVisible(isPlayable());
    battleLockedBtn.setVisible(!isPlayable());
    const bool canNuke = isPlayable() && KrNukesResolver::gi()->canActivateNukeInMission(worldMap->storyID(), _missionSlot, _mode);
    // Having no nukes does not hide the way to them: another button is shown, which opens the same
    // screen.
    if (canNuke) {
        (dataM->myProfile()->nukes == 0 ? nukeEmptyBtn : nukeBtn).setVisible(true);
        battleBtn.moveBy(-PLACE_OF_BATTLE_BESIDE_NUKES, 0);
    }
    battleBtn.setText(getScreenText("battle") + " " + std::to_string(worldMap->missions->getBattleCreditsCost(_missionSlot, _mode)));
}

// Rewards.

std::vector<Panel::Reward> KrScreenMissionDifficulty::collectRewards() const {
    // The order of the rows is the order in which they are added here. Fragments must come first,
    // since placeReward() gives them a whole line and counts on starting at its left end.
    const Campaign& campaign = *dataM->singlePlayerM;
    const uint32_t storyID = worldMap->storyID(), campaignID = location()->campaignID;
    std::vector<Reward> rewards;
    // The minimum is given as 0; the campaign is asked for the maximum alone.
    if (campaign.getMissionBoxFragmentsGachaMachineID(storyID, campaignID, _mode) > 0)
        rewards.push_back({REWARD_ITEM_FRAGMENTS, 0, campaign.getMissionBoxFragmentsMax(storyID, campaignID, _mode)});
    const auto add = [&](std::string_view kind, double minimum, double maximum) {
        // Leaves out a reward whose maximum is 0, and lifts a negative minimum to 0 before the
        // cast to unsigned. Fractions are cut: 12.9 becomes 12.
        if (maximum > 0) rewards.push_back({kind, uint32_t(std::max(minimum, 0.0)), uint32_t(maximum)});
    };
    // The first-clear bonus is gone once this mode has been cleared; 0 tokens then make add() skip
    // the row.
    const bool isCleared = campaign.didCompleteSlot(storyID, _missionSlot, _mode);
    const uint32_t tokens = isCleared ? 0 : campaign.getMissionFirstClearBonusTokens(storyID, campaignID, _mode);
    add(REWARD_TOKENS, tokens, tokens);
    if (const auto range = dataM->campaignSettings->campaignMissionRewardsRepository->getMissionRewards(storyID, campaignID, _mode)) {
        add(REWARD_GOLD, range->min->gold, range->max->gold);
        add(REWARD_BOXES, double(range->min->boxes.size()), double(range->max->boxes.size()));
        add(REWARD_XP, range->min->xp, range->max->xp);
    }
    if (dataM->myProfile()->clan->isClanBossCollectingTicketsPhase()) {
        const double tickets = campaign.getMissionClanBossTickets(storyID, campaignID, _mode);
        add(REWARD_CLAN_BOSS_TICKETS, tickets, tickets);
    }
    return rewards;
}

void KrScreenMissionDifficulty::refreshRewards() {
    mcRewardsHolder.removeChildren();
    const auto rewards = collectRewards();
    uint32_t rows = 0;
    // rows counts the places taken so far and is carried from one call to the next.
    for (const Reward& reward : rewards) placeReward(reward, rewards.size() > MOST_REWARDS_IN_ONE_COLUMN, rows);
}

void KrScreenMissionDifficulty::placeReward(const Reward& reward, bool twoPerLine, uint32_t& rows) {
    ++rows;
    const bool isFragments = reward.kind == REWARD_ITEM_FRAGMENTS;
    const Ref<MissionReward> row = isFragments  ? Ref<MissionReward>(make<MissionDifficultyRewardFragments>())
                                   : twoPerLine ? Ref<MissionReward>(make<MissionDifficultyRewardSmaller>())
                                                : make<MissionReward>();
    const std::string most = TextUtils::getNumberWithComma(reward.maximum);
    // Equal ends give one number, such as 500; otherwise both are shown, as in 1,000 - 1,500.
    std::string text = reward.minimum == reward.maximum ? most : TextUtils::getNumberWithComma(reward.minimum) + " - " + most;
    if (isFragments) text += "  " + getSpecificText("fragments_title");
    row->setText(text);
    const double height = row->height(); // without its picture, which may be larger
    if (isFragments)
        addFragmentTile(*row);
    else
        row->setIcon(makeClip(std::ranges::find(ICONS, reward.kind, &std::pair<std::string_view, std::string_view>::first)->second));
    mcRewardsHolder.addChild(row);
    const uint32_t line = twoPerLine ? (rows + 1) / 2 - 1 : rows - 1;
    row->setPosition(twoPerLine ? (rows - 1) % 2 * SECOND_COLUMN : 0, (height + REWARD_ROW_PADDING_PIXELS) * line);
    if (twoPerLine && isFragments) ++rows; // it has the line for itself
}

int32_t KrScreenMissionDifficulty::fragmentMachineID() const {
    return dataM->singlePlayerM->getMissionBoxFragmentsGachaMachineID(worldMap->storyID(), location()->campaignID, _mode);
}

void KrScreenMissionDifficulty::addFragmentTile(MissionReward& row) {
    const auto machine = dataM->shopTables->gachaMachinesDB[fragmentMachineID()];
    if (!machine || !dataM->itemsDB.has(machine->itemID())) return row.setIcon(makeClip("mcEmptyItemBox")); // there are many in it
    const auto tile =
        dataM->itemTiles->createItemFragmentTileListItem(machine->itemID(), FRAGMENT_TILE, {this, &Panel::fragmentTapped}, true);
    // Half the tile's 100 pixels to the left and up, which puts its centre on the origin of the
    // container that serves as the icon.
    tile->setPosition(-FRAGMENT_TILE / 2, -FRAGMENT_TILE / 2);
    const auto icon = make<Container>();
    icon->addChild(tile);
    row.setIcon(icon);
}

void KrScreenMissionDifficulty::fragmentTapped(int32_t, int64_t itemID) {
    const KrBoxFragmentsManager& fragments = *dataM->boxFragmentsManager;
    std::string text = getSpecificText("fragments_required");
    text = fill(text, "%AMOUNT%", std::to_string(fragments.getNumberOfFragmentsOwned(fragmentMachineID())));
    text = fill(text, "%REQUIRED%", std::to_string(fragments.getFragmentsRequiredForBox(fragmentMachineID())));
    screensM->addScreen(SCR_CONTENT_PACK_ITEM_INFO);
    screensM->tell(SCR_CONTENT_PACK_ITEM_INFO, "showItemInfo", itemID, false, text);
}

// Into the battle, or why not.

void KrScreenMissionDifficulty::battleClicked() {
    const uint32_t cost = worldMap->missions->getBattleCreditsCost(_missionSlot, _mode);
    // Too little fuel opens the refill, which is told the price, and this click does not enter the
    // battle.
    if (dataM->myProfile()->battleCredits < cost) {
        screensM->addScreen(SCR_FILL_BATTLE_CREDITS);
        return screensM->tell(SCR_FILL_BATTLE_CREDITS, "setPosition", BESIDE_THIS_PANEL, cost);
    }
    dataM->myProfile()->campaign->setCurrentMissionSlot(_missionSlot); // a login since then has forgotten it
    dataM->myProfile()->campaign->setCurrentMissionMode(_mode);
    worldMap->missions->enterMission();
}

void KrScreenMissionDifficulty::lockedClicked() {
    // In the first mode there is no easier one; -1 makes getTextForMode() return an empty string.
    const std::string mode = getTextForMode(int32_t(_mode)), easier = getTextForMode(int32_t(_mode) - 1);
    std::string text;
    switch (dataM->singlePlayerM->getMissionStartState(worldMap->storyID(), _missionSlot, _mode)) {
    case Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION:
        text = fill(getScreenText("mustCompletePreviousMission"), "%DIFFICULTY%", mode);
        break;
    case Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MODE_CHAPTER:
        text = fill(fill(getScreenText("mustCompleteZone"), "%DIFFICULTY1%", easier), "%DIFFICULTY2%", mode);
        break;
    case Campaign::MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION_DIFFICULTY:
        text = fill(getScreenText("mustCompleteDifficulty"), "%DIFFICULTY%", easier);
        break;
    default:
        // A state without a text of its own, such as a mission that can start by now, opens no
        // dialog.
        return;
    }
    screensM->screenConfirmation()->displayCustomMessage(text);
}

void KrScreenMissionDifficulty::nukeClicked() {
    screensM->addScreen(SCR_LAUNCH_NUKES);
    tellNukes();
}

// Goes to a screen that must be open already: nukeClicked() adds it first, and newPlayerData()
// checks for it.
void KrScreenMissionDifficulty::tellNukes() {
    screensM->tell(SCR_LAUNCH_NUKES, "setData", worldMap->storyID(), _missionSlot, _mode,
                   worldMap->missions->getBattleCreditsCost(_missionSlot, _mode));
}

// More hit points for the next mission.

/// Decided once, as long as the map is open.
void KrScreenMissionDifficulty::showBonusButtons() {
    // At most one of the three shows: the premium sign with an active premium account, otherwise
    // the video button if a video is ready, else the offer of premium. During the tutorial neither
    // button is shown.
    const bool isPremium = dataM->shopTables->isPremiumAccountActive();
    const bool isOffered = !isPremium && !tutorialM->isTutorialActive();
    const bool hasVideo = isOffered && dataM->adverts->isRewardedVideoAvailable(PLACEMENT);
    videoBtn.setVisible(hasVideo);
    premiumBtn.setVisible(isOffered && !hasVideo);
    const std::string percent = std::to_string(MapMechValues::HP_BONUS_PERCENT);
    videoBtn.setText(fill(getScreenText("watchVideoForHPBonus"), "%RATIO%", percent));
    premiumBtn.setText(fill(getScreenText("getPremiumForHPBonus"), "%RATIO%", percent));
    mcPremium.setVisible(isPremium);
    onVideoWatched();
}

void KrScreenMissionDifficulty::onVideoWatched() {
    if (!dataM->hasPlayerProfile()) return;
    // While the bonus waits for the next mission the video button is disabled, so a second video
    // cannot be started from it.
    const bool hasBonus = dataM->myProfile()->campaign->nextMissionBonus == Campaign::MISSION_BONUS_HP;
    hasBonus ? videoBtn.disableMe() : videoBtn.enableMe();
}

void KrScreenMissionDifficulty::videoClicked() {
    screensM->addScreen(SCR_WATCH_REWARDED_VIDEO, false);
    screensM->tell(SCR_WATCH_REWARDED_VIDEO, "refreshScreen", Adverts::TYPE_PRE_CAMPAIGN_MISSION_BONUS, _missionSlot);
}

void KrScreenMissionDifficulty::premiumClicked() { KrShopManager::gi()->showPremium("BattleResultPremium"); }

void KrScreenMissionDifficulty::premiumPackageBought() {
    KrShopManager::gi()->close();
    showPremium();
}

// Runs after a purchase and also when new player data show an active account. Repeating it changes
// nothing, since it sets fixed values. It needs _place, hence settle() before it.
void KrScreenMissionDifficulty::showPremium() {
    mcPremium.setVisible(true);
    videoBtn.setVisible(false);
    premiumBtn.setVisible(false);
    setY(_place.y);
}
