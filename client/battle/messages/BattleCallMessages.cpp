/*
 * Turns the server's battle messages into named operations of the battle screen. The registration
 * functions, handed to the MessageArea constants at the end, split the work: which message settles
 * which request of the player, which calls wait for their number, and which act on arrival. Many
 * of the numbered calls end in play, which adds the applied abilities and passes a phase name with
 * its parameters to activateNextBattlePhase. Handlers that read a slot, a motion or a mech number
 * check it first, and log and drop what is out of range. Nothing here keeps state between
 * messages.
 */
#include "client/account/PlayerAccount.h"
#include "client/battle/KrBattleManager.h"
#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/utils/OvLogger.h"

/// What happens on the field of a battle that the server runs. Its calls for both sides are played in the order of their numbers; what only
/// this player hears is done at once.

namespace {
// The operation is found by its text at run time, so a misspelled name still compiles. Arguments
// are forwarded as they come and have to suit the operation named.
template<class... Arguments> void tellBattle(std::string_view operation, Arguments&&... arguments) {
    KrScreensManager::gi()->tell(SCR_BATTLE, operation, std::forward<Arguments>(arguments)...);
}

// The abilities are set here, so that a phase without parameters of its own carries them too.
// Callers spell their keys like the fields of PhaseParameters ("equipmentID", "targetStep"), which
// reads an object by those names.
void play(std::string_view phase, const Value& message, Value parameters = Value::object()) {
    parameters.set("specialAbilities", message["specialAbilities"]);
    tellBattle("activateNextBattlePhase", phase, parameters);
}

// Zero stands for "no digit", which works because slots are counted from 1. Only one character is
// read: "sideWeapon3" gives 3, "leg" and an empty name give 0.
uint32_t lastDigit(std::string_view slotName) {
    return !slotName.empty() && slotName.back() >= '0' && slotName.back() <= '9' ? uint32_t(slotName.back() - '0') : 0;
}

/// "sideWeapon3" is a weapon and its number; what a mech has one of, has none.
void fire(const Value& message) {
    // These are compared as whole names before anything is cut off; "leg" would otherwise lose its
    // last letter and become "le".
    constexpr std::string_view SINGLE[]{KrMechStructure::LEG, KrMechStructure::DRONE, KrMechStructure::TELEPORT, KrMechStructure::CHARGE,
                                        KrMechStructure::HARPOON};
    const std::string slotName = message["slotName"].toText();
    const bool isSingle = std::ranges::find(SINGLE, slotName) != std::end(SINGLE);
    // For "sideWeapon3", 11 characters long, the first 10 make the type "sideWeapon" and the last
    // one the number 3. An empty name stays empty and is refused below.
    const std::string type = isSingle ? slotName : slotName.substr(0, slotName.empty() ? 0 : slotName.size() - 1);
    const uint32_t number = isSingle ? 0 : lastDigit(slotName);
    // Side weapons go from 1 to 4 and top weapons from 1 to 2. A missing digit counts as 0 and so
    // fails both ranges, as do "sideWeapon5" and "topWeapon3".
    const bool isWeapon = (type == KrMechStructure::SIDE_WEAPON && number >= 1 && number <= 4) ||
                          (type == KrMechStructure::TOP_WEAPON && number >= 1 && number <= 2);
    if (!isSingle && !isWeapon) return OvLogger::log("The server fires what no mech has: " + slotName);
    play("action_fireSuccess", message, Value::object({{"equipmentType", type}, {"equipmentID", number}}));
}

// The last digit alone decides which kit is meant, from 1 to 6. A name without a digit gives 0 and
// is logged instead of played.
void useKit(const Value& message) {
    const uint32_t number = lastDigit(message["slotName"].text());
    if (number < 1 || number > 6) return OvLogger::log("The server uses a kit that no mech has: " + message["slotName"].toText());
    play("action_useKitSuccess", message, Value::object({{"equipmentID", number}}));
}

// The phase is told how to move as well as where to, so a motion other than the two known ones
// stops here, before the battle hears of it.
void moveToStep(const Value& message) {
    const std::string_view motion = message["motionType"].text();
    if (motion != KrBattleManager::MOTION_TYPE_WALK && motion != KrBattleManager::MOTION_TYPE_JUMP)
        return OvLogger::log("The server moves a mech in an unknown way: " + std::string(motion));
    play("action_moveMechToStepSuccess", message, Value::object({{"motionType", motion}, {"targetStep", message["targetStep"]}}));
}

// This is an operation of its own and not a phase: it gets the bare number, counted from 1 to 3,
// and no abilities travel with it.
void switchMech(const Value& message) {
    const uint32_t mechID = message["mechID"].toUint();
    if (mechID < 1 || mechID > 3) return OvLogger::log("The server brings a mech that nobody has", mechID);
    tellBattle("switchMechSuccess", mechID);
}

/// What the player asks for in a battle that the server runs. It is answered with the call that shows it, or refused.
const std::initializer_list<std::string_view> ACTIONS{"KRV_BATTLE_MOVE_MECH_TO_STEP",
                                                      "KRV_BATTLE_FIRE_WEAPON",
                                                      "KRV_BATTLE_USE_KIT",
                                                      "KRV_BATTLE_TELEPORT",
                                                      "KRV_BATTLE_CHARGE",
                                                      "KRV_BATTLE_HARPOON",
                                                      "KRV_BATTLE_STOMP",
                                                      "KRV_BATTLE_DRONE_ACTIVATE",
                                                      "KRV_BATTLE_DRONE_DEACTIVATE",
                                                      "KRV_BATTLE_SHIELD_ACTIVATE",
                                                      "KRV_BATTLE_SHIELD_DEACTIVATE",
                                                      "KRV_BATTLE_SHUTDOWN",
                                                      "KRV_BATTLE_SWITCH_MECH",
                                                      "KRV_BATTLE_SURRENDER"};

// This only says which message settles which request; what the messages do is registered
// separately. An action is settled by the message of its own name, a stomp also by the firing of a
// weapon, and any action by the result of the battle, so that a request doesn't stay open once the
// battle is over.
void addAnswers(MessageHandlers& on) {
    for (const std::string_view action : ACTIONS) on.answers(action, {action});
    on.answers("KRV_BATTLE_FIRE_WEAPON", {"KRV_BATTLE_STOMP"}); // with the leg
    on.answers("KRV_BATTLE_RESULT", ACTIONS);                   // the battle had ended before
}

void addNumberedCalls(MessageHandlers& on) {
    // The handler keeps the operation as a view and outlives this function. That holds because the
    // names given below are literals; a name put together at run time would be gone by the time
    // the call is played.
    const auto inOrder = [&](std::string_view name, std::string_view operation) {
        on.inBattleOrder(name, [operation](const Value&) { tellBattle(operation); });
    };
    // Unlike inOrder, this passes the message on, because play takes the abilities from it.
    const auto phase = [&](std::string_view name, std::string_view phase) {
        on.inBattleOrder(name, [phase](const Value& message) { play(phase, message); });
    };
    inOrder("KRV_BATTLE_TIMER_ENDED", "timerEnded");
    inOrder("KRV_BATTLE_MECH_DESTROYED", "mechDestroyedSuccess");
    inOrder("KRV_BATTLE_SHIELD_ACTIVATE", "activateShieldSuccess");
    inOrder("KRV_BATTLE_SHIELD_DEACTIVATE", "deactivateShieldSuccess");
    inOrder("KRV_BATTLE_DRONE_ACTIVATE", "activateDroneSuccess");
    inOrder("KRV_BATTLE_DRONE_DEACTIVATE", "deactivateDroneSuccess");
    inOrder("KRV_BATTLE_FORCE_SHUTDOWN_ENDED", "forceShutDownEndedSuccess");
    // Both kinds of shutdown play the same phase. Only KRV_BATTLE_SHUTDOWN is among the ACTIONS
    // that the player can ask for.
    phase("KRV_BATTLE_FORCE_SHUTDOWN", "action_shutDownSuccess");
    phase("KRV_BATTLE_SHUTDOWN", "action_shutDownSuccess");
    phase("KRV_BATTLE_CHARGE", "action_chargeSuccess");
    phase("KRV_BATTLE_HARPOON", "action_harpoonSuccess");
    phase("KRV_BATTLE_ENERGY_REGENERATION", "action_energyRegenerationSuccess");
    // They are registered with a handler that does nothing, so that they still take their turn
    // among the numbered calls.
    for (const std::string_view name : {"KRV_BATTLE_MOVE_MECH", "KRV_BATTLE_HEAT_BLAST", "KRV_BATTLE_STOMP"})
        on.inBattleOrder(name, [](const Value&) {}); // their synchronisation says everything
    on.inBattleOrder("KRV_BATTLE_MOVE_MECH_TO_STEP", moveToStep);
    on.inBattleOrder("KRV_BATTLE_FIRE_WEAPON", fire);
    on.inBattleOrder("KRV_BATTLE_USE_KIT", useKit);
    on.inBattleOrder("KRV_BATTLE_SWITCH_MECH", switchMech);
    on.inBattleOrder("KRV_BATTLE_TELEPORT", [](const Value& message) {
        play("action_teleportSuccess", message, Value::object({{"targetStep", message["targetStep"]}}));
    });
}

// At once.

/// The player's own lines come back the same way. Whom he has blocked in the chat, he doesn't hear here either.
bool isHeard(uint32_t battlePlayerID) {
    // Three questions in this order: with battle chat switched off nothing is heard, not even the
    // player's own lines; without an opponent's profile, or with one that isn't blocked,
    // everything is; otherwise only the own lines are left. If the player is number 1 and has
    // blocked his opponent, caller 1 is heard and caller 2 is not.
    const KrDataManager& data = *KrDataManager::gi();
    if (!data.myProfile()->account->allowBattleChatMessages) return false;
    const auto& opponent = data.playersProfile[data.player2PlayerID];
    return !opponent || !data.chatData->isPlayerBlocked(opponent->userID) ||
           battlePlayerID == data.playersData[data.player1PlayerID]->battlePlayerID;
}

void addDirectMessages(MessageHandlers& on) {
    on("KRV_BATTLE_DURABILITY_CHANGES", [](const Value& message) {
        // Anything but a list is ignored, so the battle is told only when there are changes to go
        // through.
        if (message["durabilityChanges"].isList()) tellBattle("applyDurabilityChangesAtTheEndOfBattle", message["durabilityChanges"]);
    });
    on("KRV_BATTLE_TIMER_NOTICE", [](const Value&) { tellBattle("timerNotice"); });
    on("KRV_BATTLE_TAUNT_NEW", [](const Value& message) {
        const uint32_t caller = message["caller"].toUint();
        if (isHeard(caller)) tellBattle("activateTaunt", caller, message["tauntID"].toUint());
    });
    on("KRV_BATTLE_SEND_MESSAGE", [](const Value& message) {
        const uint32_t caller = message["caller"].toUint();
        // A line is shown only if the server confirms it with its status and the caller is heard.
        // It goes to the top interface, not to the battle screen like the taunts.
        if (message["status"].toBool() && isHeard(caller))
            KrScreensManager::gi()->tell(SCR_BATTLE_INTERFACE_TOP, "sendMessageSuccess", message["message"].toText(), caller);
    });
    // The names of these refusals don't say which action was refused, so each may settle any of
    // ACTIONS. All of them lead to the same release of the battle.
    for (const std::string_view refusal :
         {"KRV_BATTLE_ERROR_WEAPON_NOT_IN_RANGE", "KRV_BATTLE_ERROR_FIRE_NOT_ALLOWED", "KRV_BATTLE_ERROR_WEAPON_HAS_NO_USES_LEFT",
          "KRV_BATTLE_ERROR_NOT_ENOUGH_RESOURCES", "KRV_BATTLE_ERROR_INVALID_SHIELD_REQUEST", "KRV_BATTLE_ERROR_INVALID_EQUIPMENT_ID"})
        on.answer(refusal, ACTIONS, [](const Value&) { tellBattle("releaseFromError"); });
    // This refusal has an operation of its own and doesn't go through releaseFromError.
    on.answer("KRV_BATTLE_ERROR_NOT_YOUR_TURN", ACTIONS, [](const Value&) { tellBattle("notMyTurn"); });
    on("KRV_BATTLE_ERROR_BATTLE_STILL_IN_PROGRESS", [](const Value& message) {
        const std::string trace = "Battle still in progress: " + message["player1HP"].toText() + " / " + message["player2HP"].toText();
        KrScreensManager::gi()->tell(SCR_DEBUGGER, "addTrace", trace);
    });
}

// ACTIONS has to stay above these. Constants of one file are set up from top to bottom, so it is
// filled even if addAnswers runs as soon as it is handed over.
const MessageArea ANSWERS_TO_ACTIONS(addAnswers), NUMBERED_BATTLE_CALLS(addNumberedCalls), DIRECT_BATTLE_MESSAGES(addDirectMessages);
}
