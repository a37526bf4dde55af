/*
 * Ties the parts of the campaign into one singleton: map, progress, releases, layouts and battle
 * start are base classes, so a caller reaches them through gi(). The class itself adds constants
 * that other campaign code compares against, and two pieces of per-player state, which
 * forgetPlayer() puts back to their starting values.
 */
#pragma once

#include "client/campaign/BattleDoor.h"
#include "client/campaign/CampaignProgress.h"
#include "client/campaign/CampaignReleases.h"
#include "client/campaign/KrForceBuyPremiumBoxTutorialManager.h"
#include "client/campaign/MissionLayouts.h"
#include "client/campaign/WorldMap.h"
#include "client/common/HoldsPlayerData.h"
#include "client/common/Singleton.h"

#include <array>

/// The campaign: its stories and missions, and the one door into battles against the computer.
class KrSinglePlayerManager final : public Object,
                                    public Singleton<KrSinglePlayerManager>,
                                    public HoldsPlayerData,
                                    public virtual WorldMap, // places, dungeons, bosses
                                    public CampaignProgress, // what is done, what is next
                                    public CampaignReleases, // what is open yet
                                    public MissionLayouts,   // base maps that come with the program
                                    public BattleDoor {      // how its battles start
public:
    // Makes a new tutorial manager instead of resetting the old one, so a Ref kept elsewhere would
    // still point to the previous player's.
    void forgetPlayer() override {
        finishMissionForFirstTime = false;
        premiumBoxTutorialManager = make<KrForceBuyPremiumBoxTutorialManager>();
    }

    // Dungeons and the 1v1 campaign share story 0, so the ID alone can't tell them apart; the
    // subType of the location does.
    static constexpr uint32_t STORY_ID_DUNGEON = 0, STORY_ID_CAMPAIGN_1V1 = 0, STORY_ID_CAMPAIGN_2V2 = 1, STORY_ID_RAID = 2,
                              STORY_ID_CAMPAIGN_3V3 = 3;
    // Raids come last here although their ID is 2, so a position in this list is not a story ID.
    static constexpr std::array<uint32_t, 4> STORY_IDS_NEW{STORY_ID_CAMPAIGN_1V1, STORY_ID_CAMPAIGN_2V2, STORY_ID_CAMPAIGN_3V3,
                                                           STORY_ID_RAID};
    // Indexed by story ID, not by the order above: 1 for 1v1, 2 for 2v2, 1 for raids, 3 for 3v3.
    static constexpr std::array<uint32_t, 4> MECHS_PER_STORY_ID{1, 2, 1, 3};
    static constexpr uint32_t MISSION_DIFFICULTY_NORMAL = 1, MISSION_DIFFICULTY_HARD = 2, MISSION_DIFFICULTY_INSANE = 3;
    // Modes count from 0 and difficulties from 1, so hard is mode 1 but difficulty 2.
    static constexpr uint32_t MISSION_MODE_NORMAL = 0, MISSION_MODE_HARD = 1, MISSION_MODE_INSANE = 2, NUM_DIFFICULTY_MODES = 3;
    static constexpr uint32_t MAP_THEME_DESERT = 1, MAP_THEME_FOREST = 2, MAP_THEME_SEA = 3, MAP_THEME_SNOW = 4, MAP_THEME_LAVA = 5,
                              MAP_THEME_WASTELAND = 6, MAP_THEME_TOWER = 7, MAP_THEME_CITY = 8, MAP_THEME_SWAMP = 9,
                              UNICORN_DUNGEON_THEME_ID = 100;
    // One character stands for one slot in the progress texts; PlayerCampaign cuts trailing 'x'
    // when it takes them in.
    static constexpr char MAP_PROGRESS_INCOMPLETE = 'x', MAP_PROGRESS_COMPLETE = 'v', MAP_PROGRESS_REPLAY = 'r',
                          MAP_PROGRESS_IN_PROGRESS = 'c';
    // PlayerCampaign remembers this slot as a choice but stores no mode for it.
    static constexpr int32_t CLAN_BOSS_MISSION_SLOT = 150;
    static constexpr int32_t MISSION_BONUS_NONE = 0, MISSION_BONUS_HP = 1;
    static constexpr uint32_t MISSION_COLOR_NORMAL = 301, MISSION_COLOR_HARD = 302, MISSION_COLOR_INSANE = 303, MISSION_COLOR_BOSS = 21;
    static constexpr std::string_view BATTLE_TYPE_NONE = "none", BATTLE_TYPE_REGULAR = "regular", BATTLE_TYPE_MISSION = "mission",
                                      BATTLE_TYPE_CLAN_BOSS = "clanBoss", BATTLE_TYPE_CHALLENGE = "challenge",
                                      BATTLE_TYPE_CLAN_WAR = "clanWar";
    static constexpr std::string_view ENEMY_TYPE_TURRET = "turret", ENEMY_TYPE_JEEP = "jeep", ENEMY_TYPE_TANK = "tank",
                                      ENEMY_TYPE_MECH = "mech", ENEMY_TYPE_BOSS = "boss", ENEMY_TYPE_CLAN_BOSS = "clanBoss";
    static constexpr std::string_view CHALLENGE_DAMAGE = "damage", CHALLENGE_INVISIBLE = "invisible", CHALLENGE_GODMODE = "godMode";

    bool finishMissionForFirstTime = false; ///< the last one, until the world map has shown it
    Ref<KrForceBuyPremiumBoxTutorialManager> premiumBoxTutorialManager = make<KrForceBuyPremiumBoxTutorialManager>();
};
