#pragma once

#include "localserver/ServerArea.h"

/// Players whom several others have reported say nothing in the public channels for a day.
class ChatBans final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void report(uint32_t reporterID, uint32_t playerID);
    bool isBanned(uint32_t playerID) const;
    bool order(std::string_view verb, std::string_view text) override; ///< "ban ranger"

private:
    void ban(uint32_t playerID);
};
