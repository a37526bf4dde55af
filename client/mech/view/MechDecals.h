#pragma once

#include "client/mech/view/MechAnimation.h"

class PictureNode;

/// The marks that hits leave, on the torso, the legs and the weapons in front. They never go.
class MechDecals final : public MechAnimation {
public:
    explicit MechDecals(KrMechView& owner);
    ~MechDecals();

    void addDamageDecals(double HPRatio); ///< as many as that calls for
    void addDamageDecalsToSpecificItem(std::string_view slotName, uint32_t firstOrdinal, uint32_t count = 1);
    void initItemDamageDecals(std::string_view slotName, const Ref<Clip>& mask); ///< after its build; the mask has the item's shape

private:
    /// The marks of an item lie off the display; their picture is shown.
    struct Marked {
        Ref<Clip> mask;
        Ref<Container> marks;
        Ref<PictureNode> shown;
    };
    static Ref<Clip> makeMark(uint32_t ordinal, const Marked& item);

    std::map<std::string, Marked, std::less<>> _items; // by holder
    uint32_t _count = 0;
};
