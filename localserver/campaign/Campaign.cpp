/*
 * Tells what the campaign's missions are and how far an account has come in them. Places come from
 * the world map's data, while progress is kept in the profile as one text for each story and mode,
 * with a letter at the index of each slot. Finding a mission fills in its chapter, difficulty and
 * whether it's a boss, and its terms, mechs and fragments are looked up from that. Marks of
 * dungeon slots are left to Dungeon, and a raid has tiers in place of slots and always reads as
 * not done.
 */
#include "localserver/campaign/Campaign.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/campaign/Dungeons.h"
#include "runtime/base/Chance.h"

#include <map>

namespace {
constexpr uint32_t MODES = 3;

const Value& worldMap() {
    static const Value map = LocalServer::data("worldMap.json");
    return map;
}

const Value& raids() {
    static const Value raids = LocalServer::data("raids.json");
    return raids;
}

/// Under which name the profile has a story's marks: a letter for each slot.
std::string_view marksName(uint32_t storyID, uint32_t mode) {
    static const std::map<std::pair<uint32_t, uint32_t>, std::string_view> NAMES{
        {{0, 0}, "mapProgress"},        {{0, 1}, "mapProgressHard"},  {{0, 2}, "mapProgressInsane"},
        {{1, 0}, "mapProgress1Normal"}, {{1, 1}, "mapProgress1Hard"}, {{1, 2}, "mapProgress1Insane"},
        {{3, 0}, "mapProgress3Normal"}, {{3, 1}, "mapProgress3Hard"}, {{3, 2}, "mapProgress3Insane"}};
    // Throws for a pair that isn't listed. The raid, story 2, isn't, so callers have to sort it
    // out before they come here.
    return NAMES.at({storyID, mode});
}

/// Up to which slot the way through a story is open.
uint32_t lastOpenSlot(const Account& account, uint32_t storyID) {
    bool isNext = false; // after the last mission that is done
    uint32_t last = worldMap()["chapters"][0]["path"][0].toUint();
    for (const Value& chapter : worldMap()["chapters"].items()) {
        for (const Value& slot : chapter["path"].items()) {
            // The slot after the last one that is done is open, also across chapters. With a path
            // of 1, 2, 3 and marks on 1 and 2, last becomes 2 and then 3. If nothing is done, it
            // stays the very first slot; if everything is, it ends on the last one.
            if (isNext) last = slot.toUint();
            isNext = isMissionDone(account, storyID, slot.toUint(), 0);
        }
    }
    return last;
}
}

std::optional<CampaignMission> CampaignMission::find(uint32_t storyID, uint32_t slot, uint32_t mode) {
    if (storyID == RAID && slot < raids()["tiers"].size() && mode == 0)
        return CampaignMission{
            .storyID = RAID, .slot = slot, .chapter = 1, .difficulty = raids()["tiers"][slot]["difficulty"].toUint(), .isBoss = true};
    if (mode >= MODES || !worldMap()["stories"].has(std::to_string(storyID))) return {};
    CampaignMission mission{.storyID = storyID, .slot = slot, .mode = mode};
    if (mission.isDungeon()) {
        const Value& dungeon = Dungeon::at(slot);
        if (dungeon.isAbsent()) return {};
        mission.chapter = dungeon["chapter"].toUint();
        mission.difficulty = dungeon["difficulty"].toUint();
        mission.isBoss = true;
        return mission;
    }
    for (const Value& chapter : worldMap()["chapters"].items()) {
        // Raised before the test, so that chapters count from 1 and the one that matches is
        // already right.
        ++mission.chapter;
        const Value& beside = chapter["beside"][std::to_string(slot)];
        if (std::ranges::count(chapter["path"].items(), Value(slot)) == 0 && beside.isAbsent()) continue;
        mission.isBoss = chapter["boss"] == slot;
        // A boss has the chapter's own difficulty, a place on the path has 1, and a place beside
        // it has the number that is listed for it.
        mission.difficulty = mission.isBoss ? chapter["bossDifficulty"].toUint() : beside.isAbsent() ? 1 : beside.toUint();
        return mission;
    }
    return {};
}

const Value& CampaignMission::terms() const {
    if (isRaid()) {
        const auto eased = raids()["termsForNewcomers"].items();
        // Takes the first step that reaches the player's level, so steps have to be in rising
        // order: with steps up to 5 and 10, level 7 gets the second. A level that was never set is
        // the highest number there is and gets the tier's usual terms.
        const auto terms = std::ranges::find_if(eased, [this](const Value& step) { return playersLevel <= step["upToLevel"].toInt(); });
        return terms != eased.end() ? *terms : raids()["tiers"][slot]["terms"];
    }
    static const Value missions = LocalServer::data("campaign.json")["general"]["campaignMissionsData"];
    return missions[std::to_string(storyID)][std::to_string(slot)][mode];
}

uint32_t CampaignMission::mechs() const {
    if (isRaid()) return std::max(raidMechs, 1U);
    return worldMap()["stories"][std::to_string(storyID)]["mechs"].toUint();
}

Value CampaignMission::findFragments() const {
    Value found = Value::object();
    // Draws from 0 up to and including the maximum, hence the one more: a maximum of 2 gives 0, 1
    // or 2. Boxes that come to 0 are left out.
    for (const auto& [box, most] : terms()["max"]["boxFragments"].fields())
        if (const int32_t amount = chance(most.toInt() + 1); amount > 0) found.set(box, amount);
    return found;
}

MissionMark missionMark(const Account& account, uint32_t storyID, uint32_t slot, uint32_t mode) {
    const CampaignMission mission{.storyID = storyID, .slot = slot};
    if (mission.isDungeon()) return Dungeon::mark(account, slot, mode);
    if (mission.isRaid()) return MissionMark::None; // each is a new one
    const std::string_view marks = account.state["playerProfile"][marksName(storyID, mode)].text();
    // The text only reaches as far as the highest slot that was ever marked; what lies behind it
    // is not done.
    return slot < marks.size() ? MissionMark(marks[slot]) : MissionMark::None;
}

void setMissionMark(Account& account, uint32_t storyID, uint32_t slot, uint32_t mode, MissionMark mark) {
    if (CampaignMission{.storyID = storyID, .slot = slot}.isDungeon()) return Dungeon::setMark(account, slot, mode, mark);
    Value& saved = account.profile().at(marksName(storyID, mode));
    std::string marks = saved.toText();
    // Fills the gap with unmarked slots. Marking slot 3 as done in the text "v" makes it "vxxx"
    // first and then "vxxv".
    if (marks.size() <= slot) marks.resize(slot + 1, char(MissionMark::None));
    marks[slot] = char(mark);
    saved = marks;
}

bool isMissionDone(const Account& account, uint32_t storyID, uint32_t slot, uint32_t mode) {
    const MissionMark mark = missionMark(account, storyID, slot, mode);
    // A mission that is played again still counts as done, so what it has opened stays open.
    return mark == MissionMark::Done || mark == MissionMark::Again;
}

bool isChapterDone(const Account& account, uint32_t chapter) {
    const Value& boss = worldMap()["chapters"][chapter - 1]["boss"];
    // Chapters count from 1, so 0 must not come in. A chapter without a boss is never done.
    return !boss.isNothing() && isMissionDone(account, 0, boss.toUint(), 0);
}

int32_t chaptersDone(const Account& account, uint32_t storyID, uint32_t mode) {
    return int32_t(std::ranges::count_if(worldMap()["chapters"].items(), [&](const Value& chapter) {
        return !chapter["boss"].isNothing() && isMissionDone(account, storyID, chapter["boss"].toUint(), mode);
    }));
}

bool isMissionOpen(const Account& account, const CampaignMission& mission) {
    if (mission.isDungeon()) return Dungeon::isOpen(mission.slot);
    // Compares slot numbers, so a place beside the path opens as soon as the path has got to its
    // number or beyond.
    if (mission.mode == 0) return mission.slot <= lastOpenSlot(account, mission.storyID);
    const uint32_t boss = worldMap()["chapters"][mission.chapter - 1]["boss"].toUint();
    // A harder mode wants two things done in the mode below: the chapter's boss and this very
    // mission. For slot 7 with boss 10 in mode 2, both 7 and 10 must be done in mode 1. The
    // chapter has to be filled in, as find does it.
    return isMissionDone(account, mission.storyID, boss, mission.mode - 1) &&
           isMissionDone(account, mission.storyID, mission.slot, mission.mode - 1);
}

void leadTo(Account& account, const CampaignMission& mission) {
    for (uint32_t mode = 0; mode < MODES; ++mode) {
        std::string marks;
        for (const Value& chapter : worldMap()["chapters"].items()) {
            for (const Value& place : chapter["path"].items()) {
                const uint32_t slot = place.toUint();
                const bool isBefore = mode < mission.mode || (mode == mission.mode && slot < mission.slot);
                // This also shortens, so the path's slots must rise, or earlier marks would be cut
                // off. Leading to slot 3 of a path 1, 2, 3 in mode 1 gives "xvvv", "xvvx" and
                // "xxxx". The texts are built from nothing, so marks of boxes and other places off
                // the path are lost.
                marks.resize(slot + 1, char(MissionMark::None));
                if (isBefore) marks[slot] = char(MissionMark::Done);
            }
        }
        account.profile().set(marksName(mission.storyID, mode), marks);
    }
}
