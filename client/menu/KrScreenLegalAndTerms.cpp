/*
 * Shows two legal texts in a window that grows into place, and opens a web page when one of them
 * is clicked. `initialize` fills in the texts and ties a separate hit area to each; the back
 * button removes the screen.
 */
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "runtime/input/PointerEvent.h"

/// Whose the game is, and the licence of its font. Both texts lead to their pages.
class KrScreenLegalAndTerms final : public KrBaseScreen {
public:
    KrScreenLegalAndTerms() {
        member("btnBack", btnBack);
        handler("backClicked", &KrScreenLegalAndTerms::backClicked);
    }
    void initialize() override;
    // Only takes this screen away and opens no other, unlike a way back through the transitions
    // manager.
    void backClicked() override { removeMe(); }

private:
    void openTerms() { dataM->outsideLinks->openURL(OutsideLinks::makerSite + "/index.php?p=tos"); }
    void openLicence() { dataM->outsideLinks->openURL("https://www.apache.org/licenses/LICENSE-2.0"); }

    // The clicks are caught by these nodes and not by the text fields, so each area has to lie
    // over its own text.
    Node &desc1MouseHitArea = child("desc1MouseHitArea"), &desc2MouseHitArea = child("desc2MouseHitArea");
    Ref<KrButton> btnBack;
};

namespace {
const ScreenClass<KrScreenLegalAndTerms> KR_SCREEN_LEGAL_AND_TERMS;
}

void KrScreenLegalAndTerms::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("legalAndTerms");
    createButton("btnBack", "pictureE",
                 {.colour = "red", .picture = "interface_cancel", .click = {this, &KrScreenLegalAndTerms::backClicked}});
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    updateTextInBox(child("txtDesc1"), getScreenText("orvelleTOS"));
    updateTextInBox(child("txtDesc2"), getScreenText("fontLisence"));
    // The areas are plain nodes and no buttons, hence the pointer's click. The first belongs to
    // `txtDesc1`, the second to `txtDesc2`.
    desc1MouseHitArea.on(POINTER_CLICK, this, &KrScreenLegalAndTerms::openTerms);
    desc2MouseHitArea.on(POINTER_CLICK, this, &KrScreenLegalAndTerms::openLicence);
    growIntoPlace();
}
