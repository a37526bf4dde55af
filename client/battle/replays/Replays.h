#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/RecordTable.h"

class KrReplayData;
class Value;

/// Past battles: read from the server's texts, and played again.
class Replays final : public ManagerArea {
public:
    using Table = RecordTable<KrReplayData, uint32_t>;

    Replays();
    ~Replays() override;
    void forgetPlayer() override;

    Table replaysDB_online;                                               ///< of the player's own list
    Table replaysDB_inspect;                                              ///< of inspected players and the replay channel
    const Table& replaysDB() const;                                       ///< the one that the game type reads
    void addOnlineReplayData(const Value& replay, std::string_view kind); ///< "online" or "inspect"
    /// Opens the versus screen, then the battle. Nothing happens when the replay isn't there or lacks its beginning.
    void unpackReplay(uint32_t replayID);
    /// The same for a screen that the player comes back to afterwards: a `GAME_SUB_TYPE_REPLAY_…`.
    void watch(uint32_t replayID, uint32_t gameSubType);
    static std::string GetReplayIDHexCode(uint32_t replayID); ///< what players tell each other, such as "5464E"

private:
    void startReplayBattle();
};
