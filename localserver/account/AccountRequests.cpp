/*
 * Handles what players change about their own account: small profile fields, the name, notices,
 * the tutorial and a full reset. The table at the end ties each request's name to its handler; the
 * simple ones write one profile field through keep. Several handlers use client.account without a
 * check, so an account has to be there before they run.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/account/Notices.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/clans/Clans.h"

namespace {
void keep(ClientLink& client, std::string_view field, const Value& value) { client.profile().set(field, value); }

// The text is cut to 100 bytes before it is stored, so a client cannot make the profile grow at
// will. The other texts below are cut for the same effect.
void setSettings(ClientLink& client, const Value& request) {
    constexpr size_t LONGEST = 100;
    keep(client, "settings", request["settings"].toText().substr(0, LONGEST));
    client.confirm("KRV_LOBBY_SET_SETTINGS");
}
void setTutorialLevel(ClientLink& client, const Value& request) { keep(client, "tutorialLevel", request["tutorialLevel"].toInt()); }
void setRateStatus(ClientLink& client, const Value& request) { keep(client, "rateStatus", request["rateStatus"].toText().substr(0, 1)); }
void setLastDevice(ClientLink& client, const Value& request) { keep(client, "lastDevice", request["lastDevice"].toText().substr(0, 10)); }
// The request's content is not looked at: its arrival alone sets the field.
void setAgeVerification(ClientLink& client, const Value&) { keep(client, "ageVerification", 1); }

void setLastNews(ClientLink& client, const Value&) {
    keep(client, "lastNewsID", worldTime()); // news are as old as their start
    client.confirm("KRV_LOBBY_SET_LAST_NEWS_ID");
}

/// A new player's choice. Whoever wants another name later buys it.
void changeName(ClientLink& client, const Value& request) {
    Value& hasChosen = client.account->state.at("hasChosenName");
    // The exchange marks the choice as made and tells whether it was made before. A second request
    // leaves the name as it is, but is confirmed all the same.
    if (!std::exchange(hasChosen, true).toBool()) client.account->setName(request["name"]);
    client.confirm("KRV_LOBBY_CHANGE_NAME");
}

/// The first change is free.
void buyNameChange(ClientLink& client, const Value& request) {
    const Value& general = LocalServer::general();
    Value& changes = client.account->state.at("statistics").at("nameChanges");
    const int before = changes.toInt();
    // Checked before anything is paid or counted. A name of which nothing can be shown gets the
    // same answer as too few tokens.
    if (shownName(request["newName"].text()).empty()) return client.send("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS"); // none for nothing
    if (before > 0) {
        // The second change costs the base, and each later one adds the addon once more: with a
        // base of 50 and an addon of 20, the fourth change (before is 3) costs 50 + 2 * 20 = 90.
        const int price = general["nameChangeCostTokensBase"].toInt() + (before - 1) * general["nameChangeCostTokensAddon"].toInt();
        if (!client.account->payTokens(price)) return client.send("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS");
    }
    // Counted only once the payment has gone through, so a refused change does not make the next
    // one dearer.
    changes = before + 1;
    client.account->setName(request["newName"]);
    client.confirm("KRV_LOBBY_BUY_CHANGE_NAME");
    // Clans get only the id, so the new name has to be set before they are told.
    client.server.area<Clans>().tellNewName(client.account->id);
    client.server.area<ChatRoom>().tellWhoIsThere();
}

void deleteNotification(ClientLink& client, const Value& request) {
    removeNotice(*client.account, request["notificationID"].toUint());
    client.confirm("KRV_LOBBY_DELETE_NOTIFICATION");
}

void skipTutorial(ClientLink& client, const Value&) {
    keep(client, "tutorialLevel", TUTORIAL_COMPLETED);
    client.send("KRV_TEMP_SKIP_TUTORIAL");
}

// Starts from a new player's state and carries over the few fields that must outlast a reset.
// Without them, whatever is granted once could be had again by resetting.
void resetProgress(ClientLink& client, const Value&) {
    Value fresh = client.server.newPlayer();
    for (const char* kept : {"salesForMoney", "tookGuestData", "giftsClaimed", "hasChosenName", "hasNameSince", "kin"})
        fresh.set(kept, client.account->state[kept]); // which come once
    // Has to be taken before the state is replaced, because the fields put back at the end come
    // from the old profile.
    const Value before = client.profile();
    client.account->state = fresh;
    client.account->mission = {};
    for (const char* kept : {"name", "isAdmin", "firstSessionDate"})
        if (before.has(kept)) keep(client, kept, before[kept]);
}

const RequestArea ACCOUNT({{"KRV_LOBBY_SET_SETTINGS", setSettings},
                           {"KRV_LOBBY_SET_TUTORIAL_LEVEL", setTutorialLevel},
                           {"KRV_LOBBY_SET_RATE_STATUS", setRateStatus},
                           {"KRV_LOBBY_SET_LAST_DEVICE", setLastDevice},
                           {"KRV_LOBBY_SET_AGE_VERIFICATION", setAgeVerification},
                           {"KRV_LOBBY_SET_LAST_NEWS_ID", setLastNews},
                           {"KRV_LOBBY_CHANGE_NAME", changeName},
                           {"KRV_LOBBY_BUY_CHANGE_NAME", buyNameChange},
                           {"KRV_LOBBY_DELETE_NOTIFICATION", deleteNotification},
                           {"KRV_TEMP_SKIP_TUTORIAL", skipTutorial},
                           {"KRV_RESET_PROGRESS", resetProgress}});
}
