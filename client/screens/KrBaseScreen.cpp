/*
 * Gives screens their common workings: operations and members that can be reached by name, buttons
 * made from the design, texts that follow the language, and bus subscriptions that end with the
 * screen. The constructor registers the operations shared by screens, and derived classes add
 * their own. `createButton` relies on the member having been declared, since the factory stores
 * the new button through `setMember`.
 */
#include "client/screens/KrBaseScreen.h"

#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Analytics.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

KrBaseScreen::KrBaseScreen() {
    handler("refreshScreen", &KrBaseScreen::refreshScreen);
    // The default lets callers by name leave out `redo`.
    handler("languageUpdate", &KrBaseScreen::languageUpdate, {false});
    handler("onEnterFrameTrigger", &KrBaseScreen::onEnterFrameTrigger);
    handler("newPlayerData", &KrBaseScreen::newPlayerData);
    handler("removeMe", &KrBaseScreen::removeMe);
}
KrBaseScreen::~KrBaseScreen() = default;

void KrBaseScreen::initialize() { generateSingletonClassesPointers(); }

void KrBaseScreen::languageUpdate(bool redo) {
    // The exchange stands first so that the language is remembered even when `redo` alone would be
    // enough.
    if (std::exchange(lastLanguageID, dataM->languageID) != dataM->languageID || redo) setTexts();
}

KrButton& KrBaseScreen::createButton(std::string_view member, std::string_view kind, const ButtonSetup& setup) {
    screensM->buttonFactory->createButtonFromSizer(name(), member, kind);
    // Works because the factory has just filled the member; a node of another class makes the cast
    // throw.
    auto& button = dynamic_cast<KrButton&>(*getMember(member));
    const auto picture = setup.picture.empty() ? nullptr : externalAssetsM->getAsset("general", setup.picture);
    button.initialize(setup.caption, setup.colour, picture, setup.click, !setup.click);
    if (!setup.isSilent) screensM->buttonFactory->activateButtonSounds(button);
    return button;
}

void KrBaseScreen::removeMe() { screensM->removeScreen(name()); }

void KrBaseScreen::notifyRemoved() {
    // Tokens are dropped as they are removed, so a second call finds nothing to do.
    while (!_pubSubTokens.empty()) {
        KrPubSub::remove(_pubSubTokens.back());
        _pubSubTokens.pop_back();
    }
}

void KrBaseScreen::growIntoPlace() {
    constexpr double FIRST_SIZE = 0.9, SECONDS = 0.2;
    setScale(FIRST_SIZE);
    // Keeps the shrunken screen centred: a stage 1000 wide leaves 900 for the screen and 50 on
    // each side.
    setPosition(STAGE_WIDTH * (1 - FIRST_SIZE) / 2, STAGE_HEIGHT * (1 - FIRST_SIZE) / 2);
    tween(*this, this).seconds(SECONDS).ease(Ease::backOut).to(SCALE, 1).to(X, 0).to(Y, 0);
}

void KrBaseScreen::ignoreTapsOnTheirWay() {
    isInteractive = false;
    afterFrames(TouchDispatch::FRAMES_TO_SECOND_TAP, this, [this] { isInteractive = true; });
}

Argument KrBaseScreen::call(std::string_view operation, Operations::Arguments arguments) {
    if (!has(operation)) throw std::logic_error(name() + " has no operation " + std::string(operation));
    return _operations(operation, arguments);
}

Node* KrBaseScreen::getMember(std::string_view name) const {
    const auto member = _members.find(name);
    // A declared member hides a designed child of the same name. While it isn't made yet the
    // result is null, without a search among the children.
    return member != _members.end() ? member->second.get() : find(name);
}

void KrBaseScreen::setMember(std::string_view name, const Ref<Node>& node) {
    const auto member = _members.find(name);
    // Members declared with a plain node have no setter and are refused like unknown names.
    if (member == _members.end() || !member->second.set)
        throw std::logic_error(this->name() + " has no member " + std::string(name) + " to be set");
    member->second.set(node);
}

void KrBaseScreen::trackButtonClick(std::string_view label, double value, const std::vector<Value>& more) {
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "ButtonClick", name(), label, value, more);
}
