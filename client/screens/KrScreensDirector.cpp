/*
 * Keeps a queue of tasks and runs them one at a time, the front one being the one in progress. A
 * task added to an empty queue starts within the call. Others wait until the front task calls
 * back, which removes it and starts its successor. One message is published when a run starts and
 * another when the queue has run empty.
 */
#include "client/screens/KrScreensDirector.h"

#include "client/events/KrPubSub.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"

KrScreensDirector::KrScreensDirector() = default;
KrScreensDirector::~KrScreensDirector() = default;

void KrScreensDirector::addLocationTask(std::string_view locationID, const Value& parameters) {
    addTask(KrScreensDirectorTask::TYPE_LOCATION, locationID, 0, parameters);
}

void KrScreensDirector::addSequenceTask(std::string_view sequenceID, double seconds, const Value& parameters) {
    addTask(KrScreensDirectorTask::TYPE_SEQUENCE, sequenceID, seconds, parameters);
}

void KrScreensDirector::addUserActionTask(std::string_view actionID, const Value& parameters) {
    addTask(KrScreensDirectorTask::TYPE_USER_ACTION, actionID, 0, parameters);
}

void KrScreensDirector::addDataUpdateTask(std::string_view updateID, const Value& parameters) {
    addTask(KrScreensDirectorTask::TYPE_DATA_UPDATE, updateID, 0, parameters);
}

void KrScreensDirector::addTask(std::string_view type, std::string_view taskID, double seconds, const Value& parameters) {
    _tasks.push_back(make<KrScreensDirectorTask>(type, taskID, seconds, parameters, [this] { currentTaskCompleted(); }));
    // With a size above 1 an earlier task is still running, and its completion will get to this
    // one.
    if (_tasks.size() > 1) return;
    KrPubSub::pub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS);
    startTask();
}

void KrScreensDirector::startTask() {
    const Ref<KrScreensDirectorTask> task = _tasks.front(); // it may be completed at once
    task->excecute();
}

void KrScreensDirector::currentTaskCompleted() {
    // Ends its subscriptions and timer first, so that no late message can complete it a second
    // time.
    _tasks.front()->removeMe();
    _tasks.pop_front();
    if (hasTasks())
        startTask();
    else
        KrPubSub::pub(MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS);
}

bool KrScreensDirector::isBusy() { return KrScreensManager::gi()->screensDirector->hasTasks(); }

void KrScreensDirector::dropAllTasks() {
    // Only the front task has been started, so the others have nothing to end.
    if (hasTasks()) _tasks.front()->removeMe();
    _tasks.clear();
}
