#include "client/shop/KrBoxFragmentsManager.h"

KrBoxFragmentsManager::Fragments KrBoxFragmentsManager::parseFragmentAmountObject(const Value& object) {
    Fragments fragments;
    for (const auto& [gachaMachineID, amount] : object.fields()) {
        if (amount.toUint() > 0) fragments[Value(gachaMachineID).toInt()] = amount.toUint();
    }
    return fragments;
}

uint32_t KrBoxFragmentsManager::getNumberOfFragments(const Fragments& fragments) {
    uint32_t number = 0;
    for (const auto& [gachaMachineID, amount] : fragments) number += amount;
    return number;
}
