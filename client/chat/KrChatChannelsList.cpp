/*
 * Shows the chat's channels as a scrolling list and counts the lines that arrive in those not
 * being read. Rows are built from KrChatData's channels, and each takes its count from the pending
 * map, which is kept apart from the rows. A counter therefore survives while its row isn't shown,
 * and appears when the row is made. initialize must run before opening, closing or refreshing,
 * since it creates the list and its finger control.
 */
#include "client/chat/KrChatChannelsList.h"

#include "client/chat/KrChatData.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/lists/TextRow.h"

namespace {
const ClipClass<KrChatChannelsList> KR_CHAT_CHANNELS_LIST;

constexpr int32_t ROWS = 7;
constexpr double ROW_WIDTH = 283, ROW_HEIGHT = 30, EXTRA_ROW = 0.3;
constexpr uint32_t MOST_COUNTED = 99;

std::string_view colourOfType(std::string_view type) {
    return type == "server"    ? KrChatData::COLOR_SERVER
           : type == "admin"   ? KrChatData::COLOR_ADMIN_LIGHT
           : type == "regular" ? KrChatData::COLOR_TEXT
                               : KrChatData::COLOR_FRIEND;
}
}

KrChatChannelsList::KrChatChannelsList() { generateSingletonClassesPointers(); }
KrChatChannelsList::~KrChatChannelsList() = default;

void KrChatChannelsList::initialize(Handler<uint32_t> channelTapped) {
    _channelTapped = std::move(channelTapped);
    _list = make<KrTileList>();
    _list->activateExtendedMode(EXTRA_ROW, true);
    _list->initialize({}, ROWS, 1, ROW_WIDTH, ROW_HEIGHT, {.scrollerContent = makeClip("Grp_scrollerContent"), .scrollerSizeRatio = 0.5});
    mcTileListHolder.addChild(_list);
    _fingerWheeling = make<KrFingerWheeling>();
    _fingerWheeling->initialize(_list, &mcFingerWheeling_channels, {.click = {this, &KrChatChannelsList::rowTapped}});
    on("removed", this, &KrChatChannelsList::leftDisplay);
    addAndRefreshChannelsTileList();
}

void KrChatChannelsList::leftDisplay() {
    // The finger control works on the list, so it stops listening first. The pointer is emptied
    // before removal, and later refreshes find no list and do nothing.
    _fingerWheeling->removeMouseListeners();
    if (const auto list = std::exchange(_list, nullptr)) list->removeMe();
}

void KrChatChannelsList::addAndRefreshChannelsTileList() {
    if (!_list) return;
    _pending.clear();
    KrTileList::Items rows;
    const auto& channels = dataM->chatData->channels();
    for (size_t place = 0; place < channels.size(); ++place) {
        const KrChatData::Channel& channel = channels[place];
        // The clan's channel exists in the data at all times, but is left out for a player without
        // a clan.
        if (channel.channelID == KrChatData::CHAT_CLAN_CHANNEL_PLAYER_ID && dataM->myProfile()->clan->clanID == 0) continue;
        // The row may be made after the channels have changed, so it holds a copy of the channel
        // and not a reference into the vector.
        rows.push_back({channel.channelID, [this, channel, place] {
                            const auto row = TextRow::make("mcChatChannelListRow_mobile");
                            // Even places get the other background: rows 0, 2, 4 and so on, by
                            // place in the data, so a skipped clan channel counts too.
                            if (place % 2 == 0) row->find<Clip>("mcBackground")->stopAt("regular2");
                            row->writeName("txtName", channel.name, colourOfType(channel.type));
                            showCount(*row, channel.channelID);
                            return row->makeCell(channel.channelID, ROW_WIDTH, ROW_HEIGHT);
                        }});
    }
    _fingerWheeling->replaceCells(rows);
}

void KrChatChannelsList::rowTapped(int32_t, int64_t channelID) {
    // A negative ID stands for no channel and would become a huge number in the cast.
    if (channelID >= 0) _channelTapped(uint32_t(channelID));
}

// What has come meanwhile.

void KrChatChannelsList::incraseChannelPendingMessages(uint32_t channelID) {
    uint32_t& pending = _pending[channelID];
    // Counting ends at 100, one above MOST_COUNTED, which is enough to show 99+: a count of 99
    // still shows as 99, the next line makes it 100. The channel being read stays at 0.
    pending = channelID == dataM->chatData->currentChannelPlayerID ? 0 : std::min(pending + 1, MOST_COUNTED + 1);
    refreshCount(channelID);
}

void KrChatChannelsList::resetChannelMessagesCounter(uint32_t channelID) {
    _pending.erase(channelID);
    refreshCount(channelID);
}

void KrChatChannelsList::refreshCount(uint32_t channelID) const {
    // Only a row that is shown has anything to refresh; others read the map when they are made.
    if (const auto cell = _list ? _list->findShownItem(channelID) : nullptr) showCount(TextRow::of(*cell), channelID);
}

void KrChatChannelsList::showCount(const TextRow& row, uint32_t channelID) const {
    const auto pending = _pending.find(channelID);
    const uint32_t count = pending == _pending.end() ? 0 : pending->second;
    Clip& counter = *row.find<Clip>("mcCounter");
    counter.setVisible(count > 0);
    counter.find<TextField>("txtMessages")->setText(count > MOST_COUNTED ? "99+" : std::to_string(count));
}

// It drops from its button.

void KrChatChannelsList::open() {
    setVisible(true);
    // Listening goes with visibility, so a closed list doesn't react to fingers.
    _fingerWheeling->addMouseListeners();
}

void KrChatChannelsList::close() {
    setVisible(false);
    _fingerWheeling->removeMouseListeners();
}
