/*
 * Lets a dragging manager exist whose frame trigger moves nothing.
 */
#include "client/managers/KrDraggingManager.h"

#include "client/mobiles/items/KrItem.h"

KrDraggingManager::KrDraggingManager() = default;
KrDraggingManager::~KrDraggingManager() = default;
void KrDraggingManager::onEnterFrameTrigger() {}
