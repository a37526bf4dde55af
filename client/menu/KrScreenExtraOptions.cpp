/*
 * Shows a menu whose buttons each lead to another screen or to a page outside the game.
 * `initialize` sets the texts and ties each button, through `entry`, to a small method that passes
 * the tap on to the transitions manager or to the outside links. The screen keeps no state of its
 * own beyond its nodes.
 */
#include "client/base/KrBaseBuildingManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"

/// The options menu: ways to settings, help, accounts and news.
class KrScreenExtraOptions final : public KrBaseScreen {
public:
    KrScreenExtraOptions() {
        member("btnBack", btnBack);
        handler("backClicked", &KrScreenExtraOptions::backClicked);
    }
    void initialize() override;
    // The way back for the button's own click as well as for the handler registered by name.
    void backClicked() override { hub().mainMenu(); }

private:
    using Hub = KrScreenTransitionsManager;
    // Asked for at each tap and not kept, so the screen holds no pointer to it.
    Hub& hub() const { return *screensM->screenTransitionsManager(); }
    void entry(std::string_view name, std::string_view text, void (KrScreenExtraOptions::*way)());

    void settings() { hub().profileOptionsClicked(); }
    void guide() { hub().profileHelpClicked(); }
    void accounts() { hub().profileAccountsClicked(); }
    void info() { hub().profileInfoClicked(); }
    void support() { dataM->outsideLinks->openSupportForm("In Game Torvane Support"); }
    void socialPage() {
        // The address is a setting with an empty default. When it is empty, the player gets a
        // notice and no page is opened.
        const std::string address = dataM->getGeneralSetting("facebookPageAddress", "").toText();
        if (address.empty()) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
        dataM->outsideLinks->openURL(address);
    }
    void news() { hub().communityNewsClicked(); }
    void forum() { hub().communityForumClicked(); }

    TextField& txtTitle = child("txtTitle");
    // May be null, as not every layout needs to have it; `initialize` checks before using it.
    Node* mcEnableBaseBuildingIndicator = optionalChild("mcEnableBaseBuildingIndicator");
    Ref<KrButton> btnBack;
};

namespace {
const ScreenClass<KrScreenExtraOptions> KR_SCREEN_EXTRA_OPTIONS;
}

void KrScreenExtraOptions::initialize() {
    KrBaseScreen::initialize();
    // Comes before the first `getScreenText`, which is given only a key and not the screen it
    // belongs to.
    setLanguageManagerScreenName("options");
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenExtraOptions::backClicked}});
    updateTextAndFormat(txtTitle, getScreenText("title"));
    entry("btnSettings", "settings", &KrScreenExtraOptions::settings);
    entry("btnGuide", "guide", &KrScreenExtraOptions::guide);
    entry("btnAccounts", "accounts", &KrScreenExtraOptions::accounts);
    entry("btnInfo", "info", &KrScreenExtraOptions::info);
    entry("btnSupport", "support", &KrScreenExtraOptions::support);
    entry("btnFaceBook", "facebook", &KrScreenExtraOptions::socialPage);
    entry("btnNews", "news", &KrScreenExtraOptions::news);
    entry("btnForum", "forum", &KrScreenExtraOptions::forum);
    // What follows concerns the indicator alone. Anything that must run without it belongs above
    // this line.
    if (!mcEnableBaseBuildingIndicator) return;
    const KrBaseBuildingManager& base = *dataM->baseBuildingManager;
    // It is only a sign, so taps are not meant for it.
    mcEnableBaseBuildingIndicator->setTakesInput(false);
    // Shown while the base is still off but the player may opt in; once it is enabled, the sign
    // has no more to offer.
    mcEnableBaseBuildingIndicator->setVisible(!base.isEnabled() && base.isOptInAllowed());
}

// Gives a button its caption and its way. The name must be that of an existing child, since
// `child` yields a reference and not a pointer that could be tested.
void KrScreenExtraOptions::entry(std::string_view name, std::string_view text, void (KrScreenExtraOptions::*way)()) {
    KrBasicButton& button = child(name);
    button.setText(getScreenText(text));
    button.on(HIT, this, way);
}
