#pragma once

#include "client/kit/buttons/KrBasicButton.h"

/// The upgrade screen's big button, with what the upgrade costs. Without an item to be upgraded it is behind its shutter.
class KrScreenHangerUpgradeBtn final : public KrBasicButton {
public:
    void open() { slideShutter(true); }
    void close() { slideShutter(false); }
    bool isOpen() const { return _isOpen; }
    void setText(std::string_view text) { updateTextInBox(txtCaption, text); }
    void setCost(int32_t gold);
    Point middleOfTop() const; ///< beside the button on its parent, for arrows

private:
    void slideShutter(bool open);

    Clip& mcFace = child("mcFace");
    TextField& txtCaption = mcFace.child("txtCaption");
    TextField& txtCost = mcFace.child("txtCost");
    Clip& mcShutter = child("mcShutter");
    Clip& shutterTop = mcShutter.child("shutterTop");
    Clip& shutterBottom = mcShutter.child("shutterBottom");
    bool _isOpen = false;
};
