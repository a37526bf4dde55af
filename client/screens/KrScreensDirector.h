#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <deque>

class KrScreensDirectorTask;

/// Plays scripts with the screens, one task after another: go somewhere, show a sequence, wait for the player, update data.
/// Buttons, lists and scrollers ignore the player meanwhile. Task ids and their parameters are in KrScreensDirectorTask.h.
class KrScreensDirector final : public Object {
public:
    KrScreensDirector();
    ~KrScreensDirector() override;

    void addLocationTask(std::string_view locationID, const Value& parameters = {});
    void addSequenceTask(std::string_view sequenceID, double seconds = 0.1, const Value& parameters = {});
    void addUserActionTask(std::string_view actionID, const Value& parameters = {});
    void addDataUpdateTask(std::string_view updateID, const Value& parameters = {});
    bool hasTasks() const { return !_tasks.empty(); }
    static bool isBusy(); ///< the screens manager's has tasks
    void dropAllTasks();  ///< without their being completed

private:
    void addTask(std::string_view type, std::string_view taskID, double seconds, const Value& parameters);
    void startTask();
    void currentTaskCompleted();

    std::deque<Ref<KrScreensDirectorTask>> _tasks; // the first one is running
};
