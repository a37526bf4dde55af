/*
 * Remembers in `_state` that an advertisement is due, but only while `supersonic_mobile_SPMP` is 0
 * or 1.
 */
#include "client/managers/data/OutsideLinks.h"

#include "client/managers/data/KrDataManager.h"

struct OutsideLinks::State {
    bool waitingToShowAdvertisement = false;
};

OutsideLinks::OutsideLinks() : _state(std::make_unique<State>()) {}
OutsideLinks::~OutsideLinks() = default;

bool OutsideLinks::canShowSuperSonicAdvertisement() const { return dataM->supersonic_mobile_SPMP <= 1; }

void OutsideLinks::setDelayedAdvertisement() {
    // A refused call leaves an earlier request standing.
    if (canShowSuperSonicAdvertisement()) _state->waitingToShowAdvertisement = true;
}
