/*
 * Lets players without an account talk: after battles, when they are spoken to, and by order.
 * Battles and answers lead to say(), which picks a sentence in the listeners' language, fills in
 * name and rank, and hands it to ChatRoom::say() after a random wait. Finds are announced by the
 * room instead, and ordered lines go to it at once. Sentences, chances and waits come from
 * smallTalk.json; _said is shared by all speakers, so that one doesn't repeat what another has
 * just said.
 */
#include "localserver/chat/SmallTalk.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
const ServerAreaClass<SmallTalk> SMALL_TALK;

const Value& talk() {
    static const Value talk = LocalServer::data("smallTalk.json");
    return talk;
}

// The place in this list is the number of the channel. The channels 3 to 5 have the same languages
// again, by the remainder: 4 % 3 is 1, so channel 4 speaks "de".
constexpr std::string_view CHANNELS[]{"en", "de", "es"};

/// Of a player's country.
uint32_t channelOf(const WorldPlayer& player) {
    for (uint32_t channel = 0; channel < std::size(CHANNELS); ++channel)
        for (const Value& country : talk()["countries"][CHANNELS[channel]].items())
            if (country.text() == player.geo) return channel;
    // Countries that no list names talk in the first channel.
    return 0;
}

std::string fill(std::string text, std::string_view placeholder, std::string_view value) {
    // Fills the first place only; a sentence without the placeholder stays as it is.
    if (const size_t place = text.find(placeholder); place != text.npos) text.replace(place, placeholder.size(), value);
    return text;
}
}

/// Listeners may invite him, or write to him.
bool SmallTalk::canSpeak(const WorldPlayer& player) const { return !player.account && isOnline(player, _server); }

/// As the game names it. Of a clan, the first who isn't made up counts.
std::string SmallTalk::languageOfListeners(const WorldPlayer& speaker, uint32_t channel) const {
    if (channel < ChatRoom::LANGUAGES) return std::string(CHANNELS[channel % std::size(CHANNELS)]);
    std::vector<uint32_t> listeners{channel};
    if (const Clan* clan = channel == ChatRoom::CLAN ? _server.area<Clans>().of(speaker.id) : nullptr)
        for (const Clan::Member& member : clan->members) listeners.push_back(member.playerID);
    for (const uint32_t id : listeners)
        if (const Ref<Account> account = _server.accounts().withID(id)) return account->state["language"].toText();
    return "";
}

/// The one that was said longest ago: nobody wants to read a sentence again with another name in it. Who is spoken to answers in any case.
std::string SmallTalk::choose(const Value& lines, bool isAnswer) {
    const double now = Loop::current().now() / 1000;
    // Only a line said before this time can be chosen, and each one found lowers it further, so
    // the oldest wins. If lines may return after 600 seconds and it is 1000, one said at 300 will
    // do and one said at 500 won't. An answer starts a second ahead of now, which admits even a
    // line said this very moment.
    double earliest = isAnswer ? now + 1 : now - talk()["secondsUntilRepeated"].toReal();
    std::string chosen;
    // Lines never said are all equally old, and the first one met is taken. Starting at a random
    // place keeps that from being the top of the list each time: of four lines, a start at 2 looks
    // at 2, 3, 0, 1.
    const auto first = size_t(chance(int(lines.size())));
    for (size_t i = 0; i < lines.size(); ++i) {
        const Value& line = lines[(first + i) % lines.size()];
        const auto said = _said.find(line.text());
        const double time = said == _said.end() ? -std::numeric_limits<double>::infinity() : said->second;
        if (time >= earliest) continue;
        earliest = time;
        chosen = line.toText();
    }
    // Noted when chosen, not when spoken, so that nobody else picks it during the wait.
    if (!chosen.empty()) _said[chosen] = now;
    return chosen;
}

void SmallTalk::say(const WorldPlayer& speaker, uint32_t channel, std::string_view occasion, std::string_view name) {
    if (_isQuiet) return;
    const Value &lines = talk()[occasion], &translated = lines[languageOfListeners(speaker, channel)];
    // A language without sentences of its own gets the English ones.
    std::string line = choose(translated.isNothing() ? lines["en"] : translated, occasion == "answers");
    if (line.empty()) return;
    line = fill(fill(line, "%NAME%", name), "%RANK%", std::to_string(ladderRank(speaker.ladderProgress)));
    const Value& seconds = talk()["secondsUntilSaid"];
    // With 2 and 6 as the bounds and a chance of 0.5, the line comes after 4 seconds. The speaker
    // is kept by ID and looked up again then, since the reference may not last that long.
    after(seconds[0].toReal() + chance() * (seconds[1].toReal() - seconds[0].toReal()), this,
          [this, id = speaker.id, channel, line] { _server.area<ChatRoom>().say(*findPlayer(_server, id), channel, line); });
}

void SmallTalk::fought(const WorldPlayer& winner, const WorldPlayer& loser) {
    // Compares a raw draw with a share of the generator's largest number: a share of 0.01 lets
    // about one victory in a hundred through.
    if (canSpeak(winner) && double(_luck()) < talk()["sharesOfFinds"].toReal() * double(_luck.max())) tellOfFind(winner);
    if (chance() >= talk()["sharesOfFights"].toReal()) return;
    // If both can speak, a coin decides; if only one can, it is his turn. If neither can, this is
    // false, and the check of the speaker below ends it.
    const bool isWinner = canSpeak(winner) && (!canSpeak(loser) || chance(2) == 0);
    const WorldPlayer &speaker = isWinner ? winner : loser, &other = isWinner ? loser : winner;
    if (canSpeak(speaker)) say(speaker, channelOf(speaker), isWinner ? "won" : "lost", other.name);
}

/// As the server tells of what people find.
void SmallTalk::tellOfFind(const WorldPlayer& player) {
    const Value& finds = talk()["finds"];
    if (!_isQuiet) _server.area<ChatRoom>().announce(player, "gotItem," + finds[_luck() % finds.size()].toText());
}

/// Whoever is spoken to answers: alone, by name, or as one of a clan.
void SmallTalk::heard(const WorldPlayer& speaker, uint32_t channel, std::string_view text) {
    if (channel == ChatRoom::CLAN) {
        const Clan* clan = _server.area<Clans>().of(speaker.id);
        if (!clan) return;
        std::vector<WorldPlayer> mates; // who are there
        // canSpeak() leaves out everybody with an account, so people never have words put in their
        // mouths.
        for (const Clan::Member& member : clan->members)
            if (const auto mate = findPlayer(_server, member.playerID); mate && canSpeak(*mate)) mates.push_back(*mate);
        if (!mates.empty()) say(mates[size_t(chance(int(mates.size())))], channel, "clan", speaker.name);
        return;
    }
    for (const WorldPlayer& player : madeUpPlayers()) {
        // A private line is answered privately, a public one in its own channel: "hello Nova" in
        // channel 1 gets Nova's answer there. The name must be written exactly. The first one
        // named who is online answers, and nobody after him.
        const bool isSpokenTo = channel == player.id || (channel < ChatRoom::LANGUAGES && text.find(player.name) != text.npos);
        if (isSpokenTo && isOnline(player, _server))
            return say(player, channel == player.id ? speaker.id : channel, "answers", speaker.name);
    }
}

// Orders.

static constexpr std::string_view SAYS = " says ", TELLS = " tells ";

bool SmallTalk::isLine(std::string_view order) { return order.find(SAYS) != order.npos || order.find(TELLS) != order.npos; }

bool SmallTalk::order(std::string_view verb, std::string_view text) {
    if (verb == "chat" && text == "quiet") return _isQuiet = true;
    if (verb != "player" || !isLine(text)) return false;
    const size_t says = text.find(SAYS), tells = text.find(TELLS);
    // The earlier word divides the order, and one that is missing counts as npos, beyond any
    // place. In "Nova says Kim tells lies", " says " is at 4 and " tells " at 13, so Nova says
    // "Kim tells lies" to everybody.
    const std::string_view name = text.substr(0, std::min(says, tells));
    const auto speaker = std::ranges::find(madeUpPlayers(), name, &WorldPlayer::name);
    if (speaker == madeUpPlayers().end()) throw std::invalid_argument("nobody can be told that " + std::string(text));
    ChatRoom& room = _server.area<ChatRoom>();
    if (says < tells) return room.say(*speaker, 0, text.substr(says + SAYS.size())), true;
    const std::string_view rest = text.substr(tells + TELLS.size()), listener = rest.substr(0, rest.find(' '));
    // The 1 skips the space after the listener. If nothing follows him, the place is held at the
    // end, as substr() throws beyond it.
    const std::string_view line = rest.substr(std::min(listener.size() + 1, rest.size()));
    const Ref<Account> account = _server.accounts().named(listener);
    if (!account && listener != "clan") throw std::invalid_argument("nobody is called " + std::string(listener));
    const std::string_view refusal = room.say(*speaker, account ? account->id : ChatRoom::CLAN, line);
    if (!refusal.empty()) throw std::invalid_argument(std::string(listener) + " doesn't hear it");
    return true;
}
