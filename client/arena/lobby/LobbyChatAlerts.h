#pragma once

#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/screens/ScreenSubject.h"

#include <vector>

class KrScreenMultiPlayerLadder;

/// The bubbles beside the lobby's chat button, the newest at the bottom. They stay until newer ones push them out.
class LobbyChatAlerts final : public ScreenSubject {
public:
    explicit LobbyChatAlerts(KrScreenMultiPlayerLadder& lobby);

    using Alerts = std::vector<Ref<KrMultiplayerLadderChatAlert>>;
    Alerts chatAlerts() const { return _alerts; }
    void addChatAlert(std::string_view type, uint32_t playerID, std::string_view playerName, uint32_t clanID, std::string_view clanName,
                      uint32_t mechsPerPlayer);
    void chatAlertClicked(std::string_view type, uint32_t playerID, uint32_t clanID, uint32_t mechsPerPlayer);

    void refresh(); ///< when the lobby is entered
    void step();    ///< a tick
    void removeAll();

private:
    double yOfSlot(uint32_t slot) const;
    void showBorders(bool isShown);
    void makeRoomBesideButtons(); ///< for the bubbles

    KrScreenMultiPlayerLadder& lobby;
    Alerts _alerts;                                 // the oldest first
    std::vector<std::pair<Node*, double>> _buttons; // and where they were designed
};
