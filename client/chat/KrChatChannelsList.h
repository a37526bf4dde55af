#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

#include <map>

class KrFingerWheeling;
class KrTileList;
class TextRow;

/// The channels that the player can choose from, each with the number of lines that have come there meanwhile.
class KrChatChannelsList final : public KrBaseClass {
public:
    KrChatChannelsList();
    ~KrChatChannelsList() override;
    void initialize(Handler<uint32_t> channelTapped);
    void addAndRefreshChannelsTileList(); ///< from the chat's data; all counters begin anew
    void incraseChannelPendingMessages(uint32_t channelID);
    void resetChannelMessagesCounter(uint32_t channelID);
    void open();
    void close();

private:
    void rowTapped(int32_t tileID, int64_t channelID);
    void refreshCount(uint32_t channelID) const;
    void showCount(const TextRow& row, uint32_t channelID) const;
    void leftDisplay();

    Container& mcFingerWheeling_channels = child("mcFingerWheeling_channels");
    Container& mcTileListHolder = child("mcTileListHolder");
    Handler<uint32_t> _channelTapped;
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
    std::map<uint32_t, uint32_t> _pending; // lines by channel
};
