#include "client/battle/results/KrScreenBattleResult.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenBattleResult> KR_SCREEN_BATTLE_RESULT, WITH_PREMIUM{"KrScreenBattleResultPremium"},
    WITH_ARENA_COINS{"KrScreenBattleResultPremiumWithArenaCoins"};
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
    updateTextAndFormat(txtReward, getScreenText("battleReward"));
    btnContinue.setText(getScreenText("continue"));
}

void KrScreenBattleResult::refreshScreen() {
    const std::string_view result = dataM->myProfile()->battles->lastBattleResult;
    updateTextAndFormat(txtTitle, getScreenText(result == BattleState::BATTLE_RESULT_WIN ? "victory" + std::to_string(1 + chance(VICTORIES))
                                                : result == BattleState::BATTLE_RESULT_OPPONENT_QUIT ? "opponentQuit"
                                                                                                     : "youLost"));
    growIntoPlace();
}

void KrScreenBattleResult::setPrizes(int32_t gold, int32_t XP, int32_t arenaCoins, int32_t, const Ref<KrRewardData>&) {
    txtGold.setText(TextUtils::getNumberWithComma(gold));
    txtXP.setText(TextUtils::getNumberWithComma(XP));
    mcArenaCoins.setVisible(arenaCoins > 0);
    TextField& coins = mcArenaCoins.child("txtArenaCoins");
    coins.setText(TextUtils::getNumberWithComma(arenaCoins));
}

void KrScreenBattleResult::backClicked() {
    if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) return screensM->tell(SCR_MISSION_BASE_MAP, "exitScreen"); // the mission is over
    const bool isForLadder = BattleTypeResolver::isLadderBattle() && !dataM->battleState->battle_inBattleInvitation;
    if (isForLadder) return screensM->openRefreshed(SCR_LADDER_STATUS); // it leads on, above this one
    screensM->tell(SCR_BATTLE, "closeScreen");                          // its clean-up closes this one, too
    if (!screensM->isScreenOpened(SCR_BATTLE)) screensM->removeScreen(SCR_BATTLE_RESULT);
}
