/*
 * Holds what opening links bring in variables shared by the whole process, until a screen takes
 * it.
 */
#include "client/services/KrMarketingManager.h"

#include <utility>

namespace {
std::vector<std::string> giftKeys, triedGiftKeys, unseenNotifications;
int32_t targetScreen = 0;
}

void KrMarketingManager::addGiftKey(std::string_view key) { giftKeys.emplace_back(key); }
void KrMarketingManager::giftKeysAnswered() { triedGiftKeys.clear(); }

std::vector<std::string> KrMarketingManager::takeGiftKeys() {
    // The exchange returns the keys of the last try and remembers the new ones as tried. With A
    // added, a take gives A; with B added after it, the next gives A and B, and the one after that
    // B alone.
    std::vector<std::string> keys = std::exchange(triedGiftKeys, giftKeys);
    keys.insert(keys.end(), giftKeys.begin(), giftKeys.end());
    giftKeys.clear();
    return keys;
}
void KrMarketingManager::setTargetScreen(int32_t id) { targetScreen = id; }
int32_t KrMarketingManager::getTargetScreenAndClear() { return std::exchange(targetScreen, 0); }
void KrMarketingManager::addUnseenNotification(std::string_view id) { unseenNotifications.emplace_back(id); }
std::vector<std::string> KrMarketingManager::getUnseenNotificationsAndClear() { return std::exchange(unseenNotifications, {}); }
