/*
 * Shows the user's own defending team and the list of clan members who have joined the war. The
 * method refresh draws both; it runs on opening, on new player data and from
 * defenceTeamChangeUpdated. Changing the team begins at mechBuildsClicked, which leads to the
 * builds; when the tab is opened with defenceTeamChanged set, initialize sends the team behind a
 * waiting box, and defenceTeamChangeUpdated takes that box down. A tap on a member opens the
 * inspection screen for that player.
 */
#include "client/account/LoginData.h"
#include "client/arena/LadderRanks.h"
#include "client/clans/ClanListRow.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/ClanWarPlayerData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarTab.h"
#include "client/clans/war/WarTeam.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/workshop/KrMechBuildsManager.h"

/// Before a war, for whoever has joined it: the own team, and who else is there.
class KrScreenClanWarPreparation final : public WarTab {
public:
    KrScreenClanWarPreparation();
    ~KrScreenClanWarPreparation() override;
    void initialize() override;

private:
    void refresh() override;
    void defenceTeamChangeUpdated();
    void sendTeam();
    void showTeam();
    void showMembers();
    void addAndRefreshMembersTileList();
    void mechBuildsClicked();
    void membersClicked(int32_t tileID, int64_t playerID);

    KrBasicButton& btnMechBuilds = child("btnMechBuilds");
    const WarTeamThumbs _thumbs{child("mcMechThumb0"), child("mcMechThumb1"), child("mcMechThumb2")};
    // Null until the first refresh makes the list; later ones only exchange its cells.
    Ref<KrTileList> _members;
    const Ref<KrFingerWheeling> _fingerWheeling = make<KrFingerWheeling>();
};

namespace {
using Screen = KrScreenClanWarPreparation;
const ScreenClass<Screen> KR_SCREEN_CLAN_WAR_PREPARATION;

constexpr uint32_t MECHS = 3;
constexpr int32_t MEMBERS_ROWS = 4, MEMBERS_COLUMNS = 3;
constexpr double MEMBERS_ITEM_WIDTH = 200, MEMBERS_ITEM_HEIGHT = 30, EXTRA_ROW = 0.35;

// Lays the slots of all mechs in one row, mech after mech in a fixed slot order, so that two teams
// are equal exactly if the same items are in the same places.
std::vector<uint32_t> itemsOf(const std::vector<Ref<KrMechStructure>>& team) {
    std::vector<uint32_t> items;
    for (const auto& mech : team)
        for (const std::string_view slot : ClanWarPlayerData::arrayStructure) items.push_back(mech->getSlot(slot));
    return items;
}
}

Screen::KrScreenClanWarPreparation() {
    handler("defenceTeamChangeUpdated", &Screen::defenceTeamChangeUpdated);
    btnMechBuilds.on(HIT, this, &Screen::mechBuildsClicked);
}
Screen::~KrScreenClanWarPreparation() = default;

void Screen::initialize() {
    WarTab::initialize();
    updateTextInBox(child("txtTitle"), getScreenText("preparationPhase"));
    updateTextAndFormat(child("txtTimeLeft"), getScreenText("joinTimeLeft"));
    // Has to come before refresh, which hands the member list to it.
    _fingerWheeling->initialize({}, find<Container>("mcFingerWheeling"), {.click = {this, &Screen::membersClicked}});
    refresh(); // with the old team, until the server has taken another
    // Reading the flag also clears it, so one change is sent once and not at every opening.
    if (std::exchange(dataM->clanWarsM->defenceTeamChanged, false)) {
        const std::string_view reason = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(MECHS);
        if (!reason.empty()) return screensM->screenConfirmation()->displayQuestionOrNotification(reason);
        screensM->screenConfirmation()->displayWaiting();
        sendTeam();
    }
    dataM->clanWarsM->setLocalNotifications();
}

void Screen::refresh() {
    showMembers();
    showTeam();
}

void Screen::sendTeam() {
    // Joining and changing the team are the same request.
    remoteM->socketM->clans->clanWar_join();
    const auto wanted = dataM->clanWarsM->createOwnEntry();
    if (!wanted) return;
    // The items are copied now and compared later with the team that the war data then holds; they
    // match once the new team has arrived there.
    remoteM->socketM->clans->tellIfLost("KRV_CLAN_WAR_JOIN", [data = dataM.get(), items = itemsOf(wanted->mechStructures)] {
        return itemsOf(data->clanWarsM->getTeam(data->loginData->userID)) == items;
    });
}

void Screen::defenceTeamChangeUpdated() {
    screensM->screenConfirmation()->endWaiting();
    refresh();
}

void Screen::showTeam() { showWarTeam(_thumbs, dataM->loginData->userID, KrClanWarsManager::ALIGNMENT_MY_CLAN); }

// Who has joined.

void Screen::showMembers() {
    const size_t joined = dataM->clanWarsM->getClanPlayersData().size();
    updateTextInBox(child("txtMembersJoined"), TextChanges::fillText(getScreenText("membersJoined"),
                                                                     {{"%MEMBERS%", std::to_string(joined)},
                                                                      {"%MAX%", std::to_string(dataM->myProfile()->clan->clanMembers())}}));
    addAndRefreshMembersTileList();
}

void Screen::addAndRefreshMembersTileList() {
    const KrClanWarsManager& wars = *dataM->clanWarsM;
    KrClanWarsManager::Players players = wars.getClanPlayersData();
    // The highest progress comes first, and equals keep their order: 900, 1200, 1200 becomes the
    // two 1200s as they stood, then 900.
    std::ranges::stable_sort(players, std::greater(), &ClanWarPlayerData::ladderProgress);
    KrTileList::Items cells;
    for (const auto& player : players) {
        ClanListRowDataForWarMembers data;
        data.name = player->playerName;
        data.rankIconNumber = dataM->ladderRanks->rankIconOf(player->ladderProgress);
        data.mechs = wars.GetTotalMechsInTeam(player->playerID);
        // The row is built when this function is called, not in the loop, so all that it needs is
        // captured by value. The place is the number of cells before it: 0 for the first player.
        cells.push_back({player->playerID, [data, playerID = player->playerID, place = int32_t(cells.size())] {
                             const auto row = makeClanListRow<ClanWarMemberListRow>(data);
                             row->setBackground(KrScreenClanMenu::getMemberRowBackground(-1, false, playerID, place));
                             return row->makeCell(playerID, MEMBERS_ITEM_WIDTH, MEMBERS_ITEM_HEIGHT);
                         }});
    }
    if (_members) return _fingerWheeling->refreshCells(cells);
    const auto header = makeClanListRow<ClanWarMemberListHeader>(getSpecificText("rankingList_members"));
    header->drawTexts("clanWarMembers_header");
    _members = make<KrTileList>();
    _members->activateExtendedMode(EXTRA_ROW, true);
    _members->initialize(cells, MEMBERS_ROWS, MEMBERS_COLUMNS, MEMBERS_ITEM_WIDTH, MEMBERS_ITEM_HEIGHT,
                         {.scrollerContent = makeClip("Grp_scrollerContent"), .listHeader = header});
    _members->setPosition(find("mcTileListPosition")->position());
    find<Container>("mcTileListHolder")->addChild(_members);
    // The wheeling was set up before there was a list, so it gets the new one here.
    _fingerWheeling->resetTileList(_members);
}

void Screen::membersClicked(int32_t, int64_t playerID) {
    // IDs of 0 or below stand for no player and must be sorted out before the cast: -1 would turn
    // into 4294967295.
    const auto player = playerID > 0 ? dataM->clanWarsM->getPlayerData(uint32_t(playerID)) : nullptr;
    if (!player) return;
    // The screen is added first so that there is one to take the message; since the message names
    // no alignment, the own clan's is used.
    screensM->addScreen(SCR_CLAN_WAR_INSPECT_PLAYER, true, "KrScreenClanWarInspectPlayerBase");
    screensM->tell(SCR_CLAN_WAR_INSPECT_PLAYER, "showPlayerInfo", player);
}

// Another team.

void Screen::mechBuildsClicked() {
    dataM->mechBuildsM->updateCurrentBuild(); // a player who has never saved a team has one all the same
    if (dataM->mechBuildsM->getBuildsWith3ReadyMechs().empty())
        return screensM->screenConfirmation()->displayCustomMessage(getScreenText("cantChangeDefenseTeam"));
    const auto hub = screensM->screenTransitionsManager();
    // Set before the call, so that the hub knows where the player came from when it opens the
    // builds.
    hub->cameFromClanWarPreparation = true;
    hub->mechBuildsClicked(MECHS, true);
}
