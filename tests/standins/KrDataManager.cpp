#include "client/managers/data/KrDataManager.h"

void LoginData::setLaunchVarsPointer() {}
void OutsideLinks::loadNextAdvertisement() {}
bool GameOptions::useHiddenBaseMap() const { return false; }
void Analytics::trackEvent(int32_t, std::string_view, std::string_view, std::string_view, double, const std::vector<Value>&) {}
void OutsideLinks::openURL(std::string_view, std::string_view) {}
