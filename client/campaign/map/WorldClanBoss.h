#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrWorldMapLocationPointer;

/// The clan's boss on the 1v1 map, and the pointer at the edge when it is out of sight.
class WorldClanBoss final : public WorldMapSubject {
public:
    explicit WorldClanBoss(KrScreenMissionWorldMap& screen);
    ~WorldClanBoss() override;

    bool showClanBoss() const;     ///< whether it is on this map
    Point place() const;           ///< on the map
    bool isSeenAt(Point at) const; ///< whether its picture covers this point of the map
    void initClanBoss();
    void clanBossHandler(); ///< every tick
    void clanBossClicked();
    void manuallySelectBossMission();
    void enterClanBossBattle();
    void clanBossInactive(); ///< its time has ended
    void closeClanBossMissionDetails();

private:
    std::string_view picture() const;
    std::string bossID() const;
    void placeNode();
    void initPointer();
    bool showClanBossPointer() const;

    KrWorldMapLocationPointer& mcClanBossPointer;
    bool _hasPointer = false;
    uint32_t _battlesShown = 0;  // on it
    bool _isPointerGone = false; // for good
    Ref<Node> _node;
    std::string_view _picture;
    std::string _bossID;
};
