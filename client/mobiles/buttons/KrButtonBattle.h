#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

#include <array>

class KrButtonCore;

/// An action of the battle's bottom bar: its picture, its number, how often it can still be used, and why it can't be now.
class KrButtonBattle final : public KrClip {
public:
    using ActionHandler = Handler<uint32_t, std::string, uint32_t>; ///< id of the button, type of the action, number of the equipment

    KrButtonBattle();
    ~KrButtonBattle() override;
    void initialize(uint32_t buttonID, std::string_view type, uint32_t equipmentID, ActionHandler click, ActionHandler over = {},
                    ActionHandler out = {}, bool runAsMobile = true);
    Ref<KrButtonCore> buttonCore;
    std::string type;
    uint32_t buttonID = 0;
    uint32_t equipmentID = 0;

    void setPicture(const Ref<Clip>& picture, double margin = 0);
    void updatePictureMc(const Ref<Clip>& picture) { _picture = picture; } ///< one that has replaced the placeholder by itself
    bool isPictureLoading() const;
    void setButtonNumber(uint32_t number);
    void showUses(uint32_t used, uint32_t total);

    // Reasons not to use it.
    void showOutOfRangeBlock();
    void showRetreatBlock();
    void showHPBlock();
    void showNotEnoughEnergyBlock();
    void showNotEnoughBulletsBlock();
    void showNotEnoughRocketsBlock();
    void showGeneralBlock();
    void showUsesDepletedBlock() { showGeneralBlock(); }
    void showWeaponAlreadyFiredBlock() { showGeneralBlock(); }
    void showMechDestroyedBlock();
    void showActivate();
    void showDeactivate();
    void removeBlocks(); ///< and marks and uses
    bool isButtonBlocked() const { return _blocked; }

    void activatePressedEffect();
    void deactivatePressedEffect();
    void activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound);
    void enableClickFunction() { _clickFunctionEnabled = true; }
    void disableClickFunction() { _clickFunctionEnabled = false; }
    void enableMe();
    void disableMe();
    void injectClick();

private:
    void showBlock(Node& icon);

    ActionHandler _click, _over, _out;
    Ref<Clip> _picture;
    bool _clickFunctionEnabled = true;
    bool _blocked = false;
    uint32_t _blockIcons = 0;
};
