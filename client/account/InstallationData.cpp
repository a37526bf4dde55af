#include "client/account/InstallationData.h"

#include "client/utils/OvLogger.h"
#include "client/utils/RandomUtils.h"
#include "client/utils/StoreUtils.h"
#include "runtime/store/Store.h"

InstallationData::InstallationData() : _store(Store::openProtected("installationData")) {
    keep("sessionCount", getSessionCount() + 1);
    OvLogger::log("Installation session count is " + std::to_string(getSessionCount()));
}
InstallationData::~InstallationData() = default;

int32_t InstallationData::getSessionCount() const { return _store->data["sessionCount"].toInt(); }

std::string InstallationData::deviceId() const {
    if (_store->data["deviceId"].text().empty()) keep("deviceId", RandomUtils::generateRandomString(12));
    return _store->data["deviceId"].toText();
}

std::string InstallationData::lastLoginService() const { return _store->data["lastLoginService"].toText(); }
void InstallationData::setLastLoginService(std::string_view service) { keep("lastLoginService", service); }

/// Another window of the game may have let somebody in meanwhile, whom only this list leads back.
Value InstallationData::knownGuests() const {
    const Value others = _store->othersData();
    const Value& guests = (others.isNothing() ? _store->data : others)["guests"];
    return guests.isObject() ? guests : Value::object();
}

std::vector<InstallationData::Guest> InstallationData::guests() const {
    std::vector<Guest> guests;
    const Value known = knownGuests();
    for (const auto& [id, name] : known.fields()) guests.push_back({std::string(id), name.toText()});
    return guests;
}

void InstallationData::keepGuest(std::string_view name) {
    Value guests = knownGuests();
    guests.remove(deviceId());
    guests.set(deviceId(), name);
    keep("guests", guests);
}

void InstallationData::forgetGuest() {
    Value guests = knownGuests();
    if (guests.remove(deviceId())) keep("guests", guests);
}

void InstallationData::useGuest(std::string_view id) { keep("deviceId", id); }

void InstallationData::beginNewGuest() {
    const std::string id = deviceId(); // may have to be made first
    if (!knownGuests().has(id)) return;
    keep("deviceId", "");
    setLastLoginService("");
}

bool InstallationData::didAskForPushNotifications() const { return _store->data["didAskForPushNotifications"].toBool(); }
void InstallationData::setAskedForPushNotifications() { keep("didAskForPushNotifications", true); }

void InstallationData::keep(std::string_view name, const Value& value) const {
    _store->data.set("guests", knownGuests());
    _store->data.set(name, value);
    StoreUtils::flush(*_store, "InstallationData");
}
