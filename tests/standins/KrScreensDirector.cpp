#include "client/managers/screens/KrScreensDirector.h"

#include "client/managers/screens/KrScreensDirectorTask.h"
#include "runtime/time/Timer.h"

KrScreensDirectorTask::~KrScreensDirectorTask() = default;
KrScreensDirector::KrScreensDirector() = default;
KrScreensDirector::~KrScreensDirector() = default;
void KrScreensDirector::dropAllTasks() {}
