#pragma once

#include "client/mobiles/buttons/KrBasicButton.h"

/// A basic button that can stay selected, one of several choices.
class KrBasicSelectable : public KrBasicButton {
public:
    std::string id;
    bool selected() const { return _selected; }
    void setSelected(bool selected);

protected:
    void onEnableMe() override;

private:
    bool _selected = false;
};
