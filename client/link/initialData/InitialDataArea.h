#pragma once

class Value;

/// When a feature reads its part of the initial data. This is the order of the steps; what one needs, the earlier ones have brought.
/// Features within a step don't build on each other.
enum class InitialDataStep {
    Settings,     ///< before there is a catalogue
    MoreSettings, ///< with the catalogue, before there is a profile
    Profile,      ///< the online player's profile has just been made
    Inventory,
    Achievements,
    NewsAndSales,
    ItemsOverride,
    ClanRequests,
    UserStatistics,
    RankingLists,
    BoostsAndTokenPackages,
    Quests,
    Features,   ///< the inventory and the lists of the player are there
    AfterLogin, ///< the first screen has been chosen
};

/// A constant of this type brings a feature's part of the initial data into the program, as `MessageArea` brings its messages:
///
///     void readClanSettings(const Value& message) { … }
///     const InitialDataArea CLAN_SETTINGS(InitialDataStep::Settings, readClanSettings);
class InitialDataArea {
public:
    using Read = void (*)(const Value& message);
    InitialDataArea(InitialDataStep step, Read read);
};

void readInitialData(InitialDataStep step, const Value& message);
void readInitialData(InitialDataStep first, InitialDataStep end, const Value& message); ///< all steps from the first up to `end`
