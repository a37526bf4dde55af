#pragma once

#include "client/common/KrBaseClass.h"

struct MechFigures;

/// The values of a mech on the help's stage. Dark lies over all that the topic is not about, and what changes glows.
class HelpPanel final : public KrBaseClass {
public:
    void initialize(std::string_view fillDirection); ///< "right" or "left"
    void show(std::string_view topic);               ///< a frame of the cover
    void hide();
    void refresh(const MechFigures& mech, bool animate);
    void mark(std::string_view value); ///< "HP", "Energy", …

private:
    Clip& mcBlackCover = child("mcBlackCover");
};
