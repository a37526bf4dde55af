#pragma once

#include "client/common/KrBaseClass.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/base/Answer.h"

#include <optional>
#include <vector>

class KrItem;
class KrMechViewManualColors;
class MechAssembly;
class MechBreathing;
class MechChargeEngine;
class MechDecals;
class MechEntries;
class MechEquipping;
class MechFinishes;
class MechGlows;
class MechHarpoon;
class MechHits;
class MechJumps;
class MechMelee;
class MechShield;
class MechShutdown;
class MechTeases;
class MechWalk;
class MechWeapons;

/// The picture of a mech, put together from the clips of its items. Whoever shows it steps it once a tick.
class KrMechView final : public KrBaseClass {
public:
    static constexpr double REGULAR_SIZE = 0.7; ///< in battles

    /// Where an item of the mech hangs.
    struct ItemHolder : Container {
        Ref<KrItem> item;
        Point itemRest;              ///< of the item in the holder
        std::optional<Point> origin; ///< where the holder rests; none where the torso has no place for it
    };

    KrMechView();
    ~KrMechView() override;
    void initialize(uint32_t playerID, std::string_view viewType, KrMechStructure::ItemType structureType, double sizeRatio = 1,
                    bool equipAnimations = false); ///< the view is "battle" or "hanger"
    void removeMe();
    void onEnterFrameTrigger();

    // Options, before the build that they are for.
    bool useLegsShadow = false; ///< before `initialize`
    bool useDamageDecals = false;
    bool forceRebuildingTorso = false; ///< of the next build alone
    bool centerMech = false;           ///< after `initialize`
    int32_t yPosPush = 0;              ///< how far the feet stand below the ground
    void setManualColors(const Ref<KrMechViewManualColors>& colors);

    void buildMech(const KrMechStructure& structure, Answer<> built = {}); ///< answered when all clips are there, maybe at once
    void rebuildMechStructure();                                           ///< as it was
    const Ref<KrMechStructure>& mechStructure() const { return _mechStructure; }
    void resetYPos();
    void setMechHorizontalScale(double scale) { setScaleX(scale); } ///< a mech with a negative one looks to the left
    double getSizerHeightFromCenterToBottom() const { return mechSizer->y() + mechSizer->height(); }
    bool isLoading() const; ///< a build waits for clips
    bool hasSideWeaponAt(uint32_t slotNumber) const { return bool(holder("sideWeapon" + std::to_string(slotNumber))->item); }
    std::optional<Point> getTorsoOriginPoint() const { return holder(KrMechStructure::TORSO)->origin; }
    double sizeRatio() const { return _sizeRatio; }
    double stepSize() const { return std::min(1.0, _sizeRatio / REGULAR_SIZE); } ///< of the usual one: a dwarf's legs are short

    Ref<Container> legsShadowHolder; ///< on the ground, if it is wanted
    Ref<Container> itemsHolder;      ///< everything that moves with the mech
    Ref<Container> mechSizer;        ///< its bounds
    Ref<Container> centerPosition;
    void showCenterPosition(); ///< a point that stays where the mech stood
    bool shutDownActive = true;
    Ref<ItemHolder> holder(std::string_view name) const;                                ///< "torso", "leg1", "sideWeapon3", …
    const std::vector<Ref<ItemHolder>>& getItemsHolder() const { return _itemHolders; } ///< from back to front

    // What it does. Whoever starts an animation may hand over what follows it: `view->melee->activateStomp(…)`.
    const std::unique_ptr<MechBreathing> breathing; ///< at rest; everything else begins and ends there
    const std::unique_ptr<MechWalk> walk;           ///< legs and wheels, also limping
    const std::unique_ptr<MechHits> hits;           ///< landing, being hit, being pushed
    const std::unique_ptr<MechShield> shield;
    const std::unique_ptr<MechWeapons> weapons;   ///< aim, recoil, barrels, swinging arms
    const std::unique_ptr<MechShutdown> shutdown; ///< also overheating and defeat
    const std::unique_ptr<MechJumps> jumps;
    const std::unique_ptr<MechMelee> melee; ///< sword, wand and stomp
    const std::unique_ptr<MechHarpoon> harpoon;
    const std::unique_ptr<MechChargeEngine> chargeEngine;
    const std::unique_ptr<MechTeases> teases;
    const std::unique_ptr<MechEntries> entries;   ///< onto the field, and off it
    const std::unique_ptr<MechFinishes> finishes; ///< of the opponent
    const std::unique_ptr<MechEquipping> equipping;
    const std::unique_ptr<MechGlows> glows;
    const std::unique_ptr<MechDecals> decals; ///< damage that stays

    // For the animations.
    const std::vector<std::string>& getActiveAnimations() const { return _activeAnimations; }
    void addActiveAnimation(std::string_view name);
    void removeActiveAnimation(std::string_view name);
    void removeAllTeaseActiveAnimations();
    uint32_t speedRatio = 1; ///< the game's when the last animation began that follows it

private:
    friend class MechAssembly;
    friend class MechBreathing;

    /// The mirrored leg on the ground.
    struct LegShadow {
        Ref<ItemHolder> leg;
        Ref<Node> shadow;
        Point origin;
    };
    void moveLegShadows();

    uint32_t _playerID = 0;
    bool _isBattle = false;
    KrMechStructure::ItemType _structureType = KrMechStructure::ITEM_TYPE_ITEM_ID;
    double _sizeRatio = 1;
    Ref<KrMechViewManualColors> _manualColors;

    std::vector<Ref<ItemHolder>> _itemHolders;
    std::vector<LegShadow> _legShadows;
    Ref<KrMechStructure> _mechStructure;
    Ref<MechAssembly> _assembly; // the last one
    bool _isEnabled = false;     // once built
    bool _canBreathe = true;
    bool _sideWeaponsOnLegs = false;

    std::vector<std::string> _activeAnimations;
};
