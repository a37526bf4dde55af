#pragma once

#include "client/kit/lists/KrTileList.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/time/Loop.h"

#include <optional>

class KrButton;
class KrFingerWheeling;
class Timer;

/// The arena's rankings: the players of the week, those who are online, and the clans.
class KrScreenRankingList final : public KrBaseScreen {
public:
    KrScreenRankingList();
    ~KrScreenRankingList() override;
    void initialize() override;
    void refreshRankings(bool showClans);
    void getRankingListSuccess(std::string_view reason); ///< the lists are there
    void playerGeneralDataLoaded(uint32_t playerID);
    std::string_view getRankingType() const { return _rankingType; } ///< "playersWeekly", "playersOnline" or "clans"
    void jumpToPlayer(uint32_t playerID);
    void backClicked() override;
    void removeMe() override;
    void newPlayerData() override;

private:
    void setUp();
    void setTexts() override;

    // The server is asked every ten minutes.
    bool requestLists(); ///< answers whether it was
    void endCooldown();

    // Tabs.
    bool showsClans() const;
    void playersClicked();
    void clansClicked();
    void onlineClicked();
    void showOnlineClickedSub();
    void select(std::string_view type);

    // Rows.
    void showList(bool staysInPlace);
    KrTileList::Items playerRows() const;
    KrTileList::Items clanRows();
    void createList(const KrTileList::Items& rows);
    void replaceRows(const KrTileList::Items& rows);

    void restartCountdown();
    void refreshCountdown();
    void showCountdown(const std::string& text);
    std::string timeLeft(int64_t seconds) const;

    void rankingListItemClicked(int32_t tileID, int64_t tileListItemID);
    void inspectClan(uint32_t clanID);
    void inspectFromGeneralData(uint32_t playerID);
    void prizeListClicked();

    Clip& mcShowOnline = child("mcShowOnline");
    Clip& mcSandClock = child("mcSandClock");
    Node& mcButtonMarker = child("mcButtonMarker");
    Container& btnPrizeList = child("btnPrizeList");
    Ref<KrButton> btnPlayers, btnClans, btnBack;

    std::string_view _rankingType;
    Ref<KrTileList> _list;
    bool _listsClans = false; // what the rows of the list are
    int32_t _ownRow = 0;      // where the list was scrolled to for the player, who may have scrolled on
    int32_t _ownClanRow = 0;  // from 1; 0 when it isn't listed
    Ref<KrFingerWheeling> _fingerWheeling;
    Ref<Timer> _countdown;
    std::optional<std::string> _countdownText;
    Loop::CallId _cooldown = 0;
};
