#pragma once

#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"

#include <map>
#include <random>

struct WorldPlayer;

/// What made-up players say in the chat: about their battles, and when somebody speaks to them.
class SmallTalk final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void fought(const WorldPlayer& winner, const WorldPlayer& loser); ///< one of them may have something to say
    void heard(const WorldPlayer& speaker, uint32_t channel, std::string_view text);
    /// "player Nova says hello" to everybody, "player Nova tells ranger hello", or "tells clan hello" to its own. After "chat quiet",
    /// nobody speaks without an order.
    bool order(std::string_view verb, std::string_view text) override;
    /// One of the lines of `data/smallTalk.json`, in its own time. What it is about has a name.
    void say(const WorldPlayer& speaker, uint32_t channel, std::string_view occasion, std::string_view name = "");
    static bool isLine(std::string_view order);

private:
    bool canSpeak(const WorldPlayer& player) const;
    std::string languageOfListeners(const WorldPlayer& speaker, uint32_t channel) const;
    void tellOfFind(const WorldPlayer& player);
    std::string choose(const Value& lines, bool isAnswer); ///< one that hasn't been said lately; "" when all have

    bool _isQuiet = false;
    std::map<std::string, double, std::less<>> _said; // when, by the sentence before names stand in it
    std::minstd_rand _luck{uint32_t(worldTime())};    // of finding something
};
