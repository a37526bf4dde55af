#pragma once

#include "client/battle/replays/Replays.h"
#include "client/screens/KrBaseScreen.h"

#include <set>

class ReplayMechs;

/// The arena's television: it invites to the video guide and, in turns, to a replay of one of the best players.
class KrScreenTQTV final : public KrBaseScreen {
public:
    KrScreenTQTV();
    ~KrScreenTQTV() override;
    void addMe(std::string_view host); ///< on the lobby, "multiplayerLadder"
    void showTQTV();
    void refreshWatchReplay();                            ///< looks for a replay of a top player
    void gotOnlinePlayerReplays(std::string_view reason); ///< takes one that the player hasn't watched
    void createReplayMechs(const Replays::Table& replays, int64_t replayID = -1);
    void moveToNextTVScreen();
    void TQTVClickedSub();
    void onEnterFrameTrigger() override;
    void removeMe() override;

private:
    void fitInto(const Node& place);
    uint32_t findTopPlayer() const; ///< 0 for none
    void watch();

    Container& mcTQTVHolder = child("mcTQTVHolder");
    TextField& txtTQTVLink = child("txtTQTVLink");
    Ref<Clip> mcTQTV;

    std::string _type;
    std::string_view _TVScreensCurrentFrame = "vsBattles"; // or "youtube"
    int _TVScreensFrameCounter = 0;
    bool _hasAskedForPlayers = false; // on this visit
    uint32_t _watchReplayPlayerID = 0, _watchReplayReplayID = 0;
    bool _watchReplayGotList = false;             // and a replay was chosen
    int _watchReplaySearchAttemps = 0;            // players without a suitable one
    std::set<uint32_t> _watchReplaySkipPlayerIDs; // who they were
    Ref<ReplayMechs> _mechs;
};
