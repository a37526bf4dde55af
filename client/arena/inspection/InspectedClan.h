#pragma once

#include "client/arena/inspection/InspectionTab.h"

class Clip;
class KrClanData;
class KrClanMemberData;

/// The player's clan and its members. A tap leads to one of them.
class InspectedClan final : public InspectionTab {
public:
    explicit InspectedClan(KrScreenInspectPlayer& screen) : InspectionTab(screen) {}
    void show() override;
    void hide() override;
    void rowTapped(int64_t playerID) override;

    void displayClan(); ///< an answer has come
    void clanNotAvailable(uint32_t clanID);
    void playerGeneralDataLoaded(uint32_t playerID);
    void explainMedals();

private:
    void showInfo(const KrClanData& clan);
    void showMedals();
    Ref<Clip> createRow(const KrClanMemberData& member, bool isLeader, size_t place) const;

    Ref<Clip> mcClanFlag;
    uint32_t _awaitedMember = 0; // whom the message box waits for
};
