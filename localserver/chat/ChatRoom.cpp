/*
 * Decides which clients hear a line, and keeps the last lines of clans. A link is present while
 * its isInChat is set; whenever somebody comes or goes, everybody present gets the whole list
 * again, made-up players who are online included. say() cleans the text, checks the speaker's pace
 * and ban, and then chooses the listeners by the channel's number. Clan lines are kept in the
 * records as whole messages, and get their speakers' present names when a newcomer is told of
 * them.
 */
#include "localserver/chat/ChatRoom.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/chat/ChatBans.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/text/VisibleText.h"
#include "runtime/time/Timer.h"

namespace {
constexpr size_t MOST_LINES = 8; // in so many seconds; a client lets one through every one and a half
constexpr double SECONDS = 8;
constexpr size_t LAST_LINES = 30; // of a clan
constexpr std::string_view IS_AWAY = "KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT", HAS_NO_CLAN = "KRV_CLAN_NOT_IN_CLAN";

std::string recordOf(uint32_t clanID) { return "clanChat" + std::to_string(clanID); }

/// Without markup.
std::string lineFrom(std::string_view text) {
    constexpr int LONGEST = 200;
    std::string line(text);
    // announce() puts its own lines in angle brackets. As players' lines lose theirs here, nobody
    // can type an announcement.
    std::erase_if(line, [](char character) { return std::string_view("<>&^").find(character) != std::string_view::npos; });
    line = visibleText(line);
    // The limit counts characters, not bytes, so the place to cut has to be looked up. Trimming
    // comes after the cut, which may leave a space at the end; a text of nothing but spaces ends
    // up empty, and say() drops it.
    return std::string(trimmed(std::string_view(line).substr(0, characterOffset(line, LONGEST))));
}

const ServerAreaClass<ChatRoom> CHAT_ROOM;
}

ChatRoom::ChatRoom(LocalServer& server) : ServerArea(server), _othersCome(whenOthersCome()) { waitForOthers(); }

void ChatRoom::waitForOthers() {
    const double next = whenOthersCome();
    after(secondsUntil(next), this, &ChatRoom::waitForOthers);
    // If the timer fires while whenOthersCome() still gives the same time, nobody is told, and the
    // wait just starts again. The constructor fills _othersCome first for the same reason.
    if (std::exchange(_othersCome, next) != next) tellWhoIsThere();
}

void ChatRoom::enter(ClientLink& client) {
    // A client that enters twice gets the list again, but not its invitations.
    const bool isNew = !std::exchange(client.isInChat, true);
    _server.area<ArenaLobby>().letOthersFight();
    tellWhoIsThere(&client);
    if (isNew) _server.area<ArenaLobby>().invitations->tellAgain(client.account->id);
}

void ChatRoom::tellWhoIsThere(const ClientLink* newcomer) {
    Value present = Value::list();
    for (const Ref<ClientLink>& link : _server.links())
        if (link->isInChat) present.add(WorldPlayer::of(link->account).record(_server));
    for (const WorldPlayer& player : madeUpPlayers())
        if (isOnline(player, _server)) present.add(player.record(_server));
    const Value message = Value::object({{"playersInChannel", present}});
    for (const Ref<ClientLink>& link : _server.links()) {
        if (!link->isInChat) continue;
        Value told = message;
        const uint32_t clanID = _server.area<Clans>().idOf(link->account->id);
        // Only the newcomer gets the clan's kept lines; without a newcomer the pointer is null and
        // no link matches it.
        if (link == newcomer && clanID > 0) told.set("recentClanMessages", retold(lastLines(clanID)));
        link->send("KRV_CHAT_ENTER", told);
    }
}

void ChatRoom::exit(ClientLink& client) {
    leave(client);
    client.send("KRV_CHAT_EXIT");
}

void ChatRoom::leave(ClientLink& client) {
    // The flag is cleared before the others are told, so the list no longer has the one who
    // leaves. Leaving a second time tells nobody.
    if (std::exchange(client.isInChat, false)) tellWhoIsThere();
}

// A window that slides: after eight lines at the seconds 0 to 7, a ninth at 7.5 is refused; at 8
// the first has dropped out, and there is room again.
bool ChatRoom::mayTalk(uint32_t playerID) {
    const double now = Loop::current().now() / 1000;
    std::deque<double>& times = _times[playerID];
    while (!times.empty() && times.front() <= now - SECONDS) times.pop_front();
    if (times.size() == MOST_LINES) return false;
    // Refused lines aren't noted, so trying again doesn't make the wait longer.
    times.push_back(now);
    return true;
}

Value ChatRoom::lineOf(const WorldPlayer& speaker, uint32_t channel, std::string_view text) const {
    return Value::object({{"status", true},
                          {"fromPlayerID", speaker.id},
                          {"fromPlayerName", speaker.name},
                          {"fromPlayerLevel", speaker.level},
                          {"fromPlayerLadderProgress", speaker.ladderProgress},
                          {"fromPlayerGeo", speaker.geo},
                          {"fromPlayerLastDevice", speaker.lastDevice()},
                          {"fromPlayerClanID", _server.area<Clans>().idOf(speaker.id)},
                          {"toPlayerID", channel},
                          {"text", text}});
}

void ChatRoom::announce(const WorldPlayer& player, std::string_view deed) {
    // LANGUAGES / 2 is 3: each client in the chat gets the line for the channels 0, 1 and 2. It
    // doesn't pass through lineFrom(), which would take its brackets away.
    for (uint32_t language = 0; language < LANGUAGES / 2; ++language) // and not to the top ranks alone
        for (const Ref<ClientLink>& link : _server.links())
            if (link->isInChat) link->send("KRV_LOBBY_CHAT", lineOf(player, language, "<Announce " + std::string(deed) + ">"));
}

std::string_view ChatRoom::say(const WorldPlayer& speaker, uint32_t channel, std::string_view text) {
    const std::string said = lineFrom(text);
    // Empty lines are dropped before mayTalk() is asked, and so don't use up the speaker's eight.
    if (said.empty() || !mayTalk(speaker.id)) return "";
    // A ban covers the channels 0 to 5 alone; banned players can still talk to their clan and to
    // single players.
    if (channel < LANGUAGES && _server.area<ChatBans>().isBanned(speaker.id)) return "KRV_CHAT_YOU_ARE_BLOCKED";
    const Clan* clan = _server.area<Clans>().of(speaker.id);
    const Value line = lineOf(speaker, channel, said);
    const auto tellIf = [&](const auto& hears) {
        for (const Ref<ClientLink>& link : _server.links())
            if (link->account && link->isInChat && hears(link->account->id)) link->send("KRV_LOBBY_CHAT", line);
    };
    if (channel < LANGUAGES) return tellIf([](uint32_t) { return true; }), "";
    if (channel == CLAN) {
        if (!clan) return HAS_NO_CLAN;
        Value lines = lastLines(clan->id);
        lines.add(line);
        while (lines.size() > LAST_LINES) lines.removeAt(0);
        // Kept before anybody is told, and even if no member is in the chat, for those who come
        // later. The 31st line pushes out the oldest.
        _server.records().set(recordOf(clan->id), lines);
        return tellIf([&](uint32_t playerID) { return clan->has(playerID); }), "";
    }
    const auto listener = findPlayer(_server, channel);
    const Ref<ClientLink> link = listener && listener->account ? _server.linkOf(*listener->account) : nullptr;
    // People are there while their link is in the chat; made-up players have no link, and are
    // there when they are online.
    const bool isThere = listener && (listener->account ? link && link->isInChat : isOnline(*listener, _server));
    if (!isThere) return IS_AWAY;
    return tellIf([&](uint32_t playerID) { return playerID == channel || playerID == speaker.id; }), "";
}

Value ChatRoom::lastLines(uint32_t clanID) const {
    const Value lines = _server.records()[recordOf(clanID)];
    return lines.isList() ? lines : Value::list();
}

/// Clients know players by the first line that they hear of them.
Value ChatRoom::retold(const Value& lines) const {
    Value told = Value::list();
    for (const Value& line : lines.items()) {
        const auto speaker = findPlayer(_server, line["fromPlayerID"].toUint());
        // A speaker who can't be found any more keeps the name that was stored with the line.
        told.add(speaker ? lineOf(*speaker, CLAN, line["text"].text()) : line);
    }
    return told;
}

void ChatRoom::forgetClan(uint32_t clanID) { _server.records().set(recordOf(clanID), {}); }
