#pragma once

#include "localserver/clans/ClanBoss.h"

#include <optional>
#include <string>
#include <vector>

/// What a member may do grows with the rank. A clan has one leader.
enum class ClanRank { Member, Officer, Leader };

/// Players who stand together. Those of made-up players and those that people have founded are alike.
struct Clan {
    struct Member {
        uint32_t playerID = 0;
        ClanRank rank = ClanRank::Member;
        double since = 0;
    };
    struct Invitation {
        uint32_t playerID = 0, byID = 0;
    };
    enum class Joining { Asked, Open }; ///< whoever asks waits for an answer, or is let in at once
    struct Settings {
        std::string flag; ///< "" until the leader has chosen one
        Joining joining = Joining::Asked;
        uint32_t worstRank = 0; ///< of the ladder, that a player may have to join
    };

    uint32_t id = 0;
    std::string name;
    Settings settings;
    std::vector<Member> members;         ///< in the order in which they came
    std::vector<uint32_t> requests;      ///< of players who want to join, the oldest first
    std::vector<Invitation> invitations; ///< that nobody has answered yet
    uint32_t battles = 0, wins = 0;      ///< of the arena, by members: what clan rewards are for
    Value war;                           ///< what the wars keep of it
    std::optional<ClanBoss> boss;        ///< the present one, or the last; none where only made-up players have been

    const Member* member(uint32_t playerID) const; ///< none for others
    Member* member(uint32_t playerID);
    const Member& leader() const;
    void findLeader(); ///< the first in rank, where there is none
    bool has(uint32_t playerID) const { return member(playerID); }
    bool isAsked(uint32_t playerID) const; ///< by a player who wants to join
    const Invitation* invitation(uint32_t playerID) const;
    bool may(uint32_t playerID, ClanRank atLeast) const;

    Value record() const; ///< to be kept
    static Clan read(const Value& record);
};
bool isClanFlag(std::string_view flag); ///< five numbers for shapes and colours, all within their ranges
