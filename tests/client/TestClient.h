#pragma once

#include "client/KrClient.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrScreenWelcomeBackground.h"
#include "client/account/KrSessionManager.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Turn.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Loop.h"
#include "tests/client/TestStores.h"

#include <gtest/gtest.h>

/// Stands in for a screen that a test doesn't need, and shrugs at everything.
struct SilentScreen final : KrBaseScreen {
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        return has(operation) ? KrBaseScreen::call(operation, arguments) : Argument();
    }
};

/// The client on a virtual clock, with a stage and stores of its own, as it stands when its libraries are loaded:
///
///     TestClient client;
///     client.open("screenNews");
///     client.tick(50);
///
/// Screens that a test doesn't want, or that don't exist yet, are stood in for: `const ScreenClass<Witness> witness("KrScreenBattle");`
class TestClient {
public:
    TestClient() {
        Turn turn;
        client->removeListenersOf(client.get()); // it would start everything, and log in
        if (dynamic_cast<KrScreenWelcomeBackground*>(makeScreen(LOGIN).get())) withoutLogin.emplace(LOGIN);
        stage->addChild(client);
        KrLanguageManager::gi()->initialize();
        KrDataManager::gi()->initialize();
        KrEffecstManager::gi()->initialize();
        KrTutorialManager::gi()->initialize();
        KrLoginManager::gi()->initialize();
        KrRemoteManager::gi()->initialize();
        client->sessionManager = make<KrSessionManager>();
        client->sessionManager->initialize();
        screens().initialize(*client);
        screens().screenLayers->setStagePointer(*stage);
        client->addChild(&screens());
        loop.settle();
    }
    ~TestClient() {
        client->removeChildren();
        stores.restart();
    }

    KrScreensManager& screens() { return *KrScreensManager::gi(); }
    KrBaseScreen& screen(std::string_view name) { return *screens().getScreen(name); }

    template<class... Arguments> KrBaseScreen& open(std::string_view name, Arguments&&... arguments) {
        screens().openRefreshed(name, std::forward<Arguments>(arguments)...);
        return screen(name);
    }
    void tick(int ticks = 1) { loop.advance(ticks * MILLISECONDS_PER_TICK); }
    /// Until the black cover has opened.
    void waitForBlackScreen() {
        for (int ticks = 0; ticks < 1000 && screens().screenBlack()->isActive(); ticks++) tick();
        EXPECT_FALSE(screens().screenBlack()->isActive());
        loop.settle();
    }
    /// Two taps on one place are two, and none of them an impatient one.
    void touch(Point at) {
        constexpr double FINGER = 60, PATIENCE = 320;
        const bool isSamePlace = std::hypot(at.x - _touched.x, at.y - _touched.y) < FINGER;
        if (isSamePlace && loop.now() < _touchTime + PATIENCE) loop.advance(_touchTime + PATIENCE - loop.now());
        _touched = at;
        _touchTime = loop.now();
        stage->pointerDown(at);
        stage->pointerUp(at);
    }

    static constexpr int MILLISECONDS_PER_TICK = 29;
    Loop loop{Loop::Time::Virtual};
    TestStores stores;
    const std::vector<Ref<Library>> assets = Library::openLoose("assets");
    const Ref<Stage> stage = make<Stage>();
    const Ref<KrClient> client = make<KrClient>();

private:
    static constexpr const char* LOGIN = "KrScreenWelcomeBackground";
    std::optional<ScreenClass<SilentScreen>> withoutLogin; // unless the test has a stand-in of its own
    Point _touched;
    double _touchTime = -INFINITY;
};
