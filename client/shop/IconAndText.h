#pragma once

#include "client/common/KrClip.h"

#include <optional>

/// A price: the currency's icon and an amount, together in the middle of their place.
class IconAndText final : public KrClip {
public:
    IconAndText();
    void setText(std::string_view text);
    void setX(double x);     ///< another place
    void activateGrayText(); ///< struck through; before the text is set

    Clip& mcIcon = child("mcIcon"); ///< stops at the currency's name; a former price has "goldDefault" or "tokensDefault"
    TextField& textField = child("textField");

private:
    Node* mcGrayLine = optionalChild("mcGrayLine");
    const double _designedWidth = ownBounds().width;
    std::optional<double> _restingX; // known when it stands in its screen
};
