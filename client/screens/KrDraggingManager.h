#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/display/Container.h"

class KrItem;

/// The picture that follows the pointer while an item is dragged, reached as `draggingM`. It lies above all screens.
class KrDraggingManager final : public Container, public Singleton<KrDraggingManager>, protected ManagerAccess {
public:
    KrDraggingManager();
    ~KrDraggingManager() override;
    void initialize();
    void onEnterFrameTrigger();

    void activateDragging(const Ref<KrItem>& item, bool afterMove); ///< `afterMove` shows it once the pointer moves; one at a time
    void deactivateDragging();
    const Ref<KrItem>& item() const { return _item; }

    // Where the drag began, for the screen that started it.
    std::string dragOrigin;
    int32_t dragTileID = 0;
    std::string dragEquipmentType;
    int32_t dragEquipmentID = -1;

private:
    void attach();

    Ref<KrItem> _item; // on this layer once it is dragged
};
