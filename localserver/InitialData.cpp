#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/account/Beta.h"
#include "localserver/account/Conversions.h"
#include "localserver/account/GuestData.h"
#include "localserver/shop/ItemBoxes.h"
#include "runtime/value/Json.h"

namespace {
const InitialDataFile GENERAL("general.json"), PROGRESS("progress.json");

/// The catalogue changes when its file does.
struct Catalogue {
    const Value items = LocalServer::data("items.json");
    const std::string version = std::to_string(std::hash<std::string>()(writeJson(items)));

    static const Catalogue& get() {
        static const Catalogue catalogue;
        return catalogue;
    }
};

/// Tables among the settings travel as JSON texts.
Value settingsToSend(const Value& settings) {
    Value sent = Value::object();
    for (const auto& [name, value] : settings.fields())
        sent.set(name, value.isList() || value.isObject() ? Value(writeJson(value)) : value);
    return sent;
}

/// What clients offer, and when they call a player back, depends on how long he has been here.
void rememberFirstSession(Account& account) {
    Value& profile = account.profile();
    const double date = profile["firstSessionDate"].toReal(account.state["notificationBoxes"]["firstVisit"].toReal(worldTime()));
    profile.set("firstSessionDate", date);
    profile.set("dRegistration", dateText(date));
}

/// What is the same for all, what has changed for all, what is the player's, and what features make of it.
Value initialData(ClientLink& client) {
    LocalServer& server = client.server;
    client.account->profile().set("lastLogin", dateText(worldTime())); // clients compare it with their own clock
    rememberFirstSession(*client.account);
    for (const auto& area : server.areas()) server.attempt([&] { area->welcome(*client.account); }, &client);
    Value message = Value::object({{"status", true}});
    for (const char* file : InitialDataFile::all()) addPart(message, LocalServer::data(file));
    addPart(message, server.world());
    addPart(message, client.account->state);
    for (const auto& area : server.areas()) {
        const Value before = message;
        if (!server.attempt([&] { area->addInitialData(client, message); }, &client)) message = before;
    }
    Value& general = message.at("general");
    general.set("currentTime", worldTime());
    Value settings = settingsToSend(general["generalSettings"]);
    const Value language = client.account->state["language"];
    if (!language.isNothing() && language != "us") settings.set("showCampaignStory", 0); // it is told in English
    settings.set("externalLibraryURL", "https://" + server.webDomain() + "/resources/external/external.zip");
    settings.set("forumAddress", server.pages() + "/forum/");
    settings.set("facebookPageAddress", server.pages() + "/community/");
    general.set("generalSettings", settings);
    return message;
}

// The client asks for the data in steps, each when the one before is done.

/// A link belongs to one player: battles and the chat know it.
void begin(ClientLink& client, const Value& request) {
    const Ref<Account> account = client.server.accounts().inSession(request["sessionID"].text());
    if (!account) client.send("KRV_ERROR_NOT_LOGGED_IN");
    if (client.account && client.account != account) return client.close();
    if (!account) return;
    client.account = account;
    client.server.loggedIn(client);
    client.itemsVersion = request["itemsVersion"].toText();
    if (request["guestData"].isObject()) takeGuestData(*client.account, request["guestData"]);
    client.send("KRV_SETUP_PHASE_1_IS_DONE", Value::object({{"general", LocalServer::general()}}));
}

/// For a player who has played the tutorial on the device although there is an account.
void beginAfterTutorial(ClientLink& client, const Value& request) {
    begin(client, request);
    if (client.account) client.confirm("KRV_LOBBY_CHANGE_NAME");
}

void goOnToPhase3(ClientLink& client, const Value&) { client.send("KRV_SETUP_PHASE_2_IS_DONE"); }

void goOnToPhase4(ClientLink& client, const Value& request) {
    const bool hasBox = hasNotificationBox(*client.account, request["notificationID"].toInt());
    client.send("KRV_SETUP_PHASE_3_IS_DONE", Value::object({{"hasNotificationBox", hasBox}}));
}

void finish(ClientLink& client, const Value& request) {
    if (askForGoldConversion(client) || askForBeta(client)) return;
    if (const Value& tried = request["abTestDefinitionID"]; !tried.isNothing() && client.account->state["tookGuestData"].toBool())
        client.account->state.at("guestSettings") = tried.toInt(); // those that the player had before there was an account
    const Catalogue& catalogue = Catalogue::get();
    if (client.itemsVersion != catalogue.version) client.send("KRV_COMPACT_ITEM_DATA", Value::object({{"items", catalogue.items}}));
    Value message = initialData(client);
    message.set("itemsVersion", catalogue.version);
    client.send("KRV_GET_INITIAL_DATA", message);
    for (const auto& area : client.server.areas()) client.server.attempt([&] { area->greet(client); }, &client);
}

const RequestArea BEGINNING({{"KRV_GET_INITIAL_DATA", begin}, {"KRV_GET_INITIAL_DATA_AFTER_TUTORIAL", beginAfterTutorial}},
                            RequestArea::Who::Anybody);
const RequestArea INITIAL_DATA({{"KRV_GET_INITIAL_DATA_SETUP_PHASE_2", goOnToPhase3},
                                {"KRV_GET_INITIAL_DATA_SETUP_PHASE_3", goOnToPhase4},
                                {"KRV_GET_INITIAL_DATA_SETUP_PHASE_4", finish}});
}
