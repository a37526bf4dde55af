/*
 * Shows the player's gold, tokens, kin, level and experience, and lets most numbers run to a new
 * value instead of jumping. refresh reads the profile and sets where counting starts;
 * onEnterFrameTrigger then moves gold, tokens and experience on, frame by frame. The first refresh
 * also calls setUp, and until then frames and kin messages are ignored. New experience waits in
 * the profile as lastXPGained and lastLevel, and counting writes both back, so a gain that has
 * been counted isn't counted again.
 */
#include "client/menu/KrScreenTopBar.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/results/BattleResults.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/kit/tooltip/ToolTipContent.h"
#include "client/kit/widgets/KrBar.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Tween.h"

namespace {
// Filled in from the profile whenever it is built, so the text and the number that come with the
// call go unused. tooltipMouseOverSub shows it under the name "tokens".
const ToolTipType TOKENS("tokens", [](const std::string&, int64_t) {
    const KrPlayerProfile& profile = *KrDataManager::gi()->myProfile();
    return ToolTipContent{.explanation = TextChanges::fillText(KrLanguageManager::gi()->getText("tooltip_tokensDetails"),
                                                               {{"%SUPPORTER%", TextUtils::getNumberWithComma(profile.tokens_supporter)},
                                                                {"%BONUS%", TextUtils::getNumberWithComma(profile.tokens_bonus)}})};
});
}

/// The main menu's has the way to the options.
class KrScreenTopBarClone final : public KrScreenTopBar {};
/// Of a mission with a chat.
class KrScreenTopBarClone3 final : public KrScreenTopBar {};

namespace {
const ScreenClass<KrScreenTopBar> KR_SCREEN_TOP_BAR;
const ScreenClass<KrScreenTopBarClone> KR_SCREEN_TOP_BAR_CLONE;
const ScreenClass<KrScreenTopBarClone3> KR_SCREEN_TOP_BAR_CLONE3;

constexpr double STEP_OF_WAY_LEFT = 0.3, SEPARATORS = 30, FADE_SECONDS = 0.3;

// Skips null, so callers can list parts that their layout lacks. Members of the screen call it
// with a leading ::, since the screen's own setVisible would hide it.
void setVisible(std::initializer_list<Node*> nodes, bool visible) {
    for (Node* node : nodes)
        if (node) node->setVisible(visible);
}
void outline(TextField& field) { field.setEffects({.filters = {Filter::glow(0x1A1317, 1, 2, 2, 10, 2)}}); }
}

KrScreenTopBar::KrScreenTopBar() {
    member("btnGetGold", btnGetGold);
    member("btnGetTokens", btnGetTokens);
    member("btnKin", btnKin);
    // The two values stand in for arguments a call by name leaves out, as the defaults in the
    // declaration aren't part of a member pointer.
    handler("refreshScreen", &KrScreenTopBar::refresh, {false, false});
    handler("isLevelUpDisplayInProgress", &KrScreenTopBar::isLevelUpDisplayInProgress);
    handler("willAnnounceLevelUp", &KrScreenTopBar::willAnnounceLevelUp);
    handler("hideLvlAndXp", &KrScreenTopBar::hideLvlAndXp);
    handler("showLvlAndXp", &KrScreenTopBar::showLvlAndXp);
    handler("canClickOnButton", &KrScreenTopBar::canClickOnButton);
    handler("showGetGoldTokensButtons", &KrScreenTopBar::showGetGoldTokensButtons);
    handler("hideGetGoldTokensButtons", &KrScreenTopBar::hideGetGoldTokensButtons);
    handler("enableButtons", &KrScreenTopBar::enableButtons);
    handler("disableButtons", &KrScreenTopBar::disableButtons);
    handler("getGoldClicked", &KrScreenTopBar::getGoldClicked);
    handler("getTokensClicked", &KrScreenTopBar::getTokensClicked);
    handler("kinClicked", &KrScreenTopBar::kinClicked);
    handler("getGoldMouseOver", &KrScreenTopBar::getGoldMouseOver);
    handler("getTokensMouseOver", &KrScreenTopBar::getTokensMouseOver);
    handler("tooltipMouseOverSub", &KrScreenTopBar::tooltipMouseOverSub);
    handler("tooltipMouseOutSub", &KrScreenTopBar::tooltipMouseOutSub);
}
KrScreenTopBar::~KrScreenTopBar() = default;

void KrScreenTopBar::initialize() {
    KrBaseScreen::initialize();
    sub(MESSAGE_KIN_READY_FOR_DISPLAY, &KrScreenTopBar::kinReady);
}

void KrScreenTopBar::setUp() {
    setLanguageManagerScreenName("topBar");
    if (mcLevelAndXp) {
        KrBar& bar = mcLevelAndXp->child("XPBar");
        bar.initialize(KrBar::COLOR_BLUE, "right");
        bar.addSeparateorLines(SEPARATORS);
        bar.setFill(0);
        outline(mcLevelAndXp->child("txtXP"));
    }
    if (mcOptionsButton) {
        mcOptionsButton->setVisible(!tutorialM->isTutorialActive());
        mcOptionsButton->on(HIT, this, &KrScreenTopBar::optionsClicked);
    }
    // Each plus button depends on its number: a layout without txtKin gets no kin button, and
    // btnKin stays null. Code that uses these three has to allow for that, as buttons() does.
    if (txtGold) createButton("btnGetGold", "plus", {});
    if (txtTokens) createButton("btnGetTokens", "plus", {});
    if (txtKin) createButton("btnKin", "plus", {});
    // Hidden only for the moment: the refresh that called setUp goes on to
    // showGetGoldTokensButtons, which decides by the tutorial.
    hideGetGoldTokensButtons();
}

void KrScreenTopBar::refresh(bool animateXP, bool forceCounters) {
    // The exchange sets the flag before setUp runs, so the buttons and listeners are made once,
    // however often the bar is refreshed.
    if (!std::exchange(_isSetUp, true)) setUp();
    const KrPlayerProfile& profile = *dataM->myProfile();
    // A negative `shown` means that nothing has been shown yet. The first refresh with 500 gold
    // writes 500 at once; a later one with 800 leaves the number alone, and the frames run it up,
    // unless forceCounters is set.
    if (txtGold && (_gold.shown < 0 || forceCounters)) _gold.show(profile.gold);
    if (txtTokens && (_tokens.shown < 0 || forceCounters)) _tokens.show(profile.tokens);
    refreshExperience(animateXP);
    showTokens();
    showKin();
    showGetGoldTokensButtons();
    if (!mcEnableBaseBuildingIndicator) return;
    mcEnableBaseBuildingIndicator->setTakesInput(false);
    mcEnableBaseBuildingIndicator->setVisible(!dataM->baseBuildingManager->isEnabled() && dataM->baseBuildingManager->isOptInAllowed());
}

void KrScreenTopBar::onEnterFrameTrigger() {
    // Here and in the next line counting pauses and doesn't end: behind a black screen, item cards
    // or a pop-up the numbers stand still, and afterwards go on from where they were.
    if (!_isSetUp || !isOnDisplay() || screensM->screenBlack()->isActive()) return;
    if (screensM->isScreenOpened(SCR_ITEM_CARDS) || screensM->isScreenOpened(SCR_POPUP)) return;
    if (_experience.isCounting()) countExperience();
    const KrPlayerProfile& profile = *dataM->myProfile();
    if (txtGold) _gold.runTo(profile.gold);
    if (txtTokens) _tokens.runTo(profile.tokens);
    if (txtKin && dataM->kinM->isEnabled()) showKin();
    if (mcLadderRankDisplay) mcLadderRankDisplay->onEnterFrameTrigger();
}

/// What hasn't been counted isn't counted later.
void KrScreenTopBar::notifyRemoved() {
    // Has to be asked before stop(). A gain whose counting hasn't begun keeps its lastXPGained, so
    // a later refresh can still count it.
    if (_experience.isCounting()) dataM->myProfile()->battles->lastXPGained = 0;
    _experience.stop();
    KrBaseScreen::notifyRemoved();
}

// What the player owns.

void KrScreenTopBar::Purse::show(int64_t value) {
    // Keeps the true value even below zero, while the text then says 0, so runTo still measures
    // the real distance.
    shown = value;
    text->setText(TextUtils::getNumberWithComma(double(std::max<int64_t>(value, 0))));
}

void KrScreenTopBar::Purse::runTo(int64_t value) {
    const int64_t way = value - shown;
    if (way == 0) return;
    // Each frame covers 30% of what is left, rounded up. From 100 to 200 the steps are 30, 21 and
    // 15, which gives 130, 151 and 166, slower towards the end. Rounding up makes the last step 1
    // instead of 0, so the number arrives and doesn't overshoot.
    const auto step = int64_t(std::ceil(double(std::abs(way)) * STEP_OF_WAY_LEFT));
    show(shown + (way > 0 ? step : -step));
}

void KrScreenTopBar::showTokens() {
    const bool isTutorial = tutorialM->isTutorialActive();
    ::setVisible({txtTokens, mcTokens, mcTokensShadow}, !isTutorial);
    if (mcBackgroundCover) mcBackgroundCover->setVisible(isTutorial);
}

void KrScreenTopBar::showKin() {
    const KrKinManager& wallet = *dataM->kinM;
    ::setVisible({txtKin, mcKin, mcKinShadow, btnKin.get()}, !tutorialM->isTutorialActive() && wallet.isEnabled());
    // showKin runs on every counting frame where kin is enabled, so the text is only written when
    // the number has changed. _kinShown starts at -1, which gets a first balance of 0 written too.
    if (txtKin && _kinShown != wallet.kin()) txtKin->setText(TextUtils::getNumberWithComma(wallet.kin()));
    _kinShown = wallet.kin();
}

void KrScreenTopBar::kinReady() {
    // The message may come before the first refresh, which then shows kin by itself.
    if (_isSetUp) showKin();
}

// Level and experience.

void KrScreenTopBar::refreshExperience(bool animate) {
    const KrPlayerProfile& profile = *dataM->myProfile();
    // A count that is still running is dropped; below it either starts anew or gives way to the
    // final number.
    _experience.stop();
    // A rise in level closes the buttons until someone outside calls enableButtons, as this class
    // doesn't do so itself. The pop-up comes later, from countExperience.
    if (animate && profile.level > profile.lastLevel) {
        _hasLevelUpToAnnounce = true;
        disableButtons();
    }
    if (mcLadderRankDisplay) mcLadderRankDisplay->addRank();
    // Everything below needs mcLevelAndXp. showLevel, drawExperience and countExperience use it
    // unchecked, and can do so because a count is started only after this line.
    if (!mcLevelAndXp) return;

    const int32_t gained = profile.battles->lastXPGained;
    const bool isCounted = animate && gained > 0;
    // a new level that waits to be celebrated has been counted in a mission's reward, and isn't taken back
    const auto reached = int32_t(dataM->playerLevels->getLevelForXp(profile.XP(), uint32_t(std::max(profile.level, 0))));
    showLevel(isCounted ? profile.lastLevel : std::max(profile.level, reached));
    // With 1000 experience of which 200 are new, the count runs from 800 to 1000 and begins on
    // lastLevel. At the most experience allowed, it starts at the number where it ends.
    if (isCounted)
        _experience.start(profile.XP() - (hasMostExperience() ? 0 : gained), profile.XP());
    else
        _experience.set(profile.XP());
    drawExperience();
}

void KrScreenTopBar::countExperience() {
    KrPlayerProfile& profile = *dataM->myProfile();
    // The pop-up waits until the director has no tasks left. The flag is cleared first, so it is
    // asked for once in a count.
    if (_hasLevelUpToAnnounce && !screensM->screensDirector->hasTasks()) {
        _hasLevelUpToAnnounce = false;
        KrLevelUpManager::gi()->displayLevelUpPopUp();
    }
    // The end is reached. Clearing lastXPGained keeps the next animated refresh from counting the
    // same gain again.
    if (!_experience.step()) {
        _experience.stop();
        profile.battles->lastXPGained = 0;
        return;
    }
    const auto level =
        int32_t(dataM->playerLevels->getLevelForXp(int32_t(_experience.current()), uint32_t(std::max(profile.lastLevel, 0))));
    // lastLevel rises with the bar and not at once. When it has caught up with the profile's
    // level, refreshExperience finds no new level to announce.
    if (level != profile.lastLevel) {
        profile.lastLevel = level;
        showLevel(level);
        if (mcLadderRankDisplay) mcLadderRankDisplay->addRank();
    }
    drawExperience();
    _isDingDue = !_isDingDue;
    if (_isDingDue) soundM->createSound("xpDing");
}

void KrScreenTopBar::showLevel(int32_t level) {
    // The count needs the bounds of the level for its fill and percentage, so this has to come
    // before drawExperience. A negative level is looked up as 0, though the text shows it as it
    // is.
    _experience.setLevel(dataM->playerLevels->levelUpDB, uint32_t(std::max(level, 0)));
    TextField& text = mcLevelAndXp->child("txtLevel");
    text.setText(std::to_string(level));
}

void KrScreenTopBar::drawExperience() {
    KrBar& bar = mcLevelAndXp->child("XPBar");
    TextField& text = mcLevelAndXp->child("txtXP");
    const PlayerLevels& levels = *dataM->playerLevels;
    // Beyond the last entry there is no next level to measure against: the bar is full and the
    // plain number is shown. Exactly at the entry it is still a percentage. The most experience
    // allowed goes before both, with an empty bar and a word instead of a number.
    const bool isAtTheEnd = _experience.current() > levels.levelUpDB[levels.LEVEL_MAX];
    bar.setFill(hasMostExperience() ? 0 : isAtTheEnd ? 1 : _experience.fill());
    text.setText(hasMostExperience() ? getSpecificText("arenaShop_max")
                 : isAtTheEnd        ? TextUtils::getNumberWithComma(_experience.current())
                                     : _experience.percentage());
}

bool KrScreenTopBar::hasMostExperience() const {
    const int32_t most = dataM->myProfile()->maxXPAllowed();
    // A limit of 0 or less means that there is none. One point below the limit already counts as
    // reached: with 5000 allowed, 4999 is enough.
    return most > 0 && dataM->myProfile()->XP() >= most - 1;
}

bool KrScreenTopBar::isLevelUpDisplayInProgress() const {
    // If the level ends at 1200 and the count runs to 1300, a level-up is still ahead. Once
    // showLevel has moved on to a level that ends at 1500, it no longer is.
    return _experience.isCounting() && _experience.levelEnd() <= _experience.target();
}

void KrScreenTopBar::hideLvlAndXp() { fadeLevel(0); }
void KrScreenTopBar::showLvlAndXp() { fadeLevel(1); }
void KrScreenTopBar::fadeLevel(double alpha) {
    if (mcLevelAndXp) tween(*mcLevelAndXp, this).seconds(FADE_SECONDS).to(ALPHA, alpha);
}

// Buttons.

std::vector<KrButton*> KrScreenTopBar::buttons() const {
    std::vector<KrButton*> existing{btnGetGold.get(), btnGetTokens.get(), btnKin.get()};
    std::erase(existing, nullptr);
    return existing;
}

void KrScreenTopBar::showGetGoldTokensButtons() {
    if (tutorialM->isTutorialActive()) return hideGetGoldTokensButtons();
    ::setVisible({btnGetGold.get(), btnGetTokens.get()}, true);
    // Kin has its own rule: its button also needs an enabled wallet, so it isn't shown along with
    // the other two.
    showKin();
}
void KrScreenTopBar::hideGetGoldTokensButtons() {
    for (KrButton* button : buttons()) button->setVisible(false);
}
void KrScreenTopBar::enableButtons() {
    for (KrButton* button : buttons()) button->enableMe();
}
void KrScreenTopBar::disableButtons() {
    for (KrButton* button : buttons()) button->disableMe();
}

// More than a question: with the autopilot on, a tap over the base map also makes that map show
// its arrow. Ask it only for a real click.
bool KrScreenTopBar::canClickOnButton() {
    const bool isOnBaseMap = screensM->isScreenOpened(SCR_MISSION_BASE_MAP);
    if (dataM->gameOptions->userAutopilot) {
        if (isOnBaseMap) screensM->tell(SCR_MISSION_BASE_MAP, "activateUserAutopilotArrow");
        return false;
    }
    if (screensM->isScreenOpened(SCR_ITEM_CARDS) || screensM->isScreenOpened(SCR_KIN_SHOP)) return false;
    // The map is asked only while it is open, and so is the base map below. Away from the base map
    // nothing more stands in the way; on it, a reward screen or the animation of a completed
    // mission does.
    if (screensM->isScreenOpened(SCR_MISSION_WORLD_MAP) && screensM->ask<bool>(SCR_MISSION_WORLD_MAP, "isMapLocked")) return false;
    return !isOnBaseMap ||
           (!screensM->isScreenOpened(SCR_DISPLAY_REWARD) && !screensM->ask<bool>(SCR_MISSION_BASE_MAP, "missionCompletedAnimationActive"));
}

void KrScreenTopBar::getGoldClicked() {
    // Comes before canClickOnButton, so that a closed shop is explained even where the tap would
    // otherwise do nothing.
    if (FeatureFlags::BLOCK_SHOP) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    if (canClickOnButton() && !screensM->screenBlack()->isActive()) KrShopManager::gi()->showGoldPackages();
}
void KrScreenTopBar::getTokensClicked() {
    if (FeatureFlags::BLOCK_SHOP) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    if (canClickOnButton()) dataM->battleResults->openBuyTokensPage("TopBarGetTokens");
}
void KrScreenTopBar::kinClicked() {
    if (canClickOnButton()) screensM->openRefreshed(SCR_KIN_SHOP, std::string("info"));
}
void KrScreenTopBar::optionsClicked() { screensM->screenTransitionsManager()->extraOptions(); }

// Tooltips.

void KrScreenTopBar::getGoldMouseOver() { tooltip->showToolTip("regularText", getGeneralText("getMoreCredits")); }
void KrScreenTopBar::getTokensMouseOver() {
    // showTokens hides mcTokens in the tutorial, and the hint goes with it.
    if (mcTokens && mcTokens->isVisible()) tooltip->showToolTip("regularText", getGeneralText("getMoreTokens"));
}
void KrScreenTopBar::tooltipMouseOverSub(const std::string& type) {
    // Types that aren't listed here fall through to the tooltip of the tokens: "gold" finds
    // creditsReserves, while "tokens" finds nothing and gets TOKENS.
    static const std::map<std::string_view, std::string_view> TEXTS{
        {"gold", "creditsReserves"}, {"XP", "experienceBar"}, {"level", "levelTooltip"}};
    const auto text = TEXTS.find(type);
    if (text == TEXTS.end())
        tooltip->showToolTip("tokens", "");
    else
        tooltip->showToolTip("regularText", getScreenText(text->second));
}
void KrScreenTopBar::tooltipMouseOutSub() { tooltip->hideToolTip(); }
