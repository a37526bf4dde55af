#pragma once

#include "client/battle/versus/VersusSubject.h"
#include "client/mech/KrMechStructure.h"

#include <map>

class Container;
class KrMechView;

/// The mechs that stand on the versus screen. They are pictures: nothing moves in them.
class VersusMechs final : public VersusSubject {
public:
    explicit VersusMechs(KrScreenVS& screen) : VersusSubject(screen) {}

    void createMyMech(); ///< anew if another one stands in front since
    void createOpponentMech(const Ref<KrMechStructure>& mech, KrMechStructure::ItemType type, std::function<void()> built);
    /// Another picture of a side, in the place of that number: the first is in front. Whoever asks puts it there when it is built.
    void create(uint32_t side, uint32_t slot, const KrMechStructure& mech, KrMechStructure::ItemType type, double size,
                std::function<void(KrMechView&)> built);
    Ref<KrMechView> view(uint32_t side, uint32_t slot = 1) const;
    void takeShadowAlong(); ///< that of the opponents, when one of them has moved
    void removeOpponentMech();
    void removeAll();

    Container& holder(uint32_t side) const;
    double mainX(uint32_t side) const; ///< where its first mech stands
    void stand(KrMechView& view, uint32_t side) const;
    static void mirror(KrMechView& view);

    // Others who come and go in the dark while an opponent is searched for.
    void createFakeMech(bool slidesIn);
    void slideFakeMechIn(double delay, Ease::Function ease = Ease::quadraticOut);
    void slideFakeMechOut(bool immediately);
    void goOnWithFakeMechs(); ///< the search wasn't over

private:
    Ref<KrMechView> makeView(uint32_t playerID, const KrMechStructure& mech, KrMechStructure::ItemType type, double size) const;
    void build(KrMechView& view, const KrMechStructure& mech, std::function<void(KrMechView&)> built);
    bool isGiant(const KrMechStructure& mech, KrMechStructure::ItemType type, uint32_t playerID) const;
    void fakeMechIsOut();

    std::map<std::pair<uint32_t, uint32_t>, Ref<KrMechView>> _views; // by side and slot
    std::vector<uint32_t> _myItems;                                  // of the player's first picture
    Ref<KrMechView> _fake;
};
