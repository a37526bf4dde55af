/*
 * Raids are on only outside the tutorial and with "raidEnabled" set to 1; without that setting the
 * default 0 keeps them off.
 */
#include "client/clans/KrRaidData.h"

#include "client/game/KrDataManager.h"
#include "client/tutorial/KrTutorialManager.h"

bool KrRaidData::areRaidsEnabled() const {
    return !KrTutorialManager::gi()->isTutorialActive() && KrDataManager::gi()->getGeneralSetting("raidEnabled", 0) == 1;
}
