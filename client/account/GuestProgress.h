#pragma once

class KrPlayerData;
class KrPlayerProfile;
class Value;

// What the device keeps of a guest's progress.

Value storedGuestItems(const KrPlayerData& player);
Value storedGuestProfile(KrPlayerProfile& profile);
void restoreGuestProfile(KrPlayerProfile& profile, const Value& stored); ///< into a new one
