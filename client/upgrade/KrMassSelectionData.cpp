/*
 * Keeps the filter of a mass selection and reports changes to one callback. The setters write
 * their flags and end in dataUpdated, which runs the callback at once for a small inventory, or
 * shortly after a notice for a large one.
 */
#include "client/upgrade/KrMassSelectionData.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/time/Timer.h"

#include <algorithm>

bool KrMassSelectionData::getItemTypeByTypeName(std::string_view packType) const {
    // The position of the name is also its slot in itemTypes; an unknown name counts as not
    // chosen.
    const auto found = std::ranges::find(ITEM_TYPES, packType);
    return found != ITEM_TYPES.end() && itemTypes[size_t(found - ITEM_TYPES.begin())];
}

void KrMassSelectionData::setDefault() {
    rarities = {true, true, false};
    damageTypes = {true, true, true};
    itemTypes.fill(true);
    dataUpdated();
}

void KrMassSelectionData::setRarity(int32_t rarity, bool chosen) {
    rarities.at(size_t(rarity)) = chosen;
    dataUpdated();
}

void KrMassSelectionData::setDamageType(int32_t element, bool chosen) {
    // Element 1 is index 0. Element 0 wraps round to a huge index, on which at() throws.
    damageTypes.at(size_t(element) - 1) = chosen;
    dataUpdated();
}

void KrMassSelectionData::setItemType(size_t slot, bool chosen) {
    itemTypes.at(slot) = chosen;
    dataUpdated();
}

void KrMassSelectionData::setAllItemTypes(bool chosen) {
    const auto before = itemTypes;
    itemTypes.fill(chosen);
    if (itemTypes != before) dataUpdated();
}

/// With many items a change takes a moment, so a notice comes first. The rebuilt list closes it.
void KrMassSelectionData::dataUpdated() {
    constexpr size_t FEW_ITEMS = 50;
    if (!_updateCallback) return;
    if (KrDataManager::gi()->myPlayerData()->items.size() <= FEW_ITEMS) return _updateCallback();
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // Further changes during the wait join the callback that is already due.
    if (std::exchange(_isUpdatePending, true)) return;
    after(0.1, this, [this] {
        _isUpdatePending = false;
        _updateCallback();
    });
}
