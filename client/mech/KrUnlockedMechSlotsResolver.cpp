#include "client/mech/KrUnlockedMechSlotsResolver.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/MechSettings.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/PlayerLevels.h"
#include "runtime/base/Words.h"

bool KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign() {
    return !KrDataManager::gi()->getGeneralSetting("unlockedMechsByMissionChapters", nullptr).text().empty();
}

uint32_t KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() {
    const KrDataManager& data = *KrDataManager::gi();
    if (KrTutorialManager::gi()->isTutorialActive()) return 1;
    uint32_t unlocked = 1;
    for (const auto& [slot, unlock] : data.playerLevels->equipmentUnlockDB)
        if (slot.starts_with("mech") && int32_t(unlock.level) <= data.myProfile()->level) unlocked = std::max(unlocked, unlock.total);
    return std::min(unlocked, data.mechSettings->inventoryMaxMechs);
}

int32_t KrUnlockedMechSlotsResolver::getChapterRequiredToCompleteForMechSlot(uint32_t slot) {
    if (slot <= 1) return 0;
    const std::string chapters = KrDataManager::gi()->getGeneralSetting("unlockedMechsByMissionChapters", "").toText();
    const auto entries = partsOf(chapters, ',');
    return slot - 2 < entries.size() ? Value(entries[slot - 2]).toInt() : CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION;
}
