/*
 * Shows pieces of news one at a time, as words, as a picture or as a table of season winners. A
 * refresh fetches both lists into _news, and show() then sets the type and slot by which item()
 * finds the current piece. Each change of piece goes through show(), which first clears away what
 * the previous one left on the stage. Closing a sticky piece leads to the next sticky one, then to
 * the first regular one, and after that out of the screen. If there is nothing to show, the screen
 * hides and closes itself after a countdown.
 */
#include "client/clans/KrClanFlag.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/menu/KrNewsHandler.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/services/KrExternalImagesManager.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Clock.h"

/// The news, one piece at a time: first the sticky ones, each of them closed by the player, then the others, through which he walks.
class KrScreenNews final : public KrBaseScreen {
public:
    KrScreenNews();
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the reader goes on where he is
    void onEnterFrameTrigger() override;
    void removeMe() override;
    void backClicked() override { goBack(false); }
    // Slot 0 is the newest, so going on means counting down: from slot 2 this leads to slot 1. The
    // button is hidden at slot 0, which keeps the slot from falling below it.
    void nextClicked() { show(_type, _slot - 1); }
    void previousClicked() { show(_type, _slot + 1); }
    void mouseHitAreaClickedSub();                                               ///< follows the link of what is shown
    const std::vector<Ref<KrTileListItem>>& rewards() const { return _rewards; } ///< that explain themselves

private:
    void goBack(bool isLeaving);
    void createButtons();
    void setTexts() override;

    const KrNewsHandler::List& list() const { return _type == KrNewsHandler::NEWS_TYPE_STICKY ? _news.sticky : _news.regular; }
    // A negative slot turns into a huge size_t and fails the same test as one past the end, so
    // both give null. The pointer leads into _news and is good only until the next refresh
    // replaces the lists.
    const KrNewsItemData* item() const { return size_t(_slot) < list().size() ? &list()[size_t(_slot)] : nullptr; }
    void show(uint32_t type, int slot);
    void clear();
    void showPages(size_t count);
    void showPicture(const std::string& link);
    void pictureLoaded() { mcSandClock.stopAt("animOff"); }
    void showWords(const KrNewsItemData& item);
    void showWinners(const SeasonWinners& winners);
    void showWinner(int place, const SeasonWinners& winners);
    // The text goes in with its markup working, so names that players have chosen belong in
    // writeName, which escapes them first.
    void write(std::string_view field, std::string_view text) { updateTextAndFormat(mcWeeklyWins.child(field), text); }
    void writeName(std::string_view field, std::string_view name) { updateTextInBox(mcWeeklyWins.child(field), escapeMarkup(name)); }

    Clip &mcWeeklyWins = child("mcWeeklyWins"), &mcIconsHolder = child("mcIconsHolder"), &mcTeller = child("mcTeller"),
         &mcSandClock = child("mcSandClock"), &mcNew = child("mcNew");
    TextField &txtHeadline = child("txtHeadline"), &txtNews = child("txtNews"), &txtDate = child("txtDate");
    Ref<KrButton> btnBack, btnNext, btnPrevious, btnBack2;

    KrNewsHandler::News _news;
    uint32_t _type = KrNewsHandler::NEWS_TYPE_STICKY, _subType = KrNewsHandler::NEWS_SUB_TYPE_REGULAR;
    int _slot = 0;
    Ref<KrExternalImage> _picture;
    // Flags and reward tiles are added to mcWeeklyWins, which outlives the piece shown. These
    // lists are how clear() finds them again.
    std::vector<Ref<Clip>> _flags;
    std::vector<Ref<KrTileListItem>> _rewards;
    int _ticksUntilClose = 0; // while there is nothing to show
};

namespace {
const ScreenClass<KrScreenNews> KR_SCREEN_NEWS;
constexpr int TICKS_OF_EMPTY_NEWS = 41;
constexpr int PLACES = 3;

std::string dateText(uint32_t seconds) {
    // Milliseconds are wanted here. The factor is a double because 32 bits would overflow after
    // about 4.29 million seconds. In the result months count from 0 and years from 1900, so a
    // tm_mon of 0 and a tm_year of 110 are written as 1 / 2010.
    const std::tm date = localTime(seconds * 1000.);
    return std::to_string(date.tm_mday) + " / " + std::to_string(date.tm_mon + 1) + " / " + std::to_string(date.tm_year + 1900);
}

// The category comes before the content: a piece of the image category stays a special sale even
// if its text can be read as a list of winners.
uint32_t subTypeOf(const KrNewsItemData& item, bool hasWinners) {
    if (item.category == KrNewsHandler::NEWS_CATEGORY_IMAGE) return KrNewsHandler::NEWS_SUB_TYPE_SPECIAL_SALE;
    if (item.category == KrNewsHandler::NEWS_CATEGORY_WEB_VIEW) return KrNewsHandler::NEWS_SUB_TYPE_WEB_VIEW;
    return hasWinners ? KrNewsHandler::NEWS_SUB_TYPE_SEASON_RESULTS : KrNewsHandler::NEWS_SUB_TYPE_REGULAR;
}
}

KrScreenNews::KrScreenNews() {
    member("btnBack", btnBack);
    member("btnNext", btnNext);
    member("btnPrevious", btnPrevious);
    member("btnBack2", btnBack2);
    // The name is bound to goBack with false already filled in, so it does the same as
    // backClicked().
    handler("backClicked", &KrScreenNews::goBack, {false});
    handler("nextClicked", &KrScreenNews::nextClicked);
    handler("previousClicked", &KrScreenNews::previousClicked);
    handler("mouseHitAreaClickedSub", &KrScreenNews::mouseHitAreaClickedSub);
    handler("rewardsTileListItems", &KrScreenNews::rewards);
}

void KrScreenNews::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("news");
}

void KrScreenNews::refreshScreen() {
    // The buttons are made once, at the first refresh, and btnBack serves as the sign that they
    // exist. They have to come before the texts, as setTexts() writes to btnBack without a check.
    if (!btnBack) createButtons();
    languageUpdate();
    const bool isAskedFor = !screensM->screenTransitionsManager()->prevScreen.empty(); // the login leads here from nowhere
    // The argument is false only if the player came from no other screen and no news has been
    // displayed in this session.
    _news = dataM->newsHandler->getNews(isAskedFor || dataM->newsHandler->newsDisplayedThisSession());
    // If both lists are empty this asks for slot 0 of the regular ones, finds no item and so
    // starts the countdown to closing.
    show(_news.sticky.empty() ? KrNewsHandler::NEWS_TYPE_REGULAR : KrNewsHandler::NEWS_TYPE_STICKY, 0);
}

void KrScreenNews::createButtons() {
    createButton("btnBack", "regular", {.caption = getScreenText("close"), .colour = "blue"});
    createButton("btnNext", "pictureE", {.colour = "orange", .picture = "interface_forward"});
    createButton("btnPrevious", "pictureE", {.colour = "orange", .picture = "interface_backward"});
    createButton("btnBack2", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenNews::backClicked}});
}

void KrScreenNews::setTexts() {
    btnBack->setButtonName(getScreenText("close"));
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    updateTextAndFormat(mcNew.child("txtNew"), getGeneralText("newCaps"));
    write("txtTitle_clans", getScreenText("weeklyClansTitle"));
    write("txtTitle_players", getScreenText("weeklyPlayersTitle"));
    write("txtRewards", getScreenText("weeklyRewards"));
}

// What is shown.

void KrScreenNews::show(uint32_t type, int slot) {
    // Comes before any choice of what to show, so that no branch below has to know what the
    // previous piece left behind.
    clear();
    _type = type;
    _slot = slot;
    const KrNewsItemData* shown = item();
    // The pointer serves as the condition: null hides the whole screen.
    setVisible(shown);
    if (!shown) {
        // After 41 ticks onEnterFrameTrigger() calls backClicked(). As there is no item then,
        // goBack() skips the walk through the lists and leaves.
        _ticksUntilClose = TICKS_OF_EMPTY_NEWS;
        return;
    }
    const auto winners = SeasonWinners::read(shown->newsText);
    // Season results are chosen only when the winners could be read, which is what makes it right
    // to dereference them below.
    _subType = subTypeOf(*shown, winners.has_value());
    if (_subType == KrNewsHandler::NEWS_SUB_TYPE_SEASON_RESULTS)
        showWinners(*winners);
    else if (_subType != KrNewsHandler::NEWS_SUB_TYPE_REGULAR || !shown->imageUrl.empty())
        showPicture(shown->imageUrl);
    else
        showWords(*shown);

    const bool isRegular = type == KrNewsHandler::NEWS_TYPE_REGULAR;
    btnBack2->setVisible(!isRegular);
    // With three regular pieces, slot 0 hides the next button and shows the previous one, since 1
    // < 3. Slot 2 does the opposite, since 3 < 3 fails. Sticky pieces have neither.
    btnNext->setVisible(isRegular && slot > 0);
    btnPrevious->setVisible(isRegular && size_t(slot) + 1 < list().size());
    mcNew.setVisible(isRegular && dataM->newsHandler->isNewsItemNew(slot));
    // For sticky pieces the count is 0, which still removes the dots that were there.
    showPages(isRegular ? list().size() : 0);
}

/// A dot for each of the news, the newest on the right, as the arrows lead.
void KrScreenNews::showPages(size_t count) {
    constexpr size_t MOST = 8;
    constexpr double DISTANCE = 24;
    Container& pages = *find<Container>("mcPages");
    pages.removeChildren();
    // The count is tested in the loop condition, so a single piece or more than eight give no dots
    // at all. Three pieces put dots at 0, -24 and -48, and slot 2 marks the leftmost.
    for (size_t page = 0; count > 1 && count <= MOST && page < count; ++page) {
        const auto dot = makeClip("newsPage");
        dot->stopAt(page == size_t(_slot) ? "shown" : "other");
        dot->setX(-DISTANCE * double(page));
        pages.addChild(dot);
    }
}

// Each list is emptied before its elements are removed, so rewards() no longer offers tiles that
// are on their way out. Both show() and removeMe() rely on this, and calling it with nothing on
// the stage does no harm to the lists.
void KrScreenNews::clear() {
    for (const auto& flag : std::exchange(_flags, {})) flag->removeFromParent();
    for (const auto& tile : std::exchange(_rewards, {})) tile->removeMe();
    if (const auto picture = std::exchange(_picture, nullptr)) picture->removeFromParent();
    mcSandClock.stopAt("animOff");
    mcWeeklyWins.setVisible(false);
    mcTeller.setVisible(false);
    for (TextField* text : {&txtHeadline, &txtNews, &txtDate}) updateTextAndFormat(*text, "");
}

void KrScreenNews::showPicture(const std::string& link) {
    const Node& sizer = child("mcSizer_externalImage");
    // Switched on before the picture is asked for. The other way round, a picture that reported at
    // once would have its "animOff" overwritten and the clock would go on running.
    mcSandClock.stopAt("animOn");
    _picture =
        KrExternalImagesManager::gi()->createExternalImage(link, sizer.width(), sizer.height(), {this, &KrScreenNews::pictureLoaded});
    _picture->setPosition(sizer.position());
    mcIconsHolder.addChild(_picture);
}

// The headline gets a height of 50. If its letters have to shrink below 22 for that, it is split
// into two lines and fitted anew, then placed to end 10 above the news text: a fitted height of 45
// puts it at 152 - 10 - 45 = 97. The news text gets the 198 between 152 and 350.
void KrScreenNews::showWords(const KrNewsItemData& item) {
    constexpr double HEADLINE = 50, SMALL = 22, GAP = 10, TOP = 152, BOTTOM = 350;
    mcTeller.setVisible(true);
    updateTextAndFit(txtHeadline, item.newsTitle, HEADLINE);
    if (txtHeadline.format().size < SMALL) {
        const auto [first, second] = TextUtils::splitStringToTwoLines(item.newsTitle);
        placeRows(txtHeadline, TOP - GAP - updateTextAndFit(txtHeadline, first + "<BR>" + second, HEADLINE));
    }
    updateTextAndFit(txtNews, item.newsText, BOTTOM - TOP);
    placeRows(txtNews, TOP);
    updateTextAndFormat(txtDate, dateText(item.startDate));
}

void KrScreenNews::showWinners(const SeasonWinners& winners) {
    mcWeeklyWins.setVisible(true);
    for (int place = 1; place <= PLACES; ++place) showWinner(place, winners);
    // The item is there, because show() has checked it before coming here. This date is the field
    // inside mcWeeklyWins, not the member of the same name.
    write("txtDate", dateText(item()->startDate));
    for (const int32_t itemID : winners.itemIDs) {
        // The place is numbered by the tiles already made, not by the position in the list, so an
        // item the database lacks leaves no gap: if the second of three is unknown, the third goes
        // to mcSizer_item2. The first missing sizer ends the row, and further items are dropped.
        const Node* sizer = mcWeeklyWins.find("mcSizer_item" + std::to_string(_rewards.size() + 1));
        if (!sizer) break;
        if (!dataM->itemsDB[itemID]) continue;
        const auto tile = dataM->itemTiles->createItemTileListItem(itemID, sizer->width());
        tile->setPosition(sizer->position());
        mcWeeklyWins.addChild(tile);
        _rewards.push_back(tile);
    }
}

// Fills every field of the place even when nobody holds it, because clear() hides the table but
// doesn't empty it, and old names would come back. With two players, place 3 has index 2, so its
// name and gold are blank and the gold picture is hidden. A missing clan is treated as an empty
// one.
void KrScreenNews::showWinner(int place, const SeasonWinners& winners) {
    const std::string number = std::to_string(place);
    const auto index = size_t(place - 1);
    const SeasonWinners::Clan clan = index < winners.clans.size() ? winners.clans[index] : SeasonWinners::Clan();
    const bool hasPlayer = index < winners.players.size();
    writeName("txtClan" + number, TextChanges::getCensoredString(clan.name));
    writeName("txtPlayer" + number,
              hasPlayer ? number + ") " + TextChanges::getCensoredString(winners.players[index].name) : std::string());
    write("txtGold" + number, hasPlayer ? winners.players[index].gold : "");
    mcWeeklyWins.find("mcGold" + number)->setVisible(hasPlayer);
    // No flag may come back, and then the place simply stays without one.
    if (const auto flag = KrClanFlag::make(clan.flag, *mcWeeklyWins.find("mcSizer_flag" + number))) {
        mcWeeklyWins.addChild(flag);
        _flags.push_back(flag);
    }
}

// Where it leads.

void KrScreenNews::mouseHitAreaClickedSub() {
    const KrNewsItemData* shown = item();
    if (!shown) return;
    // The target and item are copied, so following them doesn't depend on the piece still being
    // there. The subtype is read when the action is done and becomes part of its name.
    const auto follow = [this, target = shown->clickTarget, itemID = shown->clickTargetItemID] {
        KrSpecialOffersManager::gi()->doAction("News_" + std::to_string(_subType), target, itemID);
    };
    // A link to a page goes before everything else, whatever the subtype. Without one, a web view
    // piece carries its address in the title, a sale picture works only while a sale is active,
    // and a regular piece needs a target above 0. Season results then lead nowhere.
    if (!shown->newsPageLink.empty()) return screensM->screenNavigation->openWebView(shown->newsPageLink);
    if (_subType == KrNewsHandler::NEWS_SUB_TYPE_WEB_VIEW && !shown->newsTitle.empty())
        screensM->screenNavigation->openWebView(shown->newsTitle);
    else if (_subType == KrNewsHandler::NEWS_SUB_TYPE_SPECIAL_SALE && KrSalesManager::gi()->isSaleActive(dataM->currentTime()))
        follow();
    else if (_subType == KrNewsHandler::NEWS_SUB_TYPE_REGULAR && shown->clickTarget > 0)
        follow();
}

// Closing.

void KrScreenNews::goBack(bool isLeaving) {
    // With two sticky and three regular pieces, closing leads from sticky slot 0 to sticky slot 1,
    // then to regular slot 0, and the next closing leaves. Passing true skips both this walk and
    // the return to the options.
    if (!isLeaving && _type == KrNewsHandler::NEWS_TYPE_STICKY && item()) {
        if (size_t(_slot) + 1 < _news.sticky.size()) return show(KrNewsHandler::NEWS_TYPE_STICKY, _slot + 1);
        if (!_news.regular.empty()) return show(KrNewsHandler::NEWS_TYPE_REGULAR, 0);
    }
    KrScreenTransitionsManager& hub = *screensM->screenTransitionsManager();
    if (hub.prevScreen == SCR_EXTRA_OPTIONS && !isLeaving) {
        removeMe();
        return hub.extraOptions();
    }
    // Removal is handed to the black screen as a callback instead of being done here, so the news
    // isn't taken away before the cover is asked for.
    screensM->screenBlack()->activateBlackScreen({this, &KrScreenNews::removeMe}); // there is nothing behind it
    hub.mainMenu();
}

// Both ways out of goBack() end here, so this is where the news is reported as displayed. The
// tiles, flags and picture are cleared before the base class removes the screen.
void KrScreenNews::removeMe() {
    dataM->newsHandler->newsDisplayed();
    clear();
    KrBaseScreen::removeMe();
}

void KrScreenNews::onEnterFrameTrigger() {
    // The first test keeps the counter resting at 0, so the closing happens once, on the tick that
    // takes it from 1 to 0.
    if (_ticksUntilClose > 0 && --_ticksUntilClose == 0) backClicked();
}
