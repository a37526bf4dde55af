/*
 * Turns a task's type and id into calls on the screens, the hub and the data managers, and works
 * out when the task is over. Tables map ids to what is to be done; starting a task looks up its
 * row, registers what must still happen and then acts. Messages and a timer later strike
 * requirements off, and the director's callback is called when none is left. A task that registers
 * nothing is over as soon as it is started. An exception while starting or while going to a
 * location drops the whole queue.
 */
#include "client/screens/KrScreensDirectorTask.h"

#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrIntractable.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/shop/KrShopManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
using Task = KrScreensDirectorTask;

KrScreensManager& screens() { return *KrScreensManager::gi(); }
bool isCovered() { return screens().screenBlack()->isActive(); }
KrScreenTransitionsManager& hub() { return *screens().screenTransitionsManager(); }

/// The clan's and the wallet's goods stand in screens of their own.
void goToShop(const Value& parameters) {
    KrShopManager& shop = *KrShopManager::gi();
    const int32_t category = parameters["category"].toInt();
    if (category == shop.category_clanShop())
        hub().communityClanClicked(false, KrScreenClanMenu::TAB_SHOP);
    else if (category == shop.category_kinShop())
        screens().openRefreshed(SCR_KIN_SHOP, std::string("shop"));
    else
        shop.showCategory(category);
}

struct Location {
    std::string_view id;
    void (*go)(const Value& parameters);
    bool isInPlace = false; ///< reached at once, without the black cover
};
constexpr Location LOCATIONS[]{
    {Task::LOCATION_MAIN_MENU, [](const Value&) { screens().screenNavigation->goToMainMenu(); }},
    {Task::LOCATION_WORKSHOP, [](const Value&) { hub().hangerMechClicked(); }},
    {Task::LOCATION_CAMPAIGN_WORLD, [](const Value& parameters) { hub().singlePlayerClicked(false, parameters["storyID"].toUint()); }},
    {Task::LOCATION_PVP_LOBBY, [](const Value&) { hub().multiplayerLadderClicked(); }},
    {Task::LOCATION_RAID_MENU, [](const Value&) { hub().raidMenuClicked(); }},
    {Task::LOCATION_UPGRADE, [](const Value&) { hub().upgrade(); }},
    {Task::LOCATION_SHOP, goToShop, true},
    {Task::LOCATION_QUESTS,
     [](const Value& parameters) {
         screens().tell(SCR_MAIN_MENU, "showQuestsScreen", parameters["selectedTab"].toInt(1), parameters["selectedQuestID"].toInt(-1));
     },
     true},
    {Task::LOCATION_CAMPAIGNS_MENU, [](const Value&) { screens().tell(SCR_MAIN_MENU, "onCampaignButtonHitSub"); }, true},
    {Task::LOCATION_CLAN, [](const Value& parameters) { hub().communityClanClicked(false, parameters["tab"].toUint()); }, true},
};

/// What happens on a screen. The first of these screens that is open decides which sequences there are.
constexpr std::string_view SCREENS_WITH_SEQUENCES[]{SCR_WORKSHOP, SCR_MAIN_MENU, SCR_BATTLE, SCR_MISSION_WORLD_MAP};
// The values of `parameters` are passed to `operation` by position, so their order must match its
// arguments: {currentWave: 2, wavesTotal: 3} becomes initWaveText(2, 3). The table is const and
// not constexpr because its vectors allocate.
const struct {
    std::string_view id;
    std::string_view screen;
    std::string_view operation;
    std::vector<std::string_view> parameters = {};
} SEQUENCES[]{
    {Task::SEQUENCE_EQUIP_ITEM, SCR_WORKSHOP, "equipItem", {"playerItemID", "equipmentID"}},
    {Task::SEQUENCE_WORKSHOP_MECH_DANCE, SCR_WORKSHOP, "tutorialTasksCompletedTaunt"},
    {Task::SEQUENCE_MAIN_MENU_MECH_DANCE, SCR_MAIN_MENU, "activateSelectedMechTaunt"},
    {Task::SEQUENCE_MAIN_MENU_SELECT_MECH, SCR_MAIN_MENU, "selectMech", {"mechID", "forceLockedVisualEffect"}},
    {Task::SEQUENCE_MAIN_MENU_POINT_ON_MECH, SCR_MAIN_MENU, "pointOnMech"},
    {Task::SEQUENCE_MAIN_MENU_REMOVE_SHADOW_FROM_MECH, SCR_MAIN_MENU, "removeShadowFromMech"},
    {Task::SEQUENCE_BEFORE_BATTLE_WAVE, SCR_BATTLE, "initWaveText", {"currentWave", "wavesTotal"}},
    {Task::SEQUENCE_AFTER_BATTLE_UPGRADE, SCR_BATTLE, "initUpgradeAnimation", {"upgradeType"}},
    {Task::SEQUENCE_WORLD_MAP_SELECT_MISSION, SCR_MISSION_WORLD_MAP, "manuallySelectMission", {"missionSlot", "missionMode"}},
    {Task::SEQUENCE_WORLD_MAP_SELECT_CLAN_BOSS_MISSION, SCR_MISSION_WORLD_MAP, "manuallySelectBossMission"},
};

// Whatever an update sets going isn't waited for: the task is over when the function returns.
constexpr struct {
    std::string_view id;
    void (*update)();
} DATA_UPDATES[]{
    {Task::DATA_UPDATE_SAVE_MECH_CHANGES, [] { screens().tell(SCR_WORKSHOP, "updateMech"); }},
    {Task::DATA_UPDATE_RELOAD_QUESTS_DATA, [] { KrDataManager::gi()->questsManager->loadQuestData(); }},
    {Task::DATA_UPDATE_RELOAD_RAID_DATA, [] { KrDataManager::gi()->raidData->reloadRaidData(); }},
};

/// What only the player can do, and where.
constexpr struct {
    std::string_view id;
    std::string_view screen;
    std::string_view message = {}; // without one, closing the screen is what is meant
} USER_ACTIONS[]{
    {Task::USER_ACTION_MAIN_MENU_CLICK_ON_MECH, SCR_MAIN_MENU, MESSAGE_MAIN_MENU_PLAYER_CLICKED_ON_MECH},
    {Task::USER_ACTION_CLOSE_CONFIRMATION_SCREEN, SCR_CONFIRMATION},
    {Task::USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X, SCR_WORKSHOP, MESSAGE_WORKSHOP_SWITCH_TO_MECH_X},
};

// Gives a pointer into the table itself, or null for an id without a row, so the result must be
// checked unless the id has been found before.
template<class Rows> auto* findRow(const Rows& rows, std::string_view id) {
    const auto row = std::ranges::find_if(rows, [id](const auto& row) { return row.id == id; });
    return row != std::end(rows) ? &*row : nullptr;
}

/// A script that breaks is given up, or the player could touch nothing any more.
template<class Action> void perform(Action action) {
    try {
        action();
    } catch (...) {
        // This also serves handlers of messages, which run after excecute() has returned. Dropping
        // the tasks publishes nothing, so the message that ends the run is sent here before the
        // exception goes on.
        screens().screensDirector->dropAllTasks();
        KrPubSub::pub(MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS);
        throw;
    }
}
}

KrScreensDirectorTask::KrScreensDirectorTask(std::string_view type, std::string_view taskID, double seconds, const Value& parameters,
                                             Answer<> completed)
    : _type(type), _taskID(taskID), _durationInSeconds(seconds), _parameters(parameters), _onCompleted(std::move(completed)) {}
KrScreensDirectorTask::~KrScreensDirectorTask() = default;

void KrScreensDirectorTask::excecute() {
    perform([this] {
        if (_type == TYPE_LOCATION) startLocation();
        if (_type == TYPE_SEQUENCE) startSequence();
        if (_type == TYPE_USER_ACTION) startUserAction();
        if (_type == TYPE_DATA_UPDATE) startDataUpdate();
    });
    // Stands outside perform() because completing this task may start the next one in the same
    // call, and that one has its own perform(). Inside, an exception of the next task would be
    // handled twice and the finishing message published twice.
    tryToRemoveTask();
}

void KrScreensDirectorTask::removeMe() {
    for (const int32_t token : std::exchange(_pubSubTokens, {})) KrPubSub::remove(token);
    cancel(std::exchange(_timer, 0));
    _onCompleted = nullptr;
    // Runs for completed and dropped tasks alike, so the arrow doesn't outlast the task.
    if (_taskID == USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X) screens().tell(SCR_WORKSHOP, "deactivateNextMechArrow");
}

// Requirements.

template<class Class, class... Data>
void KrScreensDirectorTask::waitFor(Requirement requirement, std::string_view message, void (Class::*method)(Data...)) {
    // Two messages may share one requirement, as the set holds it once and either can meet it. The
    // subscription stays until removeMe(), so a handler can be called again after its requirement
    // is met and must put up with that.
    _taskCompletionRequirements.insert(requirement);
    _pubSubTokens.push_back(KrPubSub::sub(message, this, method));
}

void KrScreensDirectorTask::meet(Requirement requirement) {
    _taskCompletionRequirements.erase(requirement);
    tryToRemoveTask();
}

void KrScreensDirectorTask::tryToRemoveTask() {
    if (_taskCompletionRequirements.empty()) _onCompleted();
}

// Locations.

void KrScreensDirectorTask::startLocation() {
    const Location* location = findRow(LOCATIONS, _taskID);
    if (!location) throw std::logic_error("Error: screens director has no handling method for " + _taskID);
    // Stays in the set until the way has been taken; blackScreenInactive() tells by it whether to
    // set off or to finish.
    _taskCompletionRequirements.insert(COMPLETION_REQ_LOCATION_REACHED);
    if (screens().isScreenOpened(SCR_LEVEL_UP_NEW))
        waitFor(COMPLETION_REQ_LEVEL_UP_CLOSED, MESSAGE_SCREEN_CLOSED, &KrScreensDirectorTask::levelUpClosed);
    if (!location->isInPlace)
        waitFor(COMPLETION_REQ_BLACK_SCREEN_INACTIVE, MESSAGE_BLACK_SCREEN_INACTIVE, &KrScreensDirectorTask::blackScreenInactive);
    goToLocation();
}

// May be called several times until the way is free. Example: the main menu asked for under a
// cover leaves COMPLETION_REQ_LOCATION_REACHED and COMPLETION_REQ_BLACK_SCREEN_INACTIVE in the
// set. When the cover lifts, blackScreenInactive() calls this again and the first is erased. If
// going there has raised a new cover, the second stays until that one lifts too, and then the task
// is over.
void KrScreensDirectorTask::goToLocation() {
    if (_taskCompletionRequirements.contains(COMPLETION_REQ_LEVEL_UP_CLOSED)) return;
    // The way to the main menu would only be put off, and the next task meet the old area.
    if (_taskID == LOCATION_MAIN_MENU && isCovered()) return;
    screens().screenNavigation->exitMissionBaseMapIfOpened();
    findRow(LOCATIONS, _taskID)->go(_parameters);
    _taskCompletionRequirements.erase(COMPLETION_REQ_LOCATION_REACHED);
    if (!isCovered()) _taskCompletionRequirements.erase(COMPLETION_REQ_BLACK_SCREEN_INACTIVE); // the area has kept the player
}

void KrScreensDirectorTask::levelUpClosed() {
    // The message tells of any closed screen, so it is checked that this one is gone. erase()
    // answers 0 if that was noticed before, which keeps the player from being sent there twice.
    if (screens().isScreenOpened(SCR_LEVEL_UP_NEW) || !_taskCompletionRequirements.erase(COMPLETION_REQ_LEVEL_UP_CLOSED)) return;
    perform([this] { goToLocation(); });
    tryToRemoveTask();
}

void KrScreensDirectorTask::blackScreenInactive() {
    if (isCovered()) return; // that was an earlier one
    // Sequences use this handler too; they never require a location, so for them the lifted cover
    // just meets the requirement.
    if (_taskCompletionRequirements.contains(COMPLETION_REQ_LOCATION_REACHED))
        perform([this] { goToLocation(); });
    else
        _taskCompletionRequirements.erase(COMPLETION_REQ_BLACK_SCREEN_INACTIVE);
    tryToRemoveTask();
}

// Sequences.

void KrScreensDirectorTask::startSequence() {
    if (_durationInSeconds > 0) {
        _taskCompletionRequirements.insert(COMPLETION_REQ_DURATION_PASSED);
        // Rounded up to whole milliseconds: 0.0125 s gives 12.5, then 13, so the timer is set to
        // 0.013 s and not to less than was asked.
        _timer = after(std::ceil(_durationInSeconds * 1000) / 1000, this, &KrScreensDirectorTask::durationPassed);
    }
    if (_taskID == SEQUENCE_MAIN_MENU_SELECT_MECH)
        waitFor(COMPLETION_REQ_MAIN_MENU_CAROUSEL_ANIM_COMPLETED, MESSAGE_MAIN_MENU_CAROUSEL_ANIMATION_COMPLETED,
                &KrScreensDirectorTask::carouselStopped);
    else if (_durationInSeconds <= 0 && isCovered())
        waitFor(COMPLETION_REQ_BLACK_SCREEN_INACTIVE, MESSAGE_BLACK_SCREEN_INACTIVE, &KrScreensDirectorTask::blackScreenInactive);
    if (playSequence()) return;
    OvLogger::log("ScreensTaskDirector handleSequenceTask sequence " + _taskID + " failed");
    // Gives up all that was registered above, so excecute() completes the task at once and the
    // script goes on.
    _taskCompletionRequirements.clear();
}

/// Answers false when it can't be played here, and there is nothing to wait for.
bool KrScreensDirectorTask::playSequence() {
    if (_taskID == SEQUENCE_WAIT) return true;
    if (_taskID == SEQUENCE_CLOSE_CONFIRMATION_SCREEN && screens().isScreenOpened(SCR_CONFIRMATION))
        screens().removeScreen(SCR_CONFIRMATION);

    const auto opened = std::ranges::find_if(SCREENS_WITH_SEQUENCES, [](auto name) { return screens().isScreenOpened(name); });
    if (opened == std::end(SCREENS_WITH_SEQUENCES)) return true;
    if (_taskID == SEQUENCE_GENERAL_MESSAGE && *opened == SCR_MAIN_MENU) {
        screens().screenConfirmation()->displayCustomMessage(_parameters["message"].toText());
        return true;
    }
    const auto* sequence = findRow(SEQUENCES, _taskID);
    // Example: the workshop is closed and the main menu open when seq_equipItem comes. Its row
    // names the workshop, so the answer is false and the task ends without its delay. On the world
    // map the answer is true and the delay is kept.
    if (!sequence || sequence->screen != *opened) return *opened == SCR_MISSION_WORLD_MAP;
    std::vector<Argument> arguments;
    for (const std::string_view name : sequence->parameters) arguments.emplace_back(_parameters[name]);
    return !screens().getScreen(*opened)->call(sequence->operation, arguments).value().is(false);
}

// What the player does.

void KrScreensDirectorTask::startUserAction() {
    const auto* action = findRow(USER_ACTIONS, _taskID);
    // An action that can't be done here requires nothing, so the script goes on instead of waiting
    // for ever.
    if (!action || !screens().isScreenOpened(action->screen)) return;
    waitFor(COMPLETION_REQ_USER_ACTION, MESSAGE_SCREEN_CLOSED, &KrScreensDirectorTask::screenClosed);
    if (!action->message.empty()) waitFor(COMPLETION_REQ_USER_ACTION, action->message, &KrScreensDirectorTask::userActed);
    if (_taskID != USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X) return;
    const Ref<KrIntractable> nextMech = dynamic_cast<KrIntractable*>(screens().getScreen(SCR_WORKSHOP)->getMember("btnNextMech"));
    // The director has a task now, so buttons ignore the player; this one is exempted, or the
    // action could never be done.
    nextMech->ignoreScreensDirectorTasks();
    screens().tell(SCR_WORKSHOP, "activateNextMechArrow");
}

void KrScreensDirectorTask::userActed(const Value& data) {
    // A task with mechID 3 goes on waiting when the message tells of mech 2.
    if (data["mechID"].toInt() == _parameters["mechID"].toInt()) meet(COMPLETION_REQ_USER_ACTION);
}

void KrScreensDirectorTask::screenClosed() {
    // The row is there for certain, since startUserAction() subscribes only after finding it.
    if (!screens().isScreenOpened(findRow(USER_ACTIONS, _taskID)->screen)) meet(COMPLETION_REQ_USER_ACTION); // nobody can do it any more
}

// Data.

void KrScreensDirectorTask::startDataUpdate() {
    if (const auto* update = findRow(DATA_UPDATES, _taskID)) update->update();
}
