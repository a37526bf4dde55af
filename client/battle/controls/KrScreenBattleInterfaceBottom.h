#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButtonBattle;

/// The lower bar of a battle: ten buttons for what the mech can do, and the choice of a step on the field.
class KrScreenBattleInterfaceBottom final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceBottom();
    ~KrScreenBattleInterfaceBottom() override;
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
    std::array<Ref<KrButtonBattle>, 10> _allButtons;
    bool _enabled = false;
};
