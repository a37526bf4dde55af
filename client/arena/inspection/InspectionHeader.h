#pragma once

#include "client/arena/inspection/InspectionTab.h"
#include "client/clans/MedalRow.h"

class Clip;
class TextField;

/// Who is inspected: name, rank on the ladder, whether he is online, and the medals of past weeks, from which sparks fly.
class InspectionHeader final : public ScreenSubject {
public:
    explicit InspectionHeader(KrScreenInspectPlayer& screen);
    void refresh();
    void step(); ///< every tick
    void explainMedals();

    MedalRow clanMedals; ///< of the clan's tab, which take part in the sparks

private:
    void showName(uint32_t playerID);
    void showRank(uint32_t ladderProgress);
    void showOnline(bool isOnline);
    void showMedals(uint32_t playerID);

    KrScreenInspectPlayer& inspection;
    Container& mcIconsHolder;
    Container& mcRankHolder;
    Clip& mcOnlineState;
    Clip& mcLadderRank;
    TextField& txtName;
    TextField& txtPlayerTag;
    const double _tagY, _widthOfName;
    std::string _name;
    MedalRow _playerMedals;
    MedalSparks _sparks;
};
