#pragma once

#include "client/common/ManagerArea.h"

#include <vector>

class Value;

/// Packs of items that are unlocked one after another, counted from 0. Players know them as armory levels, counted from 1.
class KrContentPackResolver final : public ManagerArea {
public:
    KrContentPackResolver();
    void forgetPlayer() override { _newUnlockedContentPackID = NO_NEW_CONTENT_PACK_ID_UNLOCKED; }

    static constexpr uint32_t REQ_TYPE_CLEAR_CHAPTER = 1, REQ_TYPE_REACH_LADDER_RANK = 2, REQ_TYPE_FINISH_TUTORIAL = 3,
                              PACK_DOES_NOT_EXIST = 0;
    static constexpr int32_t NO_NEW_CONTENT_PACK_ID_UNLOCKED = -1;
    static constexpr int32_t TYPE_TITLE_TORSO = -1, TYPE_TITLE_LEG = -2, TYPE_TITLE_SIDE_WEAPON = -3, TYPE_TITLE_TOP_WEAPON = -4,
                             TYPE_TITLE_MODULE = -5, TYPE_TITLE_SPECIAL = -6, TYPE_TITLE_EMPTY = -999;
    static constexpr std::string_view PACK_TYPE_SPECIAL = "special", PACK_TYPE_NONE = "none";

    void setRequirementData(const Value& packs); ///< the server's; the first pack of all opens with the end of the tutorial
    bool contentPacksEnabled() const;
    uint32_t getMaxPacks() const;
    uint32_t getPackRequirementType(uint32_t packID) const;
    uint32_t getPackRequirementThreshold(uint32_t packID) const;

    // What the player has unlocked.
    bool isPackUnlocked(uint32_t packID) const;
    uint32_t getMyHighestContentPackID() const;
    void setLastStatusData(bool force = false); ///< records it on the device, once for each player
    bool didUnlockNewContentPackID();           ///< since the last record; remembers the pack until it is shown
    int32_t getNewUnlockedContentPackIDAndReset();

    // What is in the packs. A row is one title, a negative number, or the items of one chain by rarity.
    using Row = std::vector<int32_t>;
    using Rows = std::vector<Row>;
    void setItemsByContentPacks();
    std::vector<Rows> getItemsByContentPacks();

    /// The type of pack that items of a type belong to: "special" for the five special types, "none" for types without one.
    static std::string_view getPackTypeByItemType(std::string_view itemType);
    static int32_t getPackTypeSortValue(std::string_view packType);
    static int32_t getPackTypeTitleID(std::string_view itemType);

    std::string getPackTitleText(uint32_t packID) const;
    std::string getItemTypeTitleText(int32_t titleID) const;
    std::string getLockedMessage(uint32_t packID) const;

private:
    struct Requirement {
        uint32_t type = 0;
        uint32_t threshold = 0;
    };
    bool isMet(const Requirement& requirement) const;

    std::vector<Requirement> _requirements;
    int32_t _newUnlockedContentPackID = NO_NEW_CONTENT_PACK_ID_UNLOCKED;
    std::vector<Rows> _itemsByContentPacks;
};
