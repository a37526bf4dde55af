/*
 * Runs the frames, texts and content of a designed button, whose parts may each be absent. A text
 * that is set goes into its field and is drawn as a picture, since the fields stay hidden. DOWN,
 * dispatched by the base class, shows "hit"; rolling out or enabling brings back whatever
 * restingState() answers, which a subclass can override.
 */
#include "client/kit/buttons/KrBasicButton.h"

#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrBasicButton> KR_BASIC_BUTTON;
}

KrBasicButton::KrBasicButton() {
    setChildrenTakeInput(false);
    on(DOWN, this, &KrBasicButton::pointerDown);
    on(POINTER_ROLL_OUT, this, &KrBasicButton::pointerRolledOut);
    if (txtTitle) setText(std::string(txtTitle->text()));
    if (txtSubTitle) setSubText(std::string(txtSubTitle->text()));
    // Read after the first setText, which at scale 1 keeps the size, so this is the design's own
    // size, the base of later scaling.
    if (txtTitle) _originalTextSize = txtTitle->format().size.value_or(_originalTextSize);
    if (mcLocked) mcLocked->setVisible(false);
}

// Texts.

void KrBasicButton::setText(std::string_view text) {
    if (!txtTitle) return;
    // An empty text leaves the lock alone; lock() depends on this.
    if (mcLocked && !text.empty()) mcLocked->setVisible(false); // it stood in the title's place
    // Scaling starts from the original size, so repeated calls don't add up. Halves round up: 13
    // at scale 0.5 is 6.5 and becomes 7.
    updateTextAndFormat(*txtTitle, text, _textScale == 1 ? SIZE_KEEP_CURRENT : std::floor(_originalTextSize * _textScale + 0.5));
    drawTexts();
}

void KrBasicButton::setText_withHTMLColoringForMobile(std::string_view text) {
    if (!txtTitle) return;
    updateTextInBox(*txtTitle, text);
    drawTexts();
}

void KrBasicButton::setSubText(std::string_view text, bool resetFormat) {
    if (!txtSubTitle) return;
    updateTextAndFormat(*txtSubTitle, text, SIZE_KEEP_CURRENT, resetFormat);
    drawTexts();
}

void KrBasicButton::fitSubText(std::string_view text) {
    if (!txtSubTitle) return;
    updateTextInBox(*txtSubTitle, text);
    drawTexts();
}

void KrBasicButton::setTextScale(double scale) {
    _textScale = scale;
    if (txtTitle) setText(std::string(txtTitle->text()));
}

/// Pictures stand for the texts, which stay hidden should a frame of the design bring them back.
void KrBasicButton::drawTexts() {
    const auto draw = [this](TextField* field, Clip* holder) {
        if (!field) return;
        // A hidden field is shown only while its picture is taken.
        field->setVisible(true);
        ImageUtils::swapTextFieldWithBitMap(*field, holder ? *holder : *this);
        field->setVisible(false);
    };
    draw(txtTitle, txtPlaceHolder);
    draw(txtSubTitle, txtSubPlaceHolder);
}

void KrBasicButton::lock() {
    if (!mcLocked) return;
    mcLocked->setVisible(true);
    // Clears the title but keeps the lock just shown.
    setText("");
}

// Content.

void KrBasicButton::setContent(const Ref<Node>& content) {
    if (!contentPlaceHolder) {
        OvLogger::log("KrBasicButton set content not supported on button" + name());
        return;
    }
    // With a sizer in the design, the content is stretched to its size and the holder moves to its
    // place. Without one, both stay as they are.
    if (contentSizer) {
        content->setSize(contentSizer->width(), contentSizer->height());
        contentPlaceHolder->setPosition(contentSizer->position());
    }
    contentPlaceHolder->removeChildren();
    contentPlaceHolder->addChild(content);
}

Node* KrBasicButton::content() const {
    return contentPlaceHolder && contentPlaceHolder->childCount() > 0 ? contentPlaceHolder->childAt(0) : nullptr;
}

// States.

void KrBasicButton::goToState(std::string_view frame) { (mcSkins ? *mcSkins : *this).stopAt(frame); }

void KrBasicButton::pointerDown() {
    goToState("hit");
    KrScreensManager::gi()->buttonFactory->sound_buttonClicked();
}

void KrBasicButton::pointerRolledOut() {
    // A disabled button must keep its "disabled" frame.
    if (isEnabled()) goToState(restingState());
}
