#pragma once

#include "client/mech/view/MechAnimation.h"

class PictureNode;

/// Items that fly onto a mech, and pictures of items that fly off it. Types are "torso", "leg", "sideWeapon" and "topWeapon"; others don't
/// fly. The torso can bring all items with it, and take them along.
class MechEquipping final : public MechAnimation {
public:
    explicit MechEquipping(KrMechView& owner);
    ~MechEquipping();

    /// Waits for a build that is still fetching clips.
    void activateEquipmentAnimation(std::string_view type, uint32_t slotNumber = 0, bool withAllItems = false, uint32_t delaySteps = 0);
    void reactivateEquipmentAnimation();                                                                      ///< after every build
    void activateUnequipAnimation(std::string_view type, uint32_t slotNumber = 0, bool withAllItems = false); ///< before the next build
    bool isActive() const { return !_arriving.empty() || !_leaving.empty(); }

    // Every tick.
    void equipAnimationHandler();
    void unequipAnimationHandler();

private:
    bool isWorn(std::string_view type, uint32_t slotNumber) const;
    void bring(std::string_view holderName, Point from);
    void place(std::string_view holderName, Point away) const;
    void sendOff(std::string_view holderName);

    struct Request {
        std::string type;
        uint32_t slotNumber;
        bool withAllItems;
        uint32_t delaySteps;
    };
    std::optional<Request> _waiting;
    std::map<std::string, Point, std::less<>> _arriving;           // how far they still have to go, by holder
    std::map<std::string, Ref<PictureNode>, std::less<>> _leaving; // by holder
};
