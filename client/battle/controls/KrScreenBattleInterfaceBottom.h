#pragma once

#include "client/battle/controls/ActionErrorMessage.h"
#include "client/battle/controls/ActionRow.h"
#include "client/battle/controls/KrAutoplayAndGameSpeedPanel.h"
#include "client/battle/controls/StepSelection.h"
#include "client/chat/KrMiniChat.h"
#include "client/screens/KrBaseScreen.h"

class KrButtonBattle;
class KrItemData;
class KrMechBattleTooltip;
class KrMechView;
class KrScreenBattle;

/// The lower bar of a battle: ten buttons for what the mech can do, and the choice of a step on the field.
class KrScreenBattleInterfaceBottom final : public KrBaseScreen {
public:
    KrScreenBattleInterfaceBottom();
    ~KrScreenBattleInterfaceBottom() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the battle goes on as it is
    void onEnterFrameTrigger() override;
    void newBattleStarted();

    // Whether it can be used, and seen.
    void enableInterface();
    void disableInterface();
    bool isEnabled() const { return _enabled; }
    void showInterface();
    void hideInterface(bool immediately = false, bool force = false);
    void showSpecificInterfaceType(const std::string& type);                    ///< "menu", "finish", "movement", …
    void setNextInterfaceType(std::string_view type) { _interfaceType = type; } ///< for when the row is shown again
    void refreshButtonsWithUses();
    void deleteMechPictures();

    // Touches.
    void buttonMouseClicked(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void buttonMouseOver(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void buttonMouseOut(uint32_t buttonID, const std::string& type, uint32_t equipmentID);
    void mouseHitAreaClickedSub(); ///< on the field
    bool isMoveMechToStepActive() const;
    void cancelMoveToStepSelectionClicked(bool quiet = false);

    // What an item would do, on both sides of the field; also for the opponent's.
    void displayToolTips(uint32_t playerID, const std::string& type, uint32_t equipmentID);
    void hideToolTips(bool immediately = false);

    void activateUserAutopilotArrow() { mcAutoplayAndGameSpeedPanel.activateUserAutopilotArrow(); }
    void endAutopilot(); ///< for the rest of the battle: the player has something to choose
    void write(TextField& field, std::string_view text) { updateTextAndFormat(field, text); }

private:
    // The row.
    void refreshInterfaceType();
    void placeRow(const ActionRow& row);
    void showAction(KrButtonBattle& button, const BattleAction& action);
    void refreshButton(KrButtonBattle& button);
    void pointAt(const ActionRow& row);
    Ref<Clip> pictureOfMech(uint32_t mechID);
    void mechPictureBuilt(uint32_t mechID);

    void showReach(const KrItemData& item) const;

    void createToolTips();
    void greyOut();
    void slide();
    void explain(const BattleAction& action);
    void pressedLong();
    Ref<KrScreenBattle> battle() const;
    Ref<KrItemData> itemOf(const BattleAction& action) const;

    Clip& mcButtonsHolder = child("mcButtonsHolder");
    Clip& mcTutorialArrow_interface = mcButtonsHolder.child("mcTutorialArrow_interface");
    KrAutoplayAndGameSpeedPanel& mcAutoplayAndGameSpeedPanel = child("mcAutoplayAndGameSpeedPanel");
    KrMiniChat& miniChat = child("miniChat"); // stands in the place of the row while the autopilot fights
    const double _yOfMiniChat = miniChat.y();
    Ref<Container> _buttons;
    std::array<Ref<KrButtonBattle>, 10> _allButtons;
    std::array<Ref<KrMechBattleTooltip>, 2> _toolTips; // of the left and the right side
    struct MechPicture {
        Ref<KrMechView> view; ///< while it is built
        Ref<Clip> finished;
    };
    std::map<uint32_t, MechPicture> _mechPictures;
    std::string _interfaceType = "menu";
    uint32_t _mechOfRow = 0;
    StepSelection _steps{*this};
    ActionsDone _done;
    bool _enabled = false, _isShown = false, _isHiddenByForce = false, _isLaidOut = false, _isToBeRenewed = false;
    double _offset = 0;
    ActionErrorMessage _error{*this};
    int32_t _heldButton = -1;
    int _ticksToGrey = 0;    ///< after the row has been locked
    int _ticksAfterGrey = 0; ///< left of those in which it turns grey at once
};
