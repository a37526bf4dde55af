/*
 * Turns a news record from the server into typed fields, and the text of a season's results into
 * lists of winners. The constructor copies the record, and `translate` may then replace title,
 * text and picture with those of one language. `SeasonWinners::read` stands apart from that: it
 * cuts a text at the known tags and hands each tag, with the value behind it, to `add`, which
 * fills the lists.
 */
#include "client/menu/KrNewsItemData.h"

#include "client/utils/TextUtils.h"
#include "runtime/base/Words.h"
#include "runtime/text/Capitals.h"

#include <array>

namespace {
constexpr uint32_t EVERY_PLATFORM = 0, ANDROID = 3;
constexpr std::string_view SEASON = "[WEEKLY]";
// The length of each entry in TAGS. Text is cut by this number, so a tag of another length would
// not be found.
constexpr size_t TAG_SIZE = 7;
constexpr std::array<std::string_view, 5> TAGS{"[CNAME]", "[CFLAG]", "[ITEMS]", "[PNAME]", "[PGOLD]"};

// What counts as false becomes an empty string and not its written form.
std::string textOf(const Value& value) { return value.toBool() ? value.toText() : ""; }

/// Any other "[" is a character.
size_t findTag(std::string_view text) {
    // In "[x][PNAME]Bob" the bracket at 0 begins no tag, so the result is 3.
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1))
        if (std::ranges::count(TAGS, text.substr(at, TAG_SIZE))) return at;
    return text.npos;
}

void add(SeasonWinners& winners, std::string_view tag, std::string_view value) {
    if (tag == "[CNAME]") {
        winners.clans.push_back({std::string(value), ""});
    } else if (tag == "[PNAME]") {
        winners.players.push_back({std::string(value), ""});
    } else if (tag == "[CFLAG]") {
        // A flag belongs to the clan named last before it; with no clan yet, it is dropped. Gold
        // and players work alike.
        if (!winners.clans.empty()) winners.clans.back().flag = value;
    } else if (tag == "[PGOLD]") {
        if (!winners.players.empty()) winners.players.back().gold = TextUtils::getNumberWithComma(Value(value).toInt());
    } else {
        // "12,15" adds 12 and 15.
        for (const std::string_view id : partsOf(value, ',')) winners.itemIDs.push_back(Value(id).toInt());
    }
}
}

KrNewsItemData::KrNewsItemData(const Value& item)
    : newsID(item["newsID"].toUint()), dataID(item["dataID"].toUint()), priority(item["priority"].toUint()),
      languageID(item["languageID"].toUint()), newsTitle(textOf(item["newsTitle"])), newsText(textOf(item["newsText"])),
      imageUrl(textOf(item["imageUrl"])), newsPageLink(textOf(item["newsPageLink"])), startDate(item["startDate"].toUint()),
      duration(item["duration"].toUint()), sticky(item["sticky"].toInt() == 1), category(item["category"].toUint()),
      clickTarget(item["clickTarget"].toUint()), clickTargetItemID(item["clickTargetItemID"].toUint()), platform(item["platform"].toUint()),
      inLanguages(item["inLanguages"]) {
    learnWordsOfServer(newsTitle);
}

void KrNewsItemData::translate(std::string_view language) {
    const Value& texts = inLanguages[language];
    // Without texts in this language the present ones stay. With them all three are replaced, even
    // by empty strings.
    if (!texts.isObject()) return;
    newsTitle = textOf(texts["newsTitle"]);
    newsText = textOf(texts["newsText"]);
    imageUrl = textOf(texts["imageUrl"]);
    learnWordsOfServer(newsTitle);
}

bool KrNewsItemData::isForThisPlatform() const { return platform == EVERY_PLATFORM || platform == ANDROID; }

std::optional<SeasonWinners> SeasonWinners::read(std::string_view text) {
    if (!text.starts_with(SEASON)) return std::nullopt;
    SeasonWinners winners;
    // "[WEEKLY][CNAME]Foxes[CFLAG]7" has its first tag at 8. Cutting 15 characters leaves
    // "Foxes[CFLAG]7", whose next tag at 5 ends the name. The last value runs to the end of the
    // text.
    for (size_t at = findTag(text); at != text.npos; at = findTag(text)) {
        const std::string_view tag = text.substr(at, TAG_SIZE);
        text.remove_prefix(at + TAG_SIZE);
        // A tag that ends the text has no value and adds nothing.
        if (!text.empty()) add(winners, tag, text.substr(0, findTag(text)));
    }
    return winners;
}
