#pragma once

#include "localserver/ServerArea.h"
#include "localserver/campaign/Campaign.h"
#include "runtime/time/Loop.h"

class Mission;

/// The weekly raid: six days with a mission each, which gets harder for whoever has won the day before, and a day of rest. Each day's best
/// result counts for the board, and the place on it when the week is over brings a prize. `raids.json` has the numbers.
///
/// What a player has of it lies in the account as `raid`; the boards of this week and the last one are records.
class Raids final : public ServerArea {
public:
    using ServerArea::ServerArea;

    Value describe(Account& account);               ///< as clients read it
    void tell(ClientLink& client);                  ///< how it stands for that player
    bool begin(Account& account, Mission& mission); ///< today's, in place of an earlier one; false when there is none, or no mech for it
    Value win(Account& account, Mission& mission);  ///< answers what the first victory of the day brings; empty for others
    Value board(bool isCurrent);                    ///< as clients read it
    void claim(Account& account);                   ///< the prize of the last week

    void addInitialData(ClientLink& client, Value& message) override;
    void greet(ClientLink& client) override;
    void beginDay() override;
    /// "raid day 3": that day of the raid it is today; "raid week": the next raid begins; "raid tier scout 5"; "raid rests": nobody else
    /// plays.
    bool order(std::string_view verb, std::string_view text) override;

private:
    double firstDay() const;
    int32_t week() const;
    int32_t day() const;
    void refresh(Account& account);
    void turnWeek();
    CampaignMission missionOf(const Value& raid) const;
    void note(uint32_t playerID, int32_t score, int32_t tier);

    // Made-up players raid while somebody is there, and catch up on the days before.
    void goOn();
    void letOthersPlay();
    bool playForOne();
    void play(uint32_t playerID, int32_t day);

    Loop::CallId _others = 0;
    bool _othersRest = false;
};
