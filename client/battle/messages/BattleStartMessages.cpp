/*
 * Prepares the next battle from the server's messages and leads the player to it. Against another
 * player there may first be a stage of picking mechs; then startBattle fills battleState, builds
 * the opponent's profile and mechs under ONLINE_OPPONENT_ID, and only after that leaves for the
 * battle. Against the computer, startedVSComputer sets the field, brings the player's items in
 * line with the server and hands the rest to ComputerBattles. The order of steps matters in both,
 * because later ones read what earlier ones have stored in the shared data. Sizes of fields, steps
 * and chosen mechs are limited as they are read.
 */
#include "client/account/PlayerAccount.h"
#include "client/battle/BattleCalls.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/clans/KrClanData.h"
#include "client/clans/PlayerClan.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrKinManager.h"
#include "client/shop/offers/Offers.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"

/// Whom the player fights next, and on what field.

namespace {
using Data = KrDataManager;
using Mechs = std::vector<Ref<KrMechStructure>>;
constexpr int32_t MOST_STEPS = 100; // of a field; the number comes from outside

Data& data() { return *Data::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
BattleCalls& calls() { return *KrRemoteManager::gi()->socketM->battleCalls; }

// Steps count from 0, so on a field of 10 a 12 becomes 9 and a -3 becomes 0. The inner maximum
// keeps the upper bound from falling below the lower one, for which std::clamp is undefined.
int32_t stepOnField(const Value& step, int32_t stepsTotal) { return std::clamp(step.toInt(), 0, std::max(stepsTotal - 1, 0)); }

// Against another player.

void tellWallet(const Value& message) {
    // The field may be absent, and then the wallet isn't told at all; this differs from a
    // challenge that is present but not 1, which is passed on as false.
    const Value& challenge = message["isKinChallengeAvailable"];
    if (!challenge.isNothing()) data().kinM->onBattleStarted(challenge == 1);
}

void startPickingMechs(const Value& message) {
    // Only an explicit false is an error here; a message without a status goes on.
    if (message["status"].is(false)) return OvLogger::log("Error in KRV_BATTLE_START_PICK_MECHS : " + message["error"].toText());
    Mechs mechs;
    for (const Value& items : message["opponentMechs"].items()) mechs.push_back(KrMechStructure::parseMechStructureFromArray(items));
    // This stands before tellWallet, so that an announcement without mechs changes nothing.
    if (mechs.empty()) return OvLogger::log("An opponent without mechs was announced");
    tellWallet(message);
    data().battleState->startPvPPickMechFlow(message["battleID"].toText(), mechs);
}

void pickedMechs(const Value& message) {
    if (message["status"].is(false)) return OvLogger::log("Error in KRV_BATTLE_PICK_MECHS : " + message["error"].toText());
    data().battleState->notifyServerConfirmedPickMechSelection();
}

BattleData::Side sideOf(const Value& player, int32_t stepsTotal) {
    BattleData::Side side{.currentStep = stepOnField(player["currentStep"], stepsTotal)};
    // IDs outside 1 to battleMaxMechs are dropped, and the others keep their order. With a maximum
    // of 3, the list 2, 5, 0, 1 becomes 2, 1.
    for (const Value& mechID : player["chosenMechIDs"].items())
        if (mechID.toUint() >= 1 && mechID.toUint() <= data().mechSettings->battleMaxMechs) side.chosenMechIDs.push_back(mechID.toUint());
    return side;
}

BattleData readBattle(const Value& message) {
    // At least 2 steps and at most MOST_STEPS: a missing or zero size becomes 2, and 250 becomes
    // 100. The limited size is then used for both sides, so their steps lie on this field.
    const int32_t stepsTotal = std::clamp(message["map"]["stepsTotal"].toInt(), 2, MOST_STEPS);
    // Any number but 1 counts as 2. Player 1 of the data below is this player whatever his number,
    // so the number 2 makes startingPlayer 2, and the opponent begins.
    const bool isFirst = message["myPlayerNumber"].toInt() == 1;
    return {.map = {.stepsTotal = stepsTotal},
            .general = {.secondsInTurn = message["general"]["secondsInTurn"].toUint(),
                        .firstTurnSecondsAddon = message["general"]["firstTurnSecondsAddon"].toUint()},
            .myPlayerNumber = isFirst ? 1U : 2U,
            .startingPlayer = isFirst ? 1U : 2U,
            .player1 = sideOf(message["player"], stepsTotal),
            .player2 = sideOf(message["opponent"], stepsTotal)};
}

// This has to run before createOpponentMechs, which writes to the same profile. The name goes
// through the censor before it is stored.
void createOpponentProfile(const Value& opponent) {
    data().createProfile(Data::ONLINE_OPPONENT_ID, TextChanges::getCensoredString(opponent["playerName"].toText()),
                         opponent["level"].toInt());
    KrPlayerProfile& profile = *data().playersProfile[Data::ONLINE_OPPONENT_ID];
    profile.userID = opponent["playerID"].toUint();
    profile.ladderProgress = opponent["ladderProgress"].toInt();
    profile.account->geo = opponent["geo"].toText();
    profile.account->lastDevice = opponent["lastDevice"].toText();
    profile.clan->clanID = opponent["clanID"].toUint();
    // Of the opponent's clan only the flag is known here, so it goes into fresh clan data.
    profile.clan->clanData = make<KrClanData>();
    profile.clan->clanData->flag = opponent["clanFlag"].toText();
    profile.battles->pvpInitialRankingListPosition = opponent["rankingListPosition"].toUint();
    // Without the field, the skills stay as createProfile left them. With it, they are cleared
    // first, so that only those in the message remain.
    if (opponent["skills"].isNothing()) return;
    profile.skills.clear();
    for (const auto& [skillID, level] : numberedValues(opponent["skills"])) profile.skills.set(skillID, level.toUint());
}

/// Items that the catalogue lacks are left out. So is the perk where the player doesn't want to see it.
void createOpponentMechs(const Value& inventory) {
    // The inventory is started anew first, then filled mech by mech. The message keeps its items
    // under the mech's number as text, "1" for the first, and a number without items adds nothing.
    constexpr uint32_t ID = Data::ONLINE_OPPONENT_ID;
    data().startInventory(ID);
    for (uint32_t mechID = 1; mechID <= data().mechSettings->battleMaxMechs; ++mechID) {
        for (const Value& entry : inventory[std::to_string(mechID)].items()) {
            // An ID that the catalogue lacks gives null here, which the next line skips.
            const auto item = data().itemsDB[entry["itemID"].toInt()];
            if (!item || (item->type == KrMechStructure::PERK && !data().gameOptions->seeOpponentPerks)) continue;
            const std::string slotName = entry["slotName"].toText();
            constexpr std::string_view NUMBERED[]{KrMechStructure::SIDE_WEAPON, KrMechStructure::TOP_WEAPON, KrMechStructure::KIT,
                                                  KrMechStructure::MODULE};
            // Types that a mech can carry several of need the number from their slot's name as
            // well. The others keep the equipmentID that the record starts with.
            const bool isNumbered = std::ranges::find(NUMBERED, item->type) != std::end(NUMBERED);
            const auto record = make<KrPlayerItemData>(KrPlayerItemDataTemplate{.itemID = item->itemID,
                                                                                .equipmentType = std::string(item->type),
                                                                                .equipped = entry["equipped"].toUint(),
                                                                                .power = entry["power"].toReal(0),
                                                                                .weight = entry["weight"].toUint(),
                                                                                .colorID = entry["colorID"].toUint(),
                                                                                .durability = entry["durability"].toUint()},
                                                       entry["playerItemID"].toUint());
            if (isNumbered) record->equipmentID = KrMechStructure::extractEquipmentIDFromEquipmentSlot(slotName);
            data().playersInventory.at(ID).set(record->playerItemID, record);
        }
    }
    // These come after the loop, when the inventory is complete. startBattle then uses the
    // opponent's playersData, including mechStructures[1], so createPlayerData must have run by
    // that time.
    data().playersProfile[ID]->initialSelectedMechID = 1;
    data().playerMechs->createPlayerData(ID);
    data().playersProfile[ID]->updateLevelByItems();
}

// The size of the map must have been read before, because steps beyond it are skipped: on 10
// steps, 0 to 9 are kept. If two buffs name the same step, the later one stays.
void readFloorBuffs(const Value& buffs) {
    data().battleState->battle_floorBuffsData.clear();
    for (const Value& buff : buffs.items()) {
        const int32_t step = buff["step"].toInt();
        if (step < 0 || step >= data().battleState->battleData.map.stepsTotal) continue;
        data().battleState->battle_floorBuffsData[step] = {
            .step = step, .type = buff["type"].toText(), .subType = buff["subType"].toUint()};
    }
}

/// A search is followed by the arena's lobby, an invitation by the chat. Whichever is open leaves for the battle. The player may also have
/// been taken elsewhere since he agreed to it, such as into his new clan.
void leaveForBattle() {
    // The chat is asked first, and the first open area ends the search, so that only one of them
    // leaves for the battle.
    for (const std::string_view area : {SCR_MULTIPLAYER_CHAT, SCR_MULTIPLAYER_LADDER})
        if (screens().isScreenOpened(area)) return screens().tell(area, "findBattleSuccess");
    screens().screenNavigation->leaveForBattle();
}

void startBattle(const Value& message) {
    if (message["status"].is(false)) return;
    // The opponent's items and the login are checked before anything is changed, so that a message
    // that fails here leaves the present state as it was.
    const Value& opponentInventory = required(message, "opponentInventory");
    if (!data().playersData[Data::ONLINE_PLAYER_ID]) throw std::runtime_error("a battle starts while nobody is logged in");
    BattleState& battle = *data().battleState;
    data().setGameTypeAndPlayers(Data::GAME_TYPE_PVP, Data::GAME_SUB_TYPE_NONE, "KRV_BATTLE_STARTING_BATTLE");
    data().myProfile()->battles->pvpInitialRankingListPosition = message["myRankingListPosition"].toUint();
    // The new battle numbers its calls afresh; with the old count its first calls wouldn't fit the
    // order.
    calls().resetBattleCalls();
    // With picked mechs, startPickingMechs has told the wallet already, and it would hear of the
    // same battle twice.
    if (!battle.battle_isCurrentBattlePvPWithPickMechs) tellWallet(message);

    battle.battleData = readBattle(message);
    createOpponentProfile(message["opponent"]);
    // These are references into battleData, so the swap below changes the stored steps themselves.
    int32_t &own = battle.battleData.player1.currentStep, &opponents = battle.battleData.player2.currentStep;
    // The player is kept on the lower step. Own step 7 against 2 becomes 2 against 7 with the
    // battle marked as inverted; equal steps aren't inverted. The mark is needed to tell later
    // that the sides were exchanged.
    battle.battle_clientInverted = own > opponents;
    if (battle.battle_clientInverted) std::swap(own, opponents);
    createOpponentMechs(opponentInventory);
    const bool isFirst = battle.battleData.myPlayerNumber == 1;
    // Both sides get the server's numbers, which taunts and chat lines name as their caller.
    data().playersData[Data::ONLINE_PLAYER_ID]->battlePlayerID = isFirst ? 1 : 2;
    data().playersData[Data::ONLINE_OPPONENT_ID]->battlePlayerID = isFirst ? 2 : 1;
    battle.battleType = KrSinglePlayerManager::BATTLE_TYPE_REGULAR;
    battle.battle_syncData = message["syncData"];
    if (!message["floorBuffs"].isNothing()) readFloorBuffs(message["floorBuffs"]);

    // The flag is read and cleared in one step, so that an accepted invitation counts for this
    // battle only.
    if (std::exchange(data().chatData->acceptingBattleInvitation, false)) battle.battle_inBattleInvitation = true;
    // This has to be asked before leaveForBattle, which makes the open lobby leave.
    battle.battle_beganInLobby = screens().isScreenOpened(SCR_MULTIPLAYER_LADDER);
    leaveForBattle();
    if (battle.battle_inBattleInvitation) data().chatData->battleInvitation_remove(message["opponent"]["playerID"].toUint());
    constexpr bool DELAYED = true;
    // The opponent is shown with his first mech and without delay, in contrast to the start
    // against a bot below.
    screens().tell(SCR_VS, "battleStarted", data().playersData[Data::ONLINE_OPPONENT_ID]->mechStructures[1], !DELAYED,
                   battle.zelmoraPerPlayer == 3);
    KrSoundManager::gi()->createSound("matchFound");
    ScreenNotes& notes = *data().screenNotes;
    // Only one of the two counters goes up, depending on the starter pack. The condition yields
    // the counter itself, not a copy, so the increment reaches the notes.
    ++(data().offers->isStarterPackActive() ? notes.starterPack_displayAfterOnlineBattleCounter
                                            : notes.getTokens_displayAfterOnlineBattleCounter);
}

// Against the computer.

void placeOnField(const Value& message) {
    // Without a size the whole placement stays as it was, and the steps in the message aren't read
    // either.
    if (message["mapStepsTotal"].isNothing()) return;
    BattleData& battle = data().battleState->battleData;
    battle.map.stepsTotal = std::clamp(message["mapStepsTotal"].toInt(), 2, MOST_STEPS);
    battle.player1.currentStep = stepOnField(message["player1Step"], battle.map.stepsTotal);
    battle.player2.currentStep = stepOnField(message["player2Step"], battle.map.stepsTotal);
}

void startedVSComputer(const Value& message) {
    // Here the status must be true, and a message without one isn't taken for a success.
    if (!message["status"].toBool()) return data().computerBattles->startedBattleVSComputerFailed();
    // The count is remembered before the reset loses it, and may be put back at the end.
    const uint32_t played = calls().currentBattleCall;
    calls().resetBattleCalls();
    const bool isBot = message["pvpBotBattle"].toBool();
    Mechs mechs;
    for (const Value& mech : message["computerMechStructures"].items())
        mechs.push_back(KrMechStructure::parseMechStructureFromArray(mech["items"]));
    // The field is set before startedBattleVSComputer is called below, so that the battle starts
    // with these steps in place.
    placeOnField(message);
    data().playerMechs->syncPlayerItemsWithServerData(message["playerMechStructures"]);
    std::vector<std::string> actions;
    for (const Value& action : message["computerActions"].items()) actions.push_back(action.toText());

    ComputerBattles& battles = *data().computerBattles;
    // A bot's battle is first started here, as a regular one against a mech, before it gets its
    // details like any other. For the rest only the second call is made.
    if (isBot)
        battles.startBattleVSComputer(
            {.type = KrSinglePlayerManager::BATTLE_TYPE_REGULAR, .subType = KrSinglePlayerManager::ENEMY_TYPE_MECH});
    // The -1 stands for "no override", because 0 is a step of the field.
    battles.startedBattleVSComputer(message["computerBattleID"].toReal(0), mechs, message["difficultyMultiplier"].toReal(),
                                    message["p1StepOverride"].toInt(-1), message["p2StepOverride"].toInt(-1), actions);
    if (isBot) {
        data().kinM->onBattleStarted(false); // computers don't bet
        const uint32_t botID = data().player2PlayerID;
        // The message's own ladder progress isn't asked for: the bot gets the player's, so both
        // sides stand equal.
        data().playersProfile[botID]->ladderProgress = data().myProfile()->ladderProgress;
        PlayerBattles& own = *data().myProfile()->battles;
        // A battle against a player reads this position from the message; here the current one
        // serves as the start.
        own.pvpInitialRankingListPosition = own.rankingListPosition;
        constexpr bool DELAYED = true;
        screens().tell(SCR_VS, "battleStarted", data().playersData[botID]->mechStructures[1], DELAYED);
        screens().tell(SCR_MULTIPLAYER_LADDER, "findBattleSuccess");
    }
    // If the server doesn't run this battle, its numbered calls go on from where they were: a
    // count of 12 before the reset is 12 again. If it does, the fresh count stays.
    if (!BattleTypeResolver::isPvEOnServer()) calls().currentBattleCall = played;
}

const MessageArea BATTLE_START_MESSAGES([](MessageHandlers& on) {
    // Searches have no end, but an invitation leads here, too, and may have been heard of without its answer.
    const auto invitation = {std::string_view("KRV_LOBBY_BATTLE_INVITATION_ACCEPTED"),
                             std::string_view("KRV_LOBBY_BATTLE_INVITATION_CREATE")};
    // Besides its own request, this message may settle either request about an invitation, as
    // startBattle's may.
    on.answer("KRV_BATTLE_START_PICK_MECHS", invitation, startPickingMechs);
    on.answer("KRV_BATTLE_PICK_MECHS", pickedMechs);
    on.answer("KRV_BATTLE_STARTING_BATTLE", invitation, startBattle);
    on.answers("KRV_BATTLE_STARTING_BATTLE", {"KRV_BATTLE_PICK_MECHS"}); // when it comes too late
    on.answer("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", startedVSComputer);
    // A bot's battle may also come without a request. The handler is the same and tells the two
    // apart by pvpBotBattle.
    on("KRV_STARTED_PVP_BOT_BATTLE", startedVSComputer);
    // This refusal and the next settle the request under the name of the successful start, since
    // they come in its place.
    on.answer("KRV_LOBBY_CANNOT_START_BATTLE_VS_COMPUTER", {"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"},
              [](const Value&) { data().computerBattles->startedBattleVSComputerFailed(); });
    on.answer("KRV_LOBBY_CANNOT_START_BATTLE_NEED_TO_COLLECT_CLAN_COINS", {"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"}, [](const Value&) {
        data().computerBattles->startedBattleVSComputerFailed();
        screens().screenConfirmation()->displayCustomMessage(KrLanguageManager::gi()->getText("clanBoss_mustCollectClanCoins"));
    });
});
}
