#pragma once

/// Base of whoever holds something of the player's and outlives a screen: of every `ManagerArea`, and of managers and records that are
/// none. All that exist are told, in the order in which they were made, what becomes of the player.
class HoldsPlayerData {
public:
    virtual void forgetPlayer() {}  ///< a logout: whoever logs in next finds nothing of this player
    virtual void newPlayerData() {} ///< after every login, also a silent one: drop what was planned or copied from older data

    static void tellAll(void (HoldsPlayerData::*notice)()); ///< an error of one doesn't keep it from the others

protected:
    HoldsPlayerData();
    HoldsPlayerData(const HoldsPlayerData&) : HoldsPlayerData() {}
    HoldsPlayerData& operator=(const HoldsPlayerData&) { return *this; }
    ~HoldsPlayerData();
};
