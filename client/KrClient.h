#pragma once

#include "client/common/KrBaseClass.h"

#include <deque>

class KrSessionManager;

/// The root of the game on the display. It starts the managers, a frame each, once everything is loaded.
class KrClient final : public KrBaseClass {
public:
    KrClient();
    ~KrClient() override;

    static inline bool isInForeground = true;
    static std::string GetUUID(); ///< of this device, made once
    void ignoreNextLongPress();   ///< the press in progress doesn't count as one

    Ref<KrSessionManager> sessionManager;
    Container& mcMainHolder = child("mcMainHolder"); ///< of the screens' layers
    Clip* launchScreen = optionalChild("launchScreen");

private:
    void startManagers();
    void runNextStartTask();

    std::deque<void (KrClient::*)()> _startTasks;
};
