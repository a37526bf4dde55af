/*
 * Holds the build's feature switches as compile-time constants, so changing one means building
 * again.
 */
#pragma once

/// Features that a build can go without. All are there.
namespace FeatureFlags {
// The BLOCK_ and DISABLE_ flags take something away when true; the others add something, so false
// leaves it out.
inline constexpr bool BLOCK_ACCOUNT_CREATION_FEATURES = false, BLOCK_UPGRADE = false, BLOCK_CAMPAIGN = false, BLOCK_SHOP = false,
                      BLOCK_SPECIAL_OFFERS = false, BLOCK_ON_TIME_OFFERS = false, BLOCK_QUESTS = false, BLOCK_WORKSHOP = false,
                      BLOCK_RAID = false, BLOCK_PVP = false, BLOCK_CLAN_BOSS = false, BLOCK_NEW_PLAYER = false, BLOCK_REGISTER = false,
                      DISABLE_ADS = false, BLOCK_TRANSFORM = false, MAIN_SCREEN_FEEDBACK_BUTTON = false,
                      MAIN_SCREEN_RESET_ACCOUNT_BUTTON = false, DISABLE_LOCAL_NOTIFICATIONS = false, ALWAYS_USER_ASCENSION_EFFECTS = false,
                      SHOW_INVENTORY_ITEM_NUMBERS = false, ENABLE_LOSING_TIPS = false;
}
