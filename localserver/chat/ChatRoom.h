#pragma once

#include "localserver/ServerArea.h"

#include <deque>
#include <map>

struct WorldPlayer;

/// Who talks, and who hears it. Channels have the numbers that clients know: the languages, the speaker's clan, and every other number is
/// the player to whom a line is said. The clan's last lines are kept for those who come later.
class ChatRoom final : public ServerArea {
public:
    static constexpr uint32_t LANGUAGES = 6, CLAN = 10; ///< from 0 to 5, and this one
    explicit ChatRoom(LocalServer& server);

    // Everybody there hears who is there now.
    void enter(ClientLink& client);
    void exit(ClientLink& client);
    void leave(ClientLink& client) override;
    void tellWhoIsThere(const ClientLink* newcomer = nullptr); ///< also when somebody has another name now

    /// Speakers hear themselves, too. Answers what they are told instead when nobody can hear it; "" otherwise. Whoever talks too fast, or
    /// says nothing, isn't heard.
    std::string_view say(const WorldPlayer& speaker, uint32_t channel, std::string_view text);
    /// The game itself tells everybody what somebody has done, in words that clients know: "clearedChapter,3,1" or "gotItem,512".
    void announce(const WorldPlayer& player, std::string_view deed);
    Value lastLines(uint32_t clanID) const; ///< the oldest first
    void forgetClan(uint32_t clanID);

private:
    Value lineOf(const WorldPlayer& speaker, uint32_t channel, std::string_view text) const;
    Value retold(const Value& lines) const; ///< with what their speakers are called today
    bool mayTalk(uint32_t playerID);
    void waitForOthers();

    double _othersCome;
    std::map<uint32_t, std::deque<double>> _times; // of the last lines, by player
};
