#pragma once

#include "client/battle/versus/VersusSubject.h"

/// The search for an opponent: asked for once the screen has opened, after a bet where there is one, and given up by the button Cancel.
class VersusSearch final : public VersusSubject {
public:
    explicit VersusSearch(KrScreenVS& screen) : VersusSubject(screen) {}
    void begin(Answer<> cancelled) { _cancelled = std::move(cancelled); }

    void addSearchForBattleFunction(const Handler<uint32_t, std::string>& search, uint32_t mechsPerPlayer); ///< kept for later searches
    void start();                                                                                           ///< the screen has opened
    void triggerSearchForBattleCall(bool betPlaced = false);

    void cancelClicked();
    bool backPressed();                  ///< cancels if the button would; false where nobody is searched for
    void cancelSearchForBattleFailed();  ///< the server doesn't let go: it can be tried again
    void cancelSearchForBattleSuccess(); ///< also after any other end without a battle
    bool isRevealDelayed = false;        ///< the opponent is a bot and comes in a moment: there is nothing to cancel

private:
    void betFailed();

    Handler<uint32_t, std::string> _searchForBattle;
    Answer<> _cancelled;
};
