/*
 * Creates the clip that serves to block clicks, and decides whether a node may be clicked at the
 * moment.
 */
#include "client/managers/KrTutorialManager.h"

#include "runtime/display/Clip.h"

struct KrTutorialManager::Steps {};

KrTutorialManager::KrTutorialManager() = default;
KrTutorialManager::~KrTutorialManager() = default;

void KrTutorialManager::initialize() {
    generateSingletonClassesPointers("tutorialManager");
    invisibleClip = make<Clip>();
}

bool KrTutorialManager::isAllowedToClickOnClip(const Node* target) const {
    // Without a restriction the first test decides and target is not touched; with one, target
    // must not be null.
    return !onlyClickableClip || target->isInside(onlyClickableClip.get());
}
