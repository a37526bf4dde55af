#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

#include <span>

class KrFingerWheeling;
class KrTileList;
class KrTileListItem;

/// A player who may be listed.
struct OnlinePlayer {
    uint32_t playerID = 0;
    uint32_t ladderProgress = 0;
    enum class Kind { Regular, ClanMate, Admin } kind = Kind::Regular;
};
/// In the order of the list: admins, then players above the own ladder progress, clan mates, players below. Beside admins, only those next
/// to it have room, clan mates first.
std::vector<uint32_t> orderOnlinePlayers(std::vector<OnlinePlayer> players, uint32_t ownLadderProgress, bool onlyClanMates);

/// Who is in the chat: clan mates, and players whom the ladder could bring together with this one.
class OnlinePlayersList final : public KrBaseClass {
public:
    OnlinePlayersList();
    ~OnlinePlayersList() override;
    void initialize(Handler<uint32_t> playerTapped);
    void show(bool onlyClanMates); ///< anew, where it was scrolled to
    void refresh() { show(_onlyClanMates); }
    void removePlayer(uint32_t playerID);
    void removeMe();

private:
    Ref<KrTileListItem> makeRow(uint32_t playerID, size_t place) const;
    void rowTapped(int32_t tileID, int64_t playerID);

    Container& mcFingerWheeling = child("mcFingerWheeling");
    Container& mcTileListHolder = child("mcTileListHolder");
    Handler<uint32_t> _playerTapped;
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
    bool _onlyClanMates = false;
};
