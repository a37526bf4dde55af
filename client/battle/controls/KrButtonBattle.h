#pragma once

#include "client/battle/controls/BattlePictureButton.h"

/// An action of the battle's bottom bar: its picture, its number, how often it can still be used, and why it can't be now.
class KrButtonBattle final : public BattlePictureButton {
public:
    using ActionHandler = Handler<uint32_t, std::string, uint32_t>; ///< id of the button, type of the action, number of the equipment

    /// The touch dispatch finds it again by its name, which is that of the bar's member.
    void initialize(std::string_view name, uint32_t buttonID, std::string_view type, uint32_t equipmentID, ActionHandler click = {},
                    ActionHandler over = {}, ActionHandler out = {}, bool runAsMobile = true);
    std::string type;
    uint32_t buttonID = 0;
    uint32_t equipmentID = 0;

    void setButtonNumber(uint32_t number);
    void showUses(uint32_t used, uint32_t total); ///< of at most 4

    // Reasons not to use it.
    void showOutOfRangeBlock() { showBlock(mcRange); }
    void showRetreatBlock() { showBlock(mcRetreat); }
    void showHPBlock() { showBlock(mcNotEnoughHP); }
    void showNotEnoughEnergyBlock() { showBlock(mcEnergy); }
    void showNotEnoughBulletsBlock() { showBlock(mcBullets); }
    void showNotEnoughRocketsBlock() { showBlock(mcRockets); }
    void showGeneralBlock();
    void showUsesDepletedBlock() { showGeneralBlock(); }
    void showWeaponAlreadyFiredBlock() { showGeneralBlock(); }
    void showMechDestroyedBlock();
    void removeBlocks(); ///< and marks and uses
    bool isButtonBlocked() const { return _blocked; }

    void showActivate() { mcActivate.setVisible(true); }
    void showDeactivate() { mcDeactivate.setVisible(true); }
    void injectClick();

private:
    void showBlock(Node& icon);
    void showBlockAt(uint32_t place, Node& icon);
    void showBackground(bool isPressed) override;
    Handler<> relay(const ActionHandler& handler);

    Node& mcBlockedBackground = child("mcBlockedBackground");
    Node& mcBlockedIcon = child("mcBlockedIcon");
    Node& mcRange = child("mcRange");
    Node& mcRetreat = child("mcRetreat");
    Node& mcNotEnoughHP = child("mcNotEnoughHP");
    Node& mcEnergy = child("mcEnergy");
    Node& mcBullets = child("mcBullets");
    Node& mcRockets = child("mcRockets");
    Node& mcMechDestroyed = child("mcMechDestroyed");
    Node& mcActivate = child("mcActivate");
    Node& mcDeactivate = child("mcDeactivate");
    Clip& use(uint32_t number) { return child("mcUses" + std::to_string(number)); }
    TextField& txtButtonNumber = child("txtButtonNumber");

    ActionHandler _click;
    bool _blocked = false;
    uint32_t _blockIcons = 0;
};
