#pragma once

#include "client/screens/KrBaseScreen.h"

#include <set>

class KrButtonBattle;
class KrItemData;
class KrScreenBattle;

/// The lower bar of a battle: ten buttons for what the mech can do, and the choice of a step on the field.
class KrScreenBattleInterfaceBottom final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceBottom();
    ~KrScreenBattleInterfaceBottom() override;
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void newBattleStarted();

    // Whether it can be used, and seen.
    void enableInterface(const std::string& reason = "");
    void disableInterface();
    bool isEnabled() const { return _enabled; }
    void showInterface(const std::string& reason = "");
    void hideInterface(bool immediately = false, bool force = false);
    void showSpecificInterfaceType(const std::string& type); ///< "menu", "finish", "movement", …
    void refreshButtonsWithUses();
    void deleteMechPictures();

    // Touches.
    void buttonMouseClicked(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void buttonMouseOver(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void buttonMouseOut(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void mouseHitAreaClickedSub(); ///< on the field
    bool isMoveMechToStepActive() const;
    void cancelMoveToStepSelectionClicked(bool quiet = false);

    // Why something can't be done. The key is that of a text.
    void activateActionErrorMessage(const std::string& key);
    void deactivateActionErrorMessage();
    void resetActionErrorMessage();
    void setHeatCriticalAlertCountdown(int32_t ticks);
    void setHeatCriticalAlertCountdownToMax();
    void setShuttingDownAlertCountdown(int32_t ticks);
    void setShuttingDownAlertCountdownToMax();

private:
    /// A place in the row: an action, or nothing.
    struct Action {
        std::string type;
        uint32_t equipmentID = 0;
    };
    struct Availability; // of an action, with the reasons against it

    // The row.
    void refreshInterfaceType();
    std::vector<Action> allActions() const;
    std::vector<Action> rowOf(std::string_view interfaceType) const;
    std::vector<Action> beginnersRow() const;
    std::vector<Action> movements() const;
    std::vector<Action> itemsOf(std::string_view type, uint32_t most) const;
    std::vector<Action> specials() const;
    std::vector<Action> mechs() const;
    void placeRow(const std::vector<Action>& row);
    void showAction(KrButtonBattle& button, const Action& action);
    void refreshButton(KrButtonBattle& button);
    Availability availabilityOf(const Action& action) const;
    void judgeItem(const Action& action, Availability& available) const;
    void judgeKit(const KrItemData& kit, Availability& available) const;
    void judgeMove(const Action& action, Availability& available) const;

    // A step is chosen on the field.
    void startStepSelection(std::string_view mode);
    void endStepSelection();
    void showSteps() const;
    void showReach(const KrItemData& item) const;

    void slide();
    void tellErrorMessage();
    void pressedLong();
    Ref<KrScreenBattle> battle() const;
    Ref<KrItemData> itemOf(const Action& action) const;

    Container& mcButtonsHolder = child("mcButtonsHolder");
    Ref<Container> _buttons;
    std::array<Ref<KrButtonBattle>, 10> _allButtons;
    std::string _interfaceType = "menu";
    std::string _stepMode;                             // "walk", "walkAndJump", "teleport" while a step is chosen
    std::set<std::pair<uint32_t, uint32_t>> _kitsUsed; // by mech and number
    bool _enabled = false, _isShown = false, _isHiddenByForce = false, _isLaidOut = false;
    double _offset = 0;
    std::string _error;
    int32_t _errorLingers = 0, _heatCriticalAlert = 0, _shuttingDownAlert = 0;
    int32_t _heldButton = -1;
};
