#pragma once

#include "client/clans/KrClanData.h"
#include "client/clans/war/ClanWarAttacks.h"
#include "client/clans/war/ClanWarLastWarInfo.h"
#include "client/clans/war/ClanWarShare.h"
#include "client/clans/war/ClanWarWeek.h"
#include "client/rewards/KrRewardData.h"

/// The war between the player's clan and another, as the server has told of it: who takes part, who has attacked whom, and what it brings.
class KrClanWarsManager final : public ClanWarWeek {
public:
    static constexpr std::string_view ALIGNMENT_MY_CLAN = "myClan", ALIGNMENT_ENEMY_CLAN = "enemyClan";
    static constexpr uint32_t themeID = 3; ///< the ground that mechs stand on in pictures of the war
    using Players = ClanWarAttacks::Players;

    void forgetPlayer() override;
    void newPlayerData() override;

    // From the server.
    void setClanWarData(const Value& warData, const Value& lastWarData); ///< absent where there is no war
    void setPendingReward(const Value& serverReward);                    ///< absent where there is none
    void createClanPlayersData();
    void joinWarSuccess(const Value& warData);
    void gotNews(const Value& message); ///< of what others have done since the login, if it says so

    // Taking part.
    bool didIJoin() const;
    bool canJoinWar() const;
    bool passedMinXPLevelToJoinAWar() const;
    bool isWaitingForMe() const;     ///< to join; who only lacks mechs for it can build them
    bool defenceTeamChanged = false; ///< it is still to be sent
    bool didQuitAClanThisSession = false;
    void playerLeftClan();
    Ref<ClanWarPlayerData> createOwnEntry() const; ///< as the server makes it of the player's mechs; none when the catalogue lacks an item

    // Who takes part.
    const Players& getClanPlayersData(bool own = true) const { return own ? _myClanPlayersData : _enemyClanPlayersData; }
    const Players& playersOf(std::string_view alignment) const { return getClanPlayersData(alignment != ALIGNMENT_ENEMY_CLAN); }
    Ref<ClanWarPlayerData> getPlayerData(uint32_t playerID, std::string_view alignment = ALIGNMENT_MY_CLAN) const;
    std::vector<Ref<KrMechStructure>> getTeam(uint32_t playerID, std::string_view alignment = ALIGNMENT_MY_CLAN) const;
    uint32_t GetTotalMechsInTeam(uint32_t playerID, std::string_view alignment = ALIGNMENT_MY_CLAN) const; ///< that are ready for battle
    bool isAtWar() const { return isFeatureEnabled() && isWarPhase() && !didMyClanFailToFindOpponent(); }
    bool didMyClanFailToFindOpponent() const; ///< in a round
    Ref<KrClanData> enemyClanData() const;

    // The player's own attacks. There are none for whoever hasn't joined.
    uint32_t currentOpponentPlayerID = 0; ///< who is being attacked, or was last
    uint32_t attacksMax() const;
    uint32_t attacksLeft() const;
    uint32_t attacksWaiting() const; ///< the same for everybody: 0 where the player has none to make now
    bool didIFightPlayer(uint32_t defenderPlayerID) const;
    bool canGainAgainst(uint32_t defenderPlayerID) const; ///< neither has the player fought him, nor is he beaten as far as can be
    void userStartedBattle(uint32_t defenderPlayerID);
    void battleNotStarted(); ///< the server has refused it
    void userFinishedBattle(uint32_t score);
    const std::array<std::string, 3>& battleResultMessage() const { return _battleResultMessage; } ///< about the last one
    std::vector<uint32_t> getAttackRecommendation() const; ///< enemies, those first that nobody has attacked, and the weakest of them

    // Scores. Against each defender the best attack counts.
    std::optional<ClanWarAttackData> getBestAttackInfoAgainstPlayer(uint32_t defenderPlayerID, uint32_t attackerPlayerID = 0) const;
    uint32_t getTeamMaxScore(const std::vector<Ref<KrMechStructure>>& mechs) const;
    uint32_t myScore() const;
    ClanWarShare myClanShare() const;    ///< of the enemy's strength, in this round
    ClanWarShare enemyClanShare() const; ///< of our own
    std::string_view firstRoundWinner() const;

    // What it brings.
    Ref<KrRewardData> myPredictedLoseReward() const { return predictReward(false); }
    Ref<KrRewardData> myPredictedWinReward() const { return predictReward(true); }
    const Ref<KrRewardData>& pendingReward() const { return _pendingReward; }
    bool hasPendingReward() const { return bool(_pendingReward); }
    void rewardCollected();

    const ClanWarLastWarInfo& lastClanWarInfo() const { return _lastClanWarInfo; }
    bool hasLastWarInfo() const { return _lastClanWarInfo.available; }
    void setLocalNotifications();

private:
    Ref<ClanWarPlayerData> ownEntry() const; // an error for whoever hasn't joined
    Players readPlayers(const Value& participants) const;
    void readLastWar();
    void describeAttack(uint32_t score);
    uint32_t getHighestScoreAgainstClan(const Players& defenders) const;
    static uint32_t getClanMaxScore(const Players& players);
    uint32_t firstRoundScore(const Value& participants) const;
    Ref<KrRewardData> predictReward(bool isWon) const;

    Value _clanWarData, _lastClanWarData;
    int32_t _playerJoinedEra = 0;
    Players _myClanPlayersData, _enemyClanPlayersData;
    ClanWarAttacks _attacks;
    ClanWarLastWarInfo _lastClanWarInfo;
    Ref<KrRewardData> _pendingReward;
    std::array<std::string, 3> _battleResultMessage;
};
