#include "client/services/KrMarketingManager.h"

#include <utility>

namespace {
std::vector<std::string> giftKeys, unseenNotifications;
int32_t targetScreen = 0;
}

void KrMarketingManager::addGiftKey(std::string_view key) { giftKeys.emplace_back(key); }
std::vector<std::string> KrMarketingManager::getGiftKeysAndClear() { return std::exchange(giftKeys, {}); }
void KrMarketingManager::setTargetScreen(int32_t id) { targetScreen = id; }
int32_t KrMarketingManager::getTargetScreenAndClear() { return std::exchange(targetScreen, 0); }
void KrMarketingManager::addUnseenNotification(std::string_view id) { unseenNotifications.emplace_back(id); }
std::vector<std::string> KrMarketingManager::getUnseenNotificationsAndClear() { return std::exchange(unseenNotifications, {}); }
