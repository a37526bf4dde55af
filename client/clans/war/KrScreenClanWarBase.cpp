/*
 * Draws the floor of one clan's base, a square with up to three mechs for each defender, and turns
 * taps on it into a closer look at a team. Construction and initialize() draw none of this: the
 * work starts when setBaseAlignment() names the side, which sets up clans and timer once and
 * redraws flag, attacks and floor on each call. buildFloor() fills _defenders and _places in the
 * same order, so a tapped place leads straight to its defender. What is shown comes from
 * dataM->clanWarsM, and the ways out go through the transitions manager.
 */
#include "client/account/LoginData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanOverview.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarFloor.h"
#include "client/clans/war/WarScoreBar.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/OwnedItems.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBarAndText.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/KrMapMech.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/TextChanges.h"
#include "runtime/input/PointerEvent.h"

/// The base of one of the two clans at war, with the teams that defend it. A tap on a team tells more of it.
class KrScreenClanWarBase final : public KrBaseScreen {
public:
    KrScreenClanWarBase();
    ~KrScreenClanWarBase() override;
    void initialize() override;
    void newPlayerData() override;
    void removeMe() override;

private:
    using War = KrClanWarsManager;
    void setBaseAlignment(const std::string& alignment);
    void inspectPlayerByID(uint32_t playerID);
    void battleStarted();
    void closeClicked();
    void phaseEnded();
    void swapClicked();
    void floorClicked(const PointerEvent& event);
    void inspect(const Ref<ClanWarPlayerData>& defender);

    void showClans();
    void refreshAttacksLeft();
    void showOtherFlag();
    void buildFloor();
    void clearFloor();
    void addTeam(const ClanWarPlayerData& defender, Point at);
    Ref<KrMapMech> createMech(const KrMechStructure& mech) const;
    void pointAt(size_t number, Point at);
    void removeArrows();

    bool isEnemySide() const { return _alignment == War::ALIGNMENT_ENEMY_CLAN; }
    std::string_view otherSide() const { return isEnemySide() ? War::ALIGNMENT_MY_CLAN : War::ALIGNMENT_ENEMY_CLAN; }

    KrBasicButton &btnClose = child("btnClose"), &btnSwap = child("btnSwap");
    KrTimer& mcTimer = child("mcTimer");
    Clip &mcBackground = child("mcBackground"), &mcSquares = child("mcSquares"), &mcMechs = child("mcMechs"), &mcBars = child("mcBars"),
         &mcArrows = child("mcArrows");
    Node &mcHitArea = child("mcHitArea"), &mcAttacks = child("mcAttacks");

    // Empty until setBaseAlignment() has been called during a war; newPlayerData() then knows that
    // there is nothing to redraw.
    std::string _alignment;
    // Guards the parts that are the same for both sides. newPlayerData() sets it back so that they
    // are filled anew.
    bool _isSetUp = false;
    // Index for index with _places; buildFloor() fills both together.
    War::Players _defenders;
    std::vector<Point> _places; ///< of their teams on the floor
    // Listed apart from the layer that shows them, because clearFloor() calls removeMe() on each.
    std::vector<Ref<KrMapMech>> _mechs;
    // Made on first use by pointAt() and kept for later floors. Its size is also the limit on
    // marked targets.
    std::array<Ref<KrTutorialArrowController>, 3> _arrows;
    Ref<Clip> _otherFlag;
};

namespace {
using Screen = KrScreenClanWarBase;
const ScreenClass<Screen> KR_SCREEN_CLAN_WAR_BASE;

constexpr double MECH_SCALE = 0.55, BELOW_CENTRE = 10;
constexpr uint32_t ARROW_STEPS = 100;

/// Around the middle of the square, by how many mechs there are.
constexpr std::array<std::array<Point, 3>, 3> MECH_PLACES{{
    {{{0, 0}}},
    {{{-10, -5}, {10, 5}}},
    {{{-13, -8}, {13, -8}, {0, 8}}},
}};
}

Screen::KrScreenClanWarBase() {
    handler("setBaseAlignment", &Screen::setBaseAlignment);
    handler("inspectPlayerByID", &Screen::inspectPlayerByID);
    handler("battleStarted", &Screen::battleStarted);
    handler("backClicked", &Screen::closeClicked);
    btnClose.on(HIT, this, &Screen::closeClicked);
    btnSwap.on(HIT, this, &Screen::swapClicked);
    mcHitArea.on(POINTER_CLICK, this, &Screen::floorClicked);
}
Screen::~KrScreenClanWarBase() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanWar");
}

/// The war may have ended during a battle.
void Screen::setBaseAlignment(const std::string& alignment) {
    // Comes first because showClans() and showOtherFlag() use enemyClanData() without testing it.
    if (!dataM->clanWarsM->isAtWar()) return closeClicked();
    // Set before the calls below, which ask isEnemySide() or read it directly.
    _alignment = alignment;
    mcBackground.stopAt(alignment);
    // exchange() hands back the old value: false on the first call, which runs the block, and true
    // later, when only the side changes.
    if (!std::exchange(_isSetUp, true)) {
        showClans();
        mcTimer.initialize([this] { return dataM->clanWarsM->getPhaseSecLeft(); }, {this, &Screen::phaseEnded});
    }
    showOtherFlag();
    refreshAttacksLeft();
    buildFloor();
}

/// Others have gone on fighting.
void Screen::newPlayerData() {
    if (_alignment.empty()) return;
    // Makes the call below run showClans() again, since the scores may have moved as well as the
    // floor.
    _isSetUp = false;
    setBaseAlignment(_alignment);
}

void Screen::showClans() {
    const War& wars = *dataM->clanWarsM;
    const auto enemy = wars.enemyClanData();
    child("mcClanOverview1").operator KrClanOverview&().showMyClan();
    child("mcClanOverview2").operator KrClanOverview&().initialize(enemy->name, enemy->leaderName(), enemy->flag, enemy->ladderProgress);
    showWarScore(child("mcScoreBar1"), child("txtScore1"), wars.myClanShare().ratio(), true);
    showWarScore(child("mcScoreBar2"), child("txtScore2"), wars.enemyClanShare().ratio(), true, "left");
    // Written after showWarScore(), which is handed the same text fields.
    updateTextAndFormat(child("txtScore1"), wars.myClanShare().percent());
    updateTextAndFormat(child("txtScore2"), wars.enemyClanShare().percent());
}

/// On the button that leads to the other base.
void Screen::showOtherFlag() {
    // Without this, each redraw would lay one more flag over the last.
    if (_otherFlag) _otherFlag->removeFromParent();
    const std::string flag = isEnemySide() ? dataM->myProfile()->clan->clanFlag() : dataM->clanWarsM->enemyClanData()->flag;
    _otherFlag = KrClanFlag::make(flag, child("mcSizer_otherFlag"));
    if (!_otherFlag) return;
    // Taps must go through the flag to the button beneath it.
    _otherFlag->setTakesInput(false);
    _otherFlag->setChildrenTakeInput(false);
    addChild(_otherFlag);
}

void Screen::refreshAttacksLeft() {
    const War& wars = *dataM->clanWarsM;
    // Attacks are made from the enemy's base, so they are counted only there, yet the entry is
    // looked up in the player's own clan, the default side of getPlayerData(). Null hides the
    // counter and empties its text.
    const auto own = isEnemySide() && wars.didIJoin() ? wars.getPlayerData(dataM->loginData->userID) : nullptr;
    mcAttacks.setVisible(bool(own));
    updateTextInBox(child("txtAttacks"),
                    own ? TextChanges::replaceStringInText(getScreenText("attacksLeft"), "%ATTACKS%", std::to_string(own->attacksLeft))
                        : "");
}

// The floor.

void Screen::buildFloor() {
    clearFloor();
    const War& wars = *dataM->clanWarsM;
    std::vector<uint32_t> targets;
    if (isEnemySide() && wars.didIJoin()) targets = wars.getAttackRecommendation();
    // Done before the cut to three, or enemies that bring nothing more would use up the arrows. Of
    // five recommended, with the first and third dropped, the other three are all marked.
    std::erase_if(targets, [&](uint32_t playerID) { return !wars.canGainAgainst(playerID); });
    targets.resize(std::min(targets.size(), _arrows.size()));

    _defenders = wars.playersOf(_alignment);
    _places = warFloorPlaces(_defenders.size());
    // All layers share one scale, so that a place means the same spot in each and floorClicked()
    // can measure taps in mcMechs alone.
    for (Clip* layer : {&mcSquares, &mcMechs, &mcBars, &mcArrows}) layer->setScale(warFloorScale(_places));
    // Counts targets, not defenders: if those at 1 and 4 are targets, they get arrows 0 and 1. The
    // numbers follow the order on the floor, not that of the recommendation.
    size_t arrows = 0;
    for (size_t i = 0; i < _defenders.size(); ++i) {
        const ClanWarPlayerData& defender = *_defenders[i];
        const bool isTarget = std::ranges::count(targets, defender.playerID) > 0, isSelf = defender.playerID == dataM->loginData->userID;
        const auto square = externalAssetsM->getAsset("general", "map_clanWarFloorSquare");
        square->stopAt(isSelf ? "self" : isTarget ? "target" : "default");
        square->setPosition(_places[i]);
        mcSquares.addChild(square);
        addTeam(defender, _places[i]);
        if (isTarget) pointAt(arrows++, _places[i]);
    }
}

// Shows at most three mechs, and a bar once somebody has scored against the team. A team without
// mechs skips the loop, so the size less one is never taken of zero.
void Screen::addTeam(const ClanWarPlayerData& defender, Point at) {
    const auto& mechs = defender.mechStructures;
    for (size_t i = 0; i < std::min(mechs.size(), MECH_PLACES.size()); ++i) {
        const auto mech = createMech(*mechs[i]);
        if (!mech) continue;
        // The row goes by the size of the team, the column by the mech. The second of two takes
        // {10, 5}, so a team at (100, 40) has it at (110, 45). A mech that was skipped leaves its
        // place empty; the others don't close up.
        const Point offset = MECH_PLACES.at(std::min(mechs.size(), MECH_PLACES.size()) - 1).at(i);
        mech->setPosition(at.x + offset.x, at.y + offset.y);
        mcMechs.addChild(mech);
        _mechs.push_back(mech);
    }
    const auto best = dataM->clanWarsM->getBestAttackInfoAgainstPlayer(defender.playerID);
    if (!best || best->score == 0) return;
    const Ref<Clip> bar = makeClip("warTeamScore");
    // The cast is to a reference, so a clip of another class throws std::bad_cast instead of
    // giving null.
    dynamic_cast<KrBarAndText&>(*bar).initialize(best->score, defender.teamMaxScore);
    bar->setPosition(at.x, at.y + BELOW_CENTRE);
    mcBars.addChild(bar);
}

/// Nothing for a place without a mech.
Ref<KrMapMech> Screen::createMech(const KrMechStructure& mech) const {
    // The parts are used below as keys into itemsDB, which would find the wrong things if they
    // were IDs of another kind.
    if (mech.itemType() != KrMechStructure::ITEM_TYPE_ITEM_ID)
        throw std::logic_error("KrScreenClanWarBase >> createMech >> MechStructure must contain ItemIDs");
    const auto torso = dataM->itemsDB[int32_t(mech.torso)], perk = dataM->itemsDB[int32_t(mech.perk)];
    if (!torso) return nullptr;
    // Damage types 2 and 3 are their own cockpit number; every other type gets 1.
    const int32_t cockpit = torso->damageType == 2 || torso->damageType == 3 ? torso->damageType : 1;
    const auto figure = make<KrMapMech>();
    figure->initialize(KrMapMech::TYPE_MECH, cockpit, perk && perk->isHatPerk() ? perk->animation : "");
    figure->setScale(MECH_SCALE);
    if (dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE) figure->setFastAnimationSpeed();
    figure->setStatusAndDirection(KrMapMech::STATUS_STAND, KrMapMech::DIRECTION_DOWN);
    // A colour set on the mech wins. With none set, 0 stays 0 where there is no item either, and
    // otherwise the item's power colour is taken: own 0 with item 57 asks for the colour of 57.
    const auto colourOf = [&](uint32_t own, uint32_t itemID) {
        return own > 0 || itemID == 0 ? own : dataM->getItemIDPowerColorID(int32_t(itemID));
    };
    figure->colorMech(colourOf(mech.torso_colorID, mech.torso), colourOf(mech.leg_colorID, mech.leg));
    return figure;
}

// Arrow 0 uses the clip mcArrow1, and so on. A number past the array throws, which the cut in
// buildFloor() prevents.
void Screen::pointAt(size_t number, Point at) {
    auto& arrow = _arrows.at(number);
    if (!arrow) arrow = make<KrTutorialArrowController>(&child("mcArrow" + std::to_string(number + 1)).operator Node&());
    arrow->activateTutorialArrowWithTimer(mcArrows, at, at.y < 0 ? 90 : -90, 0, ARROW_STEPS);
}

void Screen::removeArrows() {
    // The controllers stay in the array, so pointAt() can start them again. Those never used are
    // still null.
    for (const auto& arrow : _arrows)
        if (arrow) arrow->deactivateTutorialArrow();
}

void Screen::clearFloor() {
    removeArrows();
    // _mechs is already empty while the loop runs over the old list.
    for (const auto& mech : std::exchange(_mechs, {})) mech->removeMe();
    // mcArrows is missing here because removeArrows() has dealt with the arrows.
    for (Clip* layer : {&mcSquares, &mcMechs, &mcBars}) layer->removeChildren();
    _places.clear();
}

// What is tapped.

void Screen::floorClicked(const PointerEvent& event) {
    // _places are in the layers' own coordinates, before scaling, so the tap is brought into them
    // first.
    const int place = warFloorPlaceAt(_places, mcMechs.fromGlobal(event.at));
    if (place >= 0) inspect(_defenders[size_t(place)]);
}

// Looks only in the clan on show; an ID that isn't found there opens nothing.
void Screen::inspectPlayerByID(uint32_t playerID) {
    if (const auto defender = dataM->clanWarsM->getPlayerData(playerID, _alignment)) inspect(defender);
}

void Screen::inspect(const Ref<ClanWarPlayerData>& defender) {
    // The screen has to be open before it can be told whom to show. Its class depends on the side,
    // though its ID doesn't.
    screensM->addScreen(SCR_CLAN_WAR_INSPECT_PLAYER, true,
                        isEnemySide() ? "KrScreenClanWarInspectPlayerOffence" : "KrScreenClanWarInspectPlayerDefence");
    screensM->tell(SCR_CLAN_WAR_INSPECT_PLAYER, "showPlayerInfo", defender, _alignment);
}

void Screen::swapClicked() {
    screensM->touchDispatch->ignoreSecondTap(); // it would lead back
    screensM->screenTransitionsManager()->clanWarBaseClicked(otherSide());
}

/// Who has been thrown out is told so in the main menu, not offered other clans first.
void Screen::closeClicked() {
    const auto hub = screensM->screenTransitionsManager();
    dataM->myProfile()->clan->isInClan() ? hub->communityClanClicked(false, KrScreenClanMenu::TAB_WAR_BATTLE) : hub->mainMenu();
}

/// Whoever has just begun an attack fights it to the end.
void Screen::phaseEnded() {
    // This may be called by the timer or by its own delayed call, after the screen has gone.
    if (!screensM->isScreenOpened(SCR_CLAN_WAR_BASE)) return;
    const bool isAttacking = screensM->isScreenOpened(SCR_VS) || screensM->isScreenOpened(SCR_CONFIRMATION);
    // While an attack is being prepared it looks again later, until neither screen is open. The
    // cast to void gives both branches the same type.
    isAttacking ? void(after(1, this, &Screen::phaseEnded)) : closeClicked();
}

// Takes away the hub's current screen, then the hub, then the confirmation, to leave room for the
// battle.
void Screen::battleStarted() {
    const auto hub = screensM->screenTransitionsManager();
    hub->removeCurrentScreen();
    hub->removeMe();
    screensM->removeScreen(SCR_CONFIRMATION);
}

void Screen::removeMe() {
    // The closer look was opened from here and belongs to this base, so it doesn't outlive it.
    screensM->tellIfOpened(SCR_CLAN_WAR_INSPECT_PLAYER, "removeMe");
    KrBaseScreen::removeMe();
    clearFloor();
}
