// How the lines of `KrChatData` read.

#include "client/account/LoginData.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/chat/KrChatData.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/Markup.h"

/// As the list of channels calls it.
std::string KrChatData::getCurrentChannelText() const {
    // The id decides where the name comes from: 0 takes a fixed text, the other languages and the
    // clan take the name in `_channels`, and any other id is looked up in `playersData`. A player
    // who isn't known there leaves the name empty, so that %CHANNEL% is replaced by nothing.
    const uint32_t id = currentChannelPlayerID;
    const int32_t slot = getChannelSlot(id);
    const auto player = playersData.find(id);
    // A channel that isn't listed has a negative slot, which must not become an index.
    const std::string listed = slot >= 0 ? _channels[size_t(slot)].name : "";
    const std::string name = id == 0                             ? getSpecificText("multiplayerChat_globalChannel")
                             : id < CHAT_LANGUAGES               ? listed
                             : id == CHAT_CLAN_CHANNEL_PLAYER_ID ? coloured(COLOR_FRIEND, listed)
                             : player != playersData.end()       ? escapeMarkup(player->second.playerName)
                                                                 : "";
    return TextChanges::replaceStringInText(getSpecificText("multiplayerChat_currentChannel"), "%CHANNEL%", name);
}

namespace {
// Cuts at each comma and keeps empty fields: "a,,b" gives three, and an empty text gives one empty
// field. So there is always a first field, which `announcement` reads without asking.
std::vector<std::string> split(std::string_view text) {
    std::vector<std::string> fields;
    for (size_t end = 0; end != text.npos; text.remove_prefix(end == text.npos ? 0 : end + 1)) {
        end = text.find(',');
        fields.emplace_back(text.substr(0, end));
    }
    return fields;
}

/// How a letter is read, by its first byte: 1 to the left, as Arabic and Hebrew are, -1 to the right, 0 for signs and digits.
int directionOf(char first) {
    if (hasArabic({&first, 1})) return 1;
    // Bytes that continue a UTF-8 letter, 0x80 to 0xBF, are outside the range below and give 0, as
    // do lead bytes from 0xF0 on, with which emoji begin. "é" begins with 0xC3 and gives -1.
    const auto byte = uint8_t(first);
    const bool isLatin = (byte >= 'A' && byte <= 'Z') || (byte >= 'a' && byte <= 'z');
    const bool isOther = byte >= 0xC3 && byte <= 0xED && byte != 0xE2; // with which dashes begin
    return isLatin || isOther ? -1 : 0;
}

/// Above 0 where most of them are read to the left. A link is one word.
int directionOfWords(std::string_view text) {
    // `word` keeps the direction of the present word until the next space, so only the first byte
    // that has one counts: "(ok) 12 fine" gives -1, 0 and -1, together -2.
    int sum = 0, word = 0;
    for (const char byte : text) {
        if (byte == ' ') {
            word = 0;
        } else if (word == 0) {
            word = directionOf(byte);
            sum += word;
        }
    }
    return sum;
}
}

/// What the server tells in a player's name. It comes from outside like any other line: one that can't be understood says nothing.
std::string KrChatData::announcement(std::string_view message) const {
    // The prefix is cut off by its length alone, so callers have to check first that the message
    // begins with it.
    message.remove_prefix(MSG_ANNOUNCEMENT_PREFIX.size());
    if (message.empty()) return "";
    // The last character is dropped, whatever it is; the fields are what stands between it and the
    // prefix.
    std::vector<std::string> fields = split(message.substr(0, message.size() - 1));
    const std::string text = getSpecificText("chatAnnouncement_" + fields[0]);
    const auto numberAt = [&](size_t place) { return Value(fields[place]).toInt(); };
    if (fields[0] == "gotItem") {
        // The reference is null both when the number is missing and when no item is found for it;
        // either way nothing is announced.
        const auto item = fields.size() > 1 ? dataM->itemsDB[numberAt(1)] : Ref<KrItemData>();
        if (!item) return "";
        try {
            return TextChanges::replaceStringInText(text, "%ITEM%",
                                                    coloured(ItemRarityResolver::getItemTierColor(item->specialStatus),
                                                             escapeMarkup(KrLanguageManager::gi()->getItemNameByItemData(*item))));
        } catch (const std::exception&) { // a rarity without a colour
            return "";
        }
    }
    if (fields[0] == "clearedChapter") {
        // Both the chapter and the mode are needed: the fields "clearedChapter", "3" and "1" fill
        // in the text `missionWorldMap_chapter3` and the one for mode 1.
        if (fields.size() < 3) return "";
        return TextChanges::fillText(text, {{"%CHAPTER%", getSpecificText("missionWorldMap_chapter" + fields[1])},
                                            {"%DIFFICULTY%", KrScreenMissionDifficulty::getTextForMode(numberAt(2))}});
    }
    return text;
}

std::string KrChatData::getMessageText(const KrChatMessageData& line) const {
    if (line.type != MSG_TYPE_REGULAR) return line.message; // ours, with markup
    if (line.message.starts_with(MSG_ANNOUNCEMENT_PREFIX)) return announcement(line.message);
    // The name is asked, too, because `lineMarkup` puts it before the text in the same row.
    if (!hasArabic(line.name + line.message)) return escapeMarkup(line.message);
    // A name in other letters would mix up a sentence, also one that it begins with.
    constexpr const char *TO_THE_RIGHT = "\u2066", *TO_THE_LEFT = "\u2067", *OWN_DIRECTION = "\u2068", *END = "\u2069";
    std::vector<TextChanges::Filling> names; // those of players may have several words, and say nothing of the sentence
    for (const auto& [id, player] : playersData) names.emplace_back(player.playerName, "");
    const int words = directionOfWords(TextChanges::fillText(line.message, std::move(names)));
    // These are Unicode isolates: what stands between them is ordered by itself and leaves the
    // name before it alone. Three Arabic words and a Latin one sum up to 2 and run to the left; at
    // 0 the first letter with a direction decides. They stay outside the escaping, as they belong
    // to us and not to the message.
    return (words > 0 ? TO_THE_LEFT : words < 0 ? TO_THE_RIGHT : OWN_DIRECTION) + escapeMarkup(line.message) + END;
}

std::string_view KrChatData::getMessageTextSeparator(const KrChatMessageData& line) const {
    // The name is the beginning of an announcement's sentence, so only a space may follow it.
    return line.type == MSG_TYPE_REGULAR && line.message.starts_with(MSG_ANNOUNCEMENT_PREFIX) ? " " : " : ";
}

double KrChatData::textSize() {
    using Languages = KrLanguageManager;
    constexpr std::array LARGE{Languages::LANGUAGE_RUSSIAN, Languages::LANGUAGE_ITALIAN, Languages::LANGUAGE_PORTUGUESE,
                               Languages::LANGUAGE_SPANISH, Languages::LANGUAGE_POLISH};
    return std::ranges::count(LARGE, KrDataManager::gi()->languageID) > 0 ? 17 : 15;
}

std::string KrChatData::lineMarkup(const KrChatMessageData& line) const {
    std::string_view name = COLOR_REGULAR_PLAYER, text = COLOR_TEXT;
    // A clan id of 0 means no clan. Without the test for it below, two players without a clan
    // would pass for clanmates.
    const uint32_t ownClan = dataM->myProfile()->clan->clanID, sender = line.fromPlayerID;
    const auto player = playersData.find(sender);
    // The first case that fits wins, so their order is a ranking: an admin in the player's own
    // clan gets the friend's colour, and the own lines keep theirs in every channel. The clan
    // channel is asked as well, for senders whom `playersData` doesn't have.
    if (line.type == MSG_TYPE_CLAN_MESSAGE_ALERT)
        name = text = COLOR_CLAN_MESSAGE;
    else if (line.type != MSG_TYPE_REGULAR)
        name = text = COLOR_SERVER;
    else if (sender == dataM->loginData->userID)
        name = COLOR_SELF;
    else if (ownClan > 0 && player != playersData.end() && player->second.clanID == ownClan)
        name = COLOR_FRIEND;
    else if (line.toPlayerID == CHAT_CLAN_CHANNEL_PLAYER_ID)
        name = COLOR_FRIEND;
    else if (dataM->loginData->isPlayerIDAdmin(sender))
        name = COLOR_ADMIN_LIGHT;
    const bool namesItself = line.type == MSG_TYPE_BATTLE_INVITATION || line.type == MSG_TYPE_CLAN_INVITATION;
    // The text of an invitation contains the name already, so it isn't put in front again.
    if (namesItself) return coloured(text, getMessageText(line));
    const bool isAnnouncement = line.type == MSG_TYPE_REGULAR && line.message.starts_with(MSG_ANNOUNCEMENT_PREFIX);
    const bool runsLeft = dataM->languageID == KrLanguageManager::LANGUAGE_SAUDI_ARABIA;
    const std::string_view direction = !isAnnouncement ? "" : runsLeft ? "\u200F" : "\u200E"; // or the name would turn the sentence round
    return std::string(direction) + coloured(name, escapeMarkup(line.name)) +
           coloured(text, std::string(getMessageTextSeparator(line)) + getMessageText(line));
}
