/*
 * Holds the tutorial's fixed item numbers as compile-time constants and declares functions that
 * return whole item lists for the tutorial's first hangar and for enemy vehicles. Some opponents
 * take their side weapons by calling a hangar getter, so changing that one number changes the
 * player's item and the enemy's together. Everything is static and the constructor is deleted, so
 * there is no state and no object to create.
 */
#pragma once

#include "client/items/KrPlayerItemData.h"

#include <vector>

/// The items that the tutorial gives, and the mechs, jeeps and tanks of its enemies.
class KrCampaignMechsHelper {
public:
    KrCampaignMechsHelper() = delete;
    using Items = std::vector<KrPlayerItemDataTemplate>;

    static constexpr int32_t getTutorial_hanger1_torso() { return 22535; }
    static constexpr int32_t getTutorial_hanger1_leg() { return 9355; }
    static constexpr int32_t getTutorial_hanger1_sideWeapon() { return 15245; }
    static constexpr int32_t getTutorial_hanger2_torso() { return 22755; }
    static constexpr int32_t getTutorial_hanger3_sideWeapon() { return 29655; }
    static constexpr int32_t getTutorial_hanger4_topWeapon() { return 19295; }
    static constexpr int32_t getTutorial_hanger4_module() { return 9805; }
    static constexpr int32_t getTutorial_hanger5_torso() { return 25606; }
    static constexpr int32_t getTutorial_hanger5_drone() { return 11555; }
    static constexpr int32_t getTutorial_opponent1_torso() { return 23145; }
    static constexpr int32_t getTutorial_opponent1_leg() { return 24925; }
    // Tied to hanger1, so this gives 15245 and follows any change made there.
    static constexpr int32_t getTutorial_opponent1_sideweapon() { return getTutorial_hanger1_sideWeapon(); }
    static constexpr int32_t getTutorial_opponent2_torso() { return 23145; }
    static constexpr int32_t getTutorial_opponent3_torso() { return 22655; }
    static constexpr int32_t getTutorial_opponent3_leg() { return 24735; }
    static constexpr int32_t getTutorial_opponent3_sideWeapon() { return getTutorial_hanger3_sideWeapon(); }
    // Torso and leg match opponent3's numbers but are written out again, so a change to opponent3
    // doesn't reach opponent4.
    static constexpr int32_t getTutorial_opponent4_torso() { return 22655; }
    static constexpr int32_t getTutorial_opponent4_leg() { return 24735; }
    // The two side weapons differ: this one is 29655 from hanger3, the next is 15245 from hanger1.
    static constexpr int32_t getTutorial_opponent4_sideWeapon1() { return getTutorial_hanger3_sideWeapon(); }
    static constexpr int32_t getTutorial_opponent4_sideWeapon2() { return getTutorial_hanger1_sideWeapon(); }

    static Items getTutorialItems_hanger1();
    static Items getTutorialEnemyMech_mission1();
    static Items getTutorialEnemyMech_mission2();
    static Items getTutorialEnemyJeep_mission2();
    // With weapons drawn from the candidates.
    static Items getCampaignEnemyJeep(const std::vector<int32_t>& sideWeaponIDs, const std::vector<int32_t>& topWeaponIDs);
    static Items getCampaignEnemyTank(const std::vector<int32_t>& sideWeaponIDs, const std::vector<int32_t>& topWeaponIDs);
};
