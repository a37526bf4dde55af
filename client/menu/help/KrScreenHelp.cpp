/*
 * Lists the help topics and plays the lesson of the chosen one. A topic's index in helpDB is also
 * its cell number and the value kept in _helpID, so one number links row, text and lesson. Clicks
 * on rows and on replay both end in selectMovie, which moves the highlight, writes the tip and
 * begins the lesson; the frame trigger then steps that lesson until the screen is removed and
 * resets it.
 */
#include "client/menu/help/KrScreenHelp.h"

#include "client/battle/BattleTexts.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/kit/lists/TextRow.h"
#include "client/menu/help/HelpLesson.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/IsOneOf.h"

namespace {
const ScreenClass<KrScreenHelp> KR_SCREEN_HELP;
constexpr double ROW_WIDTH = 278, EXTRA_ROW = 0.45;

/// Where the names of topics are longer, or their letters reach further down, their rows are higher.
struct Rows {
    std::string_view design;
    int32_t count;
    double height;
};
// Both kinds fill nearly the same height: 13 rows of 29 make 377, 8 rows of 46 make 368. A change
// to one number needs its partner changed too.
constexpr Rows REGULAR{"mcHelpListRow_mobile", 13, 29}, LARGE{"mcHelpListRow_large_mobile", 8, 46};
using Languages = KrLanguageManager;
constexpr uint32_t WITH_LARGE_ROWS[]{Languages::LANGUAGE_RUSSIAN, Languages::LANGUAGE_GERMAN, Languages::LANGUAGE_POLISH,
                                     Languages::LANGUAGE_SAUDI_ARABIA, Languages::LANGUAGE_INDIA};
const Rows& rowsFor(uint32_t language) { return isOneOf(language, WITH_LARGE_ROWS) ? LARGE : REGULAR; }

constexpr std::string_view ENERGY = "0096FF", AMMUNITION = "FFCC00", HEAT = "FF6600";
// Topic types whose tip has a %COLOR% placeholder to fill. Types that aren't listed keep their tip
// as it is.
constexpr std::pair<std::string_view, std::string_view> TIP_COLOURS[]{
    {"costEnergy", ENERGY}, {"costBullets", AMMUNITION}, {"costRockets", AMMUNITION}, {"costHeat", HEAT},
    {"shutdown", HEAT},     {"shield", ENERGY},          {"explosiveDamage", HEAT},   {"electricDamage", ENERGY}};

std::string_view groundOf(int32_t topic, bool isSelected) { return isSelected ? "selected" : topic % 2 == 0 ? "regular2" : "regular1"; }
}

// The lesson gets the screen while it is still being built. mcField is declared before lesson and
// is ready by then; the buttons and the list are declared after it and are not.
KrScreenHelp::KrScreenHelp() : lesson(std::make_unique<HelpLesson>(*this)) {
    member("btnReplay", btnReplay);
    member("btnWiki", btnWiki);
    member("btnBack", btnBack);
    handler("replayClicked", &KrScreenHelp::replayClicked);
    handler("wikiClicked", &KrScreenHelp::wikiClicked);
    handler("backClicked", &KrScreenHelp::backClicked);
    handler("helpItemClicked", &KrScreenHelp::helpItemClicked);
}
// Defined here because the header only declares HelpLesson, and the unique_ptr needs the whole
// class to delete it.
KrScreenHelp::~KrScreenHelp() = default;

void KrScreenHelp::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("help");
}

void KrScreenHelp::refreshScreen() {
    // Made once, at the first refresh. setTexts uses btnWiki and createList uses _fingerWheeling,
    // so both must exist before the texts are written.
    if (!btnBack) createButtons();
    languageUpdate();
    // Each refresh starts again at the first topic, whatever was selected before.
    helpItemClicked(0, 0);
}

void KrScreenHelp::createButtons() {
    createButton("btnReplay", "pictureE", {.colour = "orange", .picture = "interface_replay"});
    createButton("btnWiki", "regular", {.caption = getScreenText("wiki"), .colour = "blue"});
    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenHelp::backClicked}});
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &KrScreenHelp::helpItemClicked}});
}

void KrScreenHelp::setTexts() {
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    btnWiki->setButtonName(getScreenText("wiki"));
    // Has to come before createList, which makes one row for each entry of helpDB.
    dataM->battleTexts->createHelpData();
    createList();
}

// Topics.

void KrScreenHelp::createList() {
    const Rows& rows = rowsFor(dataM->languageID);
    if (helpTileList) helpTileList->removeMe();
    KrTileList::Items cells;
    for (const auto& topic : dataM->battleTexts->helpDB) {
        // Taken before the push, so the first cell is 0 and the number equals the topic's index.
        const auto number = int32_t(cells.size());
        cells.push_back({number, [this, &rows, number, name = topic.name] {
                             const auto row = TextRow::make(rows.design);
                             row->write("txtDescription", name);
                             // _helpID is read when the row is made, not when the cell is listed,
                             // so the ground fits the selection of that moment.
                             row->find<Clip>("mcBackground")->stopAt(groundOf(number, number == _helpID));
                             return row->makeCell(number, ROW_WIDTH, rows.height);
                         }});
    }
    helpTileList = make<KrTileList>();
    helpTileList->activateExtendedMode(EXTRA_ROW, true);
    helpTileList->initialize(cells, rows.count, 1, ROW_WIDTH, rows.height, {.scrollerContent = makeClip("Grp_scrollerContent")});
    helpTileList->setPosition(child("mcSizer_tileList").operator Node&().position());
    find<Container>("mcButtonsHolder")->addChild(helpTileList);
    _fingerWheeling->resetTileList(helpTileList);
}

void KrScreenHelp::helpItemClicked(int32_t, int64_t topic) { selectMovie(int32_t(topic)); }

void KrScreenHelp::selectMovie(int32_t topic) {
    const auto& topics = dataM->battleTexts->helpDB;
    // This also stops a replay while nothing is selected, as _helpID is -1 then.
    if (topic < 0 || size_t(topic) >= topics.size()) return; // beside the rows
    // Unmarking comes first, so that choosing the same topic again still ends with its row marked.
    // At the first choice there is no row to unmark.
    if (_helpID >= 0) markRow(_helpID, false);
    _helpID = topic;
    markRow(topic, true);

    const auto& [type, name, tip] = topics[size_t(topic)];
    // For "costHeat" this finds FF6600, and the tag of that colour takes the place of %COLOR%.
    const auto colour = std::ranges::find(TIP_COLOURS, type, &std::pair<std::string_view, std::string_view>::first);
    updateTextInBox(child("txtTip"),
                    colour == std::end(TIP_COLOURS) ? tip : TextChanges::replaceStringInText(tip, "%COLOR%", colourTag(colour->second)));
    lesson->begin(type);
}

void KrScreenHelp::markRow(int32_t topic, bool isSelected) {
    TextRow::of(*helpTileList->findTileListItemByTileID(topic)).find<Clip>("mcBackground")->stopAt(groundOf(topic, isSelected));
}

// Others.

void KrScreenHelp::onEnterFrameTrigger() { lesson->step(); }

void KrScreenHelp::wikiClicked() { dataM->outsideLinks->openURL(OutsideLinks::wiki + "/index.php?title=Main_Page"); }
void KrScreenHelp::backClicked() { screensM->screenTransitionsManager()->extraOptions(); }

void KrScreenHelp::notifyRemoved() {
    lesson->reset();
    KrBaseScreen::notifyRemoved();
}
