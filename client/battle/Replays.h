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

    Table replaysDB_online;                                               ///< of the player's own list
    Table replaysDB_inspect;                                              ///< of inspected players and the replay channel
    const Table& replaysDB() const;                                       ///< the one that the game type reads
    void addOnlineReplayData(const Value& replay, std::string_view kind); ///< "online" or "inspect"
    static std::string GetReplayIDHexCode(uint32_t replayID);             ///< short, to be typed by others
    /// Opens the versus screen, then the battle. Nothing happens when the replay isn't there or lacks its beginning.
    void unpackReplay(uint32_t replayID);

private:
    void startReplayBattle();
};
