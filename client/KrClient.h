#pragma once

#include "client/common/KrBaseClass.h"

#include <deque>

class KeyEvent;
class KrSessionManager;
class LongPressListener;

/// The root of the game on the display. A frame after it has come there it starts the managers, then the rest, a task each frame.
class KrClient final : public KrBaseClass {
public:
    KrClient();
    ~KrClient() override;

    static std::string GetUUID(); ///< of this device, made once
    void ignoreNextLongPress();   ///< the press in progress doesn't count as one
    bool isStarting() const { return !_startTasks.empty(); }
    void keepChanges(); ///< that open screens and areas have, before they close: without a link, for the player's next login

    Ref<KrSessionManager> sessionManager;
    Container& mcMainHolder = child("mcMainHolder"); ///< of the screens' layers
    Clip* launchScreen = optionalChild("launchScreen");

private:
    // Start-up.
    void addedToDisplay();
    void startManagers();
    void runNextStartTask();
    void startLanguages();
    void startTooltip();
    void startAttribution();
    void attributionHeard(const Event& event);
    void startGameData();
    void announcePermissions();
    void startAdverts();

    // What the device tells.
    void activated();
    void deactivated();
    void exiting();
    void keepSettingsAndMechs();
    void invoked(const Event& event);
    void networkChanged();
    void suspended();
    void keyDown(const KeyEvent& event);
    void promptAppExit();
    void offerDebugLog();

    std::deque<void (KrClient::*)()> _startTasks;
    Ref<LongPressListener> _longPress;
};
