#include "client/account/GuestProgress.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/ServerFields.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/missions/KrMissionMechStats.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Profile = KrPlayerProfile;
using Stats = KrMissionMechStats;

constexpr std::string_view FIRST_FREE_PACKAGES = "8,9";

constexpr ServerField<Profile> FIELDS[]{
    {"playerName", &Profile::playerName},
    {"gold", &Profile::gold},
    {"totalGoldGained", &Profile::totalGoldGained},
    {"totalXPGained", &Profile::totalXPGained},
    {"tokens", &Profile::tokens},
    {"level", &Profile::level},
    {"battlesVSComputer", &Profile::battlesVSComputer},
    {"winsVSComputer", &Profile::winsVSComputer},
    {"campaignWins", &Profile::campaignWins},
    {"campaignLosesStreak", &Profile::campaignLosesStreak},
    {"tutorialLevel", &Profile::tutorialLevel},
    {"battleCredits", &Profile::battleCredits},
    {"itemBoxesBought", &Profile::itemBoxesBought_guest},
    {"missionID", &Profile::missionID},
    {"mission_layout", &Profile::mission_layout},
    {"mission_startingPosition", &Profile::mission_startingPosition},
    {"mission_playerPosition", &Profile::mission_playerPosition},
    {"mission_themeID", &Profile::mission_themeID},
    {"mission_flag", &Profile::mission_flag},
    {"mission_rows", &Profile::mission_rows},
    {"mission_columns", &Profile::mission_columns},
    {"mission_gold", &Profile::mission_gold},
    {"mission_difficulty", &Profile::mission_difficulty},
    {"mission_colorID", &Profile::mission_colorID},
};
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
    if (stored.has("ladderWins")) profile.campaignWins = stored["ladderWins"].toUint();
    if (stored.has("ladderLosesStreak")) profile.campaignLosesStreak = stored["ladderLosesStreak"].toUint();
}

void restoreMission(Profile& profile, const Value& stored) {
    profile.missionCurrentMechID = 1;
    profile.setCurrentMissionSlot(stored["currentMissionSlot"].toInt());
    for (const Value& square : stored["mission_progress"].items()) profile.mission_progress.push_back(square.toInt());
    for (const Value& code : stored["mission_upgrades"].items()) profile.mission_upgrades.push_back(code.toText());
    for (const Value& loot : stored["mission_loot"].items()) profile.mission_loot.push_back(loot);
    if (profile.mission_layout.empty()) return;

    profile.currentStoryID = Campaign::STORY_ID_CAMPAIGN_1V1;
    const auto stats = make<Stats>();
    copyFields(stored, *stats, STATS_FIELDS);
    profile.mission_mechStats = {stats};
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
    for (const auto& field : FIELDS) stored.set(field.name, field.read(profile));
    stored.set("XP", profile.XP());
    stored.set("freePackages", profile.getFreePackagesString());
    stored.set("currentMissionSlot", profile.currentMissionSlot());
    stored.set("mission_progress", listOf(profile.mission_progress));
    stored.set("mission_upgrades", listOf(profile.mission_upgrades));
    stored.set("mission_loot", listOf(profile.mission_loot));
    const auto& mapProgress = profile.getNormalMapProgress(Campaign::STORY_ID_CAMPAIGN_1V1);
    stored.set("mapProgress", std::string(mapProgress.begin(), mapProgress.end()));
    const auto stats = profile.missionCurrentMechStats();
    for (const auto& field : STATS_FIELDS) stored.set(field.name, stats ? field.read(*stats) : 0);
    return stored;
}

void restoreGuestProfile(Profile& profile, const Value& stored) {
    restoreOldNames(profile, stored);
    copyPresentFields(stored, profile, FIELDS);
    profile.lastLevel = profile.level;
    profile.setXP(stored["XP"].toInt());
    const std::string freePackages = stored["freePackages"].toText(FIRST_FREE_PACKAGES);
    if (!freePackages.empty()) profile.setFreePackages(freePackages);
    for (const char progress : stored["mapProgress"].text()) profile.getNormalMapProgress(Campaign::STORY_ID_CAMPAIGN_1V1).add(progress);
    restoreMission(profile, stored);
    profile.updateWinsTotal();
}
