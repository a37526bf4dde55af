/*
 * Presents a new level page by page, each page being one tween plan. show stores the level, queues
 * the prizes and plays the first page with the payments; the continue button then takes up to two
 * prizes from the queue at a time, and closes once it is empty. Closing passes the level to
 * KrLevelUpManager, so a null _level afterwards means that it was passed on already or that new
 * player data dropped it. The plan, the rows and the queue carry over from page to page, and each
 * later page first finishes the plan before it.
 */
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/KrLevelUpPrize.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/input/PointerEvent.h"

#include <deque>

namespace {
constexpr double ROW_OF_MONEY = 46.5, ROW_OF_SLOTS = 80.5, ABOVE_DISPLAY = 500;
constexpr size_t PRIZES_PER_PAGE = 2;
constexpr std::string_view INVENTORY_SLOTS = "inventorySlots", ITEMS_BOX = "itemsBox";

/// Longer numbers have less room.
double sizeOfLevel(uint32_t level) { return level < 10 ? 2.25 : level < 100 ? 1.6 : 1.33; }
}

/// A new level: first what it pays, then what it opens, two at a time.
class KrScreenLevelUpNew final : public KrBaseScreen {
public:
    KrScreenLevelUpNew() {
        handler("show", &KrScreenLevelUpNew::show);
        handler("backClicked", &KrScreenLevelUpNew::backClicked);
    }
    void initialize() override;
    void show(const Ref<KrLevelUpData>& level);
    void backClicked() override;
    void newPlayerData() override;

private:
    void choosePrizes();
    bool isFuelUsedUp() const;
    void showFirstPage();
    void showNextPage();
    double addRow(Ref<KrLevelUpPrize> row, Container& holder, double height, double at);
    Ref<KrLevelUpPrize> createPrize(const std::string& name) const;
    void endPage(double at);
    void continueClicked();
    void skipClicked();
    void screenClosed(const Value& message);

    Clip& mcTitle = child("mcTitle");
    Clip& mcLvl = child("mcLvl");
    Node& mcFlare = child("mcFlare");
    Node& mcBg = child("mcBg");
    Node& mcSkipHitArea = child("mcSkipHitArea");
    Container& mcPrizesHolder1 = child("mcPrizesHolder1");
    Container& mcPrizesHolder3 = child("mcPrizesHolder3");
    Node& mcGlow = child("mcGlow");
    Node& mcRays = *find<Container>("mcRaysWindow")->find("mcRays");
    KrBasicButton& continueBtn = child("continueBtn");
    // The button's designed scale, to which endPage grows it again. It must stay declared below
    // continueBtn, because members are initialised in the order of their declaration.
    const double _buttonScale = continueBtn.scaleX();

    // Null once the level has been applied or dropped, while the screen itself may stay open
    // behind the item cards.
    Ref<KrLevelUpData> _level;
    std::deque<std::string> _prizes; // for later pages
    // Set by choosePrizes, and used by createPrize on a later page.
    int64_t _newSlots = 0;
    // The rows of the present page. Their count gives the height of the next one.
    std::vector<Ref<KrLevelUpPrize>> _rows;
    Ref<TweenPlan> _plan;
};

namespace {
const ScreenClass<KrScreenLevelUpNew> KR_SCREEN_LEVEL_UP_NEW;
}

void KrScreenLevelUpNew::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("levelUp");
    updateTextAndFormat(mcTitle.child("textField"), getScreenText("title"));
    continueBtn.setText(getScreenText("continue"));
    continueBtn.ignoreScreensDirectorTasks();
    continueBtn.on(HIT, this, &KrScreenLevelUpNew::continueClicked);
    mcSkipHitArea.on(POINTER_CLICK, this, &KrScreenLevelUpNew::skipClicked);
    sub(MESSAGE_SCREEN_CLOSED, &KrScreenLevelUpNew::screenClosed);
    tween(mcGlow, this).seconds(1).to(ALPHA, 0.6).repeat(-1, true);
    // Linear, since easing would slow the rays down at the start and end of each turn. Their alpha
    // has a tween of its own and doesn't disturb the rotation.
    tween(mcRays, this).seconds(50).ease(Ease::linear).by(ROTATION, 360).repeat(-1);
    tween(mcRays, this).seconds(1).to(ALPHA, 0.5).repeat(-1, true);
}

void KrScreenLevelUpNew::show(const Ref<KrLevelUpData>& level) {
    _level = level;
    TextField& number = mcLvl.child("textField");
    updateTextAndFormat(number, std::to_string(level->newLevel));
    choosePrizes();
    showFirstPage();
}

void KrScreenLevelUpNew::choosePrizes() {
    // Where the campaign unlocks the mech slots, a level doesn't open them, so names that start
    // with "mech" are left out.
    const bool opensMechs = !KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign();
    for (const std::string& name : dataM->playerLevels->getEquipmentUnlockedListAtLevel(_level->newLevel))
        if (opensMechs || !name.starts_with("mech")) _prizes.push_back(name);
    // The level names the total and the profile the size so far: 40 against 36 makes 4 new slots.
    // A smaller total comes out negative and adds no prize. The difference is kept, because a
    // profile that arrives later may include the new slots already.
    _newSlots = int64_t(_level->inventorySlots) - dataM->myProfile()->shop->inventorySizeState.maxSize;
    if (_newSlots > 0) _prizes.emplace_back(INVENTORY_SLOTS);
    if (_level->hasItemsOrBoxes()) _prizes.emplace_back(ITEMS_BOX);
}

/// The fuel came with the level, which may have waited while missions were begun: then no refill follows.
bool KrScreenLevelUpNew::isFuelUsedUp() const {
    const bool isThere = _level->isFuelThere || _level->isPaid;
    // Fuel below the maximum means used fuel only if the level's fuel has arrived. Before that, it
    // is just what the refill is going to fill. cmp_less compares by value, whatever the signs of
    // the two types.
    return isThere && std::cmp_less(dataM->myProfile()->battleCredits, dataM->battleCreditsManager->battleCreditsMax());
}

void KrScreenLevelUpNew::showFirstPage() {
    _plan = make<TweenPlan>(this);
    // The whole screen starts 500 above its place, and the background 500 below its own within it,
    // so the two cancel out. Both tweens need the same time and ease, or the background would
    // drift while the rest falls.
    setY(-ABOVE_DISPLAY);
    mcBg.setAlpha(0);
    mcBg.setY(ABOVE_DISPLAY); // it doesn't fall
    for (Node* node : std::initializer_list<Node*>{&mcTitle, &mcLvl, &mcFlare, &continueBtn}) node->setScale(0);
    _plan->add(0, tween(*this, this).seconds(0.5).ease(Ease::backOut).to(Y, 0));
    _plan->add(0, tween(mcBg, this).seconds(0.5).ease(Ease::backOut).to(Y, 0).to(ALPHA, 1));
    _plan->add(0.5, tween(mcTitle, this).seconds(0.3).ease(Ease::backOut).to(SCALE, 1));
    _plan->add(0.7, tween(mcLvl, this).seconds(0.3).to(SCALE, sizeOfLevel(_level->newLevel)));
    _plan->add(0.7, tween(mcFlare, this).seconds(0.3).to(SCALE, 1));
    _plan->add(1, tween(mcFlare, this).seconds(0.2).to(ALPHA, 0));

    double at = 1.1;
    const auto pay = [&](std::string_view icon, double amount, const std::string& text = "") {
        const auto row = make<LevelUpPrize1>();
        row->setContent(externalAssetsM->getAsset("general", icon), amount, text);
        // The next row starts 0.1 before this one is over. Tokens begun at 1.1 end at 1.8, so gold
        // begins at 1.7.
        at = addRow(row, mcPrizesHolder1, ROW_OF_MONEY, at) - 0.1;
    };
    if (_level->getTokensAmount() > 0) pay("currency_tokens", _level->getTokensAmount());
    if (_level->getGoldAmount() > 0) pay("currency_gold", _level->getGoldAmount());
    const bool isHalfRefill = dataM->getGeneralSetting("giveHalfBattleCreditsOnLevelUp", false).toBool();
    // Outside the tutorial a half refill is announced in any case, but a full one only while the
    // level's fuel isn't used up.
    if (!tutorialM->isTutorialActive() && (isHalfRefill || !isFuelUsedUp()))
        pay("currency_fuel", KrLevelUpPrize::NO_AMOUNT,
            isHalfRefill ? "+" + std::to_string(_level->battleCreditsMax / 2) : getScreenText("refill"));
    // Gives back the overlap of the last row, so that the button waits until that row is complete.
    // Without any row it comes at 1.2.
    endPage(at + 0.1);
}

void KrScreenLevelUpNew::showNextPage() {
    // Finishes the old page at once, or its tweens would go on moving the title, rows and button
    // that the new plan moves as well.
    _plan->jumpToEnd();
    _plan = make<TweenPlan>(this);
    _plan->add(0, tween(mcTitle, this).seconds(0.2).to(ALPHA, 0));
    double at = 0.2;
    // The exchange empties _rows before new ones are added, so their heights count from 0 again.
    // The old rows leave at 0.2, just when the first new one appears.
    for (const auto& row : std::exchange(_rows, {})) row->addHide(*_plan, 0);
    // Five prizes fill pages of 2, 2 and 1.
    for (size_t i = 0; i < PRIZES_PER_PAGE && !_prizes.empty(); ++i) {
        at = addRow(createPrize(_prizes.front()), mcPrizesHolder3, ROW_OF_SLOTS, at);
        _prizes.pop_front();
    }
    continueBtn.enableMe(); // it doesn't look pressed any more
    continueBtn.setScale(0);
    endPage(at);
}

double KrScreenLevelUpNew::addRow(Ref<KrLevelUpPrize> row, Container& holder, double height, double at) {
    // Uses the count before this row joins it: payments stand at 0, 46.5 and 93.
    row->setY(height * double(_rows.size()));
    holder.addChild(row);
    _rows.push_back(row);
    return row->addShow(*_plan, at);
}

void KrScreenLevelUpNew::endPage(double at) {
    _plan->add(at, tween(continueBtn, this).seconds(0.3).ease(Ease::backOut).to(SCALE, _buttonScale));
    // Played only now, when the whole page has been scheduled.
    _plan->play();
}

Ref<KrLevelUpPrize> KrScreenLevelUpNew::createPrize(const std::string& name) const {
    // All mechs share one picture, but keep their own text: "mech2" reads "hanger_slot_mech2".
    std::string picture = name.starts_with("mech") ? "itemKind_all" : "itemKind_" + name, text;
    if (name == ITEMS_BOX) {
        picture = "mcEmptyItemBox";
        text = getScreenText("itemBox");
    } else if (name == INVENTORY_SLOTS) {
        picture = "itemKind_slots";
        text = getScreenText(_newSlots == 1 ? "inventorySlot" : "inventorySlots");
        text = TextChanges::replaceStringInText(text, "%SLOTS%", std::to_string(_newSlots));
    } else {
        text = getSpecificText("hanger_slot_" + name);
    }
    const auto row = make<LevelUpPrize2>();
    row->setContent(externalAssetsM->getAsset("general", picture), KrLevelUpPrize::NO_AMOUNT, text);
    return row;
}

void KrScreenLevelUpNew::skipClicked() {
    _plan->jumpToEnd();
    screensM->touchDispatch->ignoreSecondTap(); // it would close what can only just be read
}

void KrScreenLevelUpNew::continueClicked() { _prizes.empty() ? backClicked() : showNextPage(); }

void KrScreenLevelUpNew::backClicked() {
    // Taking the level out first makes sure that a second press can't apply it again. That press
    // closes the screen, unless the item cards are open.
    const auto level = std::exchange(_level, nullptr);
    if (!level) return screensM->isScreenOpened(SCR_ITEM_CARDS) ? void() : removeMe(); // they may have been taken away
    // Holds the screen until this method ends, whatever removeMe releases.
    const Ref<KrBaseScreen> self = this;
    if (level->hasItems()) {
        screensM->addScreen(SCR_ITEM_CARDS); // and this screen stays until they have been seen
        screensM->tell(SCR_ITEM_CARDS, "refreshScreen", level->reward->getItemIds(), level->reward->getPlayerItemIds(),
                       KrShopManager::CUSTOM_ITEMS_BOX_ID);
    } else {
        removeMe();
    }
    // Applied before the top bar and the main menu are told, so that they respond with the level
    // already in force.
    KrLevelUpManager::gi()->applyLevelUpData(level);
    screensM->tell(SCR_TOP_BAR, "refreshScreen");
    screensM->tellIfOpened(SCR_MAIN_MENU, "levelUpClosed");
}

/// The cards may have gone on the way to the workshop, where a new item is mounted.
void KrScreenLevelUpNew::screenClosed(const Value& message) {
    // While _level is still set the player hasn't continued yet, so cards that close then leave
    // this screen open.
    if (!_level && message["screen"] == SCR_ITEM_CARDS) removeMe();
}

/// The new data hold already what the level has brought. The player may still read it.
void KrScreenLevelUpNew::newPlayerData() {
    if (!_level) return;
    const auto waiting = dataM->myProfile()->levelUpData;
    // Only a paid level with the same number lets the screen stay, and the new profile's object
    // replaces the old one for the closing. With another level, an unpaid one or none, the screen
    // goes without applying anything.
    const bool isSame = waiting && waiting->isPaid && waiting->newLevel == _level->newLevel;
    _level = isSame ? waiting : nullptr;
    if (!isSame) removeMe();
}
