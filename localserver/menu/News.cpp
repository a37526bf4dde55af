/*
 * Puts together the news that a player gets at login, and handles the end of an arena season.
 * addInitialData() gathers the current sale, the pieces of `news.json` that have begun for this
 * player and the last seasons, newest first. tellOfSeason() only marks the winners in their
 * accounts and stores the season in the "news" record; welcome() pays out later and clears the
 * marks. The addresses of pictures carry a key under which NewsPictures remembers the words to
 * draw.
 */
#include "localserver/menu/News.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/clans/Clan.h"
#include "localserver/clans/ClanData.h"
#include "localserver/players/PastWeeks.h"
#include "localserver/players/Rankings.h"
#include "localserver/shop/Offers.h"

#include <sstream>

namespace {
constexpr const char *RECORD = "news", *FIRST_DAY = "firstDay", *SEASONS = "seasons", *MEDALS = "medals", *PRIZE = "arenaPrize",
                     *CLAN_PRIZE = "bestClanPrize";
constexpr size_t MOST_SEASONS = 3, PLACES = 3;
constexpr int32_t REWARD_INCREASE = 2; // a kind of sale
constexpr double TWO_WEEKS = 14 * SECONDS_OF_A_DAY;

const ServerAreaClass<News> NEWS;

const Value& data() {
    static const Value data = LocalServer::data("news.json");
    return data;
}
const Value& prizes() { return data()["prizesOfBestPlayers"]; }

// Texts are looked up by their English wording, so changing that wording in one place loses its
// translations. What has no translation stays English, which is also how "us" gets its text.
Value inLanguage(const Value& english, const Value& language) {
    const Value& translated = data()["translations"][english.toText()][language.toText()];
    return translated.isNothing() ? english : translated;
}

/// In the player's language, and beside it in all others, for he may change it.
template<class Texts> void addTexts(Value& item, const Value& language, Texts textsIn) {
    // The codes are taken from the first translated text alone, so that one has to be there and to
    // have every language that is to be offered.
    static const std::vector<std::string> languages = [] {
        std::vector<std::string> languages{"us"};
        for (const auto& [code, text] : (*data()["translations"].fields().begin()).value.fields()) languages.emplace_back(code);
        return languages;
    }();
    // Replaces the English fields that came with a copied piece by those in the player's language.
    const Value own = textsIn(language);
    for (const auto& [name, text] : own.fields()) item.set(name, text);
    Value all = Value::object();
    for (const std::string& code : languages) all.set(code, textsIn(code));
    item.set("inLanguages", all);
}

/// What clients show among the rules of seasons.
const std::vector<int32_t>& prizeOfBestClan() {
    static const std::vector<int32_t> items = [] {
        std::istringstream list(LocalServer::general()["weeklyTopClanRewards"].toText());
        std::vector<int32_t> items;
        // A list like "101,102" becomes 101 and 102; a comma at the end adds nothing.
        for (std::string item; std::getline(list, item, ',');) items.push_back(Value(item).toInt());
        return items;
    }();
    return items;
}

/// What the client reads winners from.
std::string winnersText(const std::vector<WorldPlayer>& players, const std::vector<const Clan*>& clans) {
    // Clans come first, then players with their gold, then the items that all winners get. With
    // fewer than three clans or players the text just has fewer entries.
    std::string text = "[WEEKLY]";
    for (size_t place = 0; place < std::min(PLACES, clans.size()); ++place)
        text += "[CNAME]" + clans[place]->name + "[CFLAG]" + clans[place]->settings.flag;
    for (size_t place = 0; place < std::min(PLACES, players.size()); ++place)
        text += "[PNAME]" + players[place].name + "[PGOLD]" + prizes()["gold"][place].toText();
    text += "[ITEMS]";
    for (const Value& itemID : prizes()["items"].items()) text += itemID.toText() + ",";
    return text;
}
}

void News::keep(std::string_view name, const Value& value) {
    // The whole record is read, changed in one field and written back, so the other fields
    // survive. Before the first use there is no object yet.
    Value record = _server.records()[RECORD];
    if (!record.isObject()) record = Value::object();
    record.set(name, value);
    _server.records().set(RECORD, record);
}

double News::firstDay() {
    // Set once, at the first call, and stored. The days of all pieces count from it, so a new
    // value would move every piece in time.
    if (!_server.records()[RECORD].has(FIRST_DAY)) keep(FIRST_DAY, worldDay());
    return _server.records()[RECORD][FIRST_DAY].toReal();
}

/// Clients greet players with what is younger than the last that they have read. So what is for those who have come so far begins for each
/// of them when it is first told.
static double startFor(Account& account, const Value& piece, double start) {
    constexpr const char* SINCE = "newsAfterChapters";
    // A piece that is still to come must not note a time yet: addInitialData() does not tell it,
    // and the player would later seem to have had it since then.
    if (!piece.has("afterChapter") || start > worldTime()) return start;
    // A reference into the account, so the moment noted at the first telling is found again at
    // each later login.
    Value& since = account.state.at(SINCE).at(piece["afterChapter"].toText());
    if (since.isNothing()) since = worldTime();
    return since.toReal();
}

void News::addInitialData(ClientLink& client, Value& message) {
    const Value language = client.account->state["language"];
    std::vector<Value> news;
    // Comes first, so that with equal start dates the sale stays ahead of the pieces.
    addSale(*client.account, news);
    for (const Value& piece : data()["news"].items()) {
        if (piece.has("afterChapter") && !isChapterDone(*client.account, piece["afterChapter"].toUint())) continue;
        Value item = piece;
        addTexts(item, language, [&](const Value& code) {
            Value texts = Value::object();
            for (const char* text : {"newsTitle", "newsText"})
                if (piece.has(text)) texts.set(text, inLanguage(piece[text], code));
            // Needs the title that the loop above has put in, as it is drawn on the picture. Each
            // language therefore has an address of its own.
            if (piece.has("picture")) texts.set("imageUrl", addressOf(piece["picture"].toText(), texts["newsTitle"].toText()));
            return texts;
        });
        // Counts what is in the list so far: behind a sale the first piece is 2, and a piece that
        // is not added leaves its number to the next.
        item.set("newsID", int32_t(news.size() + 1));
        // In seconds: with a first day of 20000, a piece of day 3 starts at day 20003 since 1970.
        item.set("startDate", startFor(*client.account, piece, (firstDay() + piece["day"].toReal(0)) * SECONDS_OF_A_DAY));
        item.set("duration", piece["days"].toReal(3650) * SECONDS_OF_A_DAY);
        if (piece.has("page")) item.set("newsPageLink", _server.pages() + piece["page"].toText());
        if (item["startDate"].toReal() <= worldTime()) news.push_back(item);
    }
    const Value record = _server.records()[RECORD];
    for (const Value& season : record[SEASONS].items())
        news.push_back(Value::object({{"newsText", season["text"]}, {"startDate", season["end"]}, {"duration", TWO_WEEKS}}));
    // Equal dates keep the order in which they were added: sale, pieces, seasons.
    std::ranges::stable_sort(news, std::greater(), [](const Value& item) { return item["startDate"].toReal(); });
    message.set("news", Value::list(news));
}

std::string News::addressOf(const std::string& picture, const std::string& words, const std::string& number) {
    // Asking for the key also registers the words, so the picture can be drawn when a client loads
    // this address.
    return "https://" + _server.webDomain() + "/news/" + picture + ".png?" + pictures.keyFor(words, number);
}

/// As the banner says it. Half the time for each unit of fuel makes twice as many.
static std::string effectOf(const Value& sale) {
    constexpr int32_t ALL = 100; // percent
    const int32_t effect = sale["saleEffect"].toInt();
    // At 100 percent the time would be nothing and the division below would be by 0, so that case
    // is shown as a plain reduction.
    const bool savesTime = sale["saleStoreSection"] == int32_t(FuelTime) && effect < ALL;
    const bool isGain = savesTime || sale["saleType"] == REWARD_INCREASE;
    // 50 percent less time gives 50 * 100 / 50, "+100%"; 20 percent less gives 20 * 100 / 80,
    // "+25%". Other sales show their number as it is.
    return (isGain ? "+" : "-") + std::to_string(savesTime ? effect * ALL / (ALL - effect) : effect) + "%";
}

/// Among the others: the `newsImageLink` of a sale would greet the player at each login, though he has read it.
void News::addSale(const Account& account, std::vector<Value>& news) {
    constexpr int32_t SALE = 1; // a category of news
    const Value sale = saleFor(account);
    const std::string section = sale["saleStoreSection"].toText();
    const Value& words = data()["sales by saleStoreSection"][section];
    if (words.isNothing()) return; // packs have an offer of their own
    const std::string number = effectOf(sale);
    // Sales count their duration in hours, news in seconds.
    Value item = Value::object({{"category", SALE}, {"startDate", sale["startDate"]}, {"duration", sale["duration"].toReal() * 3600}});
    for (const char* field : {"clickTarget", "clickTargetItemID"}) item.set(field, sale[field]);
    addTexts(item, account.state["language"], [&](const Value& code) {
        return Value::object({{"imageUrl", addressOf("sale" + section, inLanguage(words, code).toText(), number)}});
    });
    news.push_back(item);
}

Value News::medals() const {
    const Value medals = _server.records()[RECORD][MEDALS];
    // Before the first season has ended there is nothing stored, and callers get an empty list to
    // add to.
    return medals.isList() ? medals : Value::list();
}

void News::tellOfSeason() {
    // Pays what is still marked, since the marks set below would overwrite an earlier place.
    for (const Ref<Account>& account : _server.accounts().all()) welcome(*account); // who has been away keeps what he won before
    const auto players = rankPlayers(_server);
    // Places are stored from 1, because 0 stands for no prize. Ranked players without an account
    // are passed over.
    for (size_t place = 0; place < std::min(PLACES, players.size()); ++place)
        if (players[place].account) players[place].account->state.set(PRIZE, int32_t(place + 1));
    std::vector<uint32_t> playerIDs;
    for (const WorldPlayer& player : players) playerIDs.push_back(player.id);
    const auto clans = rankClans(_server);
    if (!clans.empty())
        for (const Clan::Member& member : clans.front()->members)
            if (const auto account = _server.accounts().withID(member.playerID)) account->state.set(CLAN_PRIZE, true);
    Value medals = this->medals();
    medals.add(winnersOfSeason(std::move(playerIDs), clans));
    keep(MEDALS, medals);

    // The newest goes first and at most two earlier ones follow, so the oldest drops out once
    // there are three.
    std::vector<Value> seasons{Value::object({{"end", worldTime()}, {"text", winnersText(players, clans)}})};
    const Value record = _server.records()[RECORD];
    for (const Value& earlier : record[SEASONS].items())
        if (seasons.size() < MOST_SEASONS) seasons.push_back(earlier);
    keep(SEASONS, Value::list(seasons));
    _server.keepSoon();
}

void News::welcome(Account& account) {
    if (account.state[CLAN_PRIZE].toBool()) {
        // The mark is cleared so that the next visit does not pay again.
        account.state.set(CLAN_PRIZE, false);
        for (const int32_t itemID : prizeOfBestClan()) account.addItem(itemID, 0);
    }
    const int32_t place = account.state[PRIZE].toInt();
    if (place <= 0) return;
    account.state.set(PRIZE, 0);
    // Only the gold depends on the place, with place 1 at index 0; the items are the same for all
    // three.
    gainGold(account, prizes()["gold"][size_t(place - 1)].toInt());
    for (const Value& itemID : prizes()["items"].items()) account.addItem(itemID.toInt(), 0);
}
