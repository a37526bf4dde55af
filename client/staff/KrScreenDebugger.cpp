/*
 * Keeps the latest trace lines, colours each by its beginning, and shows them joined in one text
 * field that is drawn as a bitmap. addTrace is the way in: it stores the line in any case, while
 * refreshDebuggerText builds the text and a new scroll bar only when the screen is on display. The
 * bitmap is made from the field as it is at that moment, so each change of text or of first row
 * has to end in drawText.
 */
#include "client/staff/KrScreenDebugger.h"

#include "client/account/KrLoginManager.h"
#include "client/battle/BattleCalls.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/lists/KrScroller.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/ColourText.h"
#include "client/utils/OvLogger.h"

namespace {
const ScreenClass<KrScreenDebugger> KR_SCREEN_DEBUGGER;

// Counts calls of addTrace, not rows: a line that holds <BR> takes several rows, which is why
// there is a scroll bar as well.
constexpr size_t SHOWN_LINES = 51;
constexpr std::string_view RED = "CC0000", ORANGE = "FF6600", GREEN = "009900", DARK_GREEN = "006600", BLUE = "0066CC";
}

KrScreenDebugger::KrScreenDebugger() {
    member("btnClose", btnClose);
    member("btnClear", btnClear);
    member("btnLogout", btnLogout);
    member("btnRemoveDebugger", btnRemoveDebugger);
    handler("addTrace", &KrScreenDebugger::addTrace);
    handler("closeClicked", &KrScreenDebugger::closeClicked);
    handler("clearClicked", &KrScreenDebugger::clearClicked);
    handler("logoutClicked", &KrScreenDebugger::logoutClicked);
    handler("removeDebuggerClicked", &KrScreenDebugger::removeDebuggerClicked);
}
KrScreenDebugger::~KrScreenDebugger() = default;

void KrScreenDebugger::refreshScreen() {
    // An empty btnClose means that no button has been made yet, so this part runs at the first
    // opening only.
    if (!btnClose) {
        createButtons();
        addTrace("DEBUGGER ONLINE : <BR>");
    }
    // Lines that came while the screen was closed were only stored; this brings them into the
    // field.
    refreshDebuggerText();
}

void KrScreenDebugger::createButtons() {
    const std::pair<std::string_view, std::string_view> pictures[]{{"btnClose", "interface_back2"},
                                                                   {"btnClear", "icon_heat"},
                                                                   {"btnLogout", "interface_quit"},
                                                                   {"btnRemoveDebugger", "interface_quit"}};
    for (const auto& [name, picture] : pictures) createButton(name, "pictureE", {.picture = picture, .isSilent = true});
}

// Lines.

void KrScreenDebugger::addTrace(std::string_view line) {
    // Coloured on arrival and stored that way, since the battle call and the player on turn may be
    // others by the time the line is shown.
    _lines.push_back(colouredByKind(line));
    // One line in and at most one out keeps the limit.
    if (_lines.size() > SHOWN_LINES) _lines.pop_front();
    refreshDebuggerText();
}

// The order of the tests matters, because they compare beginnings: KRV_BATTLE_TIMER_ENDED also
// begins with KRV_BATTLE and would get a turn's colour if the general test came first.
std::string KrScreenDebugger::colouredByKind(std::string_view text) const {
    const std::string line(text);
    const auto isReceived = [text](std::string_view message) { return text.starts_with(" ! ! ! GETTING : " + std::string(message)); };
    // Read before any test, so battleCalls has to exist for every traced line, also outside a
    // battle.
    const std::string battleCall = std::to_string(remoteM->socketM->battleCalls->currentBattleCall);
    if (text.starts_with("player1HP") || isReceived("KRV_BATTLE_ERROR")) return coloured(RED, line);
    if (isReceived("KRV_BATTLE_TIMER_ENDED")) return coloured(ORANGE, battleCall + " : " + line);
    if (isReceived("KRV_BATTLE_TIMER_NOTICE")) return coloured(ORANGE, line);
    if (text.starts_with(" > > > CALLING")) return coloured(DARK_GREEN, line);
    // KRV_BATTLE_STARTING_BATTLE is left out here and gets the plain green of the last line.
    if (isReceived("KRV_BATTLE") && !isReceived("KRV_BATTLE_STARTING_BATTLE")) {
        // Whose turn it is can be asked only of an open battle screen; without one the line stays
        // uncoloured.
        if (!screensM->isScreenOpened(SCR_BATTLE)) return line;
        const bool isOwnTurn = screensM->ask<uint32_t>(SCR_BATTLE, "currentPlayerID") == dataM->player1PlayerID;
        return isOwnTurn ? coloured(GREEN, battleCall + " :  SLF : " + line) : coloured(BLUE, battleCall + " :  OPP : " + line);
    }
    return text.starts_with(" ! ! ! GETTING") ? coloured(GREEN, line) : line;
}

// The text and its scroll bar.

void KrScreenDebugger::refreshDebuggerText() {
    if (!isOnDisplay()) return;
    std::string markup;
    for (const std::string& line : _lines) markup += "<BR>" + line;
    txtDebugger.setMarkup(markup);
    // Goes to the end, so the newest line is in view, even if somebody had scrolled up.
    txtDebugger.setFirstVisibleRow(txtDebugger.lastFirstRow());
    createScroller();
    drawText();
}

void KrScreenDebugger::createScroller() {
    if (_scroller) _scroller->removeMe();
    _scroller = make<KrScroller>();
    // The part of the text that fits: a field 300 high with text 600 high gives 0.5. Text 150 high
    // would give 2 and is cut to exactly 1, which the comparison below relies on.
    const double share = std::min(txtDebugger.height() / txtDebugger.textHeight(), 1.0);
    _scroller->initialize(mcSizer_scroller.height(), share, {},
                          {.scrolled = {this, &KrScreenDebugger::scrollTo},
                           .buttonUp = {this, [this] { scrollBy(-1); }},
                           .buttonDown = {this, [this] { scrollBy(1); }}},
                          false);
    _scroller->setPosition(mcSizer_scroller.position());
    // The end, to agree with the row that refreshDebuggerText has just set.
    _scroller->setScrollPosition(1);
    if (share == 1) _scroller->disableMe();
    addChild(_scroller);
}

void KrScreenDebugger::drawText() { screensM->screenBitmaps->createTextBitmap("debugger_text", txtDebugger, " ", *this); }

void KrScreenDebugger::scrollTo(double position) {
    // The position runs from 0 to 1: with 40 as the last first row, 0.5 leads to row 20.
    txtDebugger.setFirstVisibleRow(int(std::round(position * txtDebugger.lastFirstRow())));
    drawText();
}

void KrScreenDebugger::scrollBy(int rows) {
    const int last = txtDebugger.lastFirstRow();
    const int row = std::clamp(txtDebugger.firstVisibleRow() + rows, 0, last);
    txtDebugger.setFirstVisibleRow(row);
    // Row 10 of 40 puts the bar at 0.25. If all the text fits, last is 0 and must not be divided
    // by.
    _scroller->setScrollPosition(last > 0 ? double(row) / last : 0);
    drawText();
}

// Buttons.

void KrScreenDebugger::closeClicked() {
    screensM->removeScreen(SCR_DEBUGGER);
    // Empties the field but not _lines, so refreshScreen can show them again at the next opening.
    txtDebugger.setText("");
    drawText();
}

void KrScreenDebugger::clearClicked() {
    _lines.clear();
    addTrace("cleared");
}

void KrScreenDebugger::logoutClicked() {
    loginM->generateLogout();
    closeClicked();
}

void KrScreenDebugger::removeDebuggerClicked() {
    OvLogger::log("!!!!!!!");
    closeClicked();
    // Closing alone leaves btnDebugger as it is; this hides it too. Nothing here stops addTrace
    // from storing lines.
    screensM->btnDebugger->setVisible(false);
}
