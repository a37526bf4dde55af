/*
 * Keeps the installation's session count, login and known guests in a protected store. The device
 * id and the last service are read once and then held as members, so this window stays with its
 * own login even when another one writes a different one. Changes go through keep, which takes
 * over newer data, sets its own fields and flushes the store.
 */
#include "client/account/InstallationData.h"

#include "client/utils/OvLogger.h"
#include "client/utils/RandomUtils.h"
#include "client/utils/StoreUtils.h"
#include "runtime/store/Store.h"

InstallationData::InstallationData()
    : _store(Store::openProtected("installationData")), _deviceId(_store->data["deviceId"].toText()),
      _lastLoginService(_store->data["lastLoginService"].toText()) {
    // The first start stores 1, which is what `isInstallSession` looks for.
    keep({{"sessionCount", getSessionCount() + 1}});
    OvLogger::log("Installation session count is " + std::to_string(getSessionCount()));
}
InstallationData::~InstallationData() = default;

int32_t InstallationData::getSessionCount() const { return _store->data["sessionCount"].toInt(); }

std::string InstallationData::deviceId() const {
    // Made on first need and stored at once, so the same id comes back after a restart.
    if (_deviceId.empty()) {
        _deviceId = RandomUtils::generateRandomString(12);
        keepLogin();
    }
    return _deviceId;
}

std::string InstallationData::lastLoginService() const { return _lastLoginService; }

void InstallationData::setLastLoginService(std::string_view service) {
    _lastLoginService = service;
    keepLogin();
}

Value InstallationData::knownGuests() const {
    const Value others = _store->othersData();
    const Value& guests = (others.isNothing() ? _store->data : others)["guests"];
    // Where no guests have been stored, callers get an empty object that they can change right
    // away.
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
    // Removing him first moves him to the end, where the latest player belongs: if A plays again,
    // A, B becomes B, A.
    guests.remove(deviceId());
    guests.set(deviceId(), name);
    keep({{"guests", guests}});
}

void InstallationData::forgetGuest() {
    Value guests = knownGuests();
    // Writes only if he was listed.
    if (guests.remove(deviceId())) keep({{"guests", guests}});
}

void InstallationData::useGuest(std::string_view id) {
    _deviceId = id;
    keepLogin();
}

void InstallationData::beginNewGuest() {
    // An id under which no guest is kept is still unused as such, and stays.
    if (!knownGuests().has(_deviceId)) return;
    _deviceId.clear();
    // This stores the cleared id as well, since both are written together; the next call of
    // deviceId then makes a new one.
    setLastLoginService("");
}

bool InstallationData::didAskForPushNotifications() const { return _store->data["didAskForPushNotifications"].toBool(); }
void InstallationData::setAskedForPushNotifications() { keep({{"didAskForPushNotifications", true}}); }

/// Beside the session of the same window: the next start goes on with who has logged in last, in whichever.
void InstallationData::keepLogin() const { keep({{"deviceId", _deviceId}, {"lastLoginService", _lastLoginService}}); }

/// All else stays as another window of the game may have written it meanwhile.
void InstallationData::keep(std::initializer_list<std::pair<std::string_view, Value>> fields) const {
    // Replaces all the data, so it has to happen before the new fields are set, or they would be
    // lost.
    if (const Value others = _store->othersData(); !others.isNothing()) _store->data = others;
    for (const auto& [name, value] : fields) _store->data.set(name, value);
    StoreUtils::flush(*_store, "InstallationData");
}
