#include "client/managers/KrTutorialManager.h"

#include "client/data/KrLevelUpData.h"
#include "runtime/display/Clip.h"

struct KrTutorialManager::Steps {};
KrTutorialManager::KrTutorialManager() = default;
KrTutorialManager::~KrTutorialManager() = default;
uint32_t KrTutorialManager::getTutorialDestination(bool) const { return TUTORIAL_DESTINATION_NONE; }
bool KrTutorialManager::isAllowedToClickOnClip(const Node*) const { return true; }
