#pragma once

#include "client/battle/flow/BattleEnd.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;
class VersusFrame;
class VersusFurtherMechs;
class VersusMechs;
class VersusPicking;
class VersusSearch;

/// The versus screen between an area and a battle: the search for an opponent, its mechs, and which of them fight.
///
/// It is made hidden, so that its pictures are there when it is wanted, and shown by `activateScreen` alone. All its movements and pending
/// steps belong to it: hiding or removing the screen ends them.
class KrScreenVS final : public KrBaseScreen {
public:
    KrScreenVS();
    ~KrScreenVS() override;
    void initialize() override { initializeFor(true); }
    void initializeFor(bool onlineBattle); ///< without a search for battles against the computer and replays
    void notifyRemoved() override;
    void newPlayerData() override;

    // From the first picture to the battle.
    void activateScreen(Answer<> cancelled = {});
    void battleStarted(const Ref<KrMechStructure>& opponentMech, bool delayed = false, bool arena3v3Preview = false);
    void addStartPVEBattleFunction(Answer<> start); ///< opens the battle
    void opponentFoundCloseScreen();
    void closeWithoutBattle(); ///< it stays, hidden, for the next search, unless mechs have been picked
    void notifyBattleFinishedBeforeStart(const BattleOutcome& outcome);
    void notifyBattleResultsCeremonyFinished();

    // How it stands.
    bool isOnline() const { return _onlineBattle; }
    bool isOpponentFound = false; ///< nobody else is shown any more
    bool isSearchAborted = false;
    uint32_t mechsPerPlayer = 0;

    const std::unique_ptr<VersusMechs> mechs;               ///< pictures of both sides, and of those who aren't it
    const std::unique_ptr<VersusFrame> frame;               ///< opens and closes
    const std::unique_ptr<VersusSearch> search;             ///< and how it is cancelled
    const std::unique_ptr<VersusPicking> picking;           ///< which mechs fight
    const std::unique_ptr<VersusFurtherMechs> furtherMechs; ///< of battles with several a side

    // For the subjects. Steps that wait and movements end with the screen.
    void step(double seconds, std::function<void()> work);
    Ref<KrButton> btnCancel;
    Node& mcCover = child("mcCover"); ///< until the halves have met, what lies behind them must not be touched
    Clip& mcBackground_top = child("mcBackground_top");
    Clip& mcBackground_bottom = child("mcBackground_bottom");
    Clip& mcBackground_left = child("mcBackground_left");
    Clip& mcBackground_right = child("mcBackground_right");
    Clip& mcSearchingTitle = child("mcSearchingTitle");
    TextField& txtTip = child("txtTip");

    void showOpponent(const Ref<KrMechStructure>& mech, KrMechStructure::ItemType type); ///< and what follows it

private:
    void openingEnded();
    void introduce(uint32_t side); ///< an opponent hides name and rank until the battle
    void introduceAs(uint32_t side, const std::string& name, int32_t ladderProgress);
    void reveal(const Ref<KrMechStructure>& opponentMech);
    void close(bool hideOnly);
    void hideMe();

    TextField& txtPlayerName = mcBackground_top.child("txtPlayerName");
    TextField& txtOpponentName = mcBackground_top.child("txtOpponentName");
    Container& mcRanksHolder = mcBackground_top.child("mcRanksHolder");
    Node& mcUnknownRank = mcBackground_top.child("mcUnknownRank");
    Answer<> _startPVEBattle;
    bool _onlineBattle = true;
    bool _canCloseScreen = false;       // it has opened
    bool _waitingToCloseScreen = false; // until then
};
