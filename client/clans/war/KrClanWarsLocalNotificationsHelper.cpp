/*
 * Plans the notifications about clan wars and hands them to the notifications manager. An update
 * first cancels the whole set by id and then schedules a new plan made from the present state of
 * the war, so that nothing outdated is left. Players without a clan or below the required level
 * get an empty plan.
 */
#include "client/clans/war/KrClanWarsLocalNotificationsHelper.h"

#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"

namespace {
constexpr uint32_t DAY = 86'400, PREPARATION_STARTED_DELAY_SECONDS = 30 * 60;

struct Call {
    int32_t id;
    std::string_view textKey;
};
// Cancelling goes by id, so each call needs its own. The two round starts share a text but not an
// id, because both can be planned at once.
constexpr Call JOIN_PREPARATION_STARTED{3000, "notifications_clanWarJoin_preparationStarted"},
    JOIN_PREPARATION_ENDING{3001, "notifications_clanWarJoin_preparationEnding"},
    BATTLE_WAR_ROUND_STARTED{3002, "notifications_clanWarBattle_warRoundStarted"},
    BATTLE_WAR_ROUND_ENDING{3003, "notifications_clanWarBattle_warRoundEnding"},
    BATTLE_WAR_ROUND2_STARTED{3004, "notifications_clanWarBattle_warRoundStarted"};

// cancelAll reaches just the calls listed here, so one that is missing would outlive its plan.
constexpr std::array CALLS{JOIN_PREPARATION_STARTED, JOIN_PREPARATION_ENDING, BATTLE_WAR_ROUND_STARTED, BATTLE_WAR_ROUND_ENDING,
                           BATTLE_WAR_ROUND2_STARTED};

void cancelAll(KrNotificationsManager& notifications) {
    for (const Call& call : CALLS) notifications.cancelLocalNotification(call.id);
}
// Planning takes the way through the manager, which checks that the feature is enabled before it
// comes back to updateLocalNotifications.
const NotificationPlan CLAN_WARS([](KrNotificationsManager&) { KrDataManager::gi()->clanWarsM->setLocalNotifications(); }, cancelAll);
}

void KrClanWarsLocalNotificationsHelper::updateLocalNotifications(KrNotificationsManager& notifications) {
    cancelAll(notifications);
    for (const auto& notification : plan()) notifications.scheduleLocalNotification(notification);
}

std::vector<Ref<KrNotificationData>> KrClanWarsLocalNotificationsHelper::plan() {
    const KrDataManager& data = *KrDataManager::gi();
    const KrClanWarsManager& wars = *data.clanWarsM;
    const PlayerClan& clan = *data.myProfile()->clan;
    std::vector<Ref<KrNotificationData>> planned;
    const auto add = [&](const Call& call, uint32_t seconds) {
        // Zero means that the moment has come already, so there is nothing left to announce.
        if (seconds == 0) return;
        const std::string text =
            TextChanges::replaceStringInText(KrLanguageManager::gi()->getText(call.textKey), "%NAME%", clan.clanName());
        // The delay is given in days: 43,200 seconds become 0.5.
        planned.push_back(make<KrNotificationData>(call.id, double(seconds) / DAY, text));
    };
    if (!clan.isInClan() || !wars.passedMinXPLevelToJoinAWar()) return planned;

    // This reads the war's rules and throws when there are none, so the feature must be enabled by
    // now.
    const uint32_t left = wars.getPhaseSecLeft();
    if (wars.isPreparationPhase()) {
        if (wars.didIJoin()) {
            add(BATTLE_WAR_ROUND_STARTED, left);
            // Round 1 lasts two days, so round 2 starts that much after the end of the
            // preparation.
            add(BATTLE_WAR_ROUND2_STARTED, left + 2 * DAY);
        } else if (left > DAY) {
            // A day before the end. The check above also keeps the unsigned subtraction from
            // wrapping.
            add(JOIN_PREPARATION_ENDING, left - DAY);
        }
    } else if (wars.didIJoin()) {
        // Half a day before the end, and just for players who still have an attack to make: with
        // 50,000 seconds left it comes in 6,800.
        if (wars.attacksWaiting() > 0 && left > DAY / 2) add(BATTLE_WAR_ROUND_ENDING, left - DAY / 2);
        // The end of round 1 is the start of round 2; after round 2 no further round follows.
        if (wars.currentWarRound() == 1) add(BATTLE_WAR_ROUND_STARTED, left);
    }
    // Planned for those who joined and those who didn't: half an hour after the next preparation
    // begins.
    add(JOIN_PREPARATION_STARTED, wars.getNextWarStartSecLeft() + PREPARATION_STARTED_DELAY_SECONDS);
    return planned;
}
