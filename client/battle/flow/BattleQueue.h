#pragma once

#include "client/battle/BattleSubject.h"
#include "runtime/value/Value.h"

/// What waits to be done: the server's numbered calls in battles that it runs, else the client's own actions. One a tick, while the gate is
/// open.
class BattleQueue final : public BattleSubject {
public:
    explicit BattleQueue(KrScreenBattle& screen) : BattleSubject(screen) {}
    void reset() override;

    void socketCallsHandler(); ///< every tick
    /// Actions are "shutDown", "energyRegeneration", "fireSuccess", "moveMechToStep", "useKit" …, with what each needs.
    void addSinglePlayerAction(std::string_view action, int32_t value = 0, std::string_view text = "");
    bool doesPendingSinglePlayerSocketCallExist() const;

    // The gate.
    void setSocketAllowedStatus(bool allowed) { _socketActionAllowed = allowed; }
    bool isSocketActionAllowed() const { return _socketActionAllowed; }
    bool waitingForMechToBeDestroyed = false; ///< the server's next call has to wait

    // The server.
    void clientDisconnected(); ///< nothing more is done in this battle
    bool isClientDisconnected() const { return _clientDisconnected; }
    void syncClientWithServer(const Value& syncData);
    void checkForReEnablingBottomInterface(); ///< after every call of the server
    bool skipNextSocketCallsHandlerEnbaleInterface = false;

private:
    void offerNextAction();
    bool canPlayerGoOn() const;
    const Value& stateOf(uint32_t playerID, const Value& syncData) const;
    bool isStateOfSide(const Value& state) const;
    void syncSide(uint32_t playerID, const Value& state);
    struct Action {
        std::string action;
        int32_t value;
        std::string text;
        uint32_t turn; ///< for which it was chosen
    };
    bool isStillPossible(const Action& action) const;
    std::vector<Action> _singlePlayerActions;
    size_t _singlePlayerActionSlot = 0; // of the next one
    bool _socketActionAllowed = false;
    bool _clientDisconnected = false;
    bool _reEnableBottomInterface = false;
};
