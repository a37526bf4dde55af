#pragma once

#include "client/mech/KrMechStructure.h"
#include "client/screens/KrBaseScreen.h"

class KrButton;
class KrLevelUpData;
class KrRewardData;

/// The versus screen between an area and a battle: the search for an opponent, its mechs, and which of them fight.
class KrScreenVS final : public KrBaseScreen {
public:
    KrScreenVS();
    ~KrScreenVS() override;
    void initialize() override { initializeFor(true); }
    void initializeFor(bool onlineBattle); ///< without a search for battles against the computer and replays

    void activateScreen(Answer<> cancelled = {});
    void addSearchForBattleFunction(Handler<uint32_t, std::string> search, uint32_t mechsPerPlayer);
    void addStartPVEBattleFunction(Answer<> start); ///< opens the battle
    void triggerSearchForBattleCall(bool betPlaced = false);
    void cancelClicked();
    void cancelSearchForBattleSuccess();

    void battleStarted(const Ref<KrMechStructure>& opponentMech, bool delayed = false, bool arena3v3Preview = false);
    void addInstantMultipleMechs();
    void notifyBattleFinishedBeforeStart(int32_t gold, const Ref<KrLevelUpData>& levelUpData, int32_t XP, int32_t nukes, int32_t rank,
                                         int32_t ladderProgress, const Ref<KrRewardData>& reward = {});
    void notifyBattleResultsCeremonyFinished();

    // Picking mechs.
    void startPickMechFlow(const std::vector<Ref<KrMechStructure>>& opponentMechs);
    void notifyMechSelectionConfirmed();

private:
    Ref<KrButton> btnCancel;
};
