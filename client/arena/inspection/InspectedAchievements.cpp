/*
 * Fills the achievements tab of an inspected player. show needs the player's statistics in the
 * inspection notes: if they are there it builds the list, otherwise it asks the server and stops.
 * The answer then leads to displayAchievements, which calls show again, or to
 * achievementsNotAvailable, which leaves a message instead.
 */
#include "client/arena/inspection/InspectedAchievements.h"

#include "client/arena/InspectionNotes.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

void InspectedAchievements::show() {
    inspection.textBackground.stopAt("achievements_mobile");
    KrBar& bar = inspection.textBackground.child("achievementsBar");
    bar.initialize(KrBar::COLOR_YELLOW);
    // Emptied first, so the bar shows no progress while the answer is awaited.
    bar.setFill(0);
    const uint32_t playerID = notes().inspectPlayer_playerID;
    const auto counts = notes().inspectPlayersStatistics.find(playerID);
    if (counts == notes().inspectPlayersStatistics.end()) {
        inspection.waitForServer(true);
        return remoteM->socketM->players->lobby_getPlayerStatistics(playerID);
    }
    constexpr double ROW_HEIGHT = 69;
    const auto& achievements = dataM->achievements->achievementsDB;
    KrTileList::Items rows;
    for (const auto& [id, achievement] : achievements) {
        const auto count = counts->second.find(achievement.type);
        // Earned means the count has reached the requirement. A type without a count is passed
        // over, even if its requirement were 0.
        if (count != counts->second.end() && count->second >= achievement.requirement)
            rows.push_back(inspection.rowOf(0, ROW_HEIGHT, [this, achievement = achievement] { return createRow(achievement); }));
    }
    const size_t completed = rows.size(), total = achievements.size();
    inspection.showInfo("mcSizer_achievementsInfo",
                        TextUtils::getTextFont() + getSpecificText("achievements_totalEarned") + std::to_string(completed) + " / " +
                            std::to_string(total) + "  " +
                            coloured("B2B2B2", "(" + std::to_string(total ? completed * 100 / total : 0) + "%)"));
    // The bar gets the exact share while the text above cuts the percentage: 7 of 30 fills 0.233
    // and reads 23%. Both give 0 if there are no achievements at all, which avoids dividing by
    // zero.
    bar.setFill(total ? double(completed) / double(total) : 0);
    inspection.showList(rows, {.rows = 4, .rowHeight = ROW_HEIGHT, .extraRow = 0.33, .offset = {2, 36}});
}

Ref<Clip> InspectedAchievements::createRow(const Achievement& achievement) const {
    const auto row = makeClip("mcAchievementsListRowInspect_mobile");
    const std::string rank = "rank" + std::to_string(achievement.level);
    const Node& sizer = *row->find("mcSizer_icon");
    // The achievement's picture goes in first and the rank's is drawn over it.
    for (const std::string& name : {"achievement_" + achievement.type, std::string("achievementRank")}) {
        const auto picture = externalAssetsM->getAsset("general", name, sizer.width(), sizer.height());
        picture->setPosition(sizer.position());
        // A picture without a label for this level stays at the frame it came with.
        if (picture->hasLabel(rank)) picture->stopAt(rank);
        row->addChild(picture);
    }
    Clip& stars = row->child("mcStars");
    if (stars.hasLabel(rank)) stars.stopAt(rank);
    constexpr double HALF_A_ROW = 10;
    TextField& description = row->child("txtDescription");
    inspection.write(description, dataM->achievements->getAchievmentDescriptionText(achievement));
    // A description of a single line is moved down, to sit in the middle of a row laid out for
    // two.
    if (description.rowCount() == 1) description.moveBy(0, HALF_A_ROW);
    return row;
}

// The statistics must be in the notes before this is called, or show would ask for them again. An
// answer is ignored once another tab or player is on show.
void InspectedAchievements::displayAchievements(uint32_t playerID) {
    if (!inspection.isShown("achievements", playerID)) return;
    inspection.waitingEnded();
    show();
}

void InspectedAchievements::achievementsNotAvailable(uint32_t playerID) {
    if (!inspection.isShown("achievements", playerID)) return;
    inspection.waitingEnded();
    inspection.showMessage(getScreenText("noData"));
}
