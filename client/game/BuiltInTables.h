#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"
#include "client/items/ItemKinds.h"

#include <optional>

class KrTipsManager;
struct MissionMapObject;
struct PowerLevel;
struct WeaponAnimation;

/// Tables that come with the program, and texts that the battle and the help screen look up. Rows that don't exist are none.
class BuiltInTables final : public ManagerArea {
public:
    BuiltInTables();
    ~BuiltInTables() override;
    void createGeneralDataBases(); ///< once, at the start; also those of other areas that begin with built-in rows

    // Fixed tables.
    static const WeaponAnimation* animationDB(std::string_view name);
    static uint32_t maxEquipment(std::string_view itemType);             ///< slots of a type that a mech numbers; 0 for torso, leg and perk
    static std::string_view itemTypeSourceDB(std::string_view itemType); ///< the asset library of its pictures
    static int32_t itemTypeSortDB(std::string_view itemType);
    static std::optional<uint32_t> colorsDB(uint32_t colorID);
    static const PowerLevel& powerLevelsDB_regular(int32_t itemLevel);
    static const PowerLevel& powerLevelsDB_special(int32_t itemLevel);
    static const MissionMapObject* missionMapObjectDB(std::string_view code);
    static std::string_view missionUpgradesDB(std::string_view code);          ///< the pickup's name
    static std::string_view missionUpgradesReverseDB(std::string_view pickup); ///< its code
    static uint32_t getLadderRankIconNumber(uint32_t rank);
    static constexpr uint32_t PATTERN_COLORS_FIRST_ID = 500; ///< from here on colours are patterns
    static constexpr uint32_t MAX_SIDE_WEAPONS = 4, MAX_TOP_WEAPONS = 2, MAX_MODULES = 8, MAX_KITS = 2;

    ItemSubTypes subTypeDB;
    Ref<KrTipsManager> tipsManager;

    // Texts in the language of their last making.
    struct StatisticText {
        std::string title; ///< for the opponent's
        std::string text;  ///< for the player's own
    };
    struct HelpTopic {
        std::string type; ///< what the screen demonstrates
        std::string name;
        std::string tip;
    };
    std::map<std::string, StatisticText, std::less<>> battleInterfaceToolTipDB;
    std::map<std::string, std::string, std::less<>> infoTextDB; ///< of the battle's buttons
    std::vector<HelpTopic> helpDB;
    void createBattleInterfaceToolTipDB();
    void createInfoTextDB();
    void createHelpData();

    struct MusicTrack {
        std::string_view base; ///< played first
        std::string_view loop; ///< repeated after it
    };
    std::vector<MusicTrack> musicDB; ///< of battles
    void createMusicData();

    struct Achievement {
        int32_t achievementID = 0;
        std::string type; ///< the statistic that counts
        uint32_t level = 0;
        uint32_t requirement = 0;
    };
    std::map<int32_t, Achievement> achievementsDB;
    std::map<std::string, SparseList<int32_t>, std::less<>> achievementsSortedDB; ///< ids by type and level
    void sortAchievements();
    std::string getAchievmentDescriptionText(const Achievement& achievement) const;
};
