#pragma once

class Value;

// What the load itself does around the steps in which features read their parts: see InitialDataArea.h.

void doGetInitialData_settingsAndProfile(const Value& message); ///< the clock, more settings, the player's account and options
void doGetInitialData_finalFunctions(const Value& message, bool resetGuestData); ///< features with a state of their own; ends the login
