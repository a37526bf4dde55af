#pragma once

#include "client/mech/view/KrMechView.h"

class KrItemData;
class KrPlayerItemData;

/// One building of a mech's picture: fetches the clips of its items and, when the last one is there, hangs them where they belong. Items
/// that the mech had before stay as they are.
class MechAssembly final : public Object {
public:
    MechAssembly(KrMechView& view, Answer<> built);
    ~MechAssembly() override;
    void start();
    bool isWaiting() const { return _awaited > 0; }

private:
    struct Part {
        std::string slot;
        uint32_t id = 0;
        Ref<KrItemData> item;
        Ref<KrPlayerItemData> playerItem; // when the mech holds the player's own copies
        bool isKept = false;
    };

    Part findPart(std::string_view slot) const;
    bool carriesDecals(const Part& part) const;
    void fetch(const Part& part);
    void fetchClip(const std::string& name, std::string_view library, const std::string& clip);
    Ref<KrItemData> perk() const;
    void buildWhenComplete();

    void build(const Part& part);
    void removeItem(KrMechView::ItemHolder& holder);
    void hang(std::string_view holderName, const Part& part);
    void placeAtTorso(std::string_view holderName, const std::string& anchor);
    std::optional<Point> torsoPoint(std::string_view anchor) const;
    uint32_t colourOf(const Part& part) const;

    void finish();
    void addHarpoon();
    void addLegsShadow();
    void refreshSizer();
    void centre();

    const Weak<KrMechView> _owner;
    KrMechView& _view; // while the owner is there
    Answer<> _built;
    std::vector<Part> _parts;
    std::map<std::string, Ref<Clip>, std::less<>> _clips; // by holder
    int _awaited = 0;
    uint32_t _torsoColour = 0;
};
