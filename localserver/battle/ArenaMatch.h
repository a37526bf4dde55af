#pragma once

#include "localserver/battle/ArenaReplay.h"
#include "localserver/battle/LiveBattle.h"
#include "localserver/players/Deeds.h"
#include "localserver/players/WorldPlayer.h"

class LocalServer;
class Manners;

/// Two players who meet in the arena, from the choice of their mechs to the result. The first one begins.
class ArenaMatch final : public LiveBattle {
public:
    struct Contestant {
        WorldPlayer player;
        Weak<ClientLink> link; ///< none of one who is made up
        std::vector<uint32_t> chosenMechs;
        bool hasPicked = false;
    };

    struct Terms {
        uint32_t mechsPerPlayer = 1;
        bool isPrivate = false; ///< by invitation: nothing is won or lost
    };

    ArenaMatch(LocalServer& server, Contestant one, Contestant other, Terms terms);
    ~ArenaMatch() override;
    void start(); ///< with the choice of mechs where there is one
    bool hasPlayer(uint32_t playerID) const;
    Manners* mannersOf(uint32_t playerID); ///< of one who is made up

    // What clients ask for.
    void pick(ClientLink& client, const Value& mechs);
    void taunt(ClientLink& client, uint32_t taunt) { this->taunt(sideOf(client), taunt); }
    void say(ClientLink& client, std::string_view text);

    // What made-up players do besides fighting.
    void taunt(size_t side, uint32_t taunt);
    void leave(size_t side) { finish(1 - side, side); }

private:
    void choose(Contestant& contestant, std::vector<uint32_t> mechs);
    std::vector<BattleMech> fightersOf(Contestant& contestant) const;
    void begin();
    void tellOfBeginning(size_t side);
    Value recordOf(size_t side);
    void happened(const Battle::Call& call) override;
    void ended(size_t winner, size_t quitter) override;
    void calledOff() override;
    bool isComputerAwake() override;
    void tellBoth(size_t speaker, std::string_view name, Value message);
    Value keepReplay();
    void addBet(Value& message) const;
    void noteForSuddenEnd(bool hasBegun) const;
    Value settle(size_t side, size_t winner, size_t quitter); ///< answers what the client is told

    LocalServer& _server;
    std::array<Contestant, 2> _sides;
    std::array<Ref<Manners>, 2> _manners;
    const Terms _terms;
    const std::string _id;
    bool _hasBets = false; ///< both have put Kin on themselves
    ArenaReplay _replay;
    Deeds _deeds;
};
