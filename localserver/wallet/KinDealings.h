#pragma once

#include "localserver/ServerArea.h"

#include <array>

struct LadderBattle;

/// What the game takes from players' wallets and puts into them. A payment that a player has signed is approved first; the Kin change hands
/// when the player gets something for them, and not before.
class KinDealings final : public ServerArea {
public:
    using ServerArea::ServerArea;

    /// Answers the number that stands for the payment from then on; "" when it can't be taken. It replaces the one before.
    std::string approve(Account& account, const Value& payment);
    bool takePayment(Account& account, const Value& transactionID, uint32_t price); ///< for the shop; false when it isn't enough

    // The shop.
    bool canBuyToday(const Account& account, const Value& entryID) const;
    bool hasBoughtWith(const Account& account, const Value& transactionID) const;
    void bought(Account& account, const Value& entryID, const Value& transactionID);

    // Bets on battles of the arena.
    void offerBet(Account& account, const Value& transactionID); ///< with a search; "" for none
    /// Takes them when both have offered one. A player without an account is made up.
    bool beginBets(const std::array<Ref<Account>, 2>& players);
    void endBet(Account& account, const LadderBattle& battle);

    bool claim(Account& account, std::string_view address); ///< the day's free Kin; false when there are none

    void welcome(Account& account) override;
    void addInitialData(ClientLink& client, Value& message) override;
    bool order(std::string_view verb, std::string_view text) override; ///< "bets taken" or "bets refused" by who is made up

private:
    void pay(Account& account, const std::string& address, double amount);
    bool takeApproved(Account& account, const Value& transactionID, std::string_view destination, uint32_t price);
    int32_t winsToday(const Account& account) const;
    int _percentOfBets = 75; // that made-up players take
};
