#pragma once

#include "localserver/ServerArea.h"

#include <set>

class Battle;
class ArenaReplay;
struct WorldPlayer;

/// The last battles of the arena, which can be watched again.
class ReplayArchive final : public ServerArea {
public:
    explicit ReplayArchive(LocalServer& server);
    std::function<void()> remember(ClientLink* client) override;
    void write() override;

    struct Side {
        const WorldPlayer* player;
        std::vector<uint32_t> mechs; ///< that fought, from 1
    };
    Value add(const ArenaReplay& replay, const Battle& battle, const Side& first, const Side& second); ///< answers what clients get

    /// What somebody has fought lately. Battles from before the archive are fought when somebody first asks for them.
    Value of(const WorldPlayer& player);
    Value withCode(std::string_view code) const; ///< a list with the last one that has it, or with none

    struct Outcome {
        const WorldPlayer *winner, *loser;
    };
    Outcome fight(const WorldPlayer& player, const WorldPlayer& opponent); ///< two made-up players, without a picture

private:
    Value find(const WorldPlayer& player) const;
    void setSeen(const std::string& number);
    void forgetOld();

    Value _replays; // by number
    std::set<std::string> _changed;
};
