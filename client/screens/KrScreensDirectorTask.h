/*
 * A task holds a set of unmet requirements and is complete when that set is empty. The director
 * makes it with a type, an id and parameters, calls excecute() once and gets the callback either
 * during that call or later, from a message or the timer. Before it discards a started task it
 * calls removeMe(), which ends the subscriptions and the timer without completing anything.
 */
#pragma once

#include "runtime/base/Answer.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Value.h"

#include <set>
#include <vector>

/// One task of the screens director. It is completed when everything that it requires has happened.
class KrScreensDirectorTask final : public Object {
public:
    // excecute() compares the type with these; any other starts nothing and is completed at once.
    static constexpr std::string_view TYPE_LOCATION = "type_location", TYPE_SEQUENCE = "type_sequence",
                                      TYPE_USER_ACTION = "type_userAction", TYPE_DATA_UPDATE = "type_dataUpdate";

    // Task ids, with their parameters.
    // clang-format off
    static constexpr std::string_view LOCATION_MAIN_MENU = "loc_mainMenu";
    static constexpr std::string_view LOCATION_WORKSHOP = "loc_workshop";
    static constexpr std::string_view LOCATION_CAMPAIGN_WORLD = "loc_campaignWorld";     ///< {storyID}, may be left out
    static constexpr std::string_view LOCATION_CAMPAIGN_MISSION = "loc_campaignMission"; ///< an error: nothing leads there
    static constexpr std::string_view LOCATION_PVP_LOBBY = "loc_pvpLobby";
    static constexpr std::string_view LOCATION_RAID_MENU = "loc_raidMenu";
    static constexpr std::string_view LOCATION_UPGRADE = "loc_upgrade";
    static constexpr std::string_view LOCATION_SHOP = "loc_shop";                        ///< {category}
    static constexpr std::string_view LOCATION_QUESTS = "loc_quests";                    ///< {selectedTab, selectedQuestID}
    static constexpr std::string_view LOCATION_CAMPAIGNS_MENU = "loc_campaignsMenu";
    static constexpr std::string_view LOCATION_CLAN = "loc_clan";                        ///< {tab}

    // Lasts for its seconds. With 0 it waits for the black cover to lift, or is over at once when
    // there is none.
    static constexpr std::string_view SEQUENCE_WAIT = "seq_wait";
    static constexpr std::string_view SEQUENCE_EQUIP_ITEM = "seq_equipItem";             ///< {playerItemID, equipmentID}
    static constexpr std::string_view SEQUENCE_WORKSHOP_MECH_DANCE = "seq_workshopMechDance";
    static constexpr std::string_view SEQUENCE_MAIN_MENU_MECH_DANCE = "seq_mainMenuMechDance";
    // Waits for the carousel to stop and for its seconds, whichever ends later.
    static constexpr std::string_view SEQUENCE_MAIN_MENU_SELECT_MECH = "seq_mainMenuSelectMech"; ///< {mechID, forceLockedVisualEffect}
    static constexpr std::string_view SEQUENCE_MAIN_MENU_POINT_ON_MECH = "seq_mainMenuPointOnMech";
    static constexpr std::string_view SEQUENCE_MAIN_MENU_REMOVE_SHADOW_FROM_MECH = "seq_mainMenuRemoveShadowFromMech";
    // Shown only if the main menu is open and the workshop isn't, since the workshop comes first
    // in the order of screens.
    static constexpr std::string_view SEQUENCE_GENERAL_MESSAGE = "seq_generalMessage";   ///< {message}
    static constexpr std::string_view SEQUENCE_CLOSE_CONFIRMATION_SCREEN = "seq_closeConfirmationScreen";
    static constexpr std::string_view SEQUENCE_WORLD_MAP_SELECT_MISSION = "seq_worldMapSelectMission"; ///< {missionSlot, missionMode}
    static constexpr std::string_view SEQUENCE_WORLD_MAP_SELECT_CLAN_BOSS_MISSION = "seq_worldMapSelectClanBossMission";
    static constexpr std::string_view SEQUENCE_BEFORE_BATTLE_WAVE = "seq_beforeBattleWave"; ///< {currentWave, wavesTotal}
    static constexpr std::string_view SEQUENCE_AFTER_BATTLE_UPGRADE = "seq_afterBattleUpgrade"; ///< {upgradeType}
    static constexpr std::string_view SEQUENCE_AFTER_BATTLE_SET_COMPLETE_SEQUENCE = "seq_afterBattleSetCompleteSequnce";
    static constexpr std::string_view SEQUENCE_AFTER_BATTLE_COMPLETE = "seq_afterBattleComplete";

    // The message's mechID is compared with that of the parameters, so a click on another mech
    // doesn't complete it.
    static constexpr std::string_view USER_ACTION_MAIN_MENU_CLICK_ON_MECH = "user_mainMenuClickOnMech";
    // Completed at once if the confirmation screen isn't open.
    static constexpr std::string_view USER_ACTION_CLOSE_CONFIRMATION_SCREEN = "user_closeConfirmationScreen";
    static constexpr std::string_view USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X = "user_workshopSwitchToMechX"; ///< {mechID}

    static constexpr std::string_view DATA_UPDATE_SAVE_MECH_CHANGES = "upd_saveMechChanges";
    static constexpr std::string_view DATA_UPDATE_RELOAD_QUESTS_DATA = "upd_reloadQuestsData";
    static constexpr std::string_view DATA_UPDATE_RELOAD_RAID_DATA = "upd_reloadRaidData";
    // clang-format on

    KrScreensDirectorTask(std::string_view type, std::string_view taskID, double seconds, const Value& parameters, Answer<> completed);
    ~KrScreensDirectorTask() override;
    // The task may be completed, and out of the director's queue, before this returns, so the
    // caller must hold a reference.
    void excecute();
    void removeMe(); ///< ends its waiting

private:
    enum Requirement {
        // Met as soon as the call that leads there has returned; the black cover is a requirement
        // of its own.
        COMPLETION_REQ_LOCATION_REACHED,
        COMPLETION_REQ_BLACK_SCREEN_INACTIVE,
        COMPLETION_REQ_DURATION_PASSED,
        COMPLETION_REQ_MAIN_MENU_CAROUSEL_ANIM_COMPLETED,
        COMPLETION_REQ_LEVEL_UP_CLOSED,
        COMPLETION_REQ_USER_ACTION,
    };

    void startLocation();
    void goToLocation();
    void startSequence();
    bool playSequence();
    void startUserAction();
    void startDataUpdate();
    // A template because some handlers take the message's data and others take nothing.
    template<class Class, class... Data> void waitFor(Requirement requirement, std::string_view message, void (Class::*method)(Data...));
    void meet(Requirement requirement);
    void tryToRemoveTask();

    // What may meet a requirement.
    void blackScreenInactive();
    void levelUpClosed();
    void screenClosed();
    void durationPassed() { meet(COMPLETION_REQ_DURATION_PASSED); }
    void carouselStopped() { meet(COMPLETION_REQ_MAIN_MENU_CAROUSEL_ANIM_COMPLETED); }
    void userActed(const Value& data);

    std::string _type;
    std::string _taskID;
    // Only sequences use it; 0 or less sets no timer.
    double _durationInSeconds;
    Value _parameters;
    // Emptied by removeMe(), so that a dropped task can't report back.
    Answer<> _onCompleted;
    // It is 0 until a timer is set, and again after removeMe().
    Loop::CallId _timer = 0;
    std::set<Requirement> _taskCompletionRequirements; // those that are not yet met
    std::vector<int32_t> _pubSubTokens;
};
