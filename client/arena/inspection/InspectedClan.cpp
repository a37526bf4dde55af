/*
 * Fills the clan tab of an inspected player: flag, medals, totals and members. show draws from
 * clan data in the inspection notes or, if there is none, requests it and returns; displayClan
 * then draws once the data has come. Flag and medals sit in the screen's shared icon holder, so
 * hide has to take them away. Tapping a member leads on to inspecting that player, with a wait in
 * between if their general data isn't known yet.
 */
#include "client/arena/inspection/InspectedClan.h"

#include "client/account/PlayerAccount.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/PlayerRequests.h"
#include "client/arena/RankEmblem.h"
#include "client/arena/inspection/InspectionHeader.h"
#include "client/arena/inspection/KrScreenInspectPlayer.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanFlag.h"
#include "client/clans/KrClanMemberData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"

void InspectedClan::show() {
    inspection.textBackground.stopAt("clan_mobile");
    const auto clan = notes().GetInspectClanData(inspection.currentPlayerClanID);
    if (!clan) {
        inspection.waitForServer(false);
        return remoteM->socketM->clans->clan_getClanData(inspection.currentPlayerClanID);
    }
    showMedals();
    showInfo(*clan);
    const Node& sizer = *inspection.find("mcSizer_clanFlag");
    mcClanFlag = KrClanFlag::make(clan->flag, sizer);
    // The holder belongs to the stage and not to this tab, so the flag is remembered in mcClanFlag
    // for hide to remove.
    if (mcClanFlag) inspection.stage.find<Container>("mcIconsHolder")->addChild(mcClanFlag);

    constexpr double ROW_HEIGHT = 34;
    KrTileList::Items rows;
    // Rows are made on demand, so each takes along what it needs: the member, whether they lead,
    // and their place. The place is read before the row is added, so it starts at 0.
    for (const auto& member : clan->members)
        rows.push_back(inspection.rowOf(member->playerID, ROW_HEIGHT,
                                        [this, member, isLeader = member->playerID == clan->leaderID, place = rows.size()] {
                                            return createRow(*member, isLeader, place);
                                        }));
    const auto header = makeClip("mcClanMemberHeaderInspect_mobile");
    inspection.write(header->child("txtLevel"), getGeneralText("levelCaps"));
    inspection.write(header->child("txtName"), getGeneralText("nameCaps"));
    inspection.showList(rows, {.rows = 4, .rowHeight = ROW_HEIGHT, .extraRow = 0.63, .offset = {2, 148}, .header = header});
}

// The exchange empties mcClanFlag first, so calling this twice, or before a flag was made, does
// nothing more to the flag.
void InspectedClan::hide() {
    if (const auto flag = std::exchange(mcClanFlag, nullptr)) flag->removeFromParent();
    inspection.header->clanMedals.removeMe();
    inspection.find("mcClanMedalsTooltip")->setVisible(false);
}

// Isn't told which clan arrived, so it looks whether the one on show is known by now. Data about
// some other clan changes nothing here.
void InspectedClan::displayClan() {
    const bool isKnown = bool(notes().GetInspectClanData(inspection.currentPlayerClanID));
    if (!isKnown || !inspection.isShown("clan", notes().inspectPlayer_playerID)) return;
    inspection.waitingEnded();
    // Clears what an earlier show may have left, since show adds a new flag without removing the
    // old one.
    hide();
    show();
}

/// Its last member has left it.
void InspectedClan::clanNotAvailable(uint32_t clanID) {
    // Only a clan that is still being waited for gives way to the message. If its data is already
    // in the notes, what is on show stays.
    const bool isAwaited = clanID == inspection.currentPlayerClanID && !notes().GetInspectClanData(clanID);
    if (!isAwaited || !inspection.isShown("clan", notes().inspectPlayer_playerID)) return;
    inspection.waitingEnded();
    inspection.textBackground.stopAt("empty");
    inspection.showMessage(getScreenText("noData"));
}

void InspectedClan::showInfo(const KrClanData& clan) {
    std::string battles =
        TextChanges::fillText(getSpecificText("clan_ladderWins"), {{"%WINS%", TextUtils::getNumberWithComma(clan.ladderWins)},
                                                                   {"%BATTLES%", TextUtils::getNumberWithComma(clan.ladderBattles)}});
    // The percentage is rounded up: 1 win in 3 battles gives (100 + 2) / 3 = 34%. The ull makes
    // the sum 64 bits wide, so large win counts don't overflow when multiplied, and a clan without
    // battles gets no percentage, as that would divide by zero.
    if (clan.ladderBattles > 0)
        battles += " (" + std::to_string((clan.ladderWins * 100ull + clan.ladderBattles - 1) / clan.ladderBattles) + "%)";
    const std::string members =
        TextChanges::fillText(getSpecificText("clan_members"), {{"%CURRENT%", std::to_string(clan.members.size())},
                                                                {"%MAX%", std::to_string(dataM->clanSettings->clanMaxMembers)}});
    // The name is escaped because the text is read as markup; a "<" in it would otherwise start a
    // tag.
    inspection.showInfo("mcSizer_clanInfo", TextUtils::getTextFont() + coloured(KrDataManager::COLOR_GOLD, escapeMarkup(clan.name)) +
                                                "<BR>" + battles + "<BR>" + members);
}

Ref<Clip> InspectedClan::createRow(const KrClanMemberData& member, bool isLeader, size_t place) const {
    constexpr double ROOM_OF_DEVICE = 18;
    const auto row = makeClip("mcClanMemberRowInspect_mobile");
    // The leader's row uses the "top10" background. The others alternate by place from 0, so an
    // ordinary member in first place gets "regular2".
    row->child("mcBackground").operator Clip&().stopAt(isLeader ? "top10" : place % 2 == 0 ? "regular2" : "regular1");
    TextField& name = row->child("txtName");
    if (isPhone(member.lastDevice))
        name.setWidth(name.width() - ROOM_OF_DEVICE);
    else
        row->find("mcMobileDevice")->removeFromParent();
    inspection.writeName(name, member.name);
    inspection.write(row->child("txtLevel"), std::to_string(member.level));

    addRankEmblem(dataM->ladderRanks->getLadderRankByProgress(member.ladderProgress), *row, *row->find("mcSizer_rank"));
    // Leaves early without a country, so anything each row must have belongs above this line.
    if (member.geo.empty()) return row;
    const auto country = dataM->outsideLinks->getAvatarImage(member.geo);
    const Node& countrySizer = *row->find("mcSizer_flag");
    country->setPosition(countrySizer.position());
    country->setSize(countrySizer.width(), countrySizer.height());
    row->addChild(country);
    return row;
}

// Medals.

void InspectedClan::showMedals() {
    const auto& clans = dataM->clanMarks->weeklyTopClans;
    const auto weeks = clans.find(inspection.currentPlayerClanID);
    MedalRow& medals = inspection.header->clanMedals;
    // A clan that never came top gets an empty set of medals. It is still passed to show, because
    // isEmpty below decides on the tooltip from what was shown last.
    medals.show(*inspection.stage.find<Container>("mcIconsHolder"), *inspection.find("mcSizer_clanMedals"),
                {{"medalClan", weeks != clans.end() ? weeks->second : ClanMarks::Medals()}});
    inspection.find("mcClanMedalsTooltip")->setVisible(!medals.isEmpty());
    TextField& title = inspection.child("txtClanMedals");
    inspection.write(title, getScreenText("medals"));
    title.setVisible(true);
}

void InspectedClan::explainMedals() {
    if (inspection.currentPlayerClanID == 0) return;
    tooltip->showToolTip("regularText", weeklyWinsText("Clan", dataM->clanMarks->weeklyTopClans, inspection.currentPlayerClanID));
}

// Members.

void InspectedClan::rowTapped(int64_t id) {
    // The row's ID is the member's player ID given to rowOf, so narrowing it loses nothing.
    const auto playerID = uint32_t(id);
    soundM->createSound("buttonClick");
    if (playerID == notes().inspectPlayer_playerID) return;
    // Set before the check below, as playerGeneralDataLoaded opens only the awaited member, also
    // when called directly with data already known.
    _awaitedMember = playerID;
    if (notes().playersGeneralData.contains(playerID)) return playerGeneralDataLoaded(playerID);
    remoteM->players->lobby_getPlayerGeneralData(playerID);
    // Stays up until playerGeneralDataLoaded removes it.
    screensM->screenConfirmation()->displayWaiting();
}

void InspectedClan::playerGeneralDataLoaded(uint32_t playerID) {
    // Reading the awaited member also clears it, so the same data arriving again doesn't open the
    // player a second time.
    if (std::exchange(_awaitedMember, 0) != playerID) return;
    screensM->removeScreen(SCR_CONFIRMATION);
    // The data must be in the notes by now, since at throws if it isn't. It is copied, so the
    // values passed on don't depend on the notes staying unchanged during inspect.
    const auto player = notes().playersGeneralData.at(playerID);
    inspection.inspect(playerID, true, player.name, player.level, player.ladderProgress, player.clanID, "", inspection.allowsReplays());
}
