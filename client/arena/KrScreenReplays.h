#pragma once

#include "client/kit/lists/KrTileList.h"
#include "client/screens/KrBaseScreen.h"

class KrBasicButton;
class KrFingerWheeling;
class KrReplayData;
class ReplayMechs;

/// The player's last online battles, to be watched again, and whichever replay somebody tells the code of.
class KrScreenReplays final : public KrBaseScreen {
public:
    KrScreenReplays();
    ~KrScreenReplays() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override; ///< a list that is looked at stays; the next visit has the new one
    void replaysLoadedSuccess();
    void loadReplay(uint32_t replayID); ///< plays it at once
    void playClicked();
    void backClicked() override;
    void removeMe() override;

private:
    void setUp();
    void setTexts() override;
    void loadByCodeClicked();

    // The list.
    void refreshReplaysTileList();
    void createList(const KrTileList::Items& rows);
    Ref<KrTileListItem> makeRow(const KrReplayData& replay, int32_t number) const;
    bool isLost(const KrReplayData& replay) const;
    void rowTapped(int32_t tileID, int64_t replayID);
    void select(int32_t tileID, uint32_t replayID);
    void showGround(int32_t tileID, std::string_view label) const;

    KrBasicButton& btnBack = child("btnBack");
    KrBasicButton& btnPlay = child("btnPlay");
    KrBasicButton& btnLoadReplayByCode = child("btnLoadReplayByCode");
    TextField& txtNoReplays = child("txtNoReplays");

    uint32_t _selectedReplayID = 0; // 0 for none
    int32_t _selectedTileID = -1;
    Ref<KrTileList> replaysTileList;
    Ref<KrFingerWheeling> _fingerWheeling;
    const Ref<ReplayMechs> _mechs;
};
