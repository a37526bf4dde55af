#pragma once

#include "client/common/KrBaseClass.h"
#include "client/data/KrMechStructure.h"
#include "runtime/base/Answer.h"

#include <vector>

class KrItem;
class KrMechViewManualColors;

/// The picture of a mech, put together from the clips of its items. Whoever shows it steps it once a tick.
class KrMechView final : public KrBaseClass {
public:
    /// Where an item of the mech hangs.
    struct ItemHolder : Container {
        Ref<KrItem> item;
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
    bool forceRebuildingTorso = false;
    bool centerMech = false;
    int32_t yPosPush = 0;
    void setManualColors(const Ref<KrMechViewManualColors>& colors);

    void buildMech(const KrMechStructure& structure, Answer<> built = {}); ///< answered when all clips are there, maybe at once
    void rebuildMechStructure(const KrMechStructure& structure, Answer<> built = {});
    const Ref<KrMechStructure>& mechStructure() const { return _mechStructure; }
    void resetYPos();
    void setMechHorizontalScale(double scale);
    double getSizerHeightFromCenterToBottom() const;
    bool hasSideWeaponAt(uint32_t slotNumber) const;
    Point getTorsoOriginPoint() const;

    Ref<Container> itemsHolder; ///< everything that moves with the mech
    Ref<Container> mechSizer;   ///< its bounds
    bool shutDownActive = true;
    Ref<ItemHolder> holder(std::string_view name) const;        ///< "torso", "leg1", "sideWeapon3", …
    const std::vector<Ref<ItemHolder>>& getItemsHolder() const; ///< from back to front

    // Animations. Each answers when it has ended.
    void activateBreathing();
    void activateEntry1(bool withSound, Answer<> done);
    void activateTease(uint32_t number, Answer<> done = {}); ///< 1 to 10
    void activateSword(uint32_t number, Answer<> done = {}, bool withSound = true);
    void setWalkingParameters(double steps, double distance, Answer<> done);
    void setBumpParameters(double height = 6, double frames = 10);
    const std::vector<std::string>& getActiveAnimations() const;

private:
    struct Build;
    struct Motion;
    Ref<KrMechStructure> _mechStructure;
    std::unique_ptr<Build> _build;
    std::unique_ptr<Motion> _motion;
};
