/*
 * Fills the player's page from data held by dataM: account, premium time, medals and the number of
 * players online. What concerns the base is set up once at initialization, while the rest is
 * written anew at each refresh. The medals found during a refresh are kept, since the tooltips and
 * the sparks on each frame use them later. Some parts can also be updated alone through named
 * handlers, such as the premium time and the online numbers.
 */
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/arena/LadderRanks.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/clans/MedalRow.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/items/ItemRarityResolver.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/ShopTables.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/PointerEvent.h"

/// The player's own page: id, name, premium account, medals, who else plays, and the way to the base.
class KrScreenProfileInfo final : public KrBaseScreen {
public:
    KrScreenProfileInfo();
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void backClicked() override { screensM->screenTransitionsManager()->extraOptions(); }

    void refreshPremiumAccountText();
    void updateOnlineStatistics();
    void refreshEnableBaseInterface(); ///< shows that the player has a base
    void soloMedalsMouseOverSub() { explain("profile_soloWeeklyWins", _soloMedals); }
    void clanMedalsMouseOverSub() { explain("profile_clanWeeklyWins", _clanMedals); }
    void changeNameClicked();
    void adminToolsClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("openAdminTools", -1, -1); }

private:
    void createButtons();
    void setTexts() override;
    void showBase();
    void showBaseStatus(std::string_view text, std::string_view colour);
    void enableBaseClicked();
    void showMedals();
    void explain(std::string_view title, const ClanMarks::Medals& medals);
    void drawGraph();
    void openLegalAndTerms() { screensM->addScreen(SCR_LEGAL_AND_TERMS); }
    void pointerOnLink() { colourLink("00FFFF"); }
    void pointerOffLink() { colourLink("00CCFF"); }
    void colourLink(std::string_view colour);

    Clip &mcIconsHolder = child("mcIconsHolder"), &mcOnlineGraph = child("mcOnlineGraph"), &mcBasePanel = child("mcBasePanel");
    Node &mcSoloMedalsTooltip = child("mcSoloMedalsTooltip"), &mcClanMedalsTooltip = child("mcClanMedalsTooltip"),
         &mcLegalAndTermsHitArea = child("mcLegalAndTermsHitArea"), &mcEnableBaseBuildingIndicator = child("mcEnableBaseBuildingIndicator");
    TextField &txtAdminTools = child("txtAdminTools"), &txtBaseBuildingStatus = child("txtBaseBuildingStatus");
    KrBasicButton& btnEnableBaseBuilding = child("btnEnableBaseBuilding");
    Ref<KrButton> btnAdminTools, btnChangeName, btnBack;
    ClanMarks::Medals _soloMedals, _clanMedals;
    MedalRow _soloRow, _clanRow;
    MedalSparks _sparks;
    // The height at which the graph stood at first. It is kept so that later moves start from here
    // and don't add up, and it must be declared below mcOnlineGraph, which it reads.
    const double _graphY = mcOnlineGraph.y();
    Ref<Clip> onlineGraphMC;
};

namespace {
const ScreenClass<KrScreenProfileInfo> KR_SCREEN_PROFILE_INFO;

// Pairs of a text field and the name of its text for this screen. The legal link is not among them
// because its colour changes with the pointer.
constexpr std::pair<std::string_view, std::string_view> TEXTS[]{{"txtTitle", "info"},
                                                                {"txtSoloMedals", "topPlayersMedals"},
                                                                {"txtClanMedals", "topClansMedals"},
                                                                {"txtPremiumAccount_title", "premiumAccount"},
                                                                {"txtChangeName", "changeName"},
                                                                {"txtPlayerID_title", "playerID"}};
}

KrScreenProfileInfo::KrScreenProfileInfo() {
    member("btnAdminTools", btnAdminTools);
    member("btnChangeName", btnChangeName);
    member("btnBack", btnBack);
    handler("backClicked", &KrScreenProfileInfo::backClicked);
    handler("refreshPremiumAccountText", &KrScreenProfileInfo::refreshPremiumAccountText);
    handler("updateOnlineStatistics", &KrScreenProfileInfo::updateOnlineStatistics);
    handler("soloMedalsMouseOverSub", &KrScreenProfileInfo::soloMedalsMouseOverSub);
    handler("clanMedalsMouseOverSub", &KrScreenProfileInfo::clanMedalsMouseOverSub);
    handler("changeNameClicked", &KrScreenProfileInfo::changeNameClicked);
    handler("adminToolsClicked", &KrScreenProfileInfo::adminToolsClicked);
}

void KrScreenProfileInfo::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("profile");
    // Done here and not in refreshScreen(), so the enable button gets its listener once. A base
    // enabled later is shown through refreshEnableBaseInterface().
    showBase();
}

void KrScreenProfileInfo::refreshScreen() {
    // Besides making the buttons this attaches the pointer listeners, so it must not run again at
    // each refresh.
    if (!btnBack) createButtons();
    languageUpdate();
    const bool isStaff = dataM->myProfile()->account->isAdmin;
    btnAdminTools->setVisible(isStaff);
    txtAdminTools.setVisible(isStaff);
    updateTextAndFormat(child("txtPlayerID_value"), std::to_string(dataM->loginData->userID));
    refreshPremiumAccountText();
    showMedals();
    updateOnlineStatistics();
}

void KrScreenProfileInfo::createButtons() {
    createButton("btnAdminTools", "pictureE", {});
    createButton("btnChangeName", "pictureE", {.colour = "orange", .picture = "interface_edit"});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenProfileInfo::backClicked}});
    find("txtChangeName")->on(POINTER_CLICK, this, &KrScreenProfileInfo::changeNameClicked); // words look like a part of the button
    mcLegalAndTermsHitArea.on(POINTER_CLICK, this, &KrScreenProfileInfo::openLegalAndTerms);
    mcLegalAndTermsHitArea.on(POINTER_OVER, this, &KrScreenProfileInfo::pointerOnLink);
    mcLegalAndTermsHitArea.on(POINTER_OUT, this, &KrScreenProfileInfo::pointerOffLink);
}

void KrScreenProfileInfo::setTexts() {
    for (const auto& [field, text] : TEXTS) updateTextAndFormat(child(field), getScreenText(text));
    // Writes the link in its resting colour, which also brings its words into the current
    // language.
    pointerOffLink();
}

// The colour is part of the markup, so changing it means writing the whole text again.
void KrScreenProfileInfo::colourLink(std::string_view colour) {
    updateTextAndFormat(child("txtLegalAndTerms"), coloured(colour, getScreenText("legalAndTerms")));
}

void KrScreenProfileInfo::changeNameClicked() {
    // The button and the words beside it both come here, and with name changes switched off
    // neither does anything.
    if (dataM->programSettings->useNameChange) screensM->openRefreshed(SCR_CHANGE_NAME);
}

// The base.

void KrScreenProfileInfo::showBase() {
    const KrBaseBuildingManager& base = *dataM->baseBuildingManager;
    // There are three cases: the base is enabled, it is offered to the player, or neither. In the
    // last one the button, indicator, panel and status are all hidden.
    const bool isOffered = !base.isEnabled() && base.isOptInAllowed();
    // The cast gives the list one element type, as a KrBasicButton pointer and a Node pointer
    // would not be deduced to the same one.
    for (Node* part : {static_cast<Node*>(&btnEnableBaseBuilding), &mcEnableBaseBuildingIndicator}) part->setVisible(isOffered);
    // The indicator is there to be seen and must not catch a click meant for the button.
    mcEnableBaseBuildingIndicator.setTakesInput(false);
    mcBasePanel.setVisible(base.isEnabled() || isOffered);
    txtBaseBuildingStatus.setVisible(base.isEnabled() || isOffered);
    if (base.isEnabled()) return refreshEnableBaseInterface();
    if (!isOffered) return;
    btnEnableBaseBuilding.setText(getSpecificText("enableBaseBuilding_enable"));
    btnEnableBaseBuilding.on(HIT, this, &KrScreenProfileInfo::enableBaseClicked);
    showBaseStatus("enableBaseBuilding_statusDisabled", KrDataManager::COLOR_BAD);
}

// Hides the button and indicator itself, so it works both from showBase() and on a page that still
// shows the offer.
void KrScreenProfileInfo::refreshEnableBaseInterface() {
    btnEnableBaseBuilding.setVisible(false);
    mcEnableBaseBuildingIndicator.setVisible(false);
    showBaseStatus("enableBaseBuilding_statusEnabled", KrDataManager::COLOR_GOOD);
    // Measured in the coordinates of this screen and after the text is written, since the height
    // depends on it. A panel at 100 with a height of 60 and a text of 20 gives 100 + (60 - 20) / 2
    // = 120.
    const Rect panel = mcBasePanel.bounds(this);
    txtBaseBuildingStatus.setY(panel.y + (panel.height - txtBaseBuildingStatus.height()) / 2); // where the button was
}

void KrScreenProfileInfo::showBaseStatus(std::string_view text, std::string_view colour) {
    // The text carries %COLOR% where its colour begins, so the translation decides which words are
    // coloured.
    updateTextInBox(txtBaseBuildingStatus, TextChanges::replaceStringInText(getSpecificText(text), "%COLOR%", colourTag(colour)));
}

void KrScreenProfileInfo::enableBaseClicked() { dataM->baseBuildingManager->showEnableBaseBuildingDialog(); }

// The premium account.

void KrScreenProfileInfo::refreshPremiumAccountText() {
    // Whether the account is active is asked separately. The time left only supplies the number,
    // and is held at 0 if it has already run out, so -3 is never formatted.
    const double left = dataM->shopTables->premiumAccountTime - dataM->currentTime();
    updateTextAndFormat(child("txtPremiumAccount_stats"), dataM->shopTables->isPremiumAccountActive()
                                                              ? TimeUtils::formatTimeLeftWithDays(int32_t(std::max(left, 0.)))
                                                              : getScreenText("inactive"));
}

// Medals.

void KrScreenProfileInfo::showMedals() {
    constexpr double OVERLAP = 3;
    constexpr uint32_t MOST_WEEKS = 5;
    const ClanMarks& marks = *dataM->clanMarks;
    // Both lists are searched by the player's own id, for the clan medals as well. The results are
    // kept for the tooltips.
    _soloMedals = medalsOf(marks.weeklySoloWinners, dataM->loginData->userID);
    _clanMedals = medalsOf(marks.weeklyClanWinners, dataM->loginData->userID);
    _soloRow.show(mcIconsHolder, child("mcSizer_soloMedals"), {{"medal", _soloMedals, OVERLAP, MOST_WEEKS}});
    // The solo row has to be laid out first, because the number of its lower ends is passed on
    // here.
    _clanRow.show(mcIconsHolder, child("mcSizer_clanMedals"), {{"medalClan", _clanMedals, 0, MOST_WEEKS}}, _soloRow.lowerEnds().size());
    // For each row either the hint at medals to win or the tooltip area is visible, never both.
    find("mcSoloMedalsToWin")->setVisible(_soloRow.isEmpty());
    find("mcClanMedalsToWin")->setVisible(_clanRow.isEmpty());
    mcSoloMedalsTooltip.setVisible(!_soloRow.isEmpty());
    mcClanMedalsTooltip.setVisible(!_clanRow.isEmpty());
}

// Places count from 1, so entry 0 is passed over, and places never won get no line. Counts of 0,
// 2, 0, 1 give two lines: 2 for the first place and 1 for the third. Without any line no tooltip
// appears.
void KrScreenProfileInfo::explain(std::string_view title, const ClanMarks::Medals& medals) {
    std::string lines;
    for (size_t place = 1; place < medals.places.size(); ++place) {
        if (medals.places[place] == 0) continue;
        const std::string weeks = coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::to_string(medals.places[place]));
        lines += "<BR>   " + TextChanges::replaceStringInText(getScreenText("place" + std::to_string(place)), "%PLACE%", weeks);
    }
    if (!lines.empty()) tooltip->showToolTip("regularText", getSpecificText(title) + lines);
}

void KrScreenProfileInfo::onEnterFrameTrigger() {
    constexpr double OVER_LOWER_END = 10;
    // Frames go on while the page is not on display, and the sparks are not stepped then.
    if (!isOnDisplay()) return;
    // A copy, because the points are raised by 10 below and the row must keep its own. Solo medals
    // come first in the joined list, then those of the clan.
    std::vector<Point> medals = _soloRow.lowerEnds();
    medals.insert(medals.end(), _clanRow.lowerEnds().begin(), _clanRow.lowerEnds().end());
    for (Point& medal : medals) medal.y -= OVER_LOWER_END;
    _sparks.step(mcIconsHolder, medals);
}

// Who else plays.

void KrScreenProfileInfo::updateOnlineStatistics() {
    // Levels from 1 to 40 make up the total, and entries outside that range are left out. The sum
    // is a double, as is the number later formatted with commas.
    constexpr uint32_t LAST_COUNTED_LEVEL = 40;
    constexpr double GRAPH_BELOW = 70;
    double players = 0;
    for (const auto& [level, count] : dataM->ladderRanks->usersOnline)
        if (level >= 1 && level <= LAST_COUNTED_LEVEL) players += count;
    updateTextAndFormat(child("txtPlayersOnline"), TextChanges::replaceStringInText(getSpecificText("bottomBar_online"), "%PLAYERS%",
                                                                                    TextUtils::getNumberWithComma(players)));
    const bool isDrawn = dataM->loginData->specialUser;
    // Set from the first height each time: a graph that stood at 200 goes to 270 for a special
    // user and is still at 270 after the next refresh.
    mcOnlineGraph.setY(_graphY + (isDrawn ? GRAPH_BELOW : 0)); // like a drawer
    if (isDrawn) drawGraph();
}

/// How many play at each level, from left to right; the largest number touches the top.
void KrScreenProfileInfo::drawGraph() {
    constexpr uint32_t FIRST_LEVEL = 2;
    constexpr Colour GREEN = 0x00FF3F;
    const Node& sizer = mcOnlineGraph.child("mcGraphSizer");
    const uint32_t lastLevel = dataM->playerLevels->LEVEL_MAX;
    const auto& online = dataM->ladderRanks->usersOnline;
    // The largest count within the drawn levels sets the scale. It stays 0 if nobody is online,
    // which the loop below tests before dividing.
    double most = 0;
    for (const auto& [level, count] : online)
        if (level >= FIRST_LEVEL && level <= lastLevel) most = std::max(most, double(count));

    // Each refresh draws a new clip, so the old one has to go first or the lines would pile up.
    if (onlineGraphMC) onlineGraphMC->removeFromParent();
    onlineGraphMC = make<Clip>();
    onlineGraphMC->setPosition(sizer.position());
    mcOnlineGraph.addChild(onlineGraphMC);
    Graphics& pen = onlineGraphMC->graphics().line(1, GREEN);
    pen.moveTo(0, sizer.height());
    for (uint32_t level = FIRST_LEVEL + 1; level <= lastLevel; ++level) {
        // Levels without an entry are drawn at the bottom. Looking them up with find leaves the
        // table unchanged.
        const auto found = online.find(level);
        const double share = found != online.end() && most > 0 ? found->second / most : 0;
        // The cast keeps the division from being done in whole numbers. With a last level of 40,
        // level 21 lies at 19 / 38, the middle of the width. A count of 50 against a largest of
        // 200 is a share of 0.25, so the line runs at 0.75 of the height, as y grows downwards. If
        // the last level is 2 or less, the loop doesn't run and nothing is divided by zero.
        pen.lineTo(double(level - FIRST_LEVEL) / (lastLevel - FIRST_LEVEL) * sizer.width(), sizer.height() * (1 - share));
    }
}
