/*
 * Shows a row for each login service and turns clicks into linking, unlinking or the way to
 * logging out. The ROWS table drives the layout: the constructor binds fields and buttons by names
 * built from it, createButtons makes a pair of buttons per row, and refreshButtonsAndStatus shows
 * at most one of each pair. The screen keeps no record of links itself but asks dataM each time,
 * so it has to be refreshed after a link changes. The work of linking and unlinking is left to
 * loginM.
 */
#include "client/account/KrScreenProfileAccounts.h"

#include "client/account/KrLoginManager.h"
#include "client/account/session/KrLoginServicesManager.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"

namespace {
const ScreenClass<KrScreenProfileAccounts> KR_SCREEN_PROFILE_ACCOUNTS;

/// How the design calls the children of each row.
constexpr struct {
    std::string_view service, name, status, icon;
} ROWS[]{
    {LoginServices::TORVANE, "Torvane", "torvane", "mcIcon_tq"},
    {LoginServices::GOOGLE_PLAY, "GooglePlay", "googlePlay", "mcIcon_googlePlay"},
    {LoginServices::FACEBOOK, "Facebook", "facebook", "mcIcon_facebook"},
    {LoginServices::GAME_CENTER, "Itunes", "itunes", "mcIcon_gameCenter"},
    {LoginServices::KONGREGATE, "Kongregate", "kongregate", ""},
};
}

KrScreenProfileAccounts::KrScreenProfileAccounts() {
    _rows.reserve(std::size(ROWS)); // the buttons are found where they are
    for (const auto& [service, name, status, icon] : ROWS) {
        // The names must match the design exactly. The Google Play row, for example, is bound to
        // txtGooglePlay, txtStatus_googlePlay, btnGooglePlayConnect and btnGooglePlayDisconnect.
        const std::string button = "btn" + std::string(name);
        Row& row = _rows.emplace_back(Row{.service = service,
                                          .txtName = child("txt" + std::string(name)),
                                          .txtStatus = child("txtStatus_" + std::string(status)),
                                          .icon = optionalChild(icon)});
        member(button + "Connect", row.btnConnect);
        member(button + "Disconnect", row.btnDisconnect);
    }
    member("btnLogout", btnLogout);
    member("btnBack", btnBack);
    handler("refreshButtonsAndStatus", &KrScreenProfileAccounts::refreshButtonsAndStatus);
    handler("torvaneClicked", &KrScreenProfileAccounts::torvaneClicked);
    handler("googlePlayClicked", &KrScreenProfileAccounts::googlePlayClicked);
    handler("itunesClicked", &KrScreenProfileAccounts::itunesClicked);
    handler("facebookClicked", &KrScreenProfileAccounts::facebookClicked);
    handler("logoutClicked", &KrScreenProfileAccounts::logoutClicked);
    handler("backClicked", &KrScreenProfileAccounts::backClicked);
}
KrScreenProfileAccounts::~KrScreenProfileAccounts() = default;

void KrScreenProfileAccounts::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("accounts");
}

void KrScreenProfileAccounts::refreshScreen() {
    // btnBack is the last button that createButtons makes, so once it is there the others are too.
    // The external login system is prepared in the same step, before the first click could need
    // it.
    if (!btnBack) {
        loginM->initializeExternalLoginSystemIfNeeded();
        createButtons();
    }
    languageUpdate();
    refreshButtonsAndStatus();
}

void KrScreenProfileAccounts::createButtons() {
    for (const auto& [service, name, status, icon] : ROWS) {
        createButton("btn" + std::string(name) + "Connect", "regular3", {.colour = "blue", .isSilent = true});
        createButton("btn" + std::string(name) + "Disconnect", "regular4", {.colour = "green", .isSilent = true});
    }
    for (const Row& row : _rows) row.txtStatus.setTakesInput(false);
    createButton("btnLogout", "regular", {.caption = getGeneralText("logoutCaps"), .colour = "red", .isSilent = true});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenProfileAccounts::backClicked}});
}

// Texts.

void KrScreenProfileAccounts::setTexts() {
    updateTextAndFormat(txtTitle, getScreenText("title"));
    updateTextAndFormat(txtDesc, getScreenText("description"));
    std::vector<TextField*> texts{&txtTitle, &txtDesc};
    for (const Row& row : _rows) {
        updateTextAndFormat(row.txtName, KrLoginServicesManager::getServiceDisplayName(row.service));
        row.txtName.setVisible(KrLoginServicesManager::isServiceActive(row.service));
        texts.push_back(&row.txtName);
    }
    // Names and statuses go into separate bitmaps: the names drawn here depend on the texts, while
    // the statuses also change with each link and are redrawn alone by refreshButtonsAndStatus.
    screensM->screenBitmaps->createMultipleTextsBitmap("profileAccounts_basicTexts", texts, " ", mcTextHolder);
}

// Needs the buttons to exist, as it uses them unchecked. An active service shows Connect or
// Disconnect, depending on the link; an inactive one shows neither, and its status and icon are
// hidden as well.
void KrScreenProfileAccounts::refreshButtonsAndStatus() {
    std::vector<TextField*> texts;
    for (const Row& row : _rows) {
        const bool isActive = KrLoginServicesManager::isServiceActive(row.service);
        const bool isLinked = dataM->isConnectedToService(row.service);
        row.txtStatus.setVisible(isActive);
        // Unlike the text fields, which are references, the icon is optional and may be null.
        if (row.icon) row.icon->setVisible(isActive);
        row.btnConnect->setVisible(isActive && !isLinked);
        row.btnDisconnect->setVisible(isActive && isLinked);
        updateTextAndFormat(row.txtStatus, getScreenText(isLinked ? "connected" : "disconnected"));
        texts.push_back(&row.txtStatus);
    }
    // Logging out is offered only when at least one service is linked, since an account linked to
    // none has no service to come back through. On the Facebook platform it isn't offered at all.
    btnLogout->setVisible(!KrPlatformUtils::isFaceBook && !dataM->getConnectedServices().empty());
    screensM->screenBitmaps->createMultipleTextsBitmap("profileAccounts_statusTexts", texts, " ", mcTextHolder);
}

// What the player does.

/// An account of the game's own stays for good.
void KrScreenProfileAccounts::torvaneClicked() {
    // There is no second branch as in toggle: when the account is already linked, the click does
    // nothing.
    if (!dataM->isConnectedToService(LoginServices::TORVANE)) loginM->doExternalLogin(LoginServices::TORVANE);
}

void KrScreenProfileAccounts::googlePlayClicked() { toggle(LoginServices::GOOGLE_PLAY); }
void KrScreenProfileAccounts::itunesClicked() { toggle(LoginServices::GAME_CENTER); }
void KrScreenProfileAccounts::facebookClicked() {
    // On the Facebook platform the click is ignored, so this link can't be changed from here while
    // the game runs there.
    if (!KrPlatformUtils::isFaceBook) toggle(LoginServices::FACEBOOK);
}

// One click means link or unlink, depending on the present state. Linking starts at once, or tells
// the player that the service is missing. Unlinking passes two gates: dataM must allow it, and
// then the player must confirm.
void KrScreenProfileAccounts::toggle(std::string_view service) {
    if (!dataM->isConnectedToService(service))
        return loginM->isServiceAvailable(service) ? loginM->doExternalLogin(service) : loginM->tellThatServiceIsMissing(service);
    // Both messages name the service, so the placeholder is filled in one place, with the display
    // name and not the internal identifier.
    const auto about = [&](std::string_view text) {
        return TextChanges::replaceStringInText(getScreenText(text), "%SERVICE%", KrLoginServicesManager::getServiceDisplayName(service));
    };
    // This is asked before the question, so the player never confirms something that would then be
    // refused.
    if (!dataM->canDisconnectFromService(service))
        return screensM->screenConfirmation()->displayCustomMessage(about("cannotUnlinkAccount"));
    // The answer comes later, perhaps when this screen is gone, so the lambda doesn't capture the
    // screen and fetches the manager through gi(). It does keep a string_view, which is why
    // callers have to pass constants such as those of LoginServices and not a temporary string.
    screensM->screenConfirmation()->displayCustomYesNoQuestion(about("unlinkConfirmation"), [service](bool confirmed) {
        if (confirmed) KrLoginManager::gi()->doExternalLogout(service);
    });
}

// Nothing is logged out here; the click only opens the next step.
void KrScreenProfileAccounts::logoutClicked() { screensM->screenTransitionsManager()->openProfileLogout(); }
void KrScreenProfileAccounts::backClicked() { screensM->screenTransitionsManager()->extraOptions(); }
