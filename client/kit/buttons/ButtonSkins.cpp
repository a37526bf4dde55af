/*
 * Makes a button of a named kind in a requested size. The table maps the kind to a design and, for
 * some, a background, so several kinds can share one design and differ only in colour.
 */
#include "client/kit/buttons/ButtonSkins.h"

#include "client/kit/buttons/KrButton.h"
#include "runtime/clips/ClipDesign.h"
#include "runtime/clips/Library.h"

namespace {
struct Skin {
    std::string_view design;
    std::string_view background; // "" for the design's own
};
// A background may only be given with a design whose clip is a KrButton, because makeButton()
// casts to that type.
const std::map<std::string_view, Skin> SKINS{
    {"regular", {"KrButton", ""}},
    {"regular2", {"KrButton", ""}},
    {"regular3", {"KrButton3", ""}},
    {"regular4", {"KrButton4", ""}},
    {"arrowLeft", {"KrButton_arrowLeft", ""}},
    {"arrowRight", {"KrButton_arrowRight", ""}},
    {"pictureA", {"KrButton_picture", "blue"}},
    {"pictureB", {"KrButton_picture", "red"}},
    {"pictureC", {"KrButton_picture", "red"}},
    {"pictureD", {"KrButton_picture", "green"}},
    {"pictureE", {"KrButton_picture", "steel"}},
    {"pictureF", {"KrButton_picture", "orange"}},
    {"pictureG", {"KrButton_picture", "green"}},
    {"pictureH", {"KrButton_picture", "orange"}},
    {"pictureI", {"KrButton_picture", "steel"}},
    {"pictureJ", {"KrButton_picture", "blue"}},
    {"pictureK", {"KrButton_picture", "blue"}},
    {"pictureL", {"KrButton_picture", "steel"}},
    {"pictureM", {"KrButton_picture", "orange"}},
    {"pictureN", {"KrButton_picture", "green"}},
    {"window", {"KrButton_window", "steel"}}, // large, with a lit window
    {"plus", {"KrButton_plus", ""}},
    {"plus2", {"KrButton_plus", ""}},
    {"battleBonus", {"KrButton", "orange"}},
    {"battle", {"KrButtonBattle", ""}},
    {"emote", {"KrButtonEmote", ""}},
    {"workbench", {"KrButton", "orange"}},
    {"overPlate", {"KrButton_overPlate", ""}}, // the screen has the plate
};
}

Ref<Clip> makeButton(std::string_view kind, double width, double height) {
    const auto found = SKINS.find(kind);
    // An unknown kind gives an empty Ref, which callers have to check for.
    if (found == SKINS.end()) return {};
    const auto& [design, background] = found->second;
    const Rect designed = findDesign(design)->box;
    // The shorter sides set the scale. For a design of 200 by 50 and a request of 300 by 100 it is
    // 100 / 50 = 2, so the clip is made at 150 by 50 and then brought to 300 by 100, enlarged
    // evenly in both directions.
    const double scale = std::min(width, height) / std::min(designed.width, designed.height);
    const Ref<Clip> button = makeClip(design, width / scale, height / scale);
    // The cast is to a reference, so a clip of another type throws std::bad_cast.
    if (!background.empty()) dynamic_cast<KrButton&>(*button).setBackground(background);
    button->setSize(width, height);
    return button;
}
