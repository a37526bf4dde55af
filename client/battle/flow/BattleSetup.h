#pragma once

#include "client/battle/BattleSubject.h"

/// The beginning of a battle, up to its first turn: both sides, their mechs' entries, the bars around the field.
class BattleSetup final : public BattleSubject {
public:
    explicit BattleSetup(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void startNewBattleSuccess(bool opponentAvailable = true);
    void startNewBattleSuccessSub(); ///< again for every fight of a mission on a hidden map
    void preparePlayerForWaves();    ///< before the first of these fights
    void screenVSStartedClosing();
    void screenVSIsClosed();
    void stompUnlockedPopUpClosed();
    void createPlayer2Entry();
    void mechPictureBuilt();                  ///< the first turn waits for one of each side
    void forcePlayerJumpFramesDelayHandler(); ///< every tick
    void showPlayer(uint32_t playerID);       ///< in the bar at the top: who it is, and how its mech on the field stands

    bool opponentAvailable = false; ///< until then the battle stands still
    bool screenInitiated = false;
    bool initialMechsBuilt = false; ///< the pictures of both first mechs
    bool activatePlayer2Entry = false, activatePlayer2DelayedEntry = false;
    int32_t forcePlayerJumpFramesDelay = 0;
    bool playerDataAndMechsCreated = false;

private:
    void initStompUnlocked();
    void showInBottomBar(std::string_view member, bool isShown);
    void initPlayerData(uint32_t playerID);
    void resetPlayer(uint32_t playerID);
    void updateExistingPlayerData(uint32_t playerID); // when its mechs come from the fight before
    void resetStatsForNextBattle(uint32_t playerID);
    void initTopInterfaceButtons();
    void trackScreenView();
    void resetBottomInterface();
    void initMusic();
    void initKeyboard();
    void tryToAllowOpponentEntry();
    bool canMechMakeSpecialEntry() const;
    void activatePlayer2Taunt();
    void player2EntryAnimationEnded(bool taunt = true);
    void player2DelayedEntryAnimationEnded();

    uint32_t _mechPicturesBuilt = 0;
    bool _stompUnlocked_alreadyDisplayed = false, _stompUnlocked_displayNow = false;
};
