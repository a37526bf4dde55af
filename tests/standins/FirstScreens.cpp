#include "client/managers/data/KrDataManager.h"

[[gnu::weak]] bool Offers::gotPopupFreePackages() const { return false; }
[[gnu::weak]] void Offers::popupFreePackages() {}
[[gnu::weak]] bool Offers::isStarterPackActive() const { return false; }
[[gnu::weak]] uint32_t BattleState::getCurrentMissionMechsPerPlayer() const { return 1; }
[[gnu::weak]] void OutsideLinks::rateBox_initializeAndDisplay() {}
[[gnu::weak]] void OutsideLinks::openSupportForm(std::string_view) {}
