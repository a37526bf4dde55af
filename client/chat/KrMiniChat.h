#pragma once

#include "client/common/KrBaseClass.h"
#include "runtime/time/Loop.h"

#include <array>

class KrBasicButton;

/// One line on the screens of campaign and battle: the latest of the current channel, which folds away after a while, and a button that
/// opens the whole chat.
class KrMiniChat final : public KrBaseClass {
public:
    KrMiniChat();
    ~KrMiniChat() override;
    void initialize(); ///< by its screen; enters the chat, or hides for good where there is none
    void addGlobalChatMessage(uint32_t channelID, uint32_t slot);
    void refresh(bool animate = false); ///< when the player has switched the chat on or off

private:
    void openChatClicked();
    void showLine(bool animate);
    void fold();
    void hideLine();
    std::array<Node*, 3> line() { return {&txtMessage, &mcMessageBackground, &mcMessageEnd}; }

    TextField& txtMessage = child("txtMessage");
    Clip& mcMessageBackground = child("mcMessageBackground");
    Clip& mcMessageEnd = child("mcMessageEnd"); // where a long line fades
    KrBasicButton& btnOpenChat;
    KrBasicButton& btnOpenChat_blocked;

    bool _hasLine = false;
    Loop::CallId _nextStep = 0; // folding, and being gone
};
