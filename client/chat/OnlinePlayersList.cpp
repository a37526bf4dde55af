/*
 * Lists the players in the lobby, with those nearest to one's own ladder progress preferred when
 * places run short. show filters the players of chatData and gives each a kind, orderOnlinePlayers
 * picks and orders them, and makeRow builds a row from the player's data when the list asks for
 * it. initialize has to come first; once removeMe has dropped the list, show and removePlayer do
 * nothing. A tap goes back to the owner through _playerTapped.
 */
#include "client/chat/OnlinePlayersList.h"

#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/lists/TextRow.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"

#include <deque>

namespace {
const ClipClass<OnlinePlayersList> ONLINE_PLAYERS_LIST;

// Admins aren't counted in this; they are added on top.
constexpr size_t MAX_PLAYERS_TO_DISPLAY = 30;
constexpr int32_t ONLINE_PLAYERS_LIST_ROWS = 9;
constexpr double ROW_WIDTH = 205, ROW_HEIGHT = 40, ROOM_OF_DEVICE = 18;
constexpr std::string_view COLOR_OTHERS = "FFF3D9";
}

// With own progress 100 and regular players at 80, 90, 100 and 120, the places are given in the
// order 100, 90, 120, 80, and the result reads 120, 100, 90, 80.
std::vector<uint32_t> orderOnlinePlayers(std::vector<OnlinePlayer> players, uint32_t ownLadderProgress, bool onlyClanMates) {
    using Kind = OnlinePlayer::Kind;
    std::ranges::stable_sort(players, {}, &OnlinePlayer::ladderProgress);
    std::deque<uint32_t> order; // from the lowest progress to the highest
    // Clan mates are placed first and keep the middle; regular players get the places left over,
    // outside of them.
    for (const Kind kind : {Kind::ClanMate, Kind::Regular}) {
        if (kind == Kind::Regular && onlyClanMates) break;
        std::deque<uint32_t> below, above;
        for (const OnlinePlayer& player : players)
            if (player.kind == kind) (player.ladderProgress < ownLadderProgress ? below : above).push_back(player.playerID);
        // Takes the nearest from above and below in turn, so a full list has about 15 from each
        // side. When one side runs out, the other fills the rest.
        while (order.size() < MAX_PLAYERS_TO_DISPLAY && !(below.empty() && above.empty())) {
            if (!above.empty()) {
                order.push_back(above.front());
                above.pop_front();
            }
            // Asked again, because the player from above may just have taken the last place.
            if (!below.empty() && order.size() < MAX_PLAYERS_TO_DISPLAY) {
                order.push_front(below.back());
                below.pop_back();
            }
        }
    }
    for (const OnlinePlayer& player : players)
        if (player.kind == Kind::Admin && !onlyClanMates) order.push_back(player.playerID);
    // Turned round, so the highest come first and the admins, added last, stand at the top.
    return {order.rbegin(), order.rend()};
}

OnlinePlayersList::OnlinePlayersList() { generateSingletonClassesPointers(); }
OnlinePlayersList::~OnlinePlayersList() = default;

void OnlinePlayersList::initialize(Handler<uint32_t> playerTapped) {
    _playerTapped = std::move(playerTapped);
    _list = make<KrTileList>();
    _list->initialize({}, ONLINE_PLAYERS_LIST_ROWS, 1, ROW_WIDTH, ROW_HEIGHT,
                      {.scrollerContent = makeClip("Grp_scrollerContent"), .scrollerSizeRatio = 0.5});
    mcTileListHolder.addChild(_list);
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize(_list, &mcFingerWheeling, {.click = {this, &OnlinePlayersList::rowTapped}});
    _fingerWheeling->addMouseListeners();
}

void OnlinePlayersList::removeMe() {
    if (_fingerWheeling) _fingerWheeling->removeMouseListeners();
    // The emptied pointer is the mark that show and removePlayer check, and it makes a second call
    // harmless.
    if (const auto list = std::exchange(_list, nullptr)) list->removeMe();
}

void OnlinePlayersList::show(bool onlyClanMates) {
    if (!_list) return;
    _onlyClanMates = onlyClanMates;
    const uint32_t own = uint32_t(dataM->myProfile()->ladderProgress);
    std::vector<OnlinePlayer> players;
    for (const auto& [playerID, player] : dataM->chatData->playersData) {
        // IDs below CHAT_LANGUAGES are channels and not people.
        if (playerID < KrChatData::CHAT_LANGUAGES || player.removed) continue;
        const bool isClanMate = dataM->ladderRanks->isMyClanMember(playerID);
        // Signed and wide, since an unsigned 100 - 150 would wrap to a huge distance instead of
        // giving 50.
        const int64_t distance = std::abs(int64_t(player.ladderProgress) - int64_t(own));
        // Clan mates are listed however far away they are; admins have no such exception.
        if (!isClanMate && distance > KrChatData::CHAT_ONLINE_PLAYER_LADDER_PROGRESS_DIFFERENCE) continue;
        players.push_back({playerID, player.ladderProgress,
                           dataM->loginData->isPlayerIDAdmin(playerID) ? OnlinePlayer::Kind::Admin
                           : isClanMate                                ? OnlinePlayer::Kind::ClanMate
                                                                       : OnlinePlayer::Kind::Regular});
    }
    KrTileList::Items rows;
    // The function keeps the ID and the place by value, since it may run after this loop has
    // ended.
    for (const uint32_t playerID : orderOnlinePlayers(std::move(players), own, onlyClanMates))
        rows.push_back({playerID, [this, playerID, place = rows.size()] { return makeRow(playerID, place); }});
    _fingerWheeling->refreshCells(rows);
}

Ref<KrTileListItem> OnlinePlayersList::makeRow(uint32_t playerID, size_t place) const {
    // at() relies on the entry still being there; players who leave are marked as removed and not
    // erased.
    const KrChatData::Player& player = dataM->chatData->playersData.at(playerID);
    const bool isSelf = playerID == dataM->loginData->userID;
    // The first match wins, so oneself is shown in the own colour even as an admin or clan mate.
    const std::string_view colour = isSelf                                         ? KrChatData::COLOR_SELF
                                    : dataM->loginData->isPlayerIDAdmin(playerID)  ? KrChatData::COLOR_ADMIN_LIGHT
                                    : dataM->ladderRanks->isMyClanMember(playerID) ? KrChatData::COLOR_FRIEND
                                                                                   : COLOR_OTHERS;
    const auto row = TextRow::make("mcOnlinePlayerslListRow_mobile");
    if (place % 2 == 1) row->find<Clip>("mcBackground")->stopAt("regular2");
    const bool isOnPhone = isPhone(player.lastDevice);
    row->find("mcMobileDevice")->setVisible(isOnPhone);
    if (isOnPhone) {
        TextField& name = *row->find<TextField>("txtName");
        // Makes room for the device's picture and keeps the right edge: a name at 30 with width
        // 120 moves to 48 with width 102, and both end at 150.
        name.setX(name.x() + ROOM_OF_DEVICE);
        name.setWidth(name.width() - ROOM_OF_DEVICE);
    }
    row->writeName("txtName", player.playerName, colour);
    if (!player.geo.empty()) row->addLoaded("mcSizer_flag", dataM->outsideLinks->getAvatarImage(player.geo));
    // One's own rank comes from the profile, the same source that show uses to measure distances.
    row->addPicture("mcSizer_rank", makeLadderRankIcon(isSelf ? uint32_t(dataM->myProfile()->ladderProgress) : player.ladderProgress));
    return row->makeCell(playerID, ROW_WIDTH, ROW_HEIGHT);
}

void OnlinePlayersList::removePlayer(uint32_t playerID) {
    if (!_list) return;
    _list->removeItems({playerID}, KrTileList::By::TileListItemID);
    _fingerWheeling->tileListItemsModified();
}

void OnlinePlayersList::rowTapped(int32_t, int64_t playerID) {
    // A negative ID is no player, and the cast below would turn -1 into 4294967295.
    if (playerID < 0 || screensM->screenBlack()->isActive()) return;
    soundM->createSound("buttonClick");
    _playerTapped(uint32_t(playerID));
}
