#pragma once

#include "client/mech/MountedItem.h"
#include "client/mech/view/KrMechView.h"
#include "client/menu/CarouselAnimator.h"
#include "client/menu/MenuSubject.h"

/// The player's first three mechs on a turntable. Whoever comes to the front becomes the first mech.
class MenuTurntable final : public MenuSubject {
public:
    explicit MenuTurntable(KrScreenMainMenu& screen) : MenuSubject(screen) {}

    void initMechs();
    void onEnterFrameTrigger();
    void removeMechs();                                ///< and notes which one stood in front
    bool isOutdated() const;                           ///< the player's mechs aren't as they are shown any more
    std::vector<uint32_t> getCurrentMechOrder() const; ///< the new slots of mechs 1 to 6, or nothing when all is as it was

    // As the screens director presents them.
    void activateSelectedMechTaunt();
    bool selectMech(uint32_t mechID, bool forceLockedVisualEffect = false); ///< answers whether the turntable turns
    void pointOnMech();
    void removeShadowFromMech();

private:
    Ref<CarouselAnimator::Platform> createPlatform(uint32_t slot);
    Ref<KrMechView> viewOf(uint32_t mechID) const; ///< nothing where no mech stands
    void platformClicked(const Event& event);
    void emptyPlatformClicked(const Event& event);
    bool isLed() const; ///< by the tutorial or a scene
    void showWhatUnlocks(uint32_t slot);
    bool rotateCarousel(bool forward); ///< not towards an empty platform
    void turned();

    Ref<CarouselAnimator> _carousel;
    std::map<uint32_t, Ref<KrMechView>> _views; // by mech
    std::vector<MountedItem> _shownItems;
    int _idleTicks = 0;
    size_t _nextIdle = 0; // which of them moves next
};
