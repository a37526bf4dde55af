/*
 * Decides from a setting and the tutorial's progress whether base maps hide their optional
 * objects.
 */
#include "client/managers/data/GameOptions.h"

#include "client/data/KrPlayerProfile.h"
#include "client/data/tables/MissionMapObjects.h"
#include "client/managers/KrTutorialManager.h"
#include "client/managers/data/KrDataManager.h"

bool GameOptions::useHiddenBaseMap() const {
    // Until the tutorial reaches its first mission, the setting has no effect and the whole map
    // stays visible.
    const bool isBeforeMissions =
        tutorialM->isTutorialActive() && dataM->myProfile()->tutorialLevel < KrTutorialManager::TUTORIAL_LEVEL_MISSION1;
    return !isBeforeMissions && dataM->getGeneralSetting("hideBaseMaps", 0).toInt() == 1;
}

bool GameOptions::isMandatoryMissionMapObject(std::string_view code) const {
    return !useHiddenBaseMap() || std::ranges::count(mandatoryMissionMapObjects, code) > 0;
}
