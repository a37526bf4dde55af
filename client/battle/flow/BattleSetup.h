#pragma once

#include "client/battle/BattleSubject.h"

/// The beginning of a battle, up to its first turn: both sides, their mechs' entries, the bars around the field.
class BattleSetup final : public BattleSubject {
public:
    explicit BattleSetup(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void startNewBattleSuccess(bool opponentAvailable = true);
    void startNewBattleSuccessSub(); ///< again for every fight of a mission on a hidden map
    void screenVSStartedClosing();
    void screenVSIsClosed();
    void stompUnlockedPopUpClosed();
    void createPlayer2Entry();
    void forcePlayerJumpFramesDelayHandler(); ///< every tick

    bool opponentAvailable = false; ///< until then the battle stands still
    bool screenInitiated = false;
    bool initialMechsBuilt = false; ///< the pictures of both first mechs
    bool activatePlayer2Entry = false, activatePlayer2DelayedEntry = false;
    int32_t forcePlayerJumpFramesDelay = 0;
    bool playerDataAndMechsCreated = false;

private:
    void player2EntryAnimationEnded(bool taunt = true);
    bool _stompUnlocked_alreadyDisplayed = false, _stompUnlocked_displayNow = false;
};
