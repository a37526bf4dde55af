#pragma once

#include "localserver/Accounts.h"

#include <optional>

/// The base of one player, by the server's own rules and clock. Clients work out the same between two answers.
class PlayerBase {
public:
    explicit PlayerBase(Account& account) : _account(account) {}

    /// Nothing when it has been done, else what to tell the player.
    using Refusal = std::optional<std::string_view>;
    Refusal build(uint32_t position, uint32_t type);
    Refusal upgrade(uint32_t position);
    Refusal collect(uint32_t position, Value& reward);
    Refusal produce(uint32_t position, uint32_t itemType, uint32_t amount);
    Refusal stopProducing(uint32_t position, uint32_t amount);
    Refusal skip(uint32_t position, uint32_t expectedTokens, Value& reward);
    Refusal swap(uint32_t from, uint32_t to);
    Refusal begin(); ///< with its first structures

    bool exists() const { return _account.state["baseState"].size() > 0; }
    const Value& state() const { return _account.state["baseState"]; }
    bool followSkills(); ///< what is in production goes on at the player's new speed; false when nothing has changed
    void hurry();        ///< all that takes time is ready
    static const Value& rules();

private:
    struct Queue {
        uint32_t items = 0, ready = 0;
        double secondsPerItem = 0, left = 0;
        uint32_t inProduction() const { return items - ready; }
    };
    const Value& structure(uint32_t position) const { return state()[std::to_string(position)]; }
    Value& change(uint32_t position) { return _account.state.at("baseState").at(std::to_string(position)); }
    bool isAnythingBuilt() const;
    bool pay(double gold);
    double secondsToReach(uint32_t type, uint32_t level) const;
    double withSkill(const Value& value, std::string_view skill) const;
    double goldIn(const Value& mine) const;
    Queue queueOf(const Value& factory) const;
    Value giveItems(uint32_t itemType, uint32_t amount);

    Account& _account;
};
