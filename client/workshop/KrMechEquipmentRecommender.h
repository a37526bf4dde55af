#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/base/Answer.h"

#include <string>
#include <vector>

/// Offers a young player, one after another, to put new items on the first mech where they are better than what it carries.
class KrMechEquipmentRecommender final : public ManagerArea {
public:
    KrMechEquipmentRecommender() { generateSingletonClassesPointers(); }
    void forgetPlayer() override {
        _playerItemIDs.clear();
        _onFinishedCallback = {};
    }

    static constexpr std::string_view NO_RECOMMENDED_SLOT_FOUND = "";

    /// True if it offers anything; else it has finished. With `blockEquipSequence`, what is accepted is equipped without a trip through the
    /// workshop.
    bool recommendEquippingBetterItems(std::vector<uint32_t> playerItemIDs, Answer<> onFinished = {}, bool blockEquipSequence = false);
    bool checkRecommendationForNextItem();

    static bool canGetRecommendedSlotForItemID(int32_t itemID);
    std::string getRecommendedSlotForItemID(int32_t itemID) const;
    void initEquipSequence(uint32_t playerItemID, uint32_t equipmentID); ///< shows in the workshop how the item is mounted, and returns

private:
    bool recommend(uint32_t playerItemID);
    bool finish();
    bool isMissionRunning() const;
    bool isSeasonEnding() const;
    std::string_view currentLocation() const;

    std::vector<uint32_t> _playerItemIDs;
    size_t _currentPlayerItemSlot = 0;
    Answer<> _onFinishedCallback;
    bool _blockEquipSequence = false;
};
