/*
 * Fills a panel with a clan's name, leader, title, rank emblem and flag, and skips the leader,
 * title and rank where the clip has no place for them. It can be filled again for another clan,
 * since the previous emblem and flag are taken off before new ones are added.
 */
#include "client/clans/war/KrClanOverview.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/texts/TextChanges.h"
#include "runtime/text/Markup.h"

namespace {
const ClipClass<KrClanOverview> KR_CLAN_OVERVIEW;
}

KrClanOverview::KrClanOverview() {
    generateSingletonClassesPointers();
    // The flag is dropped when the panel is removed; the next initialize makes a new one.
    on("removed", this, &KrClanOverview::removeFlag);
}

void KrClanOverview::initialize(std::string_view clanName, std::string_view leaderName, std::string_view flag, uint32_t ladderProgress,
                                std::string_view title) {
    // Names are escaped so that markup characters in them are shown as text.
    updateTextInBox(txtName, escapeMarkup(clanName));
    if (txtLeader)
        updateTextInBox(*txtLeader,
                        TextChanges::replaceStringInText(getSpecificText("rankingList_clanLeader"), "%NAME%", escapeMarkup(leaderName)));
    if (txtTitle) updateTextAndFormat(*txtTitle, title);
    if (mcRankBox) {
        if (_rank) _rank->removeFromParent();
        const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(ladderProgress);
        _rank = addRankEmblem(rank, *this, *mcRankBox);
    }
    removeFlag();
    _flag = KrClanFlag::make(flag, mcFlagBox);
    // There may be no flag to show, and then the box stays empty.
    if (_flag) addChild(_flag);
}

void KrClanOverview::showMyClan() {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    initialize(clan.clanName(), clan.leaderName(), clan.clanFlag(), clan.clanLadderProgress());
}

void KrClanOverview::removeFlag() {
    // The field is cleared before the clip is taken off, so a second call finds nothing to do.
    if (const auto flag = std::exchange(_flag, nullptr)) flag->removeFromParent();
}
