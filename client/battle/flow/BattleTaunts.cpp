/*
 * Carries a taunt from the player's click to the field. A click in a battle on the server sends a
 * request, and further clicks are held back until activateTaunt runs; that picks one of the
 * taunt's texts by chance, hands it to the top bar and has the speaker's mech play a matching
 * tease. On each tick chatBubblesHandler moves the bubbles that are showing to the head positions
 * kept in _heads.
 */
#include "client/battle/flow/BattleTaunts.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/controls/KrChatBubble.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechTeases.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/base/Chance.h"

namespace {
struct Taunt {
    std::string_view text; ///< its key, which is followed by a number
    int texts;
    std::array<uint32_t, 3> teases; ///< shared out among the texts
};
constexpr Taunt TAUNTS[]{
    {"taunt_welcome", 3, {12, 12, 12}}, {"taunt_gg", 3, {11, 11, 11}},   {"taunt_lol", 3, {2, 2, 2}},    {"taunt_hoYea", 3, {8, 8, 8}},
    {"taunt_boring", 3, {6, 6, 6}},     {"taunt_notFair", 3, {3, 3, 3}}, {"taunt_comeOn", 9, {1, 4, 9}}, {"taunt_threat", 3, {5, 5, 5}},
};
}

void BattleTaunts::reset() {
    _waitingForTaunt = false;
    _heads = {};
}

void BattleTaunts::tauntClicked(uint32_t tauntID) {
    // The exchange raises the flag and returns its old value, so a second click while one is
    // pending leaves before anything is sent.
    if (std::exchange(_waitingForTaunt, true)) return;
    if (BattleTypeResolver::isBattleOnServer()) remoteM->battle->battle_taunt(tauntID);
}

void BattleTaunts::activateTaunt(uint32_t battlePlayerID, uint32_t tauntID) {
    // Cleared before the range check, so that even a number unknown here frees the button for the
    // next click.
    _waitingForTaunt = false;
    tooltip->hideToolTip();
    if (tauntID < 1 || tauntID > std::size(TAUNTS)) return; // a newer client's
    // Numbers count from 1 and the table from 0: 1 is taunt_welcome, 8 is taunt_threat.
    const Taunt& taunt = TAUNTS[tauntID - 1];
    const int text = chance(taunt.texts);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showTaunt", getSpecificText(std::string(taunt.text) + std::to_string(text + 1)),
                   battlePlayerID);
    const bool isUser = battlePlayerID == dataM->playersData[dataM->player1PlayerID]->battlePlayerID;
    // Maps the text onto three equal groups. For taunt_comeOn with its 9 texts, text 4 gives 4 * 3
    // / 9 = 1, hence tease 4; with 3 texts each has its own entry.
    tease(isUser ? dataM->player1PlayerID : dataM->player2PlayerID, taunt.teases.at(size_t(text * 3 / taunt.texts)));
}

/// Only a mech that has nothing else to do.
void BattleTaunts::tease(uint32_t playerID, uint32_t number) {
    const auto mech = fight.getMechBattleData(playerID);
    const bool isJumping = playerID == fight.currentPlayerID && battle.movement->isJumping();
    if (!mech || !mech->mechView || isJumping || mech->mechView->shutDownActive || !mech->mechView->getActiveAnimations().empty()) return;
    mech->mechView->teases->activateTease(number);
}

Point BattleTaunts::headOf(const KrMechView& view, const Node& inside) {
    const Point centre = view.centerPosition ? Point{view.centerPosition->x(), view.centerPosition->y()} : Point{};
    // The offset is added in the view's own coordinates, before the matrix takes the point into
    // those of the given node.
    return view.matrixTo(&inside).apply(Point{centre.x, centre.y + view.mechSizer->y()});
}

void BattleTaunts::chatBubblesHandler() {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    for (const uint32_t playerID : {dataM->player1PlayerID, dataM->player2PlayerID}) {
        const uint32_t side = Fight::sideOf(playerID);
        Point& head = _heads.at(side - 1);
        // Sides count from 1, the array from 0. Without a view the last position stays, so a
        // bubble still showing keeps its place.
        if (const auto mech = fight.getMechBattleData(playerID); mech && mech->mechView) head = headOf(*mech->mechView, battle);
        const std::string name = "mcPlayer" + std::to_string(side) + "ChatBubble";
        auto* bubble = top ? dynamic_cast<KrChatBubble*>(top->getMember(name)) : nullptr;
        if (bubble && bubble->messageActive()) bubble->onEnterFrameTrigger(head);
    }
}
