/*
 * Gathers the record of a battle piece by piece and hands it out as one Value. Whether anything is
 * gathered is settled once per battle in initialize, and the later damage and action calls return
 * at once if it is not. Damage goes into one list per side, while actions and statuses are
 * appended to strings, so the order of the calls becomes the order in the report.
 */
#include "client/battle/rules/BattleReport.h"

#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/replays/KrReplayStatus.h"
#include "client/battle/rules/Fight.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
/// Only battles that the client has calculated, outside of the tutorial.
bool isReported() { return !KrTutorialManager::gi()->isTutorialActive() && KrDataManager::gi()->playingVSComputer(); }

// With 2 or 3 mechs per player, the selected one leads and the rest follow by number: 3 mechs with
// number 2 selected give 2, 1, 3. For other counts the list is just mech 1.
Value pickedMechs() {
    const KrDataManager& data = *KrDataManager::gi();
    Value picked = Value::list();
    const uint32_t first = data.playersData[data.player1PlayerID]->selectedMechID;
    if (data.battleState->zelmoraPerPlayer < 2 || data.battleState->zelmoraPerPlayer > 3) {
        picked.add(1);
        return picked;
    }
    picked.add(first);
    for (uint32_t mechID = 1; mechID <= data.battleState->zelmoraPerPlayer; ++mechID)
        if (mechID != first) picked.add(mechID);
    return picked;
}
}

void BattleReport::initialize(const Fight& fight) {
    _report = Value::object();
    _playerDamage = _opponentDamage = Value::list();
    _replay = _status1 = _status2 = "";
    // Settled after the fields are cleared, so a battle without a report keeps nothing of the one
    // before.
    _isKept = isReported();
    if (!_isKept) return;
    const KrDataManager& data = *KrDataManager::gi();
    Value equipment = Value::list();
    for (const auto& item : data.playersData[data.player2PlayerID]->items)
        equipment.add(Value::object({{"itemID", item->itemID},
                                     {"equipmentType", item->equipmentType},
                                     {"equipped", item->equipped},
                                     {"equipmentID", item->equipmentID}}));
    _report.set("computerEquipment", equipment);
    _report.set("difficultyMultiplier", data.computerBattles->computerDifficultyMultiplier);
    _report.set("pickedMechs", pickedMechs());
    addBattleReportStatuses(fight);
}

void BattleReport::addBattleReportData(const Fight& fight, uint32_t playerItemID, int32_t damage) {
    if (!_isKept) return;
    const KrDataManager& data = *KrDataManager::gi();
    if (fight.currentPlayerID == data.player1PlayerID) {
        _playerDamage.add(Value::object({{"playerItemID", playerItemID}, {"damage", damage}}));
        return;
    }
    // The opponent's shots are listed by itemID, the user's by the number of the copy. Without a
    // copy the itemID is 0, but the entry is still added, because the length of this list is the
    // computer's shot count.
    const auto item = playerItemID ? fight.player(fight.currentPlayerID).getPlayerItemBy(playerItemID) : nullptr;
    _opponentDamage.add(Value::object({{"itemID", item ? item->itemID : 0}, {"damage", damage}}));
}

void BattleReport::addBattleReportReplayAction(const Fight& fight, const Ref<KrReplayAction>& action) {
    if (!_isKept) return;
    // The side has to be in the action before its replay text is taken.
    action->playerNumber = fight.currentPlayerID == KrDataManager::gi()->player1PlayerID ? 1 : 2;
    if (!_replay.empty()) _replay += "_";
    _replay += action->getReplayString();
    addBattleReportStatuses(fight);
}

// Does not look at _isKept itself: initialize and addBattleReportReplayAction have done so before
// they call it.
void BattleReport::addBattleReportStatuses(const Fight& fight) {
    _status1 += fight.turnData.get_replayStatus(1).getProtocolString();
    _status2 += fight.turnData.get_replayStatus(2).getProtocolString();
}

int32_t BattleReport::getBattleReportNumberOfShotsFiredByComputer() const { return int32_t(_opponentDamage.items().size()); }

Value BattleReport::value() const {
    Value report = _report;
    if (!_isKept) return report;
    report.set("playerDamage", _playerDamage);
    report.set("opponentDamage", _opponentDamage);
    report.set("replay", _replay);
    report.set("status1", _status1);
    report.set("status2", _status2);
    return report;
}
