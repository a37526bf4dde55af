/*
 * Checks which actions the row of buttons offers, in which order, and what blocks them. The
 * fixture fills slots of the user's mech, and row() asks for one type of row and writes it as
 * text. The tests change slots, figures or what has been done already, then compare again.
 * getActionRow() settles the layout, while getActionAvailability() gives the reasons against a
 * single action.
 */
#include "client/battle/controls/ActionRow.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/controls/ActionAvailability.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "tests/client/battle/TestBattle.h"

#include <gmock/gmock.h>

namespace {
struct ActionRowTest : TestBattle {
    ActionRowTest() {
        // Nine wins lift the user out of the beginner's row, which offers less;
        // pointsBeginnersAtTheNextThing sets them back.
        data.myProfile()->battles->winsVSComputer = 9;
        data.myProfile()->level = 3;
        mech.stepsPerWalk = 1;
        mech.stepsPerJump = 2;
        mount("sideWeapon1 sideWeapon2");
    }
    // Puts item number 1 into each slot named. The user owns no such item: the slots count as
    // filled, but have no figures behind them.
    void mount(const std::string& slots) {
        std::istringstream words(slots);
        for (std::string slot; words >> slot;) mech.mechStructure->setSlot(slot, 1);
    }
    // A dash stands for an empty place, a number is added unless it is 0, and the action that is
    // pointed at follows the arrow. The type in front is the one of the returned row, which may
    // differ from the one asked for.
    std::string row(std::string_view interfaceType) const {
        const ActionRow row = getActionRow(battle.fight, interfaceType, done);
        std::string text = row.interfaceType + ":";
        for (const auto& [type, number] : row.actions) text += " " + (type.empty() ? "-" : type) + (number ? std::to_string(number) : "");
        if (!row.next.type.empty()) text += " > " + row.next.type;
        return text;
    }
    MechFigures& mech = battle.fight.attacker();
    ActionsDone done;
};

TEST_F(ActionRowTest, fillsOneRowOrAMenuOfKinds) {
    EXPECT_EQ(row("menu"), "menu: jumpLeft walkLeft walkRight jumpRight sideWeapon1 sideWeapon2 leg shutDown");
    // Five more slots are too many for a single row, so the menu turns to kinds of actions.
    mount("sideWeapon3 sideWeapon4 topWeapon2 drone kit1");
    EXPECT_EQ(row("menu"), "menu: movement weapons specials kits leg shutDown");
    EXPECT_EQ(row("weapons"), "weapons: back sideWeapon1 sideWeapon2 sideWeapon3 sideWeapon4 topWeapon2");
    EXPECT_EQ(row("movement"), "movement: back jumpLeft walkLeft walkRight jumpRight");
    EXPECT_EQ(row("specials"), "specials: back drone");
    EXPECT_EQ(row("moveToStepSelection"), "moveToStepSelection: cancel");
    EXPECT_EQ(row("finish"), "finish: finish1 finish6 finish8 finish2 finish3 finish4 finish5 finish7");
    done.kits.insert({1, 1});
    EXPECT_EQ(row("kits"), "menu: movement weapons specials - leg shutDown") << "the last kit leads back to the menu";
}

TEST_F(ActionRowTest, offersNoStompToJets) {
    const auto leg = make<KrItemData>();
    leg->type = KrMechStructure::LEG;
    data.itemsDB.set(77, leg);
    const auto owned = make<KrPlayerItemData>();
    owned->playerItemID = 5;
    owned->itemID = 77;
    data.playersData[USER]->items.push_back(owned);
    mech.mechStructure->leg = 5;
    // First the single row, then the menu of kinds: in both, a leg whose rangeAddon is 0 must
    // vanish.
    for (const bool isMenu : {false, true}) {
        if (isMenu) mount("sideWeapon3 sideWeapon4 topWeapon2 drone kit1");
        leg->rangeAddon = 1;
        const std::string withStomp = row("menu");
        leg->rangeAddon = 0;
        EXPECT_THAT(withStomp, testing::HasSubstr(" leg "));
        EXPECT_THAT(row("menu"), testing::Not(testing::HasSubstr("leg")));
    }
}

TEST_F(ActionRowTest, pointsBeginnersAtTheNextThing) {
    uint32_t& wins = data.myProfile()->battles->winsVSComputer;
    wins = 0;
    battle.fight.turn = 1;
    EXPECT_EQ(row("menu"), "menu: sideWeapon1 > sideWeapon");
    battle.fight.turn = 3;
    EXPECT_EQ(row("menu"), "menu: walkRight sideWeapon1 > walkRight");
    // The row stays the same after the step to the right; just the hint moves on to the weapon.
    done.walkedRight = true;
    EXPECT_EQ(row("menu"), "menu: walkRight sideWeapon1 > sideWeapon");
    wins = 1;
    EXPECT_EQ(row("menu"), "menu: walkLeft walkRight sideWeapon1 leg");
    // In the menu of kinds, what is withheld from a beginner leaves a dash, so the other buttons
    // keep their places.
    mount("sideWeapon3 sideWeapon4 topWeapon2 drone kit1");
    wins = 0;
    EXPECT_EQ(row("menu"), "menu: movement - specials kits - > movement") << "nothing is in range";
    EXPECT_EQ(row("weapons"), "weapons: - sideWeapon1 sideWeapon2 sideWeapon3 sideWeapon4 topWeapon2 > sideWeapon");
    EXPECT_EQ(row("movement"), "movement: - jumpLeft - walkRight jumpRight > walkRight");
}

TEST_F(ActionRowTest, letsOtherMechsTakeOverWhileSomeAreLeft) {
    data.battleState->zelmoraPerPlayer = 3;
    addMech(USER, 2);
    addMech(USER, 3).HP = 0;
    // Counts the reasons against switching to a mech: mech 1 is fighting already, mech 2 is free,
    // mech 3 has fallen.
    const auto against = [this](uint32_t mechID) { return getActionAvailability(battle.fight, {"selectMech", mechID}).against.size(); };
    EXPECT_EQ(row("switchMech"), "switchMech: back selectMech1 selectMech2 selectMech3");
    EXPECT_EQ(std::vector({against(1), against(2), against(3)}), std::vector<size_t>({1, 0, 1}));
    data.playersData[USER]->switchMech2Uses = 1;
    EXPECT_EQ(against(2), 1u) << "once a battle";
    // Now mechs 2 and 3 have both fallen, and the menu has no entry for switching.
    battle.fight.mech(USER, 2).HP = 0;
    EXPECT_EQ(row("menu"), "menu: jumpLeft walkLeft walkRight jumpRight sideWeapon1 sideWeapon2 leg shutDown");
}

TEST_F(ActionRowTest, blocksFinishingMovesThatNeedMore) {
    // Joins the numbers of the kinds that have a reason against them, so 234578 leaves 1 and 6
    // free. Teleport, charge and an active drone then open 2, 4 and 8.
    const auto blocked = [this] {
        std::string kinds;
        for (uint32_t kind = 1; kind <= 8; ++kind)
            if (!getActionAvailability(battle.fight, {"finish", kind}).against.empty()) kinds += std::to_string(kind);
        return kinds;
    };
    EXPECT_EQ(blocked(), "234578");
    mount("teleport charge");
    mech.droneActive = true;
    EXPECT_EQ(blocked(), "357");
}
}
