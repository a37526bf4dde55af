/*
 * Shows the enabled skills as tiles on sliding pages, with details of the selected one beside the
 * price of its next level. Skill ids serve as indexes into both the manager's list and the tiles,
 * so the two must keep the same order. A tile click goes through skillClicked to refreshSkill,
 * which blanks the texts and fills in those that suit the skill. Buying runs from upgradeClicked
 * through the manager to upgradeAnswered, and a success redraws both the details and the tile.
 * Page buttons move the tile holder with a tween and are refreshed when it ends.
 */
#include "client/arena/skills/KrScreenArenaShop.h"

#include "client/account/KrLoadingTimer.h"
#include "client/arena/skills/KrArenaShopSkillPanel.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"
#include "runtime/value/Numbers.h"

namespace {
using Screen = KrScreenArenaShop;
using Skill = KrPlayerSkillData;
const ScreenClass<Screen> KR_SCREEN_ARENA_SHOP;

constexpr double SKILL_PANEL_WIDTH = 134, SKILL_PANEL_HEIGHT = 100, PAGE_WIDTH_ADDON = 6;
constexpr uint32_t ROWS = 3, COLUMNS = 3;
// Three columns of 134 make 402, the distance that one page turn moves the tiles.
constexpr double PAGE_WIDTH = COLUMNS * SKILL_PANEL_WIDTH;

// A skill type with a local icon gets that one; the others come from the "general" external assets
// under a name derived from the type.
Ref<Clip> makeIcon(const Skill& skill) {
    if (Skill::isLocalIcon(skill.type)) return Skill::getLocalIcon(skill.type);
    return KrExternalAssetsManager::gi()->getAsset("general", Skill::getExternalIconName(skill.type));
}
}

// The three resting x positions are read here, before paging or price centring moves anything, and
// later moves are worked out from them.
KrScreenArenaShop::KrScreenArenaShop()
    : mcSkillPanelsHolder(child("mcPageWindow").operator Clip&().child("mcSkillPanelsHolder")), _panelsX(mcSkillPanelsHolder.x()),
      _costX(txtCostValue.x()), _costIconX(mcCostArenaCoins.x()) {
    // The back action and the close button share one method, so both leave by the same way.
    handler("backClicked", &Screen::closeClicked);
}

void KrScreenArenaShop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("arenaShop");
    levelsBar.initialize(KrBar::COLOR_GREEN);
    TextUtils::outline(child("txtSkillLevel"));
    createPanels();
    btnUpgrade.setText(getSpecificText("upgrade_title"));
    btnUpgrade.on(HIT, this, &Screen::upgradeClicked);
    btnClose.on(HIT, this, &Screen::closeClicked);
    btnPrevious.on(HIT, this, &Screen::previousClicked);
    btnNext.on(HIT, this, &Screen::nextClicked);
    refreshPageButtons();
    // The first enabled skill is opened at once. Its index in the list is passed on as its id,
    // which holds because createPanels adds an entry even for disabled skills.
    const auto first = std::ranges::find_if(_skillPanels, [](const auto& panel) { return bool(panel); });
    if (first != _skillPanels.end()) return skillClicked(uint32_t(first - _skillPanels.begin()));
    clearSkillTexts();
    // With no skill enabled there is nothing to describe or buy, so the parts that refreshSkill
    // would fill are hidden.
    for (Node* part : std::initializer_list<Node*>{&btnUpgrade, &mcCostArenaCoins, &mcStatsBackground, &levelsBar}) part->setVisible(false);
}

// Needs a selection: the initial -1 turns into a huge index, for which at() throws. Callers check
// for it or run after skillClicked.
const KrPlayerSkillData& KrScreenArenaShop::skill() const { return *dataM->playerSkillsManager->skillsData().at(size_t(_selectedSkillID)); }

// The tiles, column by column.

void KrScreenArenaShop::createPanels() {
    for (const auto& skill : dataM->playerSkillsManager->skillsData()) {
        const uint32_t skillID = skill->skillID;
        // The empty entry is added before the check for disabled skills, which keeps index and id
        // equal. Skipping it would shift the later tiles onto wrong skills.
        _skillPanels.emplace_back();
        if (!skill->isEnabled()) continue;
        const auto panel = make<KrArenaShopSkillPanel>();
        panel->initialize(skillID, makeIcon(*skill), {this, &Screen::skillClicked});
        // Ids run down a column before going on to the next. Id 7 gives column 7 / 3 = 2 and row 7
        // % 3 = 1, so x is 268 and y is 100. A disabled skill leaves its slot empty.
        panel->setPosition(SKILL_PANEL_WIDTH * (skillID / ROWS), SKILL_PANEL_HEIGHT * (skillID % ROWS));
        mcSkillPanelsHolder.addChild(panel);
        _skillPanels.back() = panel;
        // Comes after the panel is stored, since refreshPanel finds it through _skillPanels.
        refreshPanel(skillID);
    }
}

// Needs an id with a tile, because the entry is dereferenced unchecked; newPlayerData tests for
// that first.
void KrScreenArenaShop::refreshPanel(uint32_t skillID) {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    const KrPlayerSkillData& skill = *skills.skillsData()[skillID];
    KrArenaShopSkillPanel& panel = *_skillPanels[skillID];
    panel.setLevels(skills.getSkillLevel(dataM->player1PlayerID, int32_t(skillID)), skill.levelsTotal());
    panel.setBonusText({.value = skills.getSkillCurrentLevelBonus(dataM->player1PlayerID, int32_t(skillID)),
                        .isFixed = skill.isFixedValue(),
                        .isMaxed = skills.isSkillMaxed(skillID),
                        .isReduction = Skill::isReductionSkill(skill.type),
                        .isRewardInQueue = Skill::isRewardInQueueSkill(skill.type)});
}

// Brings the tiles up to date and then the details, which also rewrites the coin total and decides
// again whether the upgrade is affordable.
void KrScreenArenaShop::newPlayerData() {
    for (uint32_t skillID = 0; skillID < _skillPanels.size(); ++skillID)
        if (_skillPanels[skillID]) refreshPanel(skillID);
    if (_selectedSkillID >= 0) refreshSkill();
}

void KrScreenArenaShop::skillClicked(uint32_t skillID) {
    // A second click on the selected tile changes nothing, and neither does an id without a tile.
    // An id beyond the list makes at() throw.
    if (int32_t(skillID) == _selectedSkillID || !_skillPanels.at(skillID)) return;
    // The old tile is unmarked before the id is overwritten, as that id is the sole record of
    // which tile was marked.
    if (_selectedSkillID >= 0) _skillPanels[size_t(_selectedSkillID)]->setSelected(false);
    _selectedSkillID = int32_t(skillID);
    _skillPanels[skillID]->setSelected(true);
    refreshSkill();
}

// The chosen one.

void KrScreenArenaShop::clearSkillTexts() {
    for (const char* name : {"txtSkillTitle", "txtSkillLevel", "txtMaxed", "txtCurrentBonusTitle", "txtCurrentBonusValue",
                             "txtCurrentBonusTitle_rewardInQueue", "txtNextLevelBonusTitle", "txtNextLevelBonusValue",
                             "txtNextLevelBonusTitle_rewardInQueue", "txtCostTitle", "txtCostValue"})
        updateTextAndFormat(child(name), "");
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    const uint32_t coins = dataM->hasPlayerProfile() ? dataM->myProfile()->arenaCoins : 0;
    updateTextAndFormat(child("txtMyArenaCoins"), TextUtils::getNumberWithComma(coins));
}

void KrScreenArenaShop::refreshSkill() {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    const uint32_t skillID = skill().skillID, level = skills.getSkillLevel(dataM->player1PlayerID, _selectedSkillID);
    const bool isMaxed = skills.isSkillMaxed(skillID);
    clearSkillTexts();
    updateTextAndFormat(child("txtSkillTitle"), skill().skillName());
    updateTextAndFormat(child("txtSkillLevel"), std::to_string(level) + " / " + std::to_string(skill().levelsTotal()));
    // Level 3 of 12 fills 0.25 of the bar; the cast to double prevents whole-number division. A
    // skill without levels shows a full bar instead of dividing by zero.
    levelsBar.setFill(skill().levelsTotal() ? double(level) / skill().levelsTotal() : 1);
    if (_icon) _icon->removeFromParent();
    _icon = makeIcon(skill());
    // The sizer's width is used for both sides, so the icon is drawn square.
    _icon->setSize(mcIconSizer.width(), mcIconSizer.width());
    _icon->setPosition(mcIconSizer.position());
    addChild(_icon);

    const bool isRewardInQueue = Skill::isRewardInQueueSkill(skill().type);
    // The frame label joins two choices, for example "notMaxed_rewardInQueue", and has to match a
    // label in the clip.
    mcStatsBackground.stopAt(std::string(isMaxed ? "maxed" : "notMaxed") + (isRewardInQueue ? "_rewardInQueue" : ""));
    isRewardInQueue ? showQueueBonuses(isMaxed) : showBonuses(isMaxed);
    if (isMaxed) updateTextAndFormat(child("txtMaxed"), getScreenText("maxed"));
    mcCostArenaCoins.setVisible(!isMaxed);
    btnUpgrade.setVisible(!isMaxed);
    // A maxed skill has no next price; its cost texts stay blank from clearSkillTexts.
    if (!isMaxed) showCost();
}

// A bonus of 5 reads "-5%" for a reduction skill and "+5%" otherwise; a fixed value drops the
// percent sign.
std::string KrScreenArenaShop::bonusText(double bonus) const {
    return (Skill::isReductionSkill(skill().type) ? "-" : "+") + numberText(bonus) + (skill().isFixedValue() ? "" : "%");
}

void KrScreenArenaShop::showBonuses(bool isMaxed) {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    updateTextAndFormat(child("txtCurrentBonusTitle"), getScreenText("currentBonus"));
    updateTextAndFormat(child("txtCurrentBonusValue"),
                        bonusText(skills.getSkillCurrentLevelBonus(dataM->player1PlayerID, _selectedSkillID)));
    if (isMaxed) return;
    updateTextAndFormat(child("txtNextLevelBonusTitle"), getScreenText("nextLevelBonus"));
    updateTextAndFormat(child("txtNextLevelBonusValue"), bonusText(skills.getSkillNextLevelBonus(skill().skillID)));
}

/// One box in every so many is a better one.
void KrScreenArenaShop::showQueueBonuses(bool isMaxed) {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    const auto details = [this](double bonus) {
        // The bonus is cut to a whole number before it replaces %AMOUNT%, so 3.9 would show as 3.
        return TextChanges::replaceStringInText(getScreenText("fortuneBox_levelDetails"), "%AMOUNT%",
                                                coloured(KrDataManager::COLOR_GOOD, std::to_string(int32_t(bonus))));
    };
    const double bonus = skills.getSkillCurrentLevelBonus(dataM->player1PlayerID, _selectedSkillID);
    updateTextAndFormat(child("txtCurrentBonusTitle_rewardInQueue"),
                        getScreenText("currentBonus") + ":<BR>" +
                            (bonus == 0 ? getScreenText("fortuneBox_noFortuneBoxes") : details(bonus)));
    if (isMaxed) return;
    updateTextAndFormat(child("txtNextLevelBonusTitle_rewardInQueue"),
                        getScreenText("nextLevelBonus") + ":<BR>" + details(skills.getSkillNextLevelBonus(skill().skillID)));
}

void KrScreenArenaShop::showCost() {
    const uint32_t cost = dataM->playerSkillsManager->getNextLevelCost(skill().skillID);
    updateTextAndFormat(child("txtCostTitle"), getScreenText("cost"));
    // Back to the resting place first, because moveBy is relative and the shifts of earlier calls
    // would add up. With a field 100 wide and a text 60 wide, 40 is free and both price and sign
    // move 20.
    txtCostValue.setX(_costX);
    updateTextAndFormat(txtCostValue, TextUtils::getNumberWithComma(cost));
    const double free = txtCostValue.width() - txtCostValue.textWidth(); // the sign and the price stand in the middle together
    txtCostValue.moveBy(free / 2, 0);
    mcCostArenaCoins.setX(_costIconX + free / 2);
    cost <= dataM->myProfile()->arenaCoins ? btnUpgrade.enableMe() : btnUpgrade.disableMe();
}

// Pages.

uint32_t KrScreenArenaShop::totalPages() const {
    constexpr uint32_t PANELS = ROWS * COLUMNS;
    // Rounds up: 10 enabled skills give (10 + 8) / 9 = 2 pages. With none it is still one page,
    // which gives the clamp in showPage a valid range.
    return std::max(1u, (dataM->playerSkillsManager->totalSkillsEnabled() + PANELS - 1) / PANELS);
}

/// The last page ends with the last column.
void KrScreenArenaShop::showPage(uint32_t page) {
    // The page number changes at once, before the slide ends, so a quick second click counts from
    // the new page. Clamping also catches a step below 1 or past the end.
    _currentPage = std::clamp(page, 1u, totalPages());
    const bool isLast = _currentPage > 1 && _currentPage == totalPages();
    // Other pages start at whole multiples of 402. The last is measured from the holder's right
    // end: a width of 938 gives 938 - 402 + 6 = 542.
    const double left = isLast ? mcSkillPanelsHolder.width() - PAGE_WIDTH + PAGE_WIDTH_ADDON : PAGE_WIDTH * (_currentPage - 1);
    tween(mcSkillPanelsHolder, this).seconds(0.2).to(X, _panelsX - left).then(this, &Screen::refreshPageButtons);
}

void KrScreenArenaShop::refreshPageButtons() {
    _currentPage > 1 ? btnPrevious.enableMe() : btnPrevious.disableMe();
    _currentPage < totalPages() ? btnNext.enableMe() : btnNext.disableMe();
}

// Buying.

void KrScreenArenaShop::upgradeClicked() {
    constexpr bool WITH_WATCHDOG = false; // it would be out of patience before the request is
    KrLoadingTimer::gi()->showLoading("", WITH_WATCHDOG);
    dataM->playerSkillsManager->upgradeSkill(uint32_t(_selectedSkillID), {this, &Screen::upgradeAnswered});
}

// The loading display goes away on either outcome, before an error message is put up.
void KrScreenArenaShop::upgradeAnswered(uint32_t skillID, bool isDone, std::string error) {
    KrLoadingTimer::gi()->hideLoading();
    if (!isDone) return screensM->screenConfirmation()->displayCustomMessage(error);
    upgradeSuccess(skillID);
}

void KrScreenArenaShop::upgradeSuccess(uint32_t skillID) {
    // The details follow the current selection, while the tile is that of the skill named in the
    // answer.
    refreshSkill();
    refreshPanel(skillID);
    screensM->touchDispatch->ignoreSecondTap(); // the next level is sold there now
    soundM->createSound("itemBought");
}

void KrScreenArenaShop::closeClicked() { screensM->screenTransitionsManager()->multiplayerLadderClicked(); }

void KrScreenArenaShop::removeMe() {
    // The slide ends with a call into this screen, so it is stopped before the base class takes
    // the screen down.
    stopTweens(mcSkillPanelsHolder);
    KrBaseScreen::removeMe();
}
