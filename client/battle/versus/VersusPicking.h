#pragma once

#include "client/battle/versus/VersusSubject.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/display/Geometry.h"
#include "runtime/time/Timer.h"

#include <map>
#include <vector>

class KrBasicButton;
class KrVSCenterInterface;
class KrVSPickMechInterface;

/// Which mechs of both sides fight. Either the player picks two of three before a clock runs out, or all three are only shown. The server's
/// start of the battle ends it, whatever was picked here.
class VersusPicking final : public VersusSubject {
public:
    explicit VersusPicking(KrScreenVS& screen);
    ~VersusPicking() override;

    void prepare(); ///< the buttons wait outside
    void begin();   ///< for every activation of the screen
    bool isPicking() const { return _pickMechs; }
    bool isOnlyShowing() const { return _arena3v3Preview; }

    void startPickMechFlow(const std::vector<Ref<KrMechStructure>>& opponentMechs);
    void showAllMechs() { _arena3v3Preview = true; } ///< once the opponent stands there
    void opponentIsShown();                          ///< both wait until then
    void notifyMechSelectionConfirmed();
    void mechsPickedCloseScreen();
    void leaveWithoutBattle();
    void removePickMechsTimer();

private:
    void startPickingMechsProcedure();
    void startArena3v3PreviewProcedure();
    Ref<KrMechStructure> getMechStructure(uint32_t side, uint32_t slot) const;
    std::vector<uint32_t> getReadyForBattleMechIDs(uint32_t side) const;

    // Into the buttons and out.
    void createRestOfPickMechs(uint32_t side, const std::vector<uint32_t>& readySlots);
    void movePickMech(uint32_t side, uint32_t slot);
    void movePickMechButton(uint32_t side, uint32_t slot);
    void moveMechToPickMechInterfaceCompleted(uint32_t side, uint32_t slot);
    void movePickMechOutOfScreen(uint32_t side, uint32_t slot, double delay);
    void hideMechs(bool picked);
    bool isChosen(uint32_t side, uint32_t slot) const;

    // The player's choice.
    void selectionUpdate(uint32_t slot, bool currentlySelected);
    void showReadyButton();
    void hideReadyButton();
    void pickMechsReadyClicked();
    void onPickMechsTimerTrigger();

    KrVSPickMechInterface& button(uint32_t side, uint32_t slot) const;
    KrVSCenterInterface& centre;
    KrBasicButton& btnReady;
    std::map<std::pair<uint32_t, uint32_t>, Point> _pickMechPositions; // of the buttons, by side and slot
    std::vector<uint32_t> _selectedMechSlots;                          // in the order in which they were picked
    std::vector<uint32_t> _sentMechSlots;                              // when the button was pressed last
    std::vector<Ref<KrMechStructure>> _opponentMechStructures;         // mech 1 first
    bool _pickMechs = false;
    bool _arena3v3Preview = false;
    uint32_t _pickMechsSecondsLeft = 0;
    double _pickMechsEnd = 0; // by the date
    Ref<Timer> _pickMechsTimer;
};
