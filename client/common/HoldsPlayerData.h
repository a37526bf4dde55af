#pragma once

/// Base of whoever holds something of the player's and outlives a screen: of every `ManagerArea`, and of managers and records that are
/// none. All that exist are told what becomes of the player, and an error of one doesn't keep it from the others.
class HoldsPlayerData {
public:
    virtual void forgetPlayer() {}  ///< a logout: whoever logs in next finds nothing of this player
    virtual void newPlayerData() {} ///< after every login, also a silent one: drop what was planned or copied from older data

    static void tellOfLogout(); ///< the newest first
    static void tellOfNewData();

protected:
    HoldsPlayerData();
    HoldsPlayerData(const HoldsPlayerData&) : HoldsPlayerData() {}
    HoldsPlayerData& operator=(const HoldsPlayerData&) { return *this; }
    ~HoldsPlayerData();
};
