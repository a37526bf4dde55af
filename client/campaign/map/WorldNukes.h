#pragma once

#include "client/campaign/map/WorldMapSubject.h"
#include "client/upgrade/levels/KrLevelUpData.h"

/// A mission that is won by a nuke: the rocket falls, and the reward follows.
class WorldNukes final : public WorldMapSubject {
public:
    explicit WorldNukes(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}
    void createNukeAnimationAndGiveRewards(int32_t slot, const Value& reward); ///< in the user's current mode
    void newPlayerData() { _isCredited = true; }

private:
    void explode();
    void giveRewards();

    Value _reward;
    Ref<KrLevelUpData> _level; // that it brings
    bool _isCredited = false;  // by a login, while the rocket was falling
    Ref<Node> _rocket;
    Ref<Container> _explosionHolder;
};
