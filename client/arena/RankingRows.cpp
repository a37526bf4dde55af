/*
 * Builds the cells of the player and clan rankings. Each maker fills a row clip from one data
 * object, chooses its background with groundOf and wraps it in a cell that carries the player's or
 * clan's ID. The position in the list serves only for the stripes; the rank shown comes from the
 * data.
 */
#include "client/arena/RankingRows.h"

#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/RankEmblem.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/kit/lists/TextRow.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/services/OutsideLinks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
// Rows count from 1, so the first one is "regular2".
std::string_view striped(uint32_t count) { return count % 2 == 0 ? "regular1" : "regular2"; }

// The user's own row comes first, then the top ten, then being online, and only then the stripes.
// So rank 3 and online gives "top10_online", while rank 50, offline and in row 4 gives "regular1".
// The user's own row doesn't show whether it is online.
std::string_view groundOf(const KrPlayerRankingListData& player, uint32_t count) {
    const bool isTop = player.overallRank <= 10;
    if (player.playerID == data().loginData->userID) return isTop ? "self_top10" : "self";
    if (isTop) return player.isOnline ? "top10_online" : "top10";
    return player.isOnline ? "online" : striped(count);
}

// Clans share the "top10" labels with players, but here they cover the first six ranks.
std::string_view groundOf(const KrClanRankingListData& clan, uint32_t count) {
    const bool isTop = clan.rank <= 6;
    if (clan.clanID == data().myProfile()->clan->clanID) return isTop ? "self_top10" : "self";
    return isTop ? "top10" : striped(count);
}

void shorten(TextField& text, double by) { text.setWidth(text.width() - by); }
}

Ref<KrTileListItem> makePlayerRow(const KrPlayerRankingListData& player, uint32_t count) {
    constexpr double MOBILE_ICON_WIDTH = 18;
    const auto row = TextRow::make("mcRankingListRow_solo_mobile");
    // The row comes with the phone icon in it. It stays for phones, where the name gives up 18
    // units of width for it, and is taken out for other devices.
    if (isPhone(player.lastDevice))
        shorten(row->child("txtName"), MOBILE_ICON_WIDTH);
    else
        row->find("mcMobileDevice")->removeFromParent();
    row->writeName("txtName", player.playerName.empty() ? "Empty" : player.playerName);
    row->write("txtLevel", std::to_string(player.level));
    row->write("txtArenaPoints", TextUtils::getNumberWithComma(player.arenaPoints));
    row->write("txtRank", TextUtils::getNumberWithComma(player.overallRank));
    if (!player.geo.empty()) row->addLoaded("mcSizer_flag", data().outsideLinks->getAvatarImage(player.geo));
    row->find<Clip>("mcRankProgression")->stopAt("empty");
    // The emblem follows the ladder progress, not the overall rank written above, so the two can
    // move independently.
    row->addPicture("mcSizer_rank", makeLadderRankIcon(player.ladderProgress));
    row->find<Clip>("mcBackground")->stopAt(groundOf(player, count));
    return row->makeCell(player.playerID, RANKING_ROW_WIDTH, PLAYER_ROW_HEIGHT);
}

Ref<KrTileListItem> makeClanRow(const KrClanRankingListData& clan, uint32_t count) {
    const auto row = TextRow::make("mcRankingListRow_clanRankings_mobile");
    row->writeName("txtName", clan.clanName);
    // Without a leader the field is emptied, as filling the template would leave a label with no
    // name in it.
    row->writeName("txtLeaderName", clan.leaderName.empty()
                                        ? ""
                                        : TextChanges::replaceStringInText(KrLanguageManager::gi()->getText("rankingList_clanLeader"),
                                                                           "%NAME%", clan.leaderName));
    row->write("txtWaitingForApproval", "");
    row->write("txtMembers", std::to_string(clan.members) + " / " + std::to_string(data().clanSettings->clanMaxMembers));
    row->write("txtArenaPoints", TextUtils::getNumberWithComma(clan.arenaPoints));
    row->write("txtRank", TextUtils::getNumberWithComma(clan.rank));
    // There may be no flag to show, in which case the sizer's place stays empty.
    if (const auto flag = KrClanFlag::make(clan.flag, row->child("mcSizer_flag"))) row->addPicture("mcSizer_flag", flag);
    row->addPicture("mcSizer_rank", makeLadderRankIcon(clan.ladderProgress));
    row->find<Clip>("mcBackground")->stopAt(groundOf(clan, count));
    return row->makeCell(clan.clanID, RANKING_ROW_WIDTH, CLAN_ROW_HEIGHT);
}
