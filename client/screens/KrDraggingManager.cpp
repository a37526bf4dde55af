/*
 * Keeps a dragged item under the pointer. `activateDragging` stores the item and attaches it at
 * once or with the next pointer move, the tick then moves it, and `deactivateDragging` lets it go.
 */
#include "client/screens/KrDraggingManager.h"

#include "client/items/KrItem.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"

KrDraggingManager::KrDraggingManager() = default;
KrDraggingManager::~KrDraggingManager() = default;

void KrDraggingManager::initialize() {
    generateSingletonClassesPointers("draggingManager");
    // The item lies right under the pointer and would otherwise catch input meant for what is
    // beneath.
    setTakesInput(false);
    setChildrenTakeInput(false);
}

void KrDraggingManager::activateDragging(const Ref<KrItem>& item, bool afterMove) {
    _item = item;
    if (afterMove)
        screensM->screenLayers->stagePointer->on(POINTER_MOVE, this, &KrDraggingManager::attach);
    else
        attach();
}

void KrDraggingManager::attach() {
    // Unsubscribes itself, so later moves don't attach the item again.
    screensM->screenLayers->stagePointer->off(POINTER_MOVE, this, &KrDraggingManager::attach);
    addChild(_item);
}

void KrDraggingManager::onEnterFrameTrigger() {
    if (childCount() > 0) _item->setPosition(screensM->screenLayers->stagePointer->pointer());
}

void KrDraggingManager::deactivateDragging() {
    if (!_item) return;
    // The drag may end before the first move; a handler left behind would then attach an empty
    // reference.
    screensM->screenLayers->stagePointer->off(POINTER_MOVE, this, &KrDraggingManager::attach);
    _item->removeMe();
    _item->removeFromParent();
    _item = nullptr;
}
