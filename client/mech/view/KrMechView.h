#pragma once

#include "client/common/KrBaseClass.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/base/Answer.h"

#include <optional>
#include <vector>

class KrItem;
class KrMechViewManualColors;
class MechAssembly;

/// The picture of a mech, put together from the clips of its items. Whoever shows it steps it once a tick.
class KrMechView final : public KrBaseClass {
public:
    /// Where an item of the mech hangs.
    struct ItemHolder : Container {
        Ref<KrItem> item;
        std::optional<Point> origin; ///< where it rests; none where the torso has no place for it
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
    bool hasSideWeaponAt(uint32_t slotNumber) const { return bool(holder("sideWeapon" + std::to_string(slotNumber))->item); }
    std::optional<Point> getTorsoOriginPoint() const { return holder(KrMechStructure::TORSO)->origin; }

    Ref<Container> itemsHolder; ///< everything that moves with the mech
    Ref<Container> mechSizer;   ///< its bounds
    Ref<Container> centerPosition;
    void showCenterPosition(); ///< a point that stays where the mech stood
    bool shutDownActive = true;
    Ref<ItemHolder> holder(std::string_view name) const;                                ///< "torso", "leg1", "sideWeapon3", …
    const std::vector<Ref<ItemHolder>>& getItemsHolder() const { return _itemHolders; } ///< from back to front

    // Animations. Each answers when it has ended.
    void activateBreathing();
    void deactivateBreathing() { _isBreathing = false; }
    void activateEntry1(bool withSound, Answer<> done);
    void activateTease(uint32_t number, Answer<> done = {}); ///< 1 to 10
    void activateSword(uint32_t number, Answer<> done = {}, bool withSound = true);
    void setWalkingParameters(double steps, double distance, Answer<> done);
    void setBumpParameters(double height = 6, double frames = 10);
    const std::vector<std::string>& getActiveAnimations() const { return _activeAnimations; }

private:
    friend class MechAssembly;

    void breathe();
    void rest(std::string_view holderName); // back to where it was built
    void restTorsoAndWeapons();
    void restAll();
    void endOnNextTick(std::string name, Answer<> done);

    uint32_t _playerID = 0;
    bool _isBattle = false;
    KrMechStructure::ItemType _structureType = KrMechStructure::ITEM_TYPE_ITEM_ID;
    double _sizeRatio = 1;
    Ref<KrMechViewManualColors> _manualColors;

    std::vector<Ref<ItemHolder>> _itemHolders;
    Ref<Container> _legsShadowHolder; // behind the items, if it is wanted
    Ref<KrMechStructure> _mechStructure;
    Ref<MechAssembly> _assembly; // the last one
    bool _isEnabled = false;     // once built

    bool _canBreathe = true;
    bool _isBreathing = false;
    int _breath = 0; // ticks
    double _legHeight = 0;
    bool _sideWeaponsOnLegs = false;

    std::vector<std::string> _activeAnimations;
    std::vector<Answer<>> _ending;
};
