/*
 * Fills the rows and headers of the clan lists. makeClanListRow makes the clip for a class's
 * PICTURE, casts it to that class and calls its initialize. Rows leave the shared fields to
 * initializeSub and add the columns of their own kind, while headers hand pairs of field and
 * caption to ClanListHeader::write.
 */
#include "client/clans/ClanListRow.h"

#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/services/OutsideLinks.h"
#include "client/utils/TextUtils.h"

namespace {
// Each class with a PICTURE has its ClipClass here. makeClanListRow casts to a reference, which
// throws std::bad_cast for a clip of another class.
const ClipClass<ClanMemberListRow> CLAN_MEMBER_LIST_ROW;
const ClipClass<ClanBossLeaderboardListRow> CLAN_BOSS_LEADERBOARD_LIST_ROW;
const ClipClass<ClanWarMemberListRow> CLAN_WAR_MEMBER_LIST_ROW;
const ClipClass<ClanMemberListHeader> CLAN_MEMBER_LIST_HEADER;
const ClipClass<ClanBossLeaderboardListHeader> CLAN_BOSS_LEADERBOARD_LIST_HEADER;
const ClipClass<ClanWarMemberListHeader> CLAN_WAR_MEMBER_LIST_HEADER;

std::string withCommas(uint32_t number) { return TextUtils::getNumberWithComma(number); }
}

void ClanListRow::initializeSub(const ClanListRowData& data) {
    // Designs differ in their fields, so level, name and rank are looked up first and skipped
    // where they are missing.
    if (find("txtLevel")) write("txtLevel", std::to_string(data.level));
    if (find("txtName")) writeName("txtName", data.name);
    if (find("mcSizer_rank"))
        addPicture("mcSizer_rank", KrExternalAssetsManager::gi()->getAsset("general", "Grp_rank" + std::to_string(data.rankIconNumber)));
    if (!data.flag.empty()) addLoaded("mcSizer_flag", KrDataManager::gi()->outsideLinks->getAvatarImage(data.flag));
}

void ClanMemberListRow::initialize(const ClanListRowDataForMembers& data) {
    initializeSub(data);
    write("txtArenaPoints", withCommas(data.arenaPoints));
    write("txtWins", withCommas(data.wins));
    write("txtLastOnline", data.lastOnline);
}

void ClanBossLeaderboardListRow::initialize(const ClanListRowDataForBossLeaderboard& data) {
    initializeSub(data);
    // Only -1 means no gold: a prize of 0 is still written and leaves mcGold visible.
    const bool hasGold = data.prize_gold != -1;
    write("txtTickets", data.hideTickets ? "" : withCommas(data.tickets));
    // Hidden along with the text, or the picture would stand beside an empty field.
    find("mcTicket")->setVisible(!data.hideTickets);
    write("txtDamage", withCommas(data.damage));
    write("txtPrize_clanCoins", withCommas(data.prize_clanCoins));
    write("txtPrize_gold", hasGold ? TextUtils::getNumberWithComma(data.prize_gold) : "");
    find("mcGold")->setVisible(hasGold);
}

void ClanListHeader::write(std::initializer_list<std::pair<std::string_view, std::string_view>> captions) {
    // The class must be named, because this write hides the one of TextRow that takes a single
    // field and its text.
    for (const auto& [field, caption] : captions) TextRow::write(field, caption);
}

void ClanMemberListHeader::initialize(std::string_view level, std::string_view name, std::string_view arenaPoints, std::string_view wins,
                                      std::string_view lastOnline) {
    write({{"txtLevel", level}, {"txtName", name}, {"txtArenaPoints", arenaPoints}, {"txtWins", wins}, {"txtLastOnline", lastOnline}});
}

void ClanBossLeaderboardListHeader::initialize(std::string_view level, std::string_view name, std::string_view tickets,
                                               std::string_view damage, std::string_view prize) {
    write({{"txtLevel", level}, {"txtName", name}, {"txtTickets", tickets}, {"txtDamage", damage}, {"txtPrize", prize}});
}

void ClanWarMemberListHeader::initialize(std::string_view members) { write({{"txtMembers", members}}); }
