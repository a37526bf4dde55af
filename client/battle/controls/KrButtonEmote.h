/*
 * Declares a picture button that hands its number to the handlers for click, over and out, each
 * optional.
 */
#pragma once

#include "client/battle/controls/BattlePictureButton.h"

/// An emote of the battle's emote panel.
class KrButtonEmote final : public BattlePictureButton {
public:
    void initialize(std::string_view name, uint32_t buttonID, Handler<uint32_t> click = {}, Handler<uint32_t> over = {},
                    Handler<uint32_t> out = {}, bool runAsMobile = true);
    uint32_t buttonID = 0;
};
