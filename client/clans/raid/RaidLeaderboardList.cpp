/*
 * Writes the header and the rows of the raid leaderboard into their clips. Where a row has no
 * prize of a kind or no change of rank, the icon is hidden.
 */
#include "client/clans/raid/RaidLeaderboardList.h"

#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/services/OutsideLinks.h"
#include "client/utils/TextUtils.h"

namespace {
const ClipClass<RaidLeaderboardListHeader> RAID_LEADERBOARD_LIST_HEADER;
const ClipClass<RaidLeaderboardListRow> RAID_LEADERBOARD_LIST_ROW;

std::string withCommas(uint32_t number) { return TextUtils::getNumberWithComma(number); }
}

void RaidLeaderboardListHeader::initialize(std::string_view rank, std::string_view score, std::string_view level, std::string_view name,
                                           std::string_view prize) {
    for (const auto& [field, text] :
         {std::pair("txtRank", rank), {"txtScore", score}, {"txtLevel", level}, {"txtName", name}, {"txtPrize", prize}})
        write(field, text);
}

void RaidLeaderboardListRow::initialize(const RaidLeaderboardData& player) {
    write("txtRank", withCommas(player.rank));
    write("txtScore", withCommas(player.score));
    // Levels count from 0 but are shown from 1, so raidLevel 2 reads "3".
    write("txtLevel", std::to_string(player.raidLevel + 1));
    writeName("txtName", player.name);
    showPrize("Gold", player.gold);
    showPrize("Tokens", player.tokens);
    if (!player.geo.empty()) addLoaded("mcSizer_flag", KrDataManager::gi()->outsideLinks->getAvatarImage(player.geo));
    mcRankProgression.setVisible(player.progression != 0);
    // Only the sign matters: 5 and 1 both show "up", -3 shows "down".
    if (player.progression != 0) mcRankProgression.stopAt(player.progression > 0 ? "up" : "down");
}

// The currency is the ending of two child names: "Gold" stands for txtGold and mcGold, so its
// spelling must match the clip. An amount of 0 empties the text and hides the icon.
void RaidLeaderboardListRow::showPrize(std::string_view currency, uint32_t amount) {
    write("txt" + std::string(currency), amount > 0 ? withCommas(amount) : "");
    find("mc" + std::string(currency))->setVisible(amount > 0);
}
