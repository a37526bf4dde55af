#include "client/managers/data/KrDataManager.h"

[[gnu::weak]] void OutsideLinks::loadNextAdvertisement() {}
[[gnu::weak]] void OutsideLinks::openURL(std::string_view, std::string_view) {}
