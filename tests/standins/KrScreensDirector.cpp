/*
 * Takes on sequence tasks without running any. Their arguments are dropped.
 */
#include "client/managers/screens/KrScreensDirector.h"

#include "client/managers/screens/KrScreensDirectorTask.h"
#include "runtime/time/Timer.h"

KrScreensDirectorTask::~KrScreensDirectorTask() = default;
KrScreensDirector::KrScreensDirector() = default;
KrScreensDirector::~KrScreensDirector() = default;
KrScreensDirectorTask::KrScreensDirectorTask(std::string_view, std::string_view, double, const Value&, std::function<void()>) {}
// Adds an empty entry, so the list shows that something was added until dropAllTasks clears it.
void KrScreensDirector::addSequenceTask(std::string_view, double, const Value&) { _tasks.push_back({}); }
void KrScreensDirector::dropAllTasks() { _tasks.clear(); }
