#pragma once

#include "client/common/ManagerArea.h"

class KrButton;
class Node;

/// Makes the buttons and icons whose places the designs mark with invisible placeholders.
class ButtonFactory final : public ManagerArea {
public:
    /// Puts a button of the kind ("regular", "pictureE", …) where `mcSizer_` and its name are, and into the screen's member of that name.
    void createButtonFromSizer(std::string_view screenName, std::string_view buttonName, std::string_view kind);
    /// The same for a picture, which becomes the member `mc_` and its name if it is to be kept.
    void createIconFromSizer(std::string_view screenName, std::string_view assetName, bool keep);
    static void setAtSizer(Node& clip, const Node& sizer); ///< takes over place and size
    void activateButtonSounds(KrButton& button);           ///< the next two
    void sound_buttonClicked();
    void sound_buttonRollover();
};
