/*
 * Provides a screens manager with default parts and a director that collects tasks without running
 * them. The screens, layers, ticks and bitmaps start out with the defaults of their members.
 * Beyond the director's list, the sound of a button click is the one action with an effect
 * elsewhere.
 */
#include "client/managers/screens/KrScreensManager.h"

#include "client/KrClient.h"
#include "client/managers/KrSessionManager.h"
#include "client/managers/KrSoundManager.h"
#include "client/managers/screens/KrScreensDirector.h"
#include "client/managers/screens/KrScreensDirectorTask.h"
#include "client/mobiles/buttons/KrButton.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Timer.h"

ScreenRegistry::ScreenRegistry() = default;
ScreenRegistry::~ScreenRegistry() = default;
ScreenLayers::ScreenLayers() = default;
ScreenLayers::~ScreenLayers() = default;
ScreenTick::ScreenTick() = default;
ScreenTick::~ScreenTick() = default;
ScreenBitmaps::ScreenBitmaps() = default;
ScreenBitmaps::~ScreenBitmaps() = default;
// The director exists from the start, so tasks can be added as soon as the manager is made.
KrScreensManager::KrScreensManager() : screensDirector(make<KrScreensDirector>()) {}
KrScreensManager::~KrScreensManager() = default;
// These definitions are strong: a program that links them cannot link another definition of the
// director's constructor.
KrScreensDirector::KrScreensDirector() = default;
KrScreensDirector::~KrScreensDirector() = default;
KrScreensDirectorTask::~KrScreensDirectorTask() = default;
KrScreensDirectorTask::KrScreensDirectorTask(std::string_view, std::string_view, double, const Value&, std::function<void()>) {}
void KrScreensDirector::addLocationTask(std::string_view, const Value&) { _tasks.push_back({}); }
void KrScreensDirector::dropAllTasks() { _tasks.clear(); }
// Goes through the shared sound manager, so a test can watch for "buttonClick" there.
void ButtonFactory::sound_buttonClicked() { KrSoundManager::getInstance()->createSound("buttonClick"); }
