#pragma once

#include "client/common/KrClip.h"

/// A small text on a picture, such as a level or a count, which becomes a picture itself. A tap on it is meant for what lies beneath.
class TextHolder final : public KrClip {
public:
    TextHolder();
    void setText(std::string_view text);
    const std::string& text() const { return textField.text(); }
    void setTextColor(Colour colour); ///< of the next text
    Clip* mcIcon = optionalChild("mcIcon");

private:
    TextField& textField = child("textField");
};
