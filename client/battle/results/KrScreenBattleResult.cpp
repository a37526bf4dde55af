#include "client/battle/results/KrScreenBattleResult.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenBattleResult> KR_SCREEN_BATTLE_RESULT, WITH_PREMIUM{"KrScreenBattleResultPremium"},
    WITH_ARENA_COINS{"KrScreenBattleResultPremiumWithArenaCoins"}, OF_CLAN_BOSS{"KrScreenBattleResultClanBoss"},
    OF_CLAN_WAR{"KrScreenBattleResultClanWar"}, OF_MISSION{"KrScreenBattleResultNextMission"};
constexpr int VICTORIES = 6; // ways to say it
}

KrScreenBattleResult::KrScreenBattleResult() {
    handler("setPrizes", &KrScreenBattleResult::setPrizes);
    handler("backClicked", &KrScreenBattleResult::backClicked);
    btnContinue.on(HIT, this, &KrScreenBattleResult::backClicked);
}

void KrScreenBattleResult::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("battleResult");
    btnContinue.setText(getScreenText("continue"));
}

void KrScreenBattleResult::refreshScreen() {
    const std::string_view result = dataM->myProfile()->battles->lastBattleResult;
    mcRibbon.stopAt(result == BattleState::BATTLE_RESULT_LOSS ? "lost" : "won");
    updateTextAndFormat(txtTitle, getScreenText(result == BattleState::BATTLE_RESULT_WIN ? "victory" + std::to_string(1 + chance(VICTORIES))
                                                : result == BattleState::BATTLE_RESULT_OPPONENT_QUIT ? "opponentQuit"
                                                                                                     : "youLost"));
    growIntoPlace();
}

/// Clan battles have none: their prizes are shown by the clan.
void KrScreenBattleResult::setPrizes(int32_t gold, int32_t XP, int32_t arenaCoins, int32_t nukes, const Ref<KrRewardData>& reward) {
    constexpr double ITEM_SIZE = 60, SPACE = 16, FIELD_MARGINS = 4, FIRST_ROW = 224, SECOND_ROW = 282;
    constexpr size_t MOST_ITEMS = 5;
    const std::tuple<std::string_view, int32_t> amounts[]{{"currency_gold", gold},
                                                          {"icon_XP", XP},
                                                          {"currency_arenaCoins", arenaCoins},
                                                          {"currency_tokens", reward ? reward->tokens : 0},
                                                          {"icon_explosive", nukes}};
    std::vector<Ref<Node>> prizes, items;
    for (const auto& [icon, amount] : amounts) {
        if (amount <= 0) continue;
        const auto prize = makeClip("battlePrize");
        Container& place = prize->child("mcIcon");
        TextField& text = prize->child("txtAmount");
        place.addChild(makeClip(icon));
        text.setText(TextUtils::getNumberWithComma(amount));
        text.setWidth(text.textWidth() + FIELD_MARGINS);
        prizes.push_back(prize);
    }
    for (const int32_t itemID : reward ? reward->getItemIds() : std::vector<int32_t>{})
        if (items.size() < MOST_ITEMS) items.push_back(dataM->itemTiles->createItemTileListItem(itemID, ITEM_SIZE));
    updateTextAndFormat(txtReward, prizes.empty() && items.empty() ? "" : getScreenText("battleReward"));
    mcPrizes.removeChildren();
    placeInRow(prizes, items.empty() ? (FIRST_ROW + SECOND_ROW) / 2 : FIRST_ROW, SPACE);
    placeInRow(items, SECOND_ROW - ITEM_SIZE / 2, SPACE);
}

void KrScreenBattleResult::placeInRow(const std::vector<Ref<Node>>& things, double y, double space) {
    double width = -space;
    for (const auto& thing : things) width += thing->width() + space;
    double x = (STAGE_WIDTH - width) / 2;
    for (const auto& thing : things) {
        mcPrizes.addChild(thing);
        thing->setPosition(x, y);
        x += thing->width() + space;
    }
}

void KrScreenBattleResult::backClicked() {
    if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) return screensM->tell(SCR_MISSION_BASE_MAP, "exitScreen"); // the mission is over
    const bool isForLadder = BattleTypeResolver::isLadderBattle() && !dataM->battleState->battle_inBattleInvitation;
    if (isForLadder) return screensM->openRefreshed(SCR_LADDER_STATUS); // it leads on, above this one
    screensM->tell(SCR_BATTLE, "closeScreen");                          // its clean-up closes this one, too
    if (!screensM->isScreenOpened(SCR_BATTLE)) screensM->removeScreen(SCR_BATTLE_RESULT);
}
