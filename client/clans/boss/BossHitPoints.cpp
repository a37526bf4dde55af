/*
 * Fills the bar and the figures for the hit points of a clan's boss. prepareHitPoints() sets up
 * their looks, then fillHitPoints() can be called for each new state; it sets the bar itself but
 * leaves its text to the caller.
 */
#include "client/clans/boss/BossHitPoints.h"

#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrBar.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

void prepareHitPoints(KrBar& bar, TextField& figures) {
    constexpr double SEPARATORS = 5;
    TextUtils::outline(figures);
    bar.initialize(KrBar::COLOR_YELLOW);
    bar.addSeparateorLines(SEPARATORS);
}

std::string fillHitPoints(KrBar& bar, const PlayerClan& clan) {
    // The clan must have its clanBossData by now.
    const uint32_t most = clan.clanBossData->hpMax;
    bar.setVisible(clan.isClanBossAlive());
    // 250 of 1000 fill a quarter; a boss without a maximum gets an empty bar instead of a division
    // by zero.
    bar.setFill(most > 0 ? double(clan.clanBossHP()) / most : 0);
    if (clan.isClanBossAlive()) return TextUtils::getNumberWithComma(clan.clanBossHP()) + " / " + TextUtils::getNumberWithComma(most);
    return coloured(KrDataManager::COLOR_GOOD, KrLanguageManager::gi()->getText("clanBoss_defeated"));
}
