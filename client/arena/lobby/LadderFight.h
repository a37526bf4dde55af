#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenMultiPlayerLadder;

/// The way from the lobby into a battle of the ladder: how many mechs each side brings, what is checked before, and the search. The server
/// may let the player's rank decide about the number, from 25 up to 1.
class LadderFight final : public ScreenSubject {
public:
    explicit LadderFight(KrScreenMultiPlayerLadder& lobby);

    bool isRankBased() const;
    bool isTopRank() const;                          ///< where each week may bring another number
    int32_t getNumberOfMechsPerPlayerInRank() const; ///< -1 when players choose
    uint32_t getSelectedMechsPerBattle(bool assumeSecondMech = false) const;

    void searchForBattleClicked();
    void zelmoraPerPlayerSelected(uint32_t mechsPerPlayer);
    void transitionWarningGoToHanger();
    void transitionWarningPlay1V1();

private:
    int32_t rank() const;
    void startSearch();
    void vsScreenClosed();
    KrScreenMultiPlayerLadder& lobby;
};
