/*
 * Fills the top of the inspection screen from the notes and, where the player is on the ranking
 * list, from his fresher row there. refresh() runs whenever a player is inspected and lays out one
 * line from left to right: name, online state, tag. Each part is placed by the width of the one
 * before, so the order of its calls matters. step() lets sparks fly from the player's medals and
 * from those that the clan's tab puts into clanMedals.
 */
#include "client/arena/inspection/InspectionHeader.h"

#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/arena/inspection/RankingWalk.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"

namespace {
constexpr double GAP = 14, ONE_LINE_LOWER = 6;
constexpr size_t DIGITS_OF_TAG = 4;
}

// _tagY and _widthOfName are taken from the untouched layout. The tag is moved later, so reading
// its y again would add up the shifts.
InspectionHeader::InspectionHeader(KrScreenInspectPlayer& screen)
    : ScreenSubject(screen, "inspectPlayer"), inspection(screen), mcIconsHolder(screen.stage.child("mcIconsHolder")),
      mcRankHolder(screen.child("mcRankHolder")), mcOnlineState(screen.child("mcOnlineState")), mcLadderRank(screen.child("mcLadderRank")),
      txtName(screen.child("txtName")), txtPlayerTag(screen.child("txtPlayerTag")), _tagY(txtPlayerTag.y()), _widthOfName(txtName.width()) {
}

void InspectionHeader::refresh() {
    InspectionNotes& notes = *dataM->inspectionNotes;
    const uint32_t playerID = notes.inspectPlayer_playerID;
    if (playerID == 0) return;
    const auto row = inspection.walk->player();
    if (row) { // who leaves the list is still known after a replay
        notes.inspectPlayer_name = row->playerName;
        notes.inspectPlayer_ladderProgress = row->ladderProgress;
    }
    _name = notes.inspectPlayer_name;
    // Staff see the ID in front of the name, and so also in the tag, which is made from _name.
    if (dataM->loginData->specialUser) _name = std::to_string(playerID) + " " + _name;
    showName(playerID);
    showRank(notes.inspectPlayer_ladderProgress);
    // Nothing is known about someone who isn't on the list, so he is shown as online.
    showOnline(row ? row->isOnline : true);
    showMedals(playerID);
}

/// The rest of the line stands behind the name, however long it is.
void InspectionHeader::showName(uint32_t playerID) {
    const std::string digits = std::to_string(playerID);
    inspection.writeName(txtName, _name);
    // A name wider than its field counts only as wide as the field: in a field of 150, a text of
    // 90 puts the state 104 to the right of the name's start, a text of 200 puts it at 164.
    mcOnlineState.setX(txtName.x() + std::min(txtName.textWidth(), _widthOfName) + GAP);
    // The tag ends in the last four digits of the ID: 12345678 gives -5678. A shorter ID is used
    // whole, so 42 gives -42.
    inspection.write(txtPlayerTag, _name + "-" + digits.substr(digits.size() - std::min(digits.size(), DIGITS_OF_TAG)));
}

// Must follow showName(), which places mcOnlineState and writes the tag; both are measured here.
void InspectionHeader::showOnline(bool isOnline) {
    mcOnlineState.child("mcLamp").operator Clip&().stopAt(isOnline ? "online" : "offline");
    TextField &online = mcOnlineState.child("txtOnline"), &offline = mcOnlineState.child("txtOffline");
    inspection.write(online, getScreenText("online"));
    inspection.write(offline, getScreenText("offline"));
    online.setVisible(isOnline);
    offline.setVisible(!isOnline);
    const TextField& shown = isOnline ? online : offline;
    // The text's x counts from within mcOnlineState, so the clip's own x is added.
    txtPlayerTag.setX(mcOnlineState.x() + shown.x() + shown.textWidth() + GAP);
    // Set from _tagY each time, as the next player's tag may take a different number of rows.
    txtPlayerTag.setY(_tagY + (txtPlayerTag.rowCount() == 1 ? ONE_LINE_LOWER : 0));
}

void InspectionHeader::showRank(uint32_t ladderProgress) {
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(ladderProgress);
    const auto show = [&](Container& holder, const Node& sizer) {
        // The emblem gets a fixed name so that the next refresh finds and removes it; otherwise
        // emblems would pile up.
        if (Node* last = holder.find("mcRank")) last->removeFromParent();
        addRankEmblem(rank, holder, sizer)->setName("mcRank");
    };
    show(mcRankHolder, *inspection.find("mcSizer_rank"));
    show(mcLadderRank, *mcLadderRank.find("mcSizer_largeRank"));
    inspection.write(mcLadderRank.child("txtLadderRankTitle"), getGeneralText("rankCaps"));
    inspection.write(mcLadderRank.child("txtLadderRank"), std::to_string(rank));
}

// Medals.

void InspectionHeader::showMedals(uint32_t playerID) {
    constexpr double OVERLAP = 3;
    const ClanMarks& marks = *dataM->clanMarks;
    _playerMedals.show(
        mcIconsHolder, *inspection.find("mcSizer_playerMedals"),
        {{"medalClan", medalsOf(marks.weeklyClanWinners, playerID)}, {"medal", medalsOf(marks.weeklySoloWinners, playerID), OVERLAP}});
    // Without medals there is nothing to explain, so the area that calls explainMedals() goes as
    // well.
    inspection.find("mcPlayerMedalsTooltip")->setVisible(!_playerMedals.isEmpty());
}

void InspectionHeader::explainMedals() {
    const ClanMarks& marks = *dataM->clanMarks;
    const uint32_t playerID = dataM->inspectionNotes->inspectPlayer_playerID;
    const std::string own = weeklyWinsText("Player", marks.weeklySoloWinners, playerID),
                      clan = weeklyWinsText("Clan", marks.weeklyClanWinners, playerID);
    // The line break is put in only if both texts have something to say, so one alone has no empty
    // line beside it.
    tooltip->showToolTip("regularText", own + (own.empty() || clan.empty() ? "" : "<BR>") + clan);
}

void InspectionHeader::step() {
    constexpr double OVER_CLAN_MEDAL = 15, OVER_MEDAL = 10;
    std::vector<Point> medals;
    // Gathered anew every tick, since the clan's medals come and go with its tab. Taking away from
    // y raises the point from the medal's lower end into the medal.
    for (const Point& end : clanMedals.lowerEnds()) medals.push_back({end.x, end.y - OVER_CLAN_MEDAL});
    for (const Point& end : _playerMedals.lowerEnds()) medals.push_back({end.x, end.y - OVER_MEDAL});
    _sparks.step(mcIconsHolder, medals);
}
