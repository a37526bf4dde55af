/*
 * Converts a guest's progress to plain values for the device and back. Tables pair each stored
 * name with a member, and the same tables drive both directions, so a plain number or text needs
 * just one new row. What doesn't fit a table, such as the XP, the map and the lists of the running
 * mission, is written in storedGuestProfile and read back by hand in restoreGuestProfile and
 * restoreMission, under the same names. Rewards that are still being presented are settled in the
 * stored copy, not in the profile.
 */
#include "client/account/GuestProgress.h"

#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/common/ServerFields.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/KrLevelUpData.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Profile = KrPlayerProfile;
using Stats = KrMissionMechStats;

// Taken where the stored data have no list of packages, as with data from before there was one.
constexpr std::string_view FIRST_FREE_PACKAGES = "8,9";

// The names are keys in data that devices already hold: a renamed one no longer finds its old
// value. All the tables write into one flat object, so a name must be unique across them, not just
// within its own.
constexpr ServerField<Profile> FIELDS[]{
    {"playerName", &Profile::playerName},
    {"gold", &Profile::gold},
    {"tokens", &Profile::tokens},
    {"level", &Profile::level},
    {"tutorialLevel", &Profile::tutorialLevel},
    {"battleCredits", &Profile::battleCredits},
};
constexpr ServerField<PlayerBattles> BATTLE_FIELDS[]{
    {"totalGoldGained", &PlayerBattles::totalGoldGained},
    {"totalXPGained", &PlayerBattles::totalXPGained},
    {"battlesVSComputer", &PlayerBattles::battlesVSComputer},
    {"winsVSComputer", &PlayerBattles::winsVSComputer},
};
constexpr ServerField<PlayerCampaign> CAMPAIGN_FIELDS[]{
    {"campaignWins", &PlayerCampaign::campaignWins},
    {"campaignLosesStreak", &PlayerCampaign::campaignLosesStreak},
    {"missionsCompleted", &PlayerCampaign::missionsCompleted},
    {"missionID", &PlayerCampaign::missionID},
    {"mission_layout", &PlayerCampaign::mission_layout},
    {"mission_startingPosition", &PlayerCampaign::mission_startingPosition},
    {"mission_playerPosition", &PlayerCampaign::mission_playerPosition},
    {"mission_themeID", &PlayerCampaign::mission_themeID},
    {"mission_flag", &PlayerCampaign::mission_flag},
    {"mission_rows", &PlayerCampaign::mission_rows},
    {"mission_columns", &PlayerCampaign::mission_columns},
    {"mission_gold", &PlayerCampaign::mission_gold},
    {"mission_xp", &PlayerCampaign::mission_xp},
    {"mission_difficulty", &PlayerCampaign::mission_difficulty},
    {"mission_colorID", &PlayerCampaign::mission_colorID},
};
constexpr ServerField<PlayerShop> SHOP_FIELDS[]{{"itemBoxesBought", &PlayerShop::itemBoxesBought_guest}};
// These belong to a mech and not to the profile, so they are read from the first mech of the
// mission and restored into a newly made one.
constexpr ServerField<Stats> STATS_FIELDS[]{
    {"mission_hp", &Stats::hp},
    {"mission_energy", &Stats::energy},
    {"mission_energyRegeneration", &Stats::energyRegeneration},
    {"mission_heat", &Stats::heat},
    {"mission_heatCooling", &Stats::heatCooling},
    {"mission_bullets", &Stats::bullets},
    {"mission_rockets", &Stats::rockets},
};

Value listOf(const auto& items) {
    Value list = Value::list();
    for (const auto& item : items) list.add(item);
    return list;
}

/// Earlier versions had other names for what the campaign counts.
void restoreOldNames(Profile& profile, const Value& stored) {
    if (stored.has("ladderWins")) profile.campaign->campaignWins = stored["ladderWins"].toUint();
    if (stored.has("ladderLosesStreak")) profile.campaign->campaignLosesStreak = stored["ladderLosesStreak"].toUint();
}

// Relies on the campaign fields having been copied already, for it looks at `mission_layout`. The
// lists are appended to, so they have to be empty beforehand.
void restoreMission(Profile& profile, const Value& stored) {
    profile.campaign->missionCurrentMechID = 1;
    profile.campaign->setCurrentMissionSlot(stored["currentMissionSlot"].toInt());
    for (const Value& square : stored["mission_progress"].items()) profile.campaign->mission_progress.push_back(square.toInt());
    for (const Value& code : stored["mission_upgrades"].items()) profile.campaign->mission_upgrades.push_back(code.toText());
    for (const Value& loot : stored["mission_loot"].items()) profile.campaign->mission_loot.push_back(loot);
    // An empty layout means that no mission is running, which is also what storedGuestProfile
    // writes for a completed one. The story and the mech's stats are then left as they are.
    if (profile.campaign->mission_layout.empty()) return;

    profile.campaign->currentStoryID = Campaign::STORY_ID_CAMPAIGN_1V1;
    const auto stats = make<Stats>();
    copyFields(stored, *stats, STATS_FIELDS);
    // Replaces the whole list with one mech, the counterpart of reading `front()` when storing.
    profile.campaign->mission_mechStats = {stats};
}
}

Value storedGuestItems(const KrPlayerData& player) {
    Value items = Value::list();
    for (const auto& item : player.items) {
        items.add(Value::object({{"playerItemID", item->playerItemID},
                                 {"itemID", item->itemID},
                                 {"equipmentType", item->equipmentType},
                                 {"equipmentID", item->equipmentID},
                                 {"equipped", item->equipped},
                                 {"power", item->power},
                                 {"weight", item->weight},
                                 {"colorID", item->colorID},
                                 {"durability", item->durability}}));
    }
    return items;
}

Value storedGuestProfile(Profile& profile) {
    Value stored = Value::object();
    // Every field is first stored as it stands; the corrections further down replace some of these
    // values, so they have to stay below the loops.
    for (const auto& field : FIELDS) stored.set(field.name, field.read(profile));
    for (const auto& field : BATTLE_FIELDS) stored.set(field.name, field.read(*profile.battles));
    for (const auto& field : CAMPAIGN_FIELDS) stored.set(field.name, field.read(*profile.campaign));
    for (const auto& field : SHOP_FIELDS) stored.set(field.name, field.read(*profile.shop));
    stored.set("XP", profile.XP());
    if (profile.campaign->getCurrentMissionProgress(Campaign::STORY_ID_CAMPAIGN_1V1) == Campaign::MAP_PROGRESS_COMPLETE) {
        stored.set("missionID", 0); // its reward is being shown, and isn't paid again after a restart
        stored.set("mission_layout", "");
    }
    if (profile.hasPandingLevelUp()) { // it won't be presented after a restart, but what it brings stays
        // The larger of the two, so a profile that has already reached the new level doesn't fall
        // back.
        stored.set("level", std::max(profile.level, int32_t(profile.levelUpData->newLevel)));
        // Added to the stored copy only, so saving repeatedly doesn't pile it up: with 100 gold
        // and 50 to come, each save writes 150 while the profile still has 100.
        stored.set("gold", profile.gold + int32_t(profile.levelUpData->getGoldAmount()));
    }
    stored.set("freePackages", profile.shop->getFreePackagesString());
    stored.set("currentMissionSlot", profile.campaign->currentMissionSlot());
    stored.set("mission_progress", listOf(profile.campaign->mission_progress));
    stored.set("mission_upgrades", listOf(profile.campaign->mission_upgrades));
    stored.set("mission_loot", listOf(profile.campaign->mission_loot));
    const auto& mapProgress = profile.campaign->getNormalMapProgress(Campaign::STORY_ID_CAMPAIGN_1V1);
    // One character for each place, in map order; restoring adds them back one by one.
    stored.set("mapProgress", std::string(mapProgress.begin(), mapProgress.end()));
    const auto& mechs = profile.campaign->mission_mechStats; // a guest's missions are for one, who is there before the map has chosen him
    // Without a mech the names are still written, with 0.
    for (const auto& field : STATS_FIELDS) stored.set(field.name, !mechs.empty() ? field.read(*mechs.front()) : 0);
    return stored;
}

void restoreGuestProfile(Profile& profile, const Value& stored) {
    // Has to run before the tables are copied, so that a value under the current name wins: with
    // `ladderWins` 4 and `campaignWins` 6 stored, 6 remains, and with the old name alone, 4.
    restoreOldNames(profile, stored);
    copyPresentFields(stored, profile, FIELDS);
    copyPresentFields(stored, *profile.battles, BATTLE_FIELDS);
    copyPresentFields(stored, *profile.campaign, CAMPAIGN_FIELDS);
    copyPresentFields(stored, *profile.shop, SHOP_FIELDS);
    // Follows the level that has just been restored, so the two start out equal and the restored
    // level doesn't look like a new gain.
    profile.lastLevel = profile.level;
    profile.setXP(stored["XP"].toInt());
    const std::string freePackages = stored["freePackages"].toText(FIRST_FREE_PACKAGES);
    // An empty text leaves the shop's packages untouched.
    if (!freePackages.empty()) profile.shop->setFreePackages(freePackages);
    // Appends to what the map already holds, so restoring twice into the same profile would double
    // it.
    for (const char progress : stored["mapProgress"].text())
        profile.campaign->getNormalMapProgress(Campaign::STORY_ID_CAMPAIGN_1V1).add(progress);
    restoreMission(profile, stored);
    // Last, when the battle and campaign numbers are both in place.
    profile.battles->updateWinsTotal();
}
