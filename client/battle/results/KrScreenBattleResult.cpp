/*
 * Shows how a battle or mission has ended and what it has brought, with one class behind several
 * screen names that differ in their Kind. setPrizes only stores the amounts, and refreshScreen
 * draws title, prizes or clan text, premium account, opponent keys and video offer from them and
 * from the player's profile, so the amounts have to be set first. A reward that comes later, such
 * as the one for a video, is added to the stored amounts and the prizes are built anew. The keys
 * that lead on all end in backClicked, which chooses the way by the open screens and the type of
 * battle.
 */
#include "client/battle/results/KrScreenBattleResult.h"

#include "client/account/LoginData.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/services/Adverts.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/clips/Library.h"
#include "runtime/text/TextField.h"

namespace {
using Kind = KrScreenBattleResult::Kind;

/// All have one design.
class ResultClass final : public ScreenClassBase {
public:
    ResultClass(std::string className, Kind kind) : ScreenClassBase(std::move(className)), _kind(kind) {}
    // The leading :: reaches the global template; a plain make would find this member function,
    // which hides it.
    Ref<KrBaseScreen> make() const override { return ::make<KrScreenBattleResult>(_kind); }

private:
    const Kind _kind;
};
// PREMIUM and ARENA_COINS share Kind::Arena, so the screen cannot tell them apart: the arena coin
// prize appears whenever the stored amount is above 0.
const ResultClass PLAIN{"KrScreenBattleResult", Kind::Plain}, NEXT_MISSION{"KrScreenBattleResultNextMission", Kind::NextMission},
    PREMIUM{"KrScreenBattleResultPremium", Kind::Arena}, ARENA_COINS{"KrScreenBattleResultPremiumWithArenaCoins", Kind::Arena},
    CLAN_BOSS{"KrScreenBattleResultClanBoss", Kind::ClanBoss}, CLAN_WAR{"KrScreenBattleResultClanWar", Kind::ClanWar};

constexpr std::string_view VIDEO_PLACEMENT = "PVP_Double_Reward_Screen";
constexpr int VICTORIES = 6; // ways to say it
constexpr double THING_SIZE = 60;

/// The field becomes as wide as its text.
void write(TextField& field, std::string_view text) {
    constexpr double FIELD_MARGINS = 4;
    field.setText(text);
    // A text 30 wide gets a field of 34. An empty one gets 0 rather than 4, so that a prize
    // without a bonus keeps no room for it.
    field.setWidth(text.empty() ? 0 : field.textWidth() + FIELD_MARGINS);
}

Ref<Clip> makePrize(const Ref<Clip>& icon, std::string_view text, std::string_view bonus = "") {
    const auto prize = makeClip("battlePrize");
    Container& place = prize->child("mcIcon");
    place.addChild(icon);
    constexpr double MIDDLE = 20;
    // Bounds that start at -10 or further left show that the origin lies inside the drawing, so
    // the icon is moved to 20, 20. One whose bounds start at 0 already fits and stays.
    if (icon->ownBounds().x <= -MIDDLE / 2) icon->setPosition(MIDDLE, MIDDLE); // drawn around its middle
    write(prize->child("txtAmount"), text);
    write(prize->child("txtBonus"), bonus);
    return prize;
}

// Centres the things on the stage in one row and shrinks them together when they would be wider
// than 386. Four things of 100 need 4 * 100 + 3 * 16 = 448, so the scale is 386 / 448, about 0.86.
// Two need 216 and may grow, but not beyond largestScale. With an empty list both loops are
// skipped and nothing is placed.
void placeInRow(Container& holder, const std::vector<Ref<Node>>& things, double y, double largestScale = 1) {
    constexpr double SPACE = 16, LARGEST_WIDTH = 386;
    // Starts one gap below zero, because n things have only n - 1 gaps between them.
    double width = -SPACE;
    for (const auto& thing : things) width += thing->width() + SPACE;
    const double scale = std::min(largestScale, LARGEST_WIDTH / width);
    double x = (STAGE_WIDTH - width * scale) / 2;
    for (const auto& thing : things) {
        // Multiplies the scale that the thing already has. Placing the same thing twice would
        // scale it twice, which is why showPrizes builds new ones each time.
        thing->setScale(thing->scaleX() * scale);
        holder.addChild(thing);
        thing->setPosition(x, y);
        // The width is read after scaling, so only the gap still has to be multiplied.
        x += thing->width() + SPACE * scale;
    }
}
}

KrScreenBattleResult::KrScreenBattleResult(Kind kind) : _kind(kind) {
    // These methods are bound to text names, so the compiler does not notice when a caller's
    // string and the one here differ.
    handler("setPrizes", &KrScreenBattleResult::setPrizes);
    handler("backClicked", &KrScreenBattleResult::backClicked);
    handler("isInNextMissionMode", &KrScreenBattleResult::isInNextMissionMode);
    handler("addReward", &KrScreenBattleResult::addReward);
    btnContinue.on(HIT, this, &KrScreenBattleResult::backClicked);
    btnWorldMap.on(HIT, this, &KrScreenBattleResult::backClicked);
    btnNextMission.on(HIT, this, &KrScreenBattleResult::nextMissionClicked);
    btnPremium.on(HIT, this, &KrScreenBattleResult::premiumClicked);
    btnChat.on(HIT, this, &KrScreenBattleResult::chatClicked);
    btnInviteToClan.on(HIT, this, &KrScreenBattleResult::inviteToClanClicked);
    btnVideo.on(HIT, this, &KrScreenBattleResult::videoClicked);
    for (KrBasicButton* button : {&btnContinue, &btnWorldMap, &btnNextMission}) button->ignoreScreensDirectorTasks(); // the battle is over
}

void KrScreenBattleResult::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleResult");
    btnContinue.setText(getScreenText("continue"));
    btnWorldMap.setText(getScreenText("worldMap"));
    btnNextMission.setText(getScreenText("nextMission"));
    btnPremium.setText(getScreenText("getPremium"));
    btnChat.setContent(externalAssetsM->getAsset("general", "interface_chat"));
    btnInviteToClan.setContent(externalAssetsM->getAsset("general", "interface_sendClanInvitation"));
    btnVideo.setText(getScreenText("watchVideo"));
    // Either the single key or the pair is visible, never both. The kind is const, so setting this
    // once is enough.
    btnContinue.setVisible(!isInNextMissionMode());
    btnWorldMap.setVisible(isInNextMissionMode());
    btnNextMission.setVisible(isInNextMissionMode());
    sub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, &KrScreenBattleResult::premiumBought);
    sub(MESSAGE_REWARDED_VIDEO_WATCHED, &KrScreenBattleResult::videoWatched);
}

// Draws nothing yet. The reward may be null, in which case showPrizes leaves out tokens, tickets,
// items and boxes.
void KrScreenBattleResult::setPrizes(int32_t gold, int32_t XP, int32_t arenaCoins, int32_t nukes, const Ref<KrRewardData>& reward) {
    _gold = gold;
    _XP = XP;
    _arenaCoins = arenaCoins;
    _nukes = nukes;
    _reward = reward;
}

void KrScreenBattleResult::refreshScreen() {
    showTitle();
    // The two clan kinds show text in place of prizes, so for them the stored amounts are not
    // drawn here.
    _kind == Kind::ClanWar ? showAttack() : _kind == Kind::ClanBoss ? showDamage() : showPrizes();
    showPremium();
    showOpponentKeys();
    showVideo();
    growIntoPlace();
}

void KrScreenBattleResult::showTitle() {
    const std::string_view result = dataM->myProfile()->battles->lastBattleResult;
    // The ribbon only asks whether the battle was lost, while the title has three cases: an
    // opponent who quits gives the "won" ribbon with a title of its own. A win draws one of
    // several wordings, so the title can change with each refresh.
    mcRibbon.stopAt(result == BattleState::BATTLE_RESULT_LOSS ? "lost" : "won");
    updateTextAndFormat(txtTitle, getScreenText(result == BattleState::BATTLE_RESULT_WIN ? "victory" + std::to_string(1 + chance(VICTORIES))
                                                : result == BattleState::BATTLE_RESULT_OPPONENT_QUIT ? "opponentQuit"
                                                                                                     : "youLost"));
}

// The prizes.

void KrScreenBattleResult::showPrizes() {
    // An open mission map means that a whole mission has ended and not just one battle. This
    // decides the heading, whether a level badge may come from the profile, and whether a raid
    // score can take the place of the prizes.
    _isMission = screensM->isScreenOpened(SCR_MISSION_BASE_MAP) || screensM->isScreenOpened(SCR_MISSION_WORLD_MAP);
    const bool isArena = _kind == Kind::Arena;
    // Both lists start empty because addReward runs this method again on the same screen.
    _amounts.clear();
    _things.clear();
    addAmount("currency_gold", _gold,
              getRewardSaleEffect(isArena ? KrSale::STORE_SECTION_ARENA_GOLD : KrSale::STORE_SECTION_CAMPAIGN_GOLD));
    addAmount("icon_XP", _XP, getRewardSaleEffect(isArena ? KrSale::STORE_SECTION_ARENA_XP : KrSale::STORE_SECTION_CAMPAIGN_XP));
    addAmount("currency_arenaCoins", _arenaCoins, getRewardSaleEffect(KrSale::STORE_SECTION_ARENA_COINS));
    addAmount("localIcon_nukes", _nukes);
    if (_reward) {
        addAmount("currency_tokens", _reward->tokens);
        addAmount("localIcon_clanBossTicketCentered", _reward->clanBossTickets,
                  getRewardSaleEffect(KrSale::STORE_SECTION_CAMPAIGN_CLAN_BOSS_TICKETS));
    }
    const KrPlayerProfile& user = *dataM->myProfile();
    // Stars are the difference to the progress before the battle: from 12 to 15 shows 3. From 15
    // to 12 gives -3, which addAmount drops, so lost stars are not listed.
    if (isArena) addAmount("icon_star", user.ladderProgress - user.lastLadderProgress);
    addLevel();
    // Comes after the level, as fragments join the same row of amounts and are shown in the order
    // in which they were added.
    if (_reward) addItemsAndBoxes();
    const KrRaidData& raid = *dataM->raidData;
    // Can only be asked once everything above has had its chance to add something.
    const bool isNothing = _amounts.empty() && _things.empty();
    const bool isForScore = isNothing && _isMission && raid.isRaidInProgress() && raid.didCompleteCurrentLevelRaid(); // it pays once
    // For the score both rows stay empty and the text stands alone. Otherwise the two zeros are
    // pushed directly, because addAmount would refuse them.
    if (isForScore)
        showScore();
    else if (isNothing) // then it says so
        for (const char* icon : {"currency_gold", "icon_XP"}) _amounts.push_back(makePrize(makeClip(icon), "0"));
    txtReward.setVisible(!isForScore);
    updateTextAndFormat(txtReward, getScreenText(_isMission ? "missionReward" : "battleReward"));
    arrange();
}

// Adds a prize to the upper row, or nothing for an amount of 0 or less. The percentage only makes
// the bonus label, where 25 replaces %BONUS%; the amount is shown as it was stored and is not
// multiplied.
void KrScreenBattleResult::addAmount(std::string_view icon, int32_t amount, uint32_t bonusPercent) {
    if (amount <= 0) return;
    const std::string percent = std::to_string(bonusPercent);
    const std::string bonus = bonusPercent > 0 ? TextChanges::replaceStringInText(getScreenText("bonusPrize"), "%BONUS%", percent) : "";
    _amounts.push_back(makePrize(makeClip(icon), TextUtils::getNumberWithComma(amount), bonus));
}

/// A raid that has been won is fought for its leaderboard.
void KrScreenBattleResult::showScore() {
    const std::string score = TextUtils::getNumberWithComma(dataM->raidData->bestScoreOfToday());
    updateTextInBox(txtAttack, TextChanges::replaceStringInText(getSpecificText("raid_todaysBestScore"), "%SCORE%",
                                                                coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, score)));
}

/// An attack in a clan war brings a score.
void KrScreenBattleResult::showAttack() {
    std::string lines;
    for (const std::string& line : dataM->clanWarsM->battleResultMessage()) lines += (lines.empty() ? "" : "<BR>") + line;
    updateTextInBox(txtAttack, lines);
}

/// The Titan pays when its days are over, by what everybody has done until then.
void KrScreenBattleResult::showDamage() {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    // The player may not be found among the clan's members; the total then reads 0.
    const auto own = clan.getClanMemberByPlayerID(dataM->loginData->userID);
    const auto line = [&](std::string_view key, uint32_t damage) {
        return getSpecificText(key) + ": " + coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, TextUtils::getNumberWithComma(damage));
    };
    updateTextInBox(txtAttack, line("clanBoss_damageDealt", clan.clan_bossDamageDealtInLastBattle) + "<BR>" +
                                   line("clanBoss_totalDamageDealt", own ? own->bossDamage : 0));
}

/// The level itself is celebrated when the player is back in the menu.
void KrScreenBattleResult::addLevel() {
    const KrPlayerProfile& user = *dataM->myProfile();
    // A new level comes from the reward if that names one above 0, or else from the profile, and
    // the profile counts only outside missions. With level 7, lastLevel 6 and no level data in the
    // reward, a battle shows a badge with 7 and a mission shows none.
    const bool isWithReward = _reward && _reward->levelUpData && _reward->levelUpData->newLevel > 0;
    if (!isWithReward && (_isMission || user.level <= user.lastLevel)) return;
    const auto badge = makeClip("levelBadge");
    TextField& txtLevel = badge->child("txtLevel");
    txtLevel.setText(std::to_string(isWithReward ? int32_t(_reward->levelUpData->newLevel) : user.level));
    _amounts.push_back(makePrize(badge, getSpecificText("levelUpEntry_levelUp")));
}

// Fills the lower row with items, then boxes, then fragments that have no item to show. It needs a
// reward, which showPrizes checks before the call.
void KrScreenBattleResult::addItemsAndBoxes() {
    constexpr size_t MOST = 5;
    const ShopTables& tables = *dataM->shopTables;
    const auto add = [this](const Ref<Node>& thing) {
        // Whatever comes after the fifth thing is left out. With four items and three boxes, the
        // items and the first box are shown.
        if (_things.size() < MOST) _things.push_back(thing);
    };
    const auto addBox = [&](int32_t boxID) {
        // A known box is drawn with the image of its machine, an unknown one with its own ID as
        // the image number. If there is no clip of that name, the regular box is used.
        const uint32_t look = tables.hasGacheMachine(boxID) ? tables.getGacheMachine(boxID)->imageID : uint32_t(boxID);
        const std::string name = "mcItemBox_" + std::to_string(look);
        const auto holder = makeClip("battlePrizeBox");
        Container& place = holder->child("mcBox");
        const auto box = makeClip(hasClip(name) ? name : "mcItemBox_regular");
        box->setCountsInParentBounds(false); // what shows up when it opens is wide
        place.addChild(box);
        add(holder);
    };
    for (const int32_t itemID : _reward->getItemIds()) add(dataM->itemTiles->createItemTileListItem(itemID, THING_SIZE));
    for (const uint32_t boxID : _reward->boxes) addBox(int32_t(boxID));
    for (const auto& [boxID, fragments] : _reward->boxFragments) {
        const auto box = tables.getGacheMachine(boxID);
        // Fragments of a box whose item is known go to the upper row with their number. The others
        // appear as a whole box without one, and count towards the limit of five.
        box && dataM->itemsDB.has(box->itemID()) ? addFragments(box->itemID(), fragments) : addBox(boxID);
    }
}

/// Of a box that holds this item.
void KrScreenBattleResult::addFragments(int32_t itemID, uint32_t amount) {
    constexpr double SIZE = 40;
    // makePrize asks for a Clip, so the tile is wrapped in an empty one.
    const auto icon = make<Clip>();
    icon->addChild(dataM->itemTiles->createItemFragmentTileListItem(itemID, SIZE));
    _amounts.push_back(makePrize(icon, std::to_string(amount)));
}

// Without things the amounts get the whole height and may grow to 1.25: their row is at (176 +
// 350) / 2 = 263, or at 244 in the arena, where the premium part needs the space below 312.
void KrScreenBattleResult::arrange() {
    constexpr double TOP = 176, BOTTOM = 350, ABOVE_PREMIUM = 312, ROW = 30, ALONE = 1.25;
    const double bottom = _kind == Kind::Arena ? ABOVE_PREMIUM : BOTTOM;
    mcPrizes.removeChildren();
    if (_things.empty()) return placeInRow(mcPrizes, _amounts, (TOP + bottom) / 2, ALONE);
    placeInRow(mcPrizes, _amounts, TOP + ROW);
    // This is the upper edge of the things. Below the amounts, 236 to 350 is free with its middle
    // at 293; minus half of THING_SIZE that makes 263.
    placeInRow(mcPrizes, _things, (TOP + 2 * ROW + bottom - THING_SIZE) / 2); // in the middle of what is left below
}

/// Battle rewards that are worth more for a while, in percent.
uint32_t KrScreenBattleResult::getRewardSaleEffect(uint32_t storeSection) const {
    const KrSalesManager& sales = *KrSalesManager::gi();
    const auto sale = sales.isSaleActive(dataM->currentTime()) ? sales.getSaleData() : nullptr;
    // The sale must be running now, be of the type that raises rewards, and belong to exactly this
    // section. Otherwise the result is 0, and addAmount then writes no bonus.
    const bool isRaised = sale && sale->saleType == KrSale::SALE_TYPE_REWARD_INCREASE && sale->saleStoreSection == storeSection;
    return isRaised ? sale->saleEffect : 0;
}

// The premium account.

void KrScreenBattleResult::showPremium() {
    // The offer stays hidden during the tutorial. With an active account the text remains, in its
    // other wording, and only the key disappears.
    const bool isArena = _kind == Kind::Arena && !tutorialM->isTutorialActive(), isActive = dataM->shopTables->isPremiumAccountActive();
    mcPremium.setVisible(isArena);
    txtPremium.setVisible(isArena);
    btnPremium.setVisible(isArena && !isActive);
    if (isArena) updateTextInBox(txtPremium, getScreenText(isActive ? "premiumAccount" : "getPremiumInfo"));
}

void KrScreenBattleResult::premiumClicked() { KrShopManager::gi()->showPremium("BattleResultPremium"); }

// premiumClicked only opens the shop; the purchase is reported by the message that initialize
// subscribes to.
void KrScreenBattleResult::premiumBought() {
    KrShopManager::gi()->close();
    showPremium();
    showVideo();
}

// A video that brings more gold and experience, once.

void KrScreenBattleResult::showVideo() {
    constexpr int WON = 50, LOST = 100;
    // The offer needs an arena battle that brought gold, a video that is ready, and none watched
    // on this screen yet.
    const bool isOffered = _kind == Kind::Arena && !_hasWatched && _gold > 0 && dataM->adverts->isRewardedVideoAvailable(VIDEO_PLACEMENT);
    // The percentage is only text for the key: 100 after a loss, 50 after any other end. What is
    // really added arrives with the reward in videoWatched.
    const int percent = dataM->myProfile()->battles->lastBattleResult == BattleState::BATTLE_RESULT_LOSS ? LOST : WON;
    btnVideo.setVisible(isOffered);
    btnVideo.setSubText(
        TextChanges::replaceStringInText(getSpecificText("watchRewardedVideo_getXMoreGoldAndXP"), "%RATIO%", std::to_string(percent)));
}

void KrScreenBattleResult::videoClicked() {
    const bool isLost = dataM->myProfile()->battles->lastBattleResult == BattleState::BATTLE_RESULT_LOSS;
    // The screen is added first, so that there is one to be told which type of reward to offer.
    screensM->addScreen(SCR_WATCH_REWARDED_VIDEO, false);
    screensM->tell(SCR_WATCH_REWARDED_VIDEO, "refreshScreen", isLost ? Adverts::TYPE_LOSE_PVP : Adverts::TYPE_WIN_PVP);
}

void KrScreenBattleResult::videoWatched(const Ref<KrRewardData>& more) {
    // Screens of every kind subscribe to this message, and the video may have been started from
    // another place. Only one from this placement may add to these prizes.
    if (_kind != Kind::Arena || dataM->adverts->rewardedVideo_placement != VIDEO_PLACEMENT) return;
    // Has to be set before showVideo, which hides the key because of it.
    _hasWatched = true;
    addReward(more);
    showVideo();
}

// Adds to what is on display: 200 gold and 100 more show as 300. The profile is not changed here,
// and the reward must not be null.
void KrScreenBattleResult::addReward(const Ref<KrRewardData>& more) {
    _gold += more->gold;
    _XP += more->xp;
    _arenaCoins += more->arenaCoins;
    showPrizes();
}

// The opponent, if it was somebody. Both keys lead on, and in the end to the chat room.

void KrScreenBattleResult::showOpponentKeys() {
    const auto opponent = dataM->playersProfile[KrDataManager::ONLINE_OPPONENT_ID];
    // The null check stands before userID is read; the invitation key below relies on isSomebody
    // in the same way before it reads the opponent's clan.
    const bool isSomebody = _kind == Kind::Arena && screensM->screenNavigation->isBattleOpened() && opponent && opponent->userID > 0;
    btnChat.setVisible(isSomebody);
    btnInviteToClan.setVisible(isSomebody && dataM->myProfile()->clan->canInvite(opponent->clan->clanID));
}

void KrScreenBattleResult::chatClicked() {
    // The wish is noted in the battle state before leaving, since backClicked may close this
    // screen.
    dataM->battleState->battle_goToChatAfterBattle = true;
    backClicked();
}

void KrScreenBattleResult::inviteToClanClicked() {
    dataM->battleState->battle_inviteToClanAfterBattle = true;
    backClicked();
}

// The ways on.

void KrScreenBattleResult::nextMissionClicked() {
    // The map learns of the choice before backClicked tells it that the reward has been taken.
    screensM->tell(SCR_MISSION_BASE_MAP, "notifyUserSelectedNextMission");
    backClicked();
}

// Tries the ways on in a fixed order: back to the mission map if it is open, then to the ladder,
// and otherwise out of the battle.
void KrScreenBattleResult::backClicked() {
    if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) return screensM->tell(SCR_MISSION_BASE_MAP, "rewardTaken"); // the mission is over
    // A battle by invitation does not lead to the ladder, even if its type is that of a ladder
    // battle.
    const bool isForLadder = BattleTypeResolver::isLadderBattle() && !dataM->battleState->battle_inBattleInvitation;
    if (isForLadder) {
        screensM->openRefreshed(SCR_LADDER_STATUS);       // it leads on
        return screensM->removeScreen(SCR_BATTLE_RESULT); // or it would be seen again when the ladder has gone
    }
    screensM->tell(SCR_BATTLE, "closeScreen"); // its clean-up closes this one, too
    // Asked after the battle screen was told to close: if it is not open, this screen is removed
    // here and does not depend on that clean-up.
    if (!screensM->isScreenOpened(SCR_BATTLE)) screensM->removeScreen(SCR_BATTLE_RESULT);
}
