/*
 * Holds what the client remembers about the clan war and offers the questions and events around it
 * to other code. Public fields carry plain state that others read and write directly, while the
 * methods pass their own names to unbuilt and give back its result as their type. The two
 * overrides tie the object to the player: one drops session state, the other starts on the new
 * player's data.
 */
#pragma once

#include "client/clans/ClanWarLastWarInfo.h"
#include "client/clans/ClanWarPlayerData.h"
#include "client/clans/KrClanData.h"
#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"
#include "client/rewards/KrRewardData.h"

/// The war between the player's clan and another.
class KrClanWarsManager final : public ManagerArea {
public:
    // Resets this one flag; the other fields keep their values.
    void forgetPlayer() override { didQuitAClanThisSession = false; }
    // Goes through createClanPlayersData, so that is the place for work that each arrival of
    // player data needs.
    void newPlayerData() override { createClanPlayersData(); }

    // The side to look in when asking getPlayerData for a player; without one it is the player's
    // own clan.
    static constexpr std::string_view ALIGNMENT_MY_CLAN = "myClan", ALIGNMENT_ENEMY_CLAN = "enemyClan";

    uint32_t currentOpponentPlayerID = 0; ///< who is being attacked
    bool didQuitAClanThisSession = false;
    bool defenceTeamChanged = false; ///< joins the war anew with it
    ClanWarLastWarInfo lastClanWarInfo;
    // Null until somebody sets it, so check it before use.
    Ref<KrClanData> enemyClanData;

    bool hasPendingReward() const { return unbuilt("KrClanWarsManager.hasPendingReward"); }
    Ref<KrRewardData> pendingReward() const { return unbuilt("KrClanWarsManager.pendingReward"); }
    void rewardCollected() { unbuilt("KrClanWarsManager.rewardCollected"); }
    void playerLeftClan() { unbuilt("KrClanWarsManager.playerLeftClan"); }
    // The leave dialog asks this only in the war phase, and didIJoin only outside it.
    bool didMyClanFailToFindOpponent() const { return unbuilt("KrClanWarsManager.didMyClanFailToFindOpponent"); }
    bool isFeatureEnabled() const { return unbuilt("KrClanWarsManager.isFeatureEnabled"); }
    bool didIJoin() const { return unbuilt("KrClanWarsManager.didIJoin"); }
    bool isWarPhase() const { return unbuilt("KrClanWarsManager.isWarPhase"); }
    bool isPreparationPhase() const { return unbuilt("KrClanWarsManager.isPreparationPhase"); }
    uint32_t attacksLeft() const { return unbuilt("KrClanWarsManager.attacksLeft"); }
    void setLocalNotifications() { unbuilt("KrClanWarsManager.setLocalNotifications"); }
    Ref<ClanWarPlayerData> getPlayerData(uint32_t, std::string_view = ALIGNMENT_MY_CLAN) const {
        return unbuilt("KrClanWarsManager.getPlayerData");
    }
    void setClanWarData(const Value&, const Value&) { unbuilt("KrClanWarsManager.setClanWarData"); }
    void createClanPlayersData() { unbuilt("KrClanWarsManager.createClanPlayersData"); }
    void setPendingReward(const Value&) { unbuilt("KrClanWarsManager.setPendingReward"); }
    void joinWarSuccess(const Value&) { unbuilt("KrClanWarsManager.joinWarSuccess"); }
    void userStartedBattle(uint32_t) { unbuilt("KrClanWarsManager.userStartedBattle"); }
    void userFinishedBattle(uint32_t) { unbuilt("KrClanWarsManager.userFinishedBattle"); }
};
