#pragma once

#include "client/common/ManagerArea.h"

#include <map>

/// Texts that explain the battle: its statistics, its buttons, and the topics of the help screen. They are in the language of their last
/// making.
class BattleTexts final : public ManagerArea {
public:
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
    std::map<std::string, std::string, std::less<>> infoTextDB;
    std::vector<HelpTopic> helpDB;
    void createBattleInterfaceToolTipDB();
    void createInfoTextDB();
    void createHelpData();
};
