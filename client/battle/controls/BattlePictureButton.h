#pragma once

#include "client/common/KrClip.h"
#include "client/kit/buttons/KrButtonCore.h"

/// What the buttons of a battle have in common: a picture fitted into them, and a background that can stay pressed.
class BattlePictureButton : public KrClip {
public:
    Ref<KrButtonCore> buttonCore;

    void setPicture(const Ref<Clip>& picture, double margin = 0); ///< the margin is taken off both ends of its longer side
    void activatePressedEffect() { showBackground(true); }
    void deactivatePressedEffect() { showBackground(false); }
    void activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound);
    void enableClickFunction() { _clickFunctionEnabled = true; }
    void disableClickFunction() { _clickFunctionEnabled = false; }
    void enableMe() { buttonCore->enableMe(); }
    void disableMe() { buttonCore->disableMe(true); }

protected:
    void initializeCore(std::string_view name, KrButtonCore::Handlers handlers, bool runAsMobile);
    virtual void showBackground(bool isPressed);

    Clip& mcBackgroundUp = child("mcBackgroundUp");
    Clip& mcBackgroundDown = child("mcBackgroundDown");
    Ref<Clip> _picture;
    bool _clickFunctionEnabled = true;

private:
    Container& mouseHitArea = child("mouseHitArea");
    Container& selectedEffect = child("selectedEffect");
    Container& mouseOverEffect = child("mouseOverEffect");
    Container& disabledEffect = child("disabledEffect");
    Container& pictureHolder = child("pictureHolder");
    Container& pictureSizer = child("pictureSizer");
};
