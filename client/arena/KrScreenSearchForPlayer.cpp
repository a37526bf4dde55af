/*
 * Lets the player look up others by name or number and open one of them. The screen has two faces,
 * a form and a list of results, and showInputs swaps them. A search puts up the waiting dialog and
 * sends the request; the answer comes back through the handlers playersFound or searchFailed.
 * playersFound filters and orders the players into playersData, and from then on a row knows its
 * player only by the place in that vector, which makeRow and playerTapped both use. So playersData
 * must not be reordered while its list is shown.
 */
#include "client/arena/KrScreenSearchForPlayer.h"

#include "client/account/LoginData.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/RankEmblem.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/TextRow.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/kit/widgets/KrInputFrame.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "client/texts/TextChanges.h"
#include "runtime/base/Utf8.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"

#include <set>

namespace {
using Screen = KrScreenSearchForPlayer;
const ScreenClass<Screen> KR_SCREEN_SEARCH_FOR_PLAYER;

// Nine digits at most keep a typed number within uint32_t: 999999999 is below 4294967295.
constexpr int SHORTEST_NAME = 3, LONGEST_NAME = 30, MOST_DIGITS = 9;
constexpr size_t FEWEST_DIGITS = 4;
constexpr int32_t ROWS = 7;
constexpr double ROW_WIDTH = 475, ROW_HEIGHT = 34, EXTRA_ROW = 0.35;
constexpr Colour GREY = 0x7F7F7F;
}

Screen::KrScreenSearchForPlayer() {
    member("btnBack", btnBack);
    member("btnSearch", btnSearch);
    handler("searchClicked", &Screen::searchClicked);
    handler("playersFound", &Screen::playersFound);
    handler("searchFailed", &Screen::searchFailed);
    handler("backClicked", &Screen::backClicked);
}
Screen::~KrScreenSearchForPlayer() = default;

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("searchForPlayer");
}

void Screen::refreshScreen() {
    // btnBack doubles as the sign that setUp has run, so the listeners are attached once. It has
    // to come first, since showInputs and refreshSearchButton use btnSearch, which setUp creates.
    if (!btnBack) setUp();
    languageUpdate();
    txtInputName.setText("");
    txtInputPlayerID.setText("");
    showInputs(true);
    refreshSearchButton();
    if (Stage* display = stage()) display->setFocus(&txtInputName); // or the chat beneath would get what is typed
}

void Screen::setUp() {
    createButton("btnBack", "pictureE", {.picture = "interface_cancel"});
    createButton("btnSearch", "pictureE", {.picture = "interface_inspect"});
    txtInputName.setInput(true);
    txtInputName.setMaximumLength(LONGEST_NAME);
    txtInputName.setForbiddenCharacters("<>&");
    txtInputName.on(TEXT_CHANGED, this, &Screen::nameChanged);
    txtInputPlayerID.setInput(true);
    txtInputPlayerID.setMaximumLength(MOST_DIGITS);
    txtInputPlayerID.setAllowedCharacters("0123456789");
    txtInputPlayerID.on(TEXT_CHANGED, this, &Screen::playerIDChanged);
    for (const auto& [frame, input] : {std::pair("mcInputName", &txtInputName), {"mcInputPlayerID", &txtInputPlayerID}}) {
        // child() gives something that converts to the wanted type; with no variable to tell it
        // which, the conversion is called by name.
        child(frame).operator KrInputFrame&().follow(*input);
        input->on(KEY_DOWN, this, &Screen::keyPressed);
    }
    _fingerWheeling = make<KrFingerWheeling>();
    // The wheel gets the tap handler now but its list only in playersFound, which hands over a new
    // one after each search.
    _fingerWheeling->initialize({}, &mcFingerWheeling, {.click = {this, &Screen::playerTapped}});
}

void Screen::setTexts() {
    for (const auto& [field, text] :
         {std::pair("txtTitle", "title"), {"txtDescName", "enterName"}, {"txtDescPlayerID", "enterPlayerID"}, {"txtDescOr", "or"}})
        updateTextAndFormat(child(field), getScreenText(text));
}

// Form and list exclude each other. keyPressed also relies on this, as it takes a visible search
// button to mean that the form is shown.
void Screen::showInputs(bool areShown) {
    for (const char* name :
         {"mcInputName", "mcInputPlayerID", "txtInputName", "txtInputPlayerID", "txtDescName", "txtDescPlayerID", "txtDescOr"})
        find(name)->setVisible(areShown);
    btnSearch->setVisible(areShown);
    mcFingerWheeling.setVisible(!areShown);
}

// What is looked for: a name or a number.

void Screen::nameChanged() {
    // Only one of the two fields stays filled. The test for text matters if clearing a field also
    // reports a change: typing a number empties the name, and the empty name must not wipe the
    // number in turn.
    if (!txtInputName.text().empty()) txtInputPlayerID.setText("");
    refreshSearchButton();
}

void Screen::playerIDChanged() {
    if (!txtInputPlayerID.text().empty()) txtInputName.setText("");
    refreshSearchButton();
}

// Spaces don't count towards the length: "a b" has two characters and is too short, "a bc" has
// three and is enough. characterCount counts characters, not bytes, so accented letters count
// once. A number needs four digits. The name is sent with its spaces, as only this copy loses
// them.
void Screen::refreshSearchButton() {
    std::string name = txtInputName.text();
    std::erase(name, ' ');
    const bool isEnough = characterCount(name) >= SHORTEST_NAME || txtInputPlayerID.text().size() >= FEWEST_DIGITS;
    isEnough ? btnSearch->enableMe() : btnSearch->disableMe();
}

void Screen::keyPressed(const KeyEvent& event) {
    // While the waiting dialog or a message is open, Enter does nothing, so one search can't be
    // sent twice by holding the key.
    const bool isAsking = btnSearch->isVisible() && !screensM->isScreenOpened(SCR_CONFIRMATION);
    if (event.key == Key::ENTER && isAsking && btnSearch->buttonCore->isButtonEnabled()) searchClicked();
}

// Both fields are sent, of which the change handlers leave at most one filled.
void Screen::searchClicked() {
    screensM->screenConfirmation()->displayWaiting();
    remoteM->socketM->players->lobby_searchForPlayer(Value(txtInputPlayerID.text()).toUint(), txtInputName.text());
}

// The message uses the same dialog that showed the waiting, and the form beneath keeps what was
// typed for another try.
void Screen::searchFailed() { screensM->screenConfirmation()->displayQuestionOrNotification("searchForPlayerFailed"); }

// Who was found.

void Screen::playersFound(const Value& players, const Value& clans, const Value& onlineIDs) {
    // This takes away the waiting dialog that searchClicked has put up.
    screensM->removeScreen(SCR_CONFIRMATION);
    std::set<uint32_t> online;
    for (const Value& id : onlineIDs.items()) online.insert(id.toUint());
    const auto isOnline = [&](const Value& player) { return online.contains(player["playerID"].toUint()); };
    playersData.assign(players.items().begin(), players.items().end());
    // The player's own entry goes first, before any place is given out.
    std::erase_if(playersData, [this](const Value& player) { return player["playerID"].toUint() == dataM->loginData->userID; });
    // Those online move to the front, and within both groups the received order stays. With 5, 8
    // and 9 found, 8 being the player and 9 online, the rows are 9, then 5.
    std::ranges::stable_partition(playersData, isOnline);
    clanNames.clear();
    for (const Value& clan : clans.items()) clanNames[clan["clanID"].toUint()] = clan["name"].toText();

    KrTileList::Items rows;
    for (const Value& player : playersData) {
        // The number of rows so far equals the index in playersData, because each player gets
        // exactly one row.
        const auto place = uint32_t(rows.size());
        // isHere is worked out now and kept by value, since the set of online players is gone once
        // this method returns, while the function that makes the row may be called later.
        rows.push_back({place, [this, place, isHere = isOnline(player)] { return makeRow(place, isHere); }});
    }
    const auto header = TextRow::make("mcSearchForPlayerHeader_mobile");
    header->write("txtName", getGeneralText("nameCaps"));
    header->write("txtClan", getGeneralText("clanCaps"));
    // An earlier search's list would otherwise stay in the holder beneath the new one.
    if (_list) _list->removeMe();
    _list = make<KrTileList>();
    _list->activateExtendedMode(EXTRA_ROW, true);
    _list->initialize(
        rows, ROWS, 1, ROW_WIDTH, ROW_HEIGHT,
        {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header, .darkBackground = true, .scrollerSizeRatio = 0.6});
    _list->setPosition(find("mcSizer_tileList")->position());
    find<Container>("mcTileListHolder")->addChild(_list);
    _fingerWheeling->resetTileList(_list);
    showInputs(false);
}

Ref<KrTileListItem> Screen::makeRow(uint32_t place, bool isOnline) const {
    const Value& player = playersData.at(place);
    const auto row = TextRow::make("mcSearchForPlayerListRow_mobile");
    if (const std::string country = player["geo"].toText(); !country.empty())
        row->addLoaded("mcSizer_flag", dataM->outsideLinks->getAvatarImage(country));
    row->addPicture("mcSizer_rank", makeLadderRankIcon(player["ladderProgress"].toUint()));
    // Green for those online wins over the stripes. Among the others, even places get the second
    // background and odd ones keep the clip's own.
    if (isOnline)
        row->find<Clip>("mcBackground")->stopAt("green");
    else if (place % 2 == 0)
        row->find<Clip>("mcBackground")->stopAt("regular2");
    row->writeName("txtName", TextChanges::getCensoredString(player["name"].toText()));
    // A clan ID without a name in the answer is treated as no clan: the row then says so in grey.
    const auto clan = clanNames.find(player["clanID"].toUint());
    if (clan == clanNames.end()) row->find<TextField>("txtClan")->setFormat({.colour = GREY});
    row->writeName("txtClan", clan == clanNames.end() ? getScreenText("notInClan") : TextChanges::getCensoredString(clan->second));
    return row->makeCell(place, ROW_WIDTH, ROW_HEIGHT);
}

void Screen::playerTapped(int32_t, int64_t place) {
    // The place comes from the list as a signed number; one outside playersData is ignored rather
    // than used as an index.
    if (place < 0 || size_t(place) >= playersData.size()) return;
    const Value& player = playersData[size_t(place)];
    // The inspecting screen is opened with the ID alone, so the rest of what the search brought is
    // put into the chat data before that.
    dataM->chatData->addPlayerToChatPlayersData(player["playerID"].toUint(), TextChanges::getCensoredString(player["name"].toText()),
                                                player["level"].toUint(), player["clanID"].toUint(), player["ladderProgress"].toUint(),
                                                player["geo"].toText());
    screensM->openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, player["playerID"].toUint(), false, false, false);
}

// Leaving.

void Screen::backClicked() { screensM->removeScreen(SCR_SEARCH_FOR_PLAYER); }
