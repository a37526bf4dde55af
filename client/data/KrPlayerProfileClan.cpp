/*
 * Holds the clan and clan boss part of the profile. updateClanData() takes in the server's clan
 * and announces changes in tickets and HP; the other methods mostly answer from that state. Clan
 * answers go through clanOf(), which replaces a missing clan with an empty one. Boss phases and
 * times are worked out anew at each call from the day counters in KrDataManager, so nothing here
 * has to be refreshed when a day ends.
 */
#include "client/data/KrClanData.h"
#include "client/data/KrClanMemberData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/managers/KrLanguageManager.h"
#include "client/managers/clanWars/KrClanBossData.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/quests/KrQuestsManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/screens/KrScreenConfirmation.h"

namespace {
constexpr int32_t SECONDS_PER_DAY = 86400;

// A player without a clan reads an empty one.
const KrClanData& clanOf(const KrPlayerProfile& profile) {
    // Static because callers get a reference, which has to outlive this call.
    static const auto none = make<KrClanData>();
    return profile.isInClan() && profile.clanData ? *profile.clanData : *none;
}

void showMessage(std::string_view key) {
    KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(KrLanguageManager::gi()->getText(key));
}

// A boss is active for some days and away for others. Days end when the daily quests do.
int32_t bossDay() {
    // Days count from 0: with 5 active days, days 0 to 4 are active and lastActiveDay() is 4.
    const KrDataManager& dataM = *KrDataManager::gi();
    return int32_t(dataM.clanBossCurrentDay - dataM.clanBossStartDay);
}
int32_t lastActiveDay() { return int32_t(KrDataManager::gi()->clanBossActiveDays) - 1; }
// The rest of today plus the full days after it: 3600 seconds left and 2 full days give 176400. A
// negative sum becomes 0 instead of wrapping to a huge unsigned number.
uint32_t secondsLeft(int32_t fullDays) {
    return uint32_t(std::max(0, KrDataManager::gi()->questsManager->dailyQuestsSecLeft() + fullDays * SECONDS_PER_DAY));
}
}

void KrPlayerProfile::updateClanData(const Value& serverClan) {
    clanID = serverClan["clanID"].toUint();
    clanData = make<KrClanData>();
    clanData->SetData(serverClan);
    clan_arenaPoints = serverClan["rankedValue"].toUint();
    clan_joinType = serverClan["joinType"].toUint();
    clan_requiredRankToJoin = serverClan["requiredRankToJoin"].toUint();
    // Comes before the ticket check, which reads ticketsRequired from the new boss. Without boss
    // data in the answer the previous boss is kept.
    if (!serverClan["bossData"].isNothing()) initClanBossData(serverClan["bossData"]);

    // Stores the new count and keeps the old one, to catch the moment the threshold is crossed.
    // With 50 required, going from 48 to 50 shows the message; 50 to 52 doesn't, nor does 0 to 50,
    // as on a first load.
    const uint32_t ticketsBefore = std::exchange(clan_bossTickets, serverClan["bossTickets"].toUint());
    const uint32_t required = clanBossData ? clanBossData->ticketsRequired : 0;
    if (ticketsBefore > 0 && ticketsBefore < required && clan_bossTickets >= required &&
        KrScreensManager::gi()->isScreenOpened(SCR_MISSION_WORLD_MAP))
        showMessage("clanBoss_enoughTicketsCollected");

    // Negative HP is stored as 0. Only a drop from above 0 to 0 is announced, so loading a boss
    // that is already beaten stays silent.
    const uint32_t HPBefore = std::exchange(clan_bossHP, toUint32(std::max(0.0, serverClan["bossHP"].toReal(0))));
    if (HPBefore > 0 && clan_bossHP == 0) showMessage("clanBoss_bossDefeated");

    // Has to follow SetData(), because it marks members of the new clan data. Ids that match no
    // member are skipped.
    for (const Value& onlineMember : serverClan["onlineMembers"].items()) updateMemberOnlineStatus(onlineMember.toUint(), true);
}

bool KrPlayerProfile::isClanLeader() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // The leader is known by account id, while playerID is a slot, so only the online slot can be
    // the leader.
    return isInClan() && clanLeaderID() == dataM.userID && playerID == KrDataManager::ONLINE_PLAYER_ID;
}
std::string KrPlayerProfile::clanName() const { return clanOf(*this).name; }
std::string KrPlayerProfile::clanFlag() const { return clanOf(*this).flag; }
std::string KrPlayerProfile::leaderName() const {
    const auto leader = getClanMemberByPlayerID(clanLeaderID());
    return leader ? leader->name : "";
}
uint32_t KrPlayerProfile::clanLeaderID() const { return clanOf(*this).leaderID; }
uint32_t KrPlayerProfile::clanLadderProgress() const { return clanOf(*this).ladderProgress; }
int32_t KrPlayerProfile::clanMembers() const { return int32_t(clanOf(*this).members.size()); }
int32_t KrPlayerProfile::clanLadderBattles() const { return int32_t(clanOf(*this).ladderBattles); }
int32_t KrPlayerProfile::clanLadderWins() const { return int32_t(clanOf(*this).ladderWins); }
Ref<KrClanMemberData> KrPlayerProfile::getClanMemberByPlayerID(uint32_t memberID) const {
    return clanOf(*this).getClanMemberByPlayerID(memberID);
}
void KrPlayerProfile::updateMemberOnlineStatus(uint32_t memberID, bool online) {
    if (const auto member = getClanMemberByPlayerID(memberID)) member->isOnline = online;
}

void KrPlayerProfile::initClanBossData(const Value& data, const Value& fallback) {
    // With neither value present the stored boss is dropped.
    const Value& boss = data.isNothing() ? fallback : data;
    clanBossData = boss.isNothing() ? nullptr : make<KrClanBossData>(boss);
}

void KrPlayerProfile::clan_collectBossCoins() {
    // Emptied while being read, so a second call adds nothing. 30 coins at 2.5 gold each add 30
    // clan coins and 75 gold; at 0 only the clan coins are added.
    const uint32_t coins = std::exchange(clan_bossCoinsToCollect, 0);
    const double goldPerCoin = KrDataManager::gi()->getGeneralSetting("clanBossCoinsToGoldRewardMultiplier", "0").toReal();
    clanCoins += coins;
    if (goldPerCoin > 0) gold = toInt32(gold + coins * goldPerCoin);
}

bool KrPlayerProfile::hasClanBoss() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // The end date is the current time plus the active time left, so this last test fails as soon
    // as no active time remains.
    return dataM.clanBossEnabled() && isInClan() && clanBossData && clanBossDataEndDate() > dataM.currentTime();
}
bool KrPlayerProfile::hasClanBossPreview() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // For players outside a clan, who see the boss from a certain level on; 999 applies when the
    // setting is absent.
    return dataM.clanBossEnabled() && !isInClan() && clanBossData &&
           level >= dataM.getGeneralSetting("clanBossOnboardingMinXPLevel", 999).toInt();
}
bool KrPlayerProfile::hasClanBossReward() const { return isInClan() && clan_bossCoinsToCollect > 0; }
bool KrPlayerProfile::isClanBossAlive() const { return !isInClan() || clan_bossHP > 0; }
bool KrPlayerProfile::isClanBossActive() const { return bossDay() <= lastActiveDay(); }
bool KrPlayerProfile::isClanBossLastActiveDay() const { return bossDay() == lastActiveDay(); }
// hasClanBoss() must be asked first, since clanHasEnoughBossTickets() throws without a clan or a
// boss.
bool KrPlayerProfile::isClanBossCollectingTicketsPhase() const { return hasClanBoss() && !clanHasEnoughBossTickets(); }

bool KrPlayerProfile::clanHasEnoughBossTickets() const {
    if (!isInClan()) throw std::logic_error("krPlayerProfile clanHasEnoughBossTickets error: player not in a clan");
    if (!hasClanBoss()) throw std::logic_error("krPlayerProfile clanHasEnoughBossTickets error: boss not available");
    return clan_bossTickets >= clanBossData->ticketsRequired;
}

uint32_t KrPlayerProfile::clanBossTickets() const { return clan_bossTickets; }
// Outside a clan the boss has full HP, read from clanBossData, which must be set by then.
uint32_t KrPlayerProfile::clanBossHP() const { return isInClan() ? clan_bossHP : clanBossData->hpMax; }
uint32_t KrPlayerProfile::clan_bossBattlesLeft() const {
    const uint32_t most = KrDataManager::gi()->clanBossBattlesMax;
    // Capping the battles done keeps the unsigned subtraction from wrapping: 5 done of 3 leaves 0.
    return most - std::min(most, clan_bossBattlesDoneToday);
}

uint32_t KrPlayerProfile::clanBossActiveFullDaysLeft() const { return isClanBossActive() ? uint32_t(lastActiveDay() - bossDay()) : 0; }
// On the last active day there are 0 full days, which leaves the rest of today.
uint32_t KrPlayerProfile::clanBossActiveTimeLeft() const { return isClanBossActive() ? secondsLeft(lastActiveDay() - bossDay()) : 0; }
uint32_t KrPlayerProfile::clanBossDataEndDate() const { return toUint32(clanBossActiveTimeLeft() + KrDataManager::gi()->currentTime()); }
uint32_t KrPlayerProfile::clanBossInactiveTimeLeft() const {
    if (clanBossActiveTimeLeft() > 0) return 0;
    // With 5 active and 2 inactive days, day 5 is 1 past the last active day, so 2 - 1 = 1 full
    // day remains after today; on day 6 only the rest of today does.
    return secondsLeft(int32_t(KrDataManager::gi()->clanBossInactiveDays) - (bossDay() - lastActiveDay()));
}
