/*
 * Builds the places of three stories from compact tables and answers questions about them by story
 * and slot. The constructor walks the chapters of each story and appends their missions and a
 * closing box, so a place's slot, its location ID and its index into the coordinates are one
 * number. Dungeons come later from data, join story 0 and bring location IDs of their own, which
 * is why getMissionIndex() has to search. The boss data and the item chains serve to equip a boss
 * to match a mission's power rating.
 */
#include "client/campaign/WorldMap.h"

#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/texts/KrLanguageManager.h"

namespace {
using Location = KrWorldMapLocationData;
using Mech = KrMechStructure;

constexpr uint32_t LAST_CHAPTER = Location::LAST_CHAPTER;
/// Of every story that has a map.
struct Bosses {
    uint32_t storyID;
    std::array<std::string_view, LAST_CHAPTER> ids; ///< by chapter
};
// The ids stand in chapter order and share their index with CHAPTERS. Story 2 has no row, so the
// constructor gives it no places.
constexpr Bosses BOSSES[]{
    {0, {"RAMBOY", "EXTERMINATOR", "CYBER GOAT", "MOLOTOV", "SABERTOOTH", "SENIOR QUADS", "BIGBOY"}},
    {1, {"SHARK TOOTH", "MEGA BREAKER", "META BLASTER", "ULTRA QUAKER", "HAVOC", "STORM", "MADBOY"}},
    {3, {"ROASTER", "DYNAMIC FUSE", "ELECTRO BURN", "MOLTEN BEAST", "PLATINUM BREAKER", "COMPLEX BATTALION", "HELL GATE"}}};

/// Its missions: "m" on the main path, "2" and "3" beside it with that difficulty. The last one is the boss; a box follows.
struct Chapter {
    std::string_view missions;
    uint32_t bossDifficulty;
    uint32_t itemBoxID; ///< or 0 with so many mythical cards
    uint32_t mythicalCards;
    uint32_t onlineWins;
};
// A chapter takes one slot per character and one for its box: "mmm2mmm" fills slots 0 to 7, with
// the boss at 6 and the box at 7, and the second chapter starts at 8. The seven rows need 83
// slots, which is the number of entries in PLACES. A mission added here needs its entry there at
// the same position, or next() reads past the end and the later places shift.
constexpr Chapter CHAPTERS[]{
    {"mmm2mmm", 1, 5, 0, 2},      {"m2mmm23m3mm", 1, 5, 0, 5},       {"mmm2m2mm3m", 2, 6, 0, 10}, {"m23mm2mmm3m", 2, 6, 0, 20},
    {"mmm2m23mmmm", 2, 6, 0, 30}, {"mm23mm2mmmmm23mm", 3, 0, 1, 40}, {"mm3mm3mmmm", 3, 0, 2, 50},
};

struct Place {
    uint32_t x, y;
};
/// On the map, by slot; a row is a chapter. No two are nearer than a finger's width. `tools/art/worldmap.py` reads these tables: its
/// landscape leaves room for them.
// clang-format off
constexpr Place PLACES[]{
    {81, 249}, {176, 329}, {272, 252}, {367, 406}, {462, 251}, {557, 327}, {653, 221}, {748, 288},
    {878, 175}, {938, 316}, {976, 160}, {1057, 244}, {1138, 157}, {1176, 310}, {1236, 105}, {1295, 264}, {1355, 125}, {1415, 287}, {1474, 212}, {1534, 313},
    {1647, 244}, {1712, 340}, {1778, 256}, {1843, 405}, {1909, 251}, {1974, 393}, {2039, 233}, {2105, 307}, {2155, 143}, {2236, 279}, {2317, 179},
    {2458, 158}, {2511, 306}, {2564, 95}, {2617, 248}, {2670, 165}, {2723, 323}, {2776, 182}, {2829, 281}, {2882, 204}, {2935, 366}, {2988, 227}, {3041, 324},
    {3181, 254}, {3241, 344}, {3300, 255}, {3360, 401}, {3420, 243}, {3480, 383}, {3539, 160}, {3599, 297}, {3659, 196}, {3719, 272}, {3778, 173}, {3838, 253},
    {4025, 157}, {4072, 248}, {4118, 103}, {4165, 322}, {4211, 180}, {4258, 277}, {4304, 137}, {4351, 297}, {4398, 219}, {4444, 317}, {4491, 237}, {4537, 332}, {4584, 188}, {4630, 404}, {4668, 240}, {4723, 352}, {4770, 208},
    {4906, 262}, {4985, 330}, {4930, 415}, {5075, 395}, {5180, 420}, {5385, 430}, {5290, 350}, {5330, 250}, {5280, 160}, {5188, 274}, {5438, 200},
};
// clang-format on

/// Numbers the missions of one story as it goes along.
class Story {
public:
    Story(uint32_t storyID, WorldMap::Locations& locations) : _storyID(storyID), _locations(locations) {}

    // Path and side missions are counted apart within the chapter, while missionNumber runs on
    // through the whole story. In "mmm2mmm" of chapter 1 the fourth mission is side mission 1, and
    // the fifth is number 4 on the path but has missionNumber 5.
    void add(const Chapter& chapter, std::string_view bossID) {
        ++_chapterID;
        uint32_t onPath = 0, beside = 0;
        for (size_t place = 0; place < chapter.missions.size(); ++place) {
            Location& mission = next();
            mission.mainPath = chapter.missions[place] == 'm';
            mission.displayNumber = mission.mainPath ? ++onPath : ++beside;
            mission.missionNumber = ++_missions;
            // On the map both IDs agree; a dungeon reads a campaign ID of its own. Power ratings
            // are looked up by this one.
            mission.campaignID = mission.locationID;
            mission.themeID = _chapterID;
            // The character '2' minus '0' gives difficulty 2. A path mission keeps the default of
            // its type, unless it is the boss.
            if (!mission.mainPath) mission.difficulty = uint32_t(chapter.missions[place] - '0');
            // What follows is for the last character of the row, the boss, whose difficulty comes
            // from the chapter.
            if (place + 1 < chapter.missions.size()) continue;
            mission.subType = Location::SUB_TYPE_MISSION_BOSS;
            mission.difficulty = chapter.bossDifficulty;
            mission.bossID = bossID;
        }
        // The box takes a slot but no mission number of its own.
        Location& box = next();
        box.type = Location::TYPE_LOOT;
        box.subType = chapter.itemBoxID ? Location::SUB_TYPE_LOOT_ITEM_BOX : Location::SUB_TYPE_LOOT_CUSTOM_ITEM_BOX;
        box.itemBoxID = chapter.itemBoxID;
        box.mythicalCards = chapter.mythicalCards;
        box.onlineWinsByDefault = chapter.onlineWins;
        // With the boss's number repeated, the box doesn't raise getTotalMissions().
        box.missionNumber = _missions;
        box.themeID = box.difficulty = 0;
    }

private:
    // The size before the add becomes the location ID, so it equals the slot only while a story's
    // list starts empty and is filled by this method alone. The stories share PLACES: the same
    // slot has the same coordinates in each of them.
    Location& next() {
        const auto location = make<Location>();
        location->storyID = _storyID;
        location->locationID = uint32_t(_locations.size());
        location->chapterID = _chapterID;
        location->xPos = PLACES[location->locationID].x;
        location->yPos = PLACES[location->locationID].y;
        _locations.add(location);
        return *location;
    }

    uint32_t _storyID;
    WorldMap::Locations& _locations;
    uint32_t _chapterID = 0, _missions = 0;
};

// For "chapter" and 3 the key is "missionWorldMap_chapter3". A chapter outside 1 to LAST_CHAPTER
// gives an empty text instead of a lookup.
std::string text(std::string_view name, uint32_t chapterID) {
    return chapterID >= 1 && chapterID <= LAST_CHAPTER
               ? KrLanguageManager::gi()->getText("missionWorldMap_" + std::string(name) + std::to_string(chapterID))
               : "";
}
}

WorldMap::WorldMap() {
    for (const auto& [storyID, bosses] : BOSSES) {
        Story story(storyID, missionsDB.at(storyID));
        for (size_t chapter = 0; chapter < bosses.size(); ++chapter) story.add(CHAPTERS[chapter], bosses[chapter]);
        // The location ID can stand for the slot here because no dungeon has been added yet.
        for (const auto& location : missionsDB[storyID])
            if (location->type == Location::TYPE_LOOT) missionsItemBoxSlots[storyID].insert(int32_t(location->locationID));
    }
}
WorldMap::~WorldMap() = default;

// Places.

Ref<KrWorldMapLocationData> WorldMap::currentMissionDB() const {
    // The result can be null, and hasOpenedMode() in UnseenVictory tests for that.
    const PlayerCampaign& user = *KrDataManager::gi()->myProfile()->campaign;
    return getSpecificMissionDB(uint32_t(user.currentStoryID), user.currentMissionSlot());
}

// Needed for dungeons, whose location ID isn't their slot. Empty entries of the list are passed
// over.
int32_t WorldMap::getMissionIndex(uint32_t storyID, uint32_t locationID) const {
    const Locations& locations = missionsDB[storyID];
    const auto found =
        std::ranges::find_if(locations, [=](const auto& location) { return location && location->locationID == locationID; });
    return found != locations.end() ? int32_t(found - locations.begin()) : NO_LOCATION_ID;
}

int32_t WorldMap::getBossSlotForChapter(uint32_t storyID, uint32_t chapterID) const {
    const Locations& locations = missionsDB[storyID];
    const auto found = std::ranges::find_if(
        locations, [=](const auto& location) { return location && location->isBossMission() && location->chapterID == chapterID; });
    return found != locations.end() ? int32_t(found - locations.begin()) : NO_LOCATION_ID;
}

// Takes the highest chapter rather than a count. Dungeons are put into chapter 1, so they don't
// raise it.
uint32_t WorldMap::getTotalChapters(uint32_t storyID) const {
    uint32_t chapters = 0;
    for (const auto& location : missionsDB[storyID]) chapters = std::max(chapters, location->chapterID);
    return chapters;
}

// The highest number is the total, since missions are numbered from 1 without gaps. The chapter
// table gives 76 missions in its 83 slots, as the seven boxes repeat a number.
uint32_t WorldMap::getTotalMissions(uint32_t storyID) const {
    uint32_t missions = 0;
    for (const auto& location : missionsDB[storyID]) missions = std::max(missions, location->missionNumber);
    return missions;
}

// Each key is a location ID. It has to differ from 0 to 82, which the map's own places use, since
// an entry with a known ID replaces the place that has it.
void WorldMap::parseDungeons(const Value& dungeons) {
    constexpr uint32_t STORY = 0;
    for (const auto& [key, entry] : dungeons.fields()) {
        const auto dungeon = make<Location>();
        dungeon->locationID = Value(key).toUint();
        dungeon->subType = Location::SUB_TYPE_MISSION_DUNGEON;
        dungeon->chapterID = 1;
        dungeon->name = entry["name"].toText();
        dungeon->xPos = entry["location"][0].toUint();
        dungeon->yPos = entry["location"][1].toUint();
        dungeon->themeID = entry["themeID"].toUint();
        dungeon->campaignID = entry["campaignID"].toUint();
        dungeon->startDate = entry["startDate"].toInt();
        dungeon->duration = entry["duration"].toInt();
        dungeon->bossID = entry["bossID"].toText();
        // Progress and choices are kept by slot, so a dungeon that arrives again must go back to
        // where it was; a new one goes to the end.
        const int32_t slot = getMissionIndex(STORY, dungeon->locationID);
        if (slot == NO_LOCATION_ID)
            missionsDB.at(STORY).add(dungeon);
        else
            missionsDB.at(STORY).set(slot, dungeon);
    }
}

// Bosses.

Ref<KrWorldMapBossData> WorldMap::getMissionBossData(uint32_t storyID, uint32_t campaignID, std::string_view bossID, uint32_t mode) const {
    constexpr std::string_view FIRST_BOSS = "RAMBOY";
    constexpr uint32_t STRONGER_THAN_OTHERS = 2;
    constexpr int32_t PERK = 1159;
    constexpr std::string_view SLOTS[]{Mech::TORSO,         Mech::LEG,           Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2,
                                       Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,  Mech::TOP_WEAPON_2,
                                       Mech::DRONE,         Mech::TELEPORT,      Mech::CHARGE,        Mech::HARPOON,
                                       Mech::SHIELD,        Mech::MODULE_1,      Mech::MODULE_2,      Mech::MODULE_3,
                                       Mech::MODULE_4,      Mech::MODULE_5,      Mech::MODULE_6,      Mech::MODULE_7};
    const CampaignSettings& settings = *KrDataManager::gi()->campaignSettings;
    // A boss is rated two above the enemies of its mission: with enemies at 5, its items are
    // sought at 7.
    const uint32_t powerRating =
        settings.campaignMissionRewardsRepository->getMissionEnemyPowerRating(storyID, campaignID, mode) + STRONGER_THAN_OTHERS;
    // A mission without a boss ID gets the first boss.
    const Value& entry = settings.missionBossData[bossID.empty() ? FIRST_BOSS : bossID];
    const auto boss = make<KrWorldMapBossData>();
    boss->name = entry["name"].toText();
    for (const std::string_view slot : SLOTS) boss->items.emplace(slot, getItemFromChainByPowerRating(entry[slot].toInt(), powerRating));
    // The perk is the same for every boss and isn't fitted to the power rating.
    boss->items.emplace(Mech::PERK, PERK);
    return boss;
}

// The item catalogue lists a chain's items by power rating, with 0 where there is none. An exact
// match is taken first, then an end of the chain. If a chain has items at 3, 4 and 5, the one at 5
// asked for 1 gives the item at 3, and the one at 3 asked for 9 gives the item at 5.
int32_t WorldMap::getItemFromChainByPowerRating(int32_t itemID, uint32_t powerRating) const {
    const KrDataManager& game = *KrDataManager::gi();
    const Ref<KrItemData> item = powerRating ? game.itemsDB[itemID] : nullptr;
    const auto found = item ? game.itemCatalogues->itemsByChainIDs.find(item->chainID) : game.itemCatalogues->itemsByChainIDs.end();
    // The end is tested first because item may be null in that case. A rating of 0, an unknown
    // item, an unknown chain or a rating that fits already all give back the item itself.
    if (found == game.itemCatalogues->itemsByChainIDs.end() || item->powerRating() == powerRating) return itemID;

    const SparseList<int32_t>& chain = found->second;
    if (chain[powerRating] != 0) return chain[powerRating];
    // If the item is weaker than wanted, the loop runs through and leaves the last item of the
    // chain here.
    int32_t nearest = itemID;
    for (const int32_t id : chain) {
        if (id == 0) continue;
        nearest = id;
        if (item->powerRating() > powerRating) break; // the first is the nearest from above
    }
    return nearest;
}

// Texts.

std::string WorldMap::getChapterName(uint32_t chapterID) const { return text("chapter", chapterID); }
std::string WorldMap::getBossDialog(uint32_t chapterID) const { return text("bossDialog", chapterID); }

// Slot 6 is the first boss and slot 8 the first mission after his box. An empty text means that
// the pilot has nothing to say, and WorldBosses then lets the boss speak. The setting is off by
// default.
std::string WorldMap::getStoryDialog(int32_t slot) const {
    static const std::map<int32_t, std::string_view> LINES{
        {2, "Hey, are you the new mech pilot? Good timing! We're overrun by alien mechs! Push toward the Alien Boss and take him out!"},
        {6, "This is it! Get your mech ready, and take this Alien Boss out!"},
        {AFTER_FIRST_BOSS,
         "YES!!! That was an impressive battle Pilot! Keep pushing forward like this and we'll kick them all off our planet! Keep it up!"}};
    const auto line = LINES.find(slot);
    const bool isOn = KrDataManager::gi()->getGeneralSetting("showCampaignStory", 0).toInt() == 1;
    return isOn && line != LINES.end() ? std::string(line->second) : "";
}
