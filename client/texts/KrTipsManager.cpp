/*
 * Picks a random tip for a type in the current language and avoids the one shown just before. The
 * lists are built from numbered text keys at their first use and then kept.
 */
#include "client/texts/KrTipsManager.h"

#include "client/common/FeatureFlags.h"
#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/base/Chance.h"

std::string KrTipsManager::getTip(bool prefix, uint32_t type) {
    if (!FeatureFlags::ENABLE_LOSING_TIPS) type = TIP_TYPE_DEFAULT;
    // A slot counts only within its own type's list, so a change of type forgets it.
    if (std::exchange(_lastType, type) != type) _lastSlot = -1;
    const auto& tips = this->tips(type);
    if (tips.empty()) return "";
    int slot;
    // Draws again after a repeat; a single tip may repeat, or the loop would never end.
    do slot = chance(int(tips.size()));
    while (slot == _lastSlot && tips.size() > 1);
    _lastSlot = slot;
    return (prefix ? "Tip: " : "") + tips[size_t(slot)];
}

const std::vector<std::string>& KrTipsManager::tips(uint32_t type) {
    constexpr int MOST_TIPS = 100;
    // Even an empty list is kept, so the 100 keys are looked up once.
    const auto [entry, isNew] = _tips.try_emplace({KrDataManager::gi()->languageID, type});
    auto& tips = entry->second;
    for (int number = 1; isNew && number <= MOST_TIPS; number++) {
        const std::string key = (type == TIP_TYPE_PVE_LOSS ? "tipPVELoss_" : "tip_") + std::to_string(number);
        if (const auto tip = KrLanguageManager::gi()->getText(key); !tip.empty()) tips.emplace_back(tip);
    }
    return tips;
}
