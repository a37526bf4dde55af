#pragma once

#include "client/common/KrBaseClass.h"
#include "client/common/Unbuilt.h"

/// A bubble in the arena's lobby: a message or an invitation has come.
class KrMultiplayerLadderChatAlert : public KrBaseClass {
public:
    void mouseHitAreaMouseOverSub() { unbuilt("KrMultiplayerLadderChatAlert.mouseHitAreaMouseOverSub"); }
    void mouseHitAreaClickedSub() { unbuilt("KrMultiplayerLadderChatAlert.mouseHitAreaClickedSub"); }
};
