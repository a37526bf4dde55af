/*
 * Keeps what the server tells of a player's clan and works out the state of its boss.
 * updateClanData() replaces the clan's data and compares old tickets and hit points with new ones
 * to announce what has changed. The getters go through clanOf(), which stands in an empty clan
 * where there is none. The boss's times all rest on bossDay(), which is counted from the settings
 * and the last reset of the daily quests, so they move on without new clan data.
 */
#include "client/clans/PlayerClan.h"

#include "client/account/LoginData.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/texts/KrLanguageManager.h"

namespace {
constexpr int32_t SECONDS_PER_DAY = 86400;

// A player without a clan reads an empty one.
const KrClanData& clanOf(const PlayerClan& player) {
    // One empty clan is shared by all players without one. It also serves while clanID is set but
    // clanData is still null, so the getters need no null checks.
    static const auto none = make<KrClanData>();
    return player.isInClan() && player.clanData ? *player.clanData : *none;
}

/// Others have done it, whatever the player is asked at that moment.
void showMessage(std::string_view key) {
    KrScreensManager::gi()->screenConfirmation()->displayCustomUrgentMessage(KrLanguageManager::gi()->getText(key));
}

/// Whoever fights or builds hears of it later, in the main menu.
void tellOfDefeat() {
    const KrScreensManager& screens = *KrScreensManager::gi();
    if (screens.isScreenOpened(SCR_MAIN_MENU) || screens.isScreenOpened(SCR_MISSION_WORLD_MAP))
        showMessage("clanBoss_bossDefeated");
    else
        KrDataManager::gi()->screenNotes->mainMenu_clanDefeatedBoss = true;
}

// A boss is active for some days and away for others. Days end when the daily quests do.
int32_t bossDay() {
    const KrDataManager& dataM = *KrDataManager::gi();
    const ClanSettings& settings = *dataM.clanSettings;
    // The settings name the current day as of clanBossDayToldAt; resets after that add days. A
    // reset one hour later adds 1, one 25 hours later adds 2. With current day 12 and start day 10
    // the boss is then on day 3 or 4. Without a time of telling nothing is added.
    const double sinceToldDay = dataM.questsManager->dailyQuestsLastResetTime - settings.clanBossDayToldAt;
    const int32_t daysBegun = settings.clanBossDayToldAt > 0 && sinceToldDay > 0 ? int32_t(sinceToldDay / SECONDS_PER_DAY) + 1 : 0;
    return int32_t(settings.clanBossCurrentDay - settings.clanBossStartDay) + daysBegun;
}
// Days count from 0: a boss active for 3 days has 2 as its last one.
int32_t lastActiveDay() { return int32_t(KrDataManager::gi()->clanSettings->clanBossActiveDays) - 1; }
// The rest of today plus whole days: 3600 seconds and 2 days make 176400. A negative sum becomes 0
// before the cast, which would otherwise wrap it to a huge number.
uint32_t secondsLeft(int32_t fullDays) {
    return uint32_t(std::max(0, KrDataManager::gi()->questsManager->dailyQuestsSecLeft() + fullDays * SECONDS_PER_DAY));
}
}

PlayerClan::PlayerClan() = default;
PlayerClan::~PlayerClan() = default;

void PlayerClan::updateClanData(const Value& serverClan) {
    // The old ID is swapped out here because the messages below are meant for changes within one
    // clan. Joining another clan, or the first data after a start, must not look like a victory.
    const bool isSameClan = std::exchange(clanID, serverClan["clanID"].toUint()) == serverClan["clanID"].toUint();
    clanData = make<KrClanData>();
    clanData->SetData(serverClan);
    // Looks among the new members, so clanID and clanData have to be set before.
    const auto isLetIn = [this](const auto& player) { return getClanMemberByPlayerID(player->playerID); };
    std::erase_if(clan_playersRequestedToJoin, isLetIn); // by whomever
    clan_arenaPoints = serverClan["rankedValue"].toUint();
    clan_joinType = serverClan["joinType"].toUint();
    clan_requiredRankToJoin = serverClan["requiredRankToJoin"].toUint();
    // Comes before the tickets, which are measured against this boss. Data without a boss leaves
    // the present one in place.
    if (!serverClan["bossData"].isNothing()) initClanBossData(serverClan["bossData"]);

    const uint32_t ticketsBefore = std::exchange(clan_bossTickets, serverClan["bossTickets"].toUint());
    const uint32_t required = clanBossData ? clanBossData->ticketsRequired : 0;
    // Tells of it once, when the threshold is crossed: with 100 required, 90 to 105 does, 105 to
    // 110 doesn't. A count that was 0 before stays silent, and so does a clan without a boss,
    // whose requirement is 0.
    if (isSameClan && ticketsBefore > 0 && ticketsBefore < required && clan_bossTickets >= required &&
        KrScreensManager::gi()->isScreenOpened(SCR_MISSION_WORLD_MAP))
        showMessage("clanBoss_enoughTicketsCollected");

    // Negative hit points count as 0, so a boss struck below zero is beaten and doesn't wrap
    // around as unsigned.
    const uint32_t HPBefore = std::exchange(clan_bossHP, toUint32(std::max(0.0, serverClan["bossHP"].toReal(0))));
    if (isSameClan && HPBefore > 0 && clan_bossHP == 0) tellOfDefeat();

    // Last, because it marks members of the clanData made above; IDs that aren't among them are
    // passed over.
    for (const Value& onlineMember : serverClan["onlineMembers"].items()) updateMemberOnlineStatus(onlineMember.toUint(), true);
}

std::string PlayerClan::clanName() const { return clanOf(*this).name; }
std::string PlayerClan::clanFlag() const { return clanOf(*this).flag; }
std::string PlayerClan::leaderName() const {
    const auto leader = getClanMemberByPlayerID(clanLeaderID());
    return leader ? leader->name : "";
}
uint32_t PlayerClan::clanLeaderID() const { return clanOf(*this).leaderID; }
bool PlayerClan::canInvite(uint32_t clanIDOfOther) const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // cmp_less compares the signed count with the limit by value, whatever the signs of their
    // types.
    return clanIDOfOther == 0 && isInClan() && clanLeaderID() == dataM.loginData->userID &&
           std::cmp_less(clanMembers(), dataM.clanSettings->clanMaxMembers);
}
uint32_t PlayerClan::clanLadderProgress() const { return clanOf(*this).ladderProgress; }
int32_t PlayerClan::clanMembers() const { return int32_t(clanOf(*this).members.size()); }
int32_t PlayerClan::clanLadderBattles() const { return int32_t(clanOf(*this).ladderBattles); }
int32_t PlayerClan::clanLadderWins() const { return int32_t(clanOf(*this).ladderWins); }
Ref<KrClanMemberData> PlayerClan::getClanMemberByPlayerID(uint32_t memberID) const {
    return clanOf(*this).getClanMemberByPlayerID(memberID);
}
void PlayerClan::updateMemberOnlineStatus(uint32_t memberID, bool online) {
    if (const auto member = getClanMemberByPlayerID(memberID)) member->isOnline = online;
}

// The boss.

void PlayerClan::initClanBossData(const Value& data, const Value& fallback) {
    const Value& boss = data.isNothing() ? fallback : data;
    clanBossData = boss.isNothing() ? nullptr : make<KrClanBossData>(boss);
}

bool PlayerClan::hasClanBoss() const {
    const KrDataManager& dataM = *KrDataManager::gi();
    // The end date is now plus the active time left, so this turns false as soon as no active time
    // is left.
    return dataM.clanBossEnabled() && isInClan() && clanBossData && clanBossDataEndDate() > dataM.currentTime();
}
bool PlayerClan::hasClanBossReward() const { return isInClan() && clan_bossCoinsToCollect > 0; }
// For players without a clan the boss counts as alive and, in clanBossHP(), as unhurt.
bool PlayerClan::isClanBossAlive() const { return !isInClan() || clan_bossHP > 0; }
bool PlayerClan::isClanBossActive() const { return bossDay() <= lastActiveDay(); }
bool PlayerClan::isClanBossLastActiveDay() const { return bossDay() == lastActiveDay(); }
// hasClanBoss() has to come first: clanHasEnoughBossTickets() throws without a clan or a boss.
bool PlayerClan::isClanBossCollectingTicketsPhase() const { return hasClanBoss() && !clanHasEnoughBossTickets(); }

bool PlayerClan::clanHasEnoughBossTickets() const {
    if (!isInClan()) throw std::logic_error("krPlayerProfile clanHasEnoughBossTickets error: player not in a clan");
    if (!hasClanBoss()) throw std::logic_error("krPlayerProfile clanHasEnoughBossTickets error: boss not available");
    return clan_bossTickets >= clanBossData->ticketsRequired;
}

uint32_t PlayerClan::clanBossTickets() const { return clan_bossTickets; }
// Without a clan this reads clanBossData, which must be set by then.
uint32_t PlayerClan::clanBossHP() const { return isInClan() ? clan_bossHP : clanBossData->hpMax; }
uint32_t PlayerClan::clan_bossBattlesLeft() const {
    const uint32_t most = KrDataManager::gi()->clanSettings->clanBossBattlesMax;
    // Capped before subtracting, so that 5 battles done of 3 leave 0 instead of wrapping around.
    return most - std::min(most, clan_bossBattlesDone.today());
}

// Today isn't a full day, so the last active day answers 0 while clanBossActiveTimeLeft() still
// counts its seconds.
uint32_t PlayerClan::clanBossActiveFullDaysLeft() const { return isClanBossActive() ? uint32_t(lastActiveDay() - bossDay()) : 0; }
uint32_t PlayerClan::clanBossActiveTimeLeft() const { return isClanBossActive() ? secondsLeft(lastActiveDay() - bossDay()) : 0; }
uint32_t PlayerClan::clanBossDataEndDate() const { return toUint32(clanBossActiveTimeLeft() + KrDataManager::gi()->currentTime()); }
uint32_t PlayerClan::clanBossInactiveTimeLeft() const {
    if (clanBossActiveTimeLeft() > 0) return 0;
    // With 3 active and 2 inactive days, day 3 leaves one full day and the rest of today, day 4
    // the rest of today. If no new boss has been told of by day 5, the sum falls to 0 or below and
    // the answer is 0.
    return secondsLeft(int32_t(KrDataManager::gi()->clanSettings->clanBossInactiveDays) - (bossDay() - lastActiveDay()));
}
