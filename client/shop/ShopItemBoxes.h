#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Object.h"

#include <cstdint>
#include <string_view>
#include <vector>

class Clip;

/// The shop's item boxes, and those that the player has and hasn't opened.
class ShopItemBoxes : protected virtual ManagerAccess {
public:
    static constexpr int32_t TRANSFORM_TO_MYTHICAL_PACK_MACHINE_ID = 4, FREE_ITEM_BOX_ID = 999, UNCLAIMED_ITEM_BOX_ID = 1000,
                             CUSTOM_ITEMS_BOX_ID = 1001, WORLD_MAP_ITEMS_BOX_ID = 1002, MINED_TOKENS_ID = 1003, MIN_CLAN_BOX_ID = 800,
                             MAX_CLAN_BOX_ID = 899;
    static constexpr uint32_t FORTUNE_BOX_VISUAL_ID = 4, MIX_BOX_VISUAL_ID = 25, EASTER_EGG_BOX_VISUAL_ID = 50;

    void showItemBoxes(std::string_view source, int32_t targetID = 0); ///< pointing at one of them
    void showUnclaimedBoxes(std::string_view source);

    bool offerBuyingMultipleBoxes(int32_t gachaMachineID) const;
    static constexpr uint32_t multipleBoxesAmount = 5;

    // A box that is free every few hours is now and then a better one.
    void setNextTimedBoxToBeFortuneBox() { _nextTimedBoxIsFortuneBox = true; }
    void unsetNextTimedBoxToBeFortuneBox() { _nextTimedBoxIsFortuneBox = false; }
    bool isTimedBoxFortuneBox() const;

    static bool isGachaMachineClanReward(int32_t packageID) { return packageID >= MIN_CLAN_BOX_ID && packageID <= MAX_CLAN_BOX_ID; }
    int32_t getNextClanRewardPackageID() const; ///< -1 for none
    /// A box that can open, and its reflection.
    std::vector<Ref<Clip>> getBoxGrpForVisualID(uint32_t visualID, int32_t packageID = -1, bool withBottom = true) const;
    bool showExtraCardInItemCardsScreen(int32_t packageID) const; ///< one more for watching an advert

private:
    bool _nextTimedBoxIsFortuneBox = false;
};
