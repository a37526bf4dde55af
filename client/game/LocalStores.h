#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

#include <memory>

class Store;
struct ZipEntry;

/// What the device keeps between starts: the guest, the last login, each user's own things, and downloaded assets. What can't be written
/// is logged, and kept in memory until it can.
class LocalStores final : public ManagerArea {
public:
    LocalStores();
    ~LocalStores() override;
    void newPlayerData() override { loadPerUserLocalStoreData(); }

    // The guest, and who plays like one because his account's tutorial isn't over: each account has a store of its own. Callers name
    // themselves for whoever reads the log.
    void initializeGuestLocalStore();
    void findGuestOfPlayer();
    void nameHeirOfGuest(std::string_view userName); ///< a guest registers: that account goes on with his game when it is there
    void giveGuestToAccount();                       ///< what is played now is that of the account which has just logged in
    bool guestLocalStoreExists() const;
    void saveGuestData(std::string_view caller); ///< while a guest plays
    void loadLocalStoreGuestData();
    void resetGuestLocalStore(std::string_view caller);
    void forgetGuestOfAccount(); ///< the server has the account's game

    // All users of the device.
    void initializePerUserLocalStore();   ///< takes the language from there, or recommends the device's
    bool perUserLocalStoreExists() const; ///< since an earlier start
    void saveUsernameData();
    void saveLanguageData();
    void savePasswordData(std::string_view password);
    void saveLastLogin(std::string_view userName, std::string_view password); ///< both protected at rest
    std::string getLocalStoreLastLoginUsername() const;
    std::string getLocalStoreLastPassword() const;
    void flushPerUserLocalStore();
    bool saveProgressSeen() const;
    void setSaveProgressSeen(bool seen);
    std::string abBucketName() const; ///< "NeverHadUser" before the server gave one
    void setABBucket(std::string_view name);

    // The user who is logged in.
    void savePerUserLocalStoreData();
    void loadPerUserLocalStoreData();
    bool isReplayWatched(uint32_t replayID) const;
    bool userWasOfferedToEnableBaseBuilding() const;
    void setUserWasOfferedToEnableBaseBuilding(bool offered);
    Value unseen(std::string_view name) const; ///< what is still to be shown, also when the game was closed before
    void setUnseen(std::string_view name, const Value& value);

    // The zip of extra assets.
    void initializeExternalLibraryLocalStore();
    bool externalLibraryLocalStoreExists() const;
    std::string externalLibraryURL() const;                           ///< where it is now
    std::string storedExternalLibraryURL() const;                     ///< where the stored one came from
    Value::Bytes getExternalLibraryFile(std::string_view name) const; ///< empty when there is none
    void saveExternalLibraryLocalStoreData(const std::vector<ZipEntry>& zip);
    void resetExternalLibraryLocalStore();

private:
    void keepForAllUsers(std::string_view name, const Value& value);
    const Value& userRecord() const;
    void useGuestStore(const Ref<Store>& store);
    const Value& knownUser() const;
    Ref<Store> guestStoreOfPlayer() const;
    struct Stores;
    std::unique_ptr<Stores> _stores;
};
