#pragma once

#include "runtime/base/Object.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class ByteReader;
class ByteWriter;
class Value;

/// An item of the catalogue: a torso, a weapon, a kit and so on. What a player owns is a `KrPlayerItemData`.
class KrItemData final : public Object {
public:
    static constexpr int32_t ELEMENT_NONE = 0, ELEMENT_PHYSICAL = 1, ELEMENT_HEAT = 2, ELEMENT_ENERGY = 3;
    static constexpr uint32_t MIN_POWER_RATING_TIER_0 = 0, MIN_POWER_RATING_TIER_1 = 10, MIN_POWER_RATING_TIER_2 = 30,
                              MIN_POWER_RATING_TIER_3 = 60, MIN_POWER_RATING_TIER_4 = 100, MIN_POWER_RATING_TIER_10 = 150;
    static const std::array<std::string_view, 11> UPGRADABLE_ITEM_TYPES;

    KrItemData() = default;
    explicit KrItemData(ByteReader& input) { readExternal(input); }

    int32_t itemID = 0;
    std::string fullName; ///< or the key of a text, beginning with "item_"
    int32_t sortID = 1;   ///< among items of the same type and level
    int32_t finalSortID = 1;
    std::string type; ///< also the name of the slot that it fits: "torso", "sideWeapon", "kit", …
    std::string subType;
    int32_t level = 0;        ///< in the campaign
    int32_t displayLevel = 0; ///< within the rarity, as shown to the player

    int32_t upgradeToItemID = 0; ///< 0 none, -1 at the end of a chain
    int32_t powerToUpgrade = 0;  ///< that a copy needs to complete this level
    int32_t minPowerToHave = 0;  ///< that a new copy starts with
    int32_t materialPowerContribution = 0;
    int32_t upgradeGoldCost = 0; ///< 0 or less at the highest level
    int32_t evolutionGoldCost = 0;
    int32_t ascensionGoldCost = 0;

    // A base is a capacity or the least of a range; an addon is what regenerates each turn, or the spread of the range.
    int32_t HPBase = 0;
    int32_t HPAddon = 0; ///< on a weapon or special: what one use repairs, or costs its user when negative
    int32_t energyBase = 0;
    int32_t energyAddon = 0;
    int32_t heatBase = 0;
    int32_t heatAddon = 0;
    int32_t bullets = 0; ///< carried by torsos and modules, spent by weapons, given by kits
    int32_t rockets = 0;

    int32_t damageBase = 0;
    int32_t damageAddon = 0;
    int32_t damageType = 0; ///< an element
    int32_t damageHeat = 0;
    int32_t damageHeatBase = 0;
    int32_t damageHeatAddon = 0;
    int32_t damageEnergy = 0;
    int32_t damageEnergyBase = 0;
    int32_t damageEnergyAddon = 0;
    int32_t uses = 0;     ///< in a battle; 0 without limit
    int32_t push = 0;     ///< steps that the target is pushed away, or pulled when negative
    int32_t pushSelf = 0; ///< steps that the user moves
    int32_t resist1 = 0;  ///< against physical damage; weapons drain it
    int32_t resist2 = 0;  ///< against heat
    int32_t resist3 = 0;  ///< against energy
    int32_t rangeBase = 0;
    int32_t rangeAddon = 0;
    int32_t stepsPerWalk = 0;
    int32_t stepsPerJump = 0;
    int32_t energyPerBlock = 0;
    int32_t heatPerBlock = 0;
    int32_t HPPerBlock = 0;
    int32_t absorbRatio = 0; ///< percent of a hit that a shield takes
    int32_t costHeat = 0;
    int32_t costEnergy = 0;

    int32_t costGold = 0;
    int32_t costTokens = 0;
    int32_t costTokensDefault = 0; ///< before any discount
    std::string animation;         ///< of its use; for a perk, its picture on the mech
    int32_t specialStatus = 0;     ///< the rarity, see `ItemRarityResolver`
    int32_t power = 0;             ///< of copies added without one of their own
    int32_t weight = 0;
    bool isInShop = false;
    bool isDeprecated = false;
    uint32_t chainID = 0; ///< of the upgrades that belong together
    uint32_t contentPackID = 0;

    std::string grp() const; ///< the picture's name in the libraries; the server's settings may replace it
    void setGrp(std::string_view name) { _grp = name; }

    Ref<KrItemData> clone() const;
    /// Sets a field by its name, converted to the field's type. Unknown names are ignored.
    void setField(std::string_view name, const Value& value);
    void writeExternal(ByteWriter& output) const;
    void readExternal(ByteReader& input);

    uint32_t powerRating() const;
    uint32_t naturalTier() const; ///< the rarity that its chain starts with
    int32_t numOfItemsForTransform() const;
    int32_t specialStatusForDisplay() const;
    int32_t getItemElement() const;
    bool isMaxLevel() const { return upgradeGoldCost <= 0; }
    bool canEvolve() const;
    bool canAscend() const;
    bool isMaxEvolved() const { return upgradeToItemID == -1; }
    bool isMaxedMythical() const;
    bool canBeUpgarded() const;

    bool isWeapon() const;
    bool isMultiEquipmentItem() const; ///< a mech can carry several of its type
    bool canBeColored() const { return canTypeBeColored(type); }
    static bool canTypeBeColored(std::string_view type);
    bool isColorKit() const;
    bool isPowerKit() const;
    bool isTransformKit() const;
    bool isAscensionKit() const;
    bool isEnhancerKit() const;
    bool isEnhancer() const;
    bool canBeEnhanced() const;
    bool isStationaryLeg() const;
    bool isNoJumpingLeg() const;
    bool isStomplessLeg() const; ///< as jets are
    bool isFireJumpWeapon() const;
    bool isRecoilWeapon() const;
    bool isPerk() const;
    bool isHatPerk() const { return subType == "hat"; }
    bool isTorsoPerk() const { return subType == "torso"; }
    bool isGiantSizePerk() const { return subType == "sizeGiant"; }
    bool isDwarfSizePerk() const { return subType == "sizeDwarf"; }
    bool isShotsPerk() const { return subType == "shots"; }

    std::string perkMechAsset() const;
    std::string enhancerCategory() const;    ///< an error unless it is an enhancer
    std::string enhancerKitCategory() const; ///< an error unless it is an enhancer kit
    std::vector<int32_t> enhancerSlots() const;
    std::string shortDescription() const; ///< for the log

private:
    struct Fields; // by name, and in the order in which they are stored
    std::string _grp;
};
