/*
 * Shows one speaking dialog at a time: it slides in from below, waits for a click or for 8
 * seconds, and slides out. showDialog, arrived, hideDialog and removeMe follow each other by the
 * ends of tweens, and _waiting holds the pending call to hide. The dialog itself picks its
 * background by who speaks and how long the text is. The owner has to call onEnterFrameTrigger,
 * which is passed on to the mech.
 */
#include "client/campaign/widgets/KrWorldMapBossDialogController.h"

#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double SLIDE = 0.5, WAIT = 8; // seconds

/// By rows of text; the last one also for more.
struct Layout {
    double textOffset;
    int backgroundSize;
};
constexpr Layout LAYOUTS[]{{18, 1}, {0, 1}, {-30, 2}, {-60, 3}, {-90, 4}};
}

/// Beside its words the map can still be dragged.
KrWorldMapBossDialog::KrWorldMapBossDialog() {
    for (Container* speaker : {&mcMechHolder, &mcGuide}) {
        speaker->setTakesInput(false);
        speaker->setChildrenTakeInput(false);
    }
    txtDialog.setTakesInput(false); // a finger may slide onto the words from beside them
}
KrWorldMapBossDialog::~KrWorldMapBossDialog() = default;

void KrWorldMapBossDialog::showMech(const Ref<KrMechView>& mech, double mechXOffset) {
    _mech = mech;
    mcGuide.setVisible(!mech);
    if (!mech) return;
    mech->breathing->activateBreathing();
    // Negative whichever way it faced before, so a second call doesn't turn it round again.
    mech->setMechHorizontalScale(-std::abs(mech->scaleX()));
    mech->setX(mechXOffset);
    mcMechHolder.addChild(mech);
}

void KrWorldMapBossDialog::showDialog(std::string_view text, bool fits) {
    if (fits)
        updateTextAndFormat(txtDialog, text);
    else
        txtDialog.setMarkup(text);
    // The rows are known only once the text is set. Three rows give index 2: the text moves up by
    // 30, on background "red2" with a mech, else "blue2". No rows count as one, seven as five.
    const int rows = std::clamp(txtDialog.rowCount(), 1, int(std::size(LAYOUTS)));
    const Layout& layout = LAYOUTS[rows - 1];
    // Measured from the first position, so offsets don't add up over several texts.
    txtDialog.setY(_textY + layout.textOffset);
    mcBackground.stopAt((_mech ? "red" : "blue") + std::to_string(layout.backgroundSize));
}

void KrWorldMapBossDialog::onEnterFrameTrigger() {
    if (_mech) _mech->onEnterFrameTrigger();
}

void KrWorldMapBossDialog::removeMe() {
    if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
}

KrWorldMapBossDialogController::KrWorldMapBossDialogController(Container& holder) : _holder(holder) {}

void KrWorldMapBossDialogController::showDialog(uint32_t chapterID, const Ref<KrMechView>& mech, std::string_view text, bool fits,
                                                double mechXOffset, Handler<> ended, Point at) {
    // _chapterID starts at -1, which cmp_equal holds different from any unsigned number; == would
    // turn it into 4294967295.
    const bool isRepeated = _dialog && std::cmp_equal(chapterID, _chapterID);
    _chapterID = int32_t(chapterID);
    _ended = std::move(ended);
    if (isRepeated) {
        // No dialog takes this mech over, so it is removed here.
        if (mech) mech->removeMe();
        return hideDialog();
    }
    removeMe();
    _dialog = make<KrWorldMapBossDialog>();
    _dialog->showMech(mech, mechXOffset);
    _dialog->showDialog(text, fits);
    _dialog->setPosition(at.x, DIALOG_OUT_Y_POS);
    _holder.addChild(_dialog);
    tween(*_dialog, this).seconds(SLIDE).to(Y, at.y).then(this, &KrWorldMapBossDialogController::arrived);
}

void KrWorldMapBossDialogController::arrived() {
    _dialog->on(POINTER_CLICK, this, &KrWorldMapBossDialogController::hideDialog);
    _waiting = after(WAIT, this, &KrWorldMapBossDialogController::hideDialog);
}

void KrWorldMapBossDialogController::hideDialog() {
    cancel(std::exchange(_waiting, 0));
    if (!_dialog) return;
    // A second click on the way out must not start the slide again.
    _dialog->removeListenersOf(this);
    tween(*_dialog, this).seconds(SLIDE).to(Y, DIALOG_OUT_Y_POS).then(this, &KrWorldMapBossDialogController::removeMe);
}

void KrWorldMapBossDialogController::onEnterFrameTrigger() {
    if (_dialog) _dialog->onEnterFrameTrigger();
}

void KrWorldMapBossDialogController::removeMe() {
    cancel(std::exchange(_waiting, 0));
    const auto dialog = std::exchange(_dialog, nullptr);
    // Without a dialog _ended isn't called, so a further call doesn't report the same end twice.
    if (!dialog) return;
    stopTweens(*dialog);
    dialog->removeMe();
    dialog->removeFromParent();
    _ended();
}
