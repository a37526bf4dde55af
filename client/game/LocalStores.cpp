/*
 * Moves game data between the managers and the device's stores: the guest's game, what all users
 * share, a record for each online user, and the extra assets. The struct Stores holds the open
 * stores together with flags that tell whether they had content. The matching initialize method
 * has to run before most others, since they dereference its store; findGuestOfPlayer also reads
 * the users' store. Saves for guest, users and assets change a store's data in memory and then
 * flush it. Online records are found by the user's number, so several accounts can share one
 * device.
 */
#include "client/game/LocalStores.h"

#include "client/account/GuestData.h"
#include "client/account/GuestProgress.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/battle/BattleTexts.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/base/Words.h"
#include "runtime/device/DeviceFacts.h"
#include "runtime/store/Store.h"
#include "runtime/value/ZipArchive.h"

namespace {
constexpr uint32_t GUEST = KrDataManager::LOCAL_PLAYER_ID;
const std::string GUEST_STORE = "torvaneGuest"; // with the account's number behind it, when there is one

constexpr std::string_view HEIR = "heirOfGuest"; // a user name

/// What is lacking is made.
Value& made(Value& object, std::string_view name, const Value& ifLacking) {
    Value& value = object.at(name);
    // The result is a reference into the object itself, so what callers set on it lands directly
    // in the store's data. A value that is already there stays as it is.
    if (value.isNothing()) value = ifLacking;
    return value;
}
}

// Only the app's store is open from construction on. The other references are empty until their
// initialize method has run, which is why some methods test them or their flags first.
struct LocalStores::Stores {
    const Ref<Store> app = Store::open("torvaneApp");
    Ref<Store> guest, perUser, externalLibrary; // opened by `initialize…`
    // These flags are noted when a store is opened and not read anew from its data.
    // `perUserExists` stays false during the whole session that first fills the users' store,
    // while `guestExists` turns true with the first save.
    bool guestExists = false, perUserExists = false, externalLibraryExists = false;
};

LocalStores::LocalStores() : _stores(std::make_unique<Stores>()) {}
// Defined here because the unique_ptr can only destroy Stores where that type is complete, and the
// header merely declares it.
LocalStores::~LocalStores() = default;

// The guest.

void LocalStores::initializeGuestLocalStore() {
    OvLogger::log("Opening the guest's store");
    useGuestStore(Store::open(GUEST_STORE));
}

// Makes a store the one that saving, loading and clearing of the guest work on. It counts as
// holding a game when it has "items", which saveGuestData writes. A game that is found also ends
// the offer to switch the language.
void LocalStores::useGuestStore(const Ref<Store>& store) {
    _stores->guest = store;
    _stores->guestExists = store->data.has("items");
    if (_stores->guestExists) languageM->offerUserToSwitchToDetectedLanguage = false;
}

/// The account that the device knows, with a link or without.
const Value& LocalStores::knownUser() const {
    // Static, because the method returns a reference that has to outlive the call.
    static const Value NOBODY;
    const Ref<Store>& session = dataM->loginData->krvSessionLocalStore;
    return session ? session->data["userData"] : NOBODY;
}

// User 42 gets "torvaneGuest42". A number that gives an empty text leads to the shared guest store
// itself, and callers check for that by comparing the references. This relies on Store::open
// returning the same object for the same name.
Ref<Store> LocalStores::guestStoreOfPlayer() const { return Store::open(GUEST_STORE + knownUser()["user_id"].toText()); }

/// An account without a game begins one, unless the guest who has played here is its player.
void LocalStores::findGuestOfPlayer() {
    const Ref<Store> own = guestStoreOfPlayer();
    const bool isKnown = own->data.has("items");
    // The account's own store wins when it holds a game. Otherwise the shared one is put in use
    // first, because giveGuestToAccount moves whatever is in use at that moment.
    useGuestStore(isKnown ? own : Store::open(GUEST_STORE));
    if (isKnown || !loginM->isConnectedOrLoggingIn()) return;
    const Value& heir = _stores->perUser->data[HEIR]; // earlier versions have named none
    // An absent name and an empty one differ. Absent comes from an older store and lets any
    // account inherit; empty means that nobody does, as after the game was given away.
    const bool isHeir = heir.isAbsent() || (!heir.text().empty() && heir == knownUser()["username"]);
    const bool isDevicesOwn = dataM->isGeneratedUser() && dataM->getConnectedServices().empty();
    if (isHeir && isDevicesOwn) return; // nobody but the device leads back to that account: the game moves when the server gets it
    // An account that isn't the heir gets its own store, which has no game yet. The shared guest's
    // game stays where it is for its heir.
    isHeir ? giveGuestToAccount() : useGuestStore(own);
}

void LocalStores::nameHeirOfGuest(std::string_view userName) { keepForAllUsers(HEIR, userName); }

// Moves the whole game from the store in use to the account's own. When both are the same store
// there is nothing to move, and the heir's name is kept too.
void LocalStores::giveGuestToAccount() {
    const Ref<Store> own = guestStoreOfPlayer(), guest = _stores->guest;
    if (own == guest) return;
    own->data = std::exchange(guest->data, Value::object());
    // The account's store is flushed first. If the program ends between the two writes, the game
    // is on the device in both stores, whereas the other order could lose it.
    for (const auto& store : {own, guest}) StoreUtils::flush(*store, "LocalStores"); // twice is better than never
    // Only after the move, since the flag is read from the data that the store has by then.
    useGuestStore(own);
    // The shared store is empty now. With the name cleared, no later account inherits from it
    // until saveGuestData names an heir for the next guest.
    nameHeirOfGuest("");
}

bool LocalStores::guestLocalStoreExists() const { return _stores->guestExists; }

void LocalStores::saveGuestData(std::string_view caller) {
    if (!isGameOnDevice()) return;
    // The first save of a new game in the shared store decides who inherits it. Later saves skip
    // this, as `guestExists` is true by then, and an account's own store needs no heir.
    const bool isNewGuest = !_stores->guestExists && _stores->guest == Store::open(GUEST_STORE);
    if (isNewGuest) nameHeirOfGuest(knownUser()["username"].toText()); // who plays without a link
    Value profile = storedGuestProfile(*dataM->playersProfile[GUEST]);
    // These two values live outside of the profile, so they are added here by hand.
    // loadLocalStoreGuestData reads them back under the same names; a change of name has to be
    // made in both.
    profile.set("premiumAccountTime", dataM->shopTables->premiumAccountTime);
    profile.set("lastBattleCreditAddon", dataM->campaignSettings->lastBattleCreditAddon);
    // Replaces everything in the store. A member that isn't built here is gone after the next
    // save.
    _stores->guest->data = Value::object({{"items", storedGuestItems(*dataM->playersData[GUEST])}, {"profile", profile}});
    StoreUtils::flush(*_stores->guest, caller);
    _stores->guestExists = true;
    languageM->offerUserToSwitchToDetectedLanguage = false;
}

void LocalStores::loadLocalStoreGuestData() {
    // Without a stored game nothing is touched, neither the guest's inventory nor the clock.
    if (!_stores->guestExists) return;
    const Value& stored = _stores->guest->data;
    dataM->startInventory(GUEST);
    for (const Value& item : stored["items"].items()) {
        dataM->addInventoryItem(GUEST, {.itemID = item["itemID"].toInt(),
                                        .equipmentType = item["equipmentType"].toText(),
                                        .equipmentID = item["equipmentID"].toUint(),
                                        .equipped = item["equipped"].toUint(),
                                        .power = item["power"].toReal(0),
                                        .colorID = item["colorID"].toUint()});
    }
    const Value& profile = stored["profile"];
    restoreGuestProfile(*dataM->playersProfile[GUEST], profile);
    // The present time is the fallback here, so a game stored without this member leaves it
    // unchanged, while the addon below falls back to 0.
    dataM->shopTables->premiumAccountTime = profile["premiumAccountTime"].toReal(dataM->shopTables->premiumAccountTime);
    dataM->campaignSettings->lastBattleCreditAddon = profile["lastBattleCreditAddon"].toReal(0);
    // A stored tutorial level while no tutorial runs means that this guest is past it.
    if (profile.has("tutorialLevel") && !tutorialM->isTutorialActive()) dataM->loginData->tutorialSkipped = true;
    // A guest's game takes its time from the device. The date is in milliseconds and is rounded up
    // to whole seconds: 1700000000250 becomes 1700000001.
    dataM->setCurrentTime(std::ceil(Loop::current().date() / 1000));
}

void LocalStores::resetGuestLocalStore(std::string_view caller) {
    OvLogger::log("Clearing the guest's store", caller);
    StoreUtils::clear(*_stores->guest, caller);
    // The emptied store stays in use. If it is the shared one, the next save counts as that of a
    // new guest and names an heir again.
    _stores->guestExists = false;
}

void LocalStores::forgetGuestOfAccount() {
    const Ref<Store> own = guestStoreOfPlayer();
    // The shared store is spared: it may hold the game of a guest who isn't this account's player.
    if (own == Store::open(GUEST_STORE) || !own->data.has("items")) return;
    // resetGuestLocalStore clears the store in use, so the account's has to become that first.
    useGuestStore(own);
    resetGuestLocalStore("forgetGuestOfAccount");
}

// All users of the device.

void LocalStores::initializePerUserLocalStore() {
    OvLogger::log("Opening the users' store");
    _stores->perUser = Store::openProtected("torvaneGeneral");
    const Value stored = _stores->perUser->data;
    // "lastUsername" is the mark of a filled store. It is written below at the first start, even
    // though it is empty then.
    _stores->perUserExists = stored.has("lastUsername");
    if (_stores->perUserExists) languageM->offerUserToSwitchToDetectedLanguage = false;

    if (stored.has("lastLanguageID")) {
        dataM->setLanguageID(stored["lastLanguageID"].toUint());
    } else if (const auto languages = DeviceFacts::current().languages(); !languages.empty()) {
        // Only the language that the device prefers is looked at, and without its region: "pt-BR"
        // is looked up as "pt".
        const std::string_view code = upTo('-', languages.front());
        if (KrLanguageManager::isLanguageCodeKnown(code)) dataM->recommendedLanguageID = KrLanguageManager::getLanguageIDByCode(code);
    }
    dataM->battleTexts->createInfoTextDB();
    dataM->battleTexts->createBattleInterfaceToolTipDB();

    if (_stores->perUserExists) return;
    // The first start fills the store. The heir is stored as an empty name and not left out,
    // because findGuestOfPlayer takes a missing one for an older store and would let any account
    // inherit.
    _stores->perUser->data = Value::object(
        {{"lastUsername", ""}, {"lastPassword", ""}, {"lastLanguageID", dataM->languageID}, {"users", Value::object()}, {HEIR, ""}});
    flushPerUserLocalStore();
}

bool LocalStores::perUserLocalStoreExists() const { return _stores->perUserExists; }

// Sets one member beside the users' records and writes the store at once. Before the store is open
// the value is dropped without a message, so a caller who needs it kept has to come later.
void LocalStores::keepForAllUsers(std::string_view name, const Value& value) {
    if (!_stores->perUser) return; // the first session is read before
    _stores->perUser->data.set(name, value);
    flushPerUserLocalStore();
}

void LocalStores::saveUsernameData() { keepForAllUsers("lastUsername", dataM->loginData->userName); }
void LocalStores::saveLanguageData() { keepForAllUsers("lastLanguageID", dataM->languageID); }
void LocalStores::savePasswordData(std::string_view password) { keepForAllUsers("lastPassword", password); }

void LocalStores::saveLastLogin(std::string_view userName, std::string_view password) {
    // Set in memory only; the flush in savePasswordData then writes name and password together. In
    // the other order the name would wait for some later flush.
    _stores->perUser->data.set("lastLoginUsername", userName);
    savePasswordData(password);
}

// Reads the name that saveLastLogin stored. "lastUsername", which saveUsernameData writes, is a
// separate member.
std::string LocalStores::getLocalStoreLastLoginUsername() const { return _stores->perUser->data["lastLoginUsername"].toText(); }
std::string LocalStores::getLocalStoreLastPassword() const { return _stores->perUser->data["lastPassword"].toText(); }

void LocalStores::flushPerUserLocalStore() { StoreUtils::flush(*_stores->perUser, "LocalStores"); }

bool LocalStores::saveProgressSeen() const { return _stores->perUser->data["saveProgressSeen"].toBool(); }
void LocalStores::setSaveProgressSeen(bool seen) { keepForAllUsers("saveProgressSeen", seen); }

std::string LocalStores::abBucketName() const { return _stores->app->data["abTestBucket"].toText("NeverHadUser"); }

void LocalStores::setABBucket(std::string_view name) {
    OvLogger::log("Setting ABTestBucket to " + std::string(name));
    _stores->app->data.set("abTestBucket", name);
}

// The user who is logged in.

const Value& LocalStores::userRecord() const { return _stores->perUser->data["users"][std::to_string(dataM->loginData->userID)]; }

void LocalStores::savePerUserLocalStoreData() {
    Value& data = _stores->perUser->data;
    data.set("lastLanguageID", dataM->languageID);
    // Without a connection only the language is saved, and no record is made.
    if (loginM->isConnected()) {
        const auto profile = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
        Value& record = made(data.at("users"), std::to_string(dataM->loginData->userID), Value::object());
        // Made only if it is lacking, so that this save doesn't undo an earlier true from
        // setUserWasOfferedToEnableBaseBuilding.
        made(record, "offeredToEnableBaseBuilding", false);
        Value& watched = made(record, "replaysWatched", Value::object());
        // Marks are added and not taken away. A replay that has left the list since then still
        // counts as watched.
        for (const auto& [replayID, replay] : dataM->replays->replaysDB_inspect) {
            if (replay->watched) watched.set(std::to_string(replayID), true);
        }
        // The streaks are replaced as a whole, so the older "ladderLosesStreak" vanishes from a
        // record with the first save.
        record.set("winningLosingStreaks", Value::object({{"winningStreakVSComputer", profile->battles->winningStreakVSComputer},
                                                          {"losingStreakVSComputer", profile->battles->losingStreakVSComputer},
                                                          {"campaignLosesStreak", profile->campaign->campaignLosesStreak}}));
        record.set("general", Value::object({{"mechBuilds", Value::list()},
                                             {"expandedInventory", profile->account->expandedInventorySortingMessageDisplayed}}));
    }
    flushPerUserLocalStore();
}

void LocalStores::loadPerUserLocalStoreData() {
    // The record is used only if the store was filled by an earlier start. In the very first
    // session the profile keeps its values.
    if (!_stores->perUserExists || !loginM->isConnected()) return;
    const Value& streaks = userRecord()["winningLosingStreaks"];
    // Streaks and "general" are saved together, so a record without streaks, such as one made by
    // setUnseen alone, has nothing to restore below either.
    if (streaks.isNothing()) return;
    const auto profile = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    profile->battles->winningStreakVSComputer = streaks["winningStreakVSComputer"].toUint();
    profile->battles->losingStreakVSComputer = streaks["losingStreakVSComputer"].toUint();
    // The current name comes last and wins: with 3 under the old name and 1 under the current one,
    // the streak becomes 1.
    for (const std::string_view name : {"ladderLosesStreak", "campaignLosesStreak"}) { // earlier versions had the first
        if (streaks.has(name)) profile->campaign->campaignLosesStreak = streaks[name].toUint();
    }
    const Value& expanded = userRecord()["general"]["expandedInventory"];
    if (!expanded.isAbsent()) profile->account->expandedInventorySortingMessageDisplayed = expanded.toBool();
}

bool LocalStores::isReplayWatched(uint32_t replayID) const {
    // The flag is tested first because it is true only once the store is open; userRecord would
    // otherwise dereference an empty reference. The base building question below relies on the
    // same order.
    return _stores->perUserExists && userRecord()["replaysWatched"][std::to_string(replayID)].toBool();
}

bool LocalStores::userWasOfferedToEnableBaseBuilding() const {
    return _stores->perUserExists && userRecord()["offeredToEnableBaseBuilding"].toBool();
}

void LocalStores::setUserWasOfferedToEnableBaseBuilding(bool offered) {
    // Saving first makes the record of a connected user if he has none yet, so that there is one
    // to set the answer in.
    savePerUserLocalStoreData();
    if (userRecord().isNothing()) return; // nobody is logged in
    _stores->perUser->data.at("users").at(std::to_string(dataM->loginData->userID)).set("offeredToEnableBaseBuilding", offered);
    flushPerUserLocalStore();
}

Value LocalStores::unseen(std::string_view name) const {
    // Gives an empty value before the store is open and while the game is kept on the device, so
    // callers need no check of their own.
    return _stores->perUser && !isGameOnDevice() ? userRecord()["unseen"][name] : Value();
}

void LocalStores::setUnseen(std::string_view name, const Value& value) {
    // Clearing what isn't stored is no change. Without this test it would make a record and write
    // the store for nothing.
    const bool isNew = !value.isNothing() || !unseen(name).isNothing();
    if (!_stores->perUser || isGameOnDevice() || !isNew) return;
    // The record may not exist yet, since this can run before savePerUserLocalStoreData has made
    // one.
    Value& record = made(_stores->perUser->data.at("users"), std::to_string(dataM->loginData->userID), Value::object());
    made(record, "unseen", Value::object()).set(name, value);
    flushPerUserLocalStore();
}

// The zip of extra assets.

void LocalStores::initializeExternalLibraryLocalStore() {
    _stores->externalLibrary = Store::open("torvaneExternalLibrary");
    // The archive counts as present only if its version file is among the stored entries, so a zip
    // that lacks it isn't recognised at the next start.
    _stores->externalLibraryExists = _stores->externalLibrary->data.has(KrExternalAssetsManager::EXTERNAL_LIBRARY_VERSION_FILE_NAME);
}

bool LocalStores::externalLibraryLocalStoreExists() const { return _stores->externalLibraryExists; }

std::string LocalStores::externalLibraryURL() const {
    return dataM->getGeneralSetting("externalLibraryURL", KrDomainResolver::getHttpDomain() + "/resources/external/external.zip").toText();
}

std::string LocalStores::storedExternalLibraryURL() const { return _stores->externalLibrary->data["url"].toText(); }

Value::Bytes LocalStores::getExternalLibraryFile(std::string_view name) const { return _stores->externalLibrary->data[name].toBytes(); }

void LocalStores::saveExternalLibraryLocalStoreData(const std::vector<ZipEntry>& zip) {
    // Built apart and then put in place of the old data, so files that the new archive lacks don't
    // linger. Of two entries with the same name the later one stays.
    Value files = Value::object();
    for (const ZipEntry& file : zip) files.set(file.name, Value::bytes(file.bytes));
    // Files and this address share one set of names. Set last, the address wins over an entry that
    // is called "url".
    files.set("url", externalLibraryURL());
    _stores->externalLibrary->data = files;
    _stores->externalLibraryExists = true;
    StoreUtils::flush(*_stores->externalLibrary, "LocalStores");
}

void LocalStores::resetExternalLibraryLocalStore() {
    OvLogger::log("Clearing the store of extra assets");
    StoreUtils::clear(*_stores->externalLibrary, "LocalStores");
}
