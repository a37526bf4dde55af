#pragma once

#include "localserver/ClientLink.h"
#include "localserver/Mission.h"

/// Somebody who has just finished the tutorial and plays on, without a picture. The server's own rules make the missions, the enemies and
/// what they give; the client's autopilot fights. Between missions the player does what the game suggests: opens boxes, mounts what is
/// better, and feeds the rest to what is mounted.
class Newcomer {
public:
    explicit Newcomer(LocalServer& server);

    bool play(const CampaignMission& place); ///< once; answers whether it was won
    void improve();                          ///< with what the last missions have brought
    double strength() const;                 ///< the mean level of what is mounted
    int32_t level() const { return _client->profile()["level"].toInt(); }

private:
    bool fight(Mission& mission, int32_t position);
    void ask(std::string_view request, const Value& message);
    void sitDown() const; // the client's state becomes this player's
    void buyBoxes();
    void mountBetterItems();
    void feedLeftItems();
    static std::vector<int32_t> wayThrough(const Value& record);

    const Ref<ClientLink> _client; // nobody is at its other end
    int _missions = 0;
};
