/*
 * Declares an emote button that refers to a KrButtonCore, holds a picture and has click, over and
 * out handlers that take a number.
 */
#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

class KrButtonCore;

/// An emote of the battle's emote panel.
class KrButtonEmote final : public KrClip {
public:
    KrButtonEmote();
    ~KrButtonEmote() override;
    // Only the click handler must be given; over and out default to empty ones.
    void initialize(uint32_t buttonID, Handler<uint32_t> click, Handler<uint32_t> over = {}, Handler<uint32_t> out = {},
                    bool runAsMobile = true);
    Ref<KrButtonCore> buttonCore;
    uint32_t buttonID = 0;

    void setPicture(const Ref<Clip>& picture, double margin = 0);
    void activatePressedEffect();
    void deactivatePressedEffect();
    void activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound);
    void enableClickFunction() { _clickFunctionEnabled = true; }
    void disableClickFunction() { _clickFunctionEnabled = false; }
    void enableMe();
    void disableMe();

private:
    Handler<uint32_t> _click, _over, _out;
    Ref<Clip> _picture;
    // Starts as true, so enableClickFunction() is needed only after disableClickFunction().
    bool _clickFunctionEnabled = true;
};
