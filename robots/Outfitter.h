#pragma once

#include "localserver/ClientLink.h"

#include <map>

/// What a sensible player makes of gold, tokens and items. He mounts what is better, weapons that suit his torso first, and upgrades his
/// best mech before the others. Of items that can't rise any more he makes those of a higher rarity, and opens boxes with what is left.
class Outfitter {
public:
    explicit Outfitter(ClientLink& client) : _client(client) {}

    void spend();
    int32_t news() const { return _news; } ///< how often something got better

private:
    Account& account() const { return *_client.account; }
    int32_t gold() const;
    uint32_t mechs() const; // that the player's level allows
    void ask(std::string_view request, const Value& message);
    std::vector<Value> unmounted() const; // the best first
    std::vector<Value> growing() const;   // what is mounted and can be upgraded: what matters most, and of that the weakest, first

    void dress(uint32_t mech);
    void transform();
    void feed();
    bool fuse(const Value& target, const Value& materials);
    bool buyBoxes();

    ClientLink& _client;
    int32_t _saved = 0;               // gold for an item that is ready to be transformed
    std::map<int32_t, int32_t> _kept; // items for the next ones, by rarity
    int32_t _news = 0;
};
