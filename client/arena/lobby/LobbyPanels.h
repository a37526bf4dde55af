#pragma once

#include "client/screens/ScreenSubject.h"

#include <deque>

class KrScreenMultiPlayerLadder;
class KrTutorialArrowController;

/// What stands around the fight in the arena's lobby: who has won and who is there, an offer or the replay channel, the wallet, and what
/// the player should do next.
class LobbyPanels final : public ScreenSubject {
public:
    explicit LobbyPanels(KrScreenMultiPlayerLadder& lobby);
    ~LobbyPanels() override;
    void setTexts();
    void turnSunRays();
    void remove();

    // Who is there.
    void addWinningWallMessage(std::string_view line); ///< as markup; the last few stay
    void refreshPlayersInLobbyText();

    // Both stand in one place: the channel where there is no offer.
    void refreshSpecialOffers();
    void mechsOrderChanged(); ///< an offer to improve a mech may be about another one now

    void refreshKin();

    // What to do next.
    void showReminders();
    void showEntryPopup(); ///< at most one

private:
    void showWinners();
    void fade(std::string_view ray, bool isBrightening);

    KrScreenMultiPlayerLadder& lobby;
    std::deque<std::string> _winners;
    Ref<KrTutorialArrowController> _arrow;
};
