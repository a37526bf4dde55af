/*
 * Changes the language, recreates the info texts and battle tooltips, then saves; the current ID
 * changes nothing.
 */
#include "client/managers/data/GameModes.h"

#include "client/managers/data/KrDataManager.h"

void GameModes::setLanguageID(uint32_t id) {
    if (id == languageID) return;
    languageID = id;
    dataM->createInfoTextDB();
    dataM->createBattleInterfaceToolTipDB();
    dataM->saveLanguageData();
}
