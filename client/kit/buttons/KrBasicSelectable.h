#pragma once

#include "client/kit/buttons/KrBasicButton.h"

/// A basic button that can stay selected, one of several choices. Its design has a frame "selected", too.
class KrBasicSelectable : public KrBasicButton {
public:
    std::string id;
    bool selected() const { return _selected; }
    void setSelected(bool selected);

protected:
    std::string_view restingState() const override { return _selected ? "selected" : "up"; }

private:
    bool _selected = false;
};
