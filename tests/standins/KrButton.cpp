/*
 * Provides buttons that can be made but not set up: initialize ignores its arguments, its handler
 * included. Two constants, built as the program starts, supply the clip classes for the button and
 * for its picture.
 */
#include "client/mobiles/buttons/KrButton.h"

#include "client/mobiles/buttons/KrButtonCore.h"
#include "client/mobiles/items/KrItem.h"
#include "runtime/clips/ClipReader.h"
#include "runtime/display/PictureNode.h"

KrButton::KrButton() = default;
KrButton::~KrButton() = default;
void KrButton::initialize(std::string_view, std::string_view, const Ref<Clip>&, Handler<>, bool) {}

// Needed just as a type, whose typeid tells the picture's class from that of KrButton.
struct KrButton_pictureE {};

namespace {
const ClipClass<KrButton> KR_BUTTON;

struct PictureButton final : ClipClassBase {
    PictureButton() : ClipClassBase(typeid(KrButton_pictureE)) {}
    Ref<Clip> make() const override {
        // The four named groups are empty; the 9 by 9 rectangle alone gives the button a size.
        return makeClip(readClip("KrButton_pictureE", R"(<svg xmlns="http://www.w3.org/2000/svg" data-class="KrButton">
<g id="mouseHitArea"/><g id="selectedEffect"/><g id="mouseOverEffect"/><g id="disabledEffect"/><rect id="x" width="9" height="9"/></svg>)"));
    }
};
const PictureButton PICTURE_BUTTON;
}
