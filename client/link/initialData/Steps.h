#pragma once

class Value;

// The steps that fill the game state from the initial data. They run in this order; what one needs, the earlier ones have brought.
// In between, features read their own parts: see InitialDataArea.h.

// SettingsAndProfile.cpp, from here on with the catalogue
void doGetInitialData_settingsAndProfile(const Value& message); ///< the clock, more settings, the player's account and options

// PlayerState.cpp
void doGetInitialData_inventory(const Value& message);
void doGetInitialData_achievements(const Value& message);
void doGetInitialData_newsAndSales(const Value& message);
void doGetInitialData_itemsOverride(const Value& message); ///< items that are different until the next login
void doGetInitialData_clanRequests(const Value& message);
void doGetInitialData_userStatstics(const Value& message);
void doGetInitialData_rankingLists(const Value& message);
void doGetInitialData_boostsAndTokenPackages(const Value& message);
void doGetInitialData_loadQuests(const Value& message);

// FinalFunctions.cpp
/// Features with a state of their own; ends the login.
void doGetInitialData_finalFunctions(const Value& message, bool resetGuestData);
