/*
 * Lets the player type another name, shows what the change costs and has the confirmation box ask
 * before anything happens. Each refresh works out the price before it validates, because validate
 * compares the player's tokens with the stored price. changeClicked only asks; the profile changes
 * in nameChanged, which is reached through its handler name.
 */
#include "client/screens/KrScreenChangeName.h"

#include "client/data/KrPlayerProfile.h"
#include "client/managers/assets/KrExternalAssetsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/mobiles/buttons/KrButton.h"
#include "client/screens/KrScreenConfirmation.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"

namespace {
const ScreenClass<KrScreenChangeName> KR_SCREEN_CHANGE_NAME;
constexpr int LONGEST_NAME = 30;

std::string withoutOuterSpaces(const std::string& text) {
    const size_t begin = text.find_first_not_of(' ');
    // For "  Bob " begin is 2 and the last letter is at 4, so 4 + 1 - 2 = 3 characters are taken.
    // Text of spaces alone has no begin and gives an empty name.
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(' ') + 1 - begin);
}

/// Players would take it for a message of the game.
bool isReserved(std::string name) {
    // The parameter is unsigned because tolower is undefined for the negative values that a char
    // outside ASCII can have.
    std::ranges::transform(name, name.begin(), [](uint8_t letter) { return std::tolower(letter); });
    return name == "server";
}
}

KrScreenChangeName::KrScreenChangeName() {
    member("btnBack", btnBack);
    member("btnChange", btnChange);
    member("btnCancel", btnCancel);
    handler("backClicked", &KrScreenChangeName::backClicked);
    handler("changeClicked", &KrScreenChangeName::changeClicked);
    handler("nameChanged", &KrScreenChangeName::nameChanged);
}
KrScreenChangeName::~KrScreenChangeName() = default;

void KrScreenChangeName::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("changeName");
    txtInputName.setInput(true);
    txtInputName.setMaximumLength(LONGEST_NAME);
    txtInputName.setForbiddenCharacters("<>&");
    txtInputName.on(TEXT_CHANGED, this, &KrScreenChangeName::validate);
}

void KrScreenChangeName::refreshScreen() {
    // The buttons are made once, at the first refresh; this one stands for all three. They must
    // exist before validate, which switches it on or off.
    if (!btnChange) createButtons();
    languageUpdate();
    txtInputName.setText(dataM->myProfile()->playerName);
    screensM->removeScreen(SCR_CONFIRMATION);
    showPrice();
    validate();
}

void KrScreenChangeName::createButtons() {
    const struct {
        std::string_view name, kind, picture;
    } buttons[]{{"btnBack", "pictureE", "interface_cancel"},
                {"btnChange", "pictureD", "interface_V"},
                {"btnCancel", "pictureC", "interface_cancel"}};
    for (const auto& [name, kind, picture] : buttons) {
        screensM->createButtonFromSizer(SCR_CHANGE_NAME, name, kind);
        // The cast to a reference throws if the member of that name is no KrButton.
        auto& button = dynamic_cast<KrButton&>(*getMember(name));
        button.initialize("", "", externalAssetsM->getAsset("general", picture));
        screensM->activateButtonSounds(button);
    }
}

void KrScreenChangeName::languageUpdate(bool redo) {
    if (!redo && lastLanguageID == dataM->languageID) return;
    KrBaseScreen::languageUpdate();
    updateTextAndFormat(txtTitle, getScreenText("title"));
}

void KrScreenChangeName::showPrice() {
    const uint32_t changes = dataM->myProfile()->nameChanges;
    const bool isFree = changes == 0;
    // The first change is free. With a base of 100 and an addon of 50 the second costs 100 and the
    // third 150. The free case has to be split off first, since changes - 1 would wrap around at
    // 0.
    _changeNameTokensPrice = isFree ? 0 : dataM->nameChangeCostTokensBase + (changes - 1) * dataM->nameChangeCostTokensAddon;
    updateTextAndFormat(txtCostTitle, isFree ? "" : getScreenText("cost"));
    updateTextAndFormat(txtCostValue, isFree ? "" : TextUtils::getNumberWithComma(_changeNameTokensPrice));
    updateTextAndFormat(txtFree, isFree ? getGeneralText("free") : "");
    mcTokens.setVisible(!isFree);
    screensM->createMultipleTextsBitmap("changeName_costs", {&txtCostTitle, &txtCostValue, &txtFree}, " ", mcTextHolder);
}

void KrScreenChangeName::validate() {
    const std::string name = withoutOuterSpaces(txtInputName.text());
    const KrPlayerProfile& profile = *dataM->myProfile();
    // The trimmed name is compared, so spaces around the present name don't make it a new one. As
    // the field starts with the present name, the button stays disabled until something else is
    // typed.
    const bool isAccepted = !name.empty() && !isReserved(name) && name != profile.playerName;
    if (isAccepted && profile.tokens >= int64_t(_changeNameTokensPrice))
        btnChange->enableMe();
    else
        btnChange->disableMe();
}

void KrScreenChangeName::changeClicked() {
    screensM->screenConfirmation()->displayQuestionOrNotification("changeName", _changeNameTokensPrice);
}

void KrScreenChangeName::backClicked() { removeMe(); }

void KrScreenChangeName::nameChanged() {
    screensM->screenConfirmation()->displayQuestionOrNotification("nameChanged");
    KrPlayerProfile& profile = *dataM->myProfile();
    profile.playerName = txtInputName.text();
    // The price is still the one that showPrice worked out before this change was counted. Raising
    // the counter afterwards makes the next refresh show the next price.
    profile.removeFromTokens(_changeNameTokensPrice);
    ++profile.nameChanges;
    removeMe();
}
