/*
 * Fights random battles by the client's rules and by the server's at once, and compares the
 * figures of all mechs after each accepted action. SameBattle draws the mechs in the client,
 * copies them into a server Battle, then draws actions; each is judged by both, and the client
 * plays it only if both allow it. The server's luck comes from the global chance and the client's
 * from the battle's SyncRandom, so both have to be set to the same extreme. Each battle hangs on
 * one seed and can be repeated by its number.
 */
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/controls/ActionAvailability.h"
#include "client/battle/rules/Duel.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/TurnRules.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/utils/SyncRandom.h"
#include "localserver/JsonFile.h"
#include "localserver/battle/Battle.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "tests/client/TestGame.h"

#include <deque>
#include <random>

// The client and the server know the rules each for itself. Here both fight the same battles, with random mechs and random actions.

namespace {
using Kind = TurnAction::Kind;
using Slots = KrMechStructure;
// The order is that of the server's sides: its side 0 is the first player here, its side 1 the
// second.
constexpr std::array PLAYERS{KrDataManager::ONLINE_PLAYER_ID, KrDataManager::ONLINE_OPPONENT_ID};
constexpr std::string_view FIRED[]{"sideWeapon1", "sideWeapon2", "sideWeapon3", "sideWeapon4", "topWeapon1", "topWeapon2", "leg"};

/// Some weapons do more than any of the catalogue: they are hot and few, and take from what the other can bear.
bool isStrange(int32_t itemID) { return itemID % 7 == 0; }
constexpr int32_t HEAT = 250, USES = 3;
// Energy base and addon, then heat base and addon; the server's item holds the same four in one
// array, in this order.
constexpr std::array<int32_t, 4> DRAINS{30, 7, 40, 9};

// Changes the client's item in place, as the overload below does with the server's. Both need the
// same condition and numbers, or the sides fight with different weapons. Item 1204, which is 7 *
// 172, changes only if its type also ends with Weapon.
void makeStrange(KrItemData& item) {
    if (!isStrange(item.itemID) || !item.type.ends_with("Weapon")) return;
    item.costHeat = HEAT;
    item.uses = USES;
    std::tie(item.damageEnergyBase, item.damageEnergyAddon, item.damageHeatBase, item.damageHeatAddon) = std::tuple_cat(DRAINS);
}
void makeStrange(BattleItem& item) {
    if (!isStrange(item.id) || !item.type.ends_with("Weapon")) return;
    item.costHeat = HEAT;
    item.uses = USES;
    item.damageMaxima = DRAINS;
}

constexpr std::pair TURRET{KrSinglePlayerManager::BATTLE_TYPE_MISSION, KrSinglePlayerManager::ENEMY_TYPE_TURRET};

/// "sideWeapon2" is number 2 of the side weapons.
BattleAction buttonOf(std::string_view slot) {
    // The cast is needed because isdigit is undefined for negative char values. A slot without a
    // number, such as leg, keeps its whole name and gets 0; an empty slot name is not allowed.
    const bool isNumbered = std::isdigit(static_cast<unsigned char>(slot.back()));
    return {std::string(isNumbered ? slot.substr(0, slot.size() - 1) : slot), isNumbered ? uint32_t(slot.back() - '0') : 0};
}

// One battle in two forms: _fight is the client's and _battle the server's. The constructor makes
// them equal, and fight() goes on only as long as they stay so.
class SameBattle {
public:
    // Every fourth seed makes the second player a turret. If a mech comes out without hit points,
    // all are drawn again; the generator runs on, so the next try gets other numbers.
    SameBattle(KrDataManager& data, unsigned seed) : _data(data), _random(seed), _isAgainstTurret(seed % 4 == 0) {
        do prepareClient();
        while (std::ranges::any_of(_fight.mechBattleDatas, [](const auto& mech) { return mech.second->HPMax <= 0; })); // too heavy to fight
        std::array<Battle::Side, 2> sides;
        for (size_t side = 0; side < sides.size(); ++side) {
            sides[side].step = _fight.mech(PLAYERS[side]).currentStepCode;
            for (uint32_t mech = 1; mech <= data.battleState->zelmoraPerPlayer; ++mech)
                sides[side].mechs.push_back(serversMech(side, mech));
        }
        _battle.emplace(data.battleState->battleData.map.stepsTotal, sides[0], sides[1]);
        beginTurn(_fight);
    }

    /// Answers whether both did the same.
    bool fight(int actions) {
        std::string done;
        // Refused actions count too, so 400 actions are 400 tries. The first difference ends the
        // battle, since whatever follows would only carry it on.
        while (--actions >= 0 && !_battle->isOver() && !testing::Test::HasFailure()) {
            const TurnAction action = draw();
            // The client has to be asked before the server acts, while both still stand at the
            // same point.
            const bool mostDamage = draw(2) == 1, isAllowed = isAllowedByClient(action);
            done += describe(action) + (mostDamage ? "+ " : "- ");
            setChance([=] { return mostDamage ? 0.99999 : 0.0; });
            const bool isAccepted = _battle->act(_battle->current(), action) == Battle::Refusal::None;
            EXPECT_EQ(isAccepted, isAllowed) << done;
            // Refused by both, there is nothing to compare; refused by one, it has been reported
            // above and the loop ends.
            if (!isAccepted || !isAllowed) continue;
            luck(mostDamage);
            actInClient(action);
            // The action may have used up random numbers, so luck is set anew for what follows it.
            luck(mostDamage);
            goOnWithoutPicture(_fight);
            EXPECT_EQ(serversFigures(), clientsFigures()) << done;
            EXPECT_NE(_battle->distance(), 0) << done;
        }
        setChance({});
        return !testing::Test::HasFailure();
    }

private:
    // Gives 0 to below - 1, so below has to be positive. The standard fixes the numbers of
    // mt19937, so a seed brings the same ones everywhere.
    int draw(int below) { return int(_random() % unsigned(below)); }

    void prepareClient() {
        KrDataManager& data = _data;
        _fight.mechBattleDatas.clear();
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP);
        // Even against a turret the fight is prepared as a regular one; the last line changes the
        // type once the figures are settled.
        data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_REGULAR;
        data.battleState->zelmoraPerPlayer = 1 + uint32_t(draw(3));
        data.battleState->battleData = {};
        const int steps = data.battleState->battleData.map.stepsTotal = 6 + draw(5);
        // The first player starts in the lower half and the second in the upper, so they cannot
        // share a step: with 7 steps, 0 to 2 against 3 to 6.
        data.battleState->battleData.player1.currentStep = draw(steps / 2);
        data.battleState->battleData.player2.currentStep = steps / 2 + draw(steps - steps / 2);
        // Drawn once, outside the loop, so that both players' mechs are made from the same range,
        // such as 20 to 24.
        const int32_t strength = 1 + draw(60);
        seedChance(_random());
        for (const uint32_t playerID : PLAYERS) {
            data.createProfile(playerID, "", 30);
            for (int skill = 0; skill < 20; ++skill) data.playersProfile[playerID]->skills.set(skill, uint32_t(draw(6)));
            data.startInventory(playerID);
            for (uint32_t mech = 1; mech <= data.battleState->zelmoraPerPlayer; ++mech) {
                data.computerMechs->createMechStructures_playerItemBased(playerID, mech, nullptr, {strength, strength + 4});
                for (const uint32_t number : {1, 2})
                    data.addInventoryItem(playerID,
                                          {.itemID = 1201 + draw(5), .equipmentType = "kit", .equipmentID = number, .equipped = mech});
            }
            data.playerMechs->createPlayerData(playerID);
        }
        prepareSides(_fight);
        // The multipliers run from 0.5 to 1.7 in steps of 0.15. serversMech copies the resulting
        // damage ratio, so this has to come before it.
        for (const auto& [slot, mech] : _fight.mechBattleDatas) mech->applyDifficultyMutliplier(0.5 + draw(9) * 0.15, true);
        if (_isAgainstTurret) std::tie(data.battleState->battleType, data.battleState->battleSubType) = TURRET;
    }

    /// The same mech, but none of its abilities: only the server knows them.
    BattleMech serversMech(size_t side, uint32_t mechID) {
        const uint32_t playerID = PLAYERS[side];
        Value levels = Value::list();
        for (const uint32_t level : _data.playersProfile[playerID]->skills) levels.add(level);
        BattleMech::Items items;
        const auto mount = [&](std::string_view slot) {
            // The slot holds the number of the player's own copy, by which the catalogue's number
            // is looked up. Empty slots hold 0 and are left out, as are items the server does not
            // know.
            const uint32_t copy = _fight.mech(playerID, mechID).mechStructure->getSlot(slot);
            const BattleItem* item = copy ? BattleItem::find(_data.getItemIDByPlayerItemID(copy, playerID)) : nullptr;
            if (!item) return;
            // The mech is built from addresses, so the changed copy has to live on in _items and
            // not in this lambda.
            _items.push_back(*item);
            _items.back().abilities = {};
            makeStrange(_items.back());
            items.emplace(slot, &_items.back());
        };
        for (const std::string_view slot : FIRED) mount(slot);
        for (const char* slot : {"torso", "drone", "shield", "teleport", "charge", "harpoon", "kit1", "kit2"}) mount(slot);
        for (int module = 1; module <= 8; ++module) mount("module" + std::to_string(module));
        BattleMech mech(items, ArenaSkills(levels));
        // The ratio comes from the multiplier in prepareClient and not from the items, so the
        // server has to be given it.
        mech.damageRatio = _fight.mech(playerID, mechID).generalDamageRatio;
        mech.standsFast = side == 1 && _isAgainstTurret;
        return mech;
    }

    // Draws without asking what is possible, so that refusals are compared as well. With 6 steps
    // the target runs from -1 to 6, though only 0 to 5 exist, and the mech runs to 3 even if there
    // is only one. The range of kinds relies on SwitchMech being the last.
    TurnAction draw() {
        TurnAction action{.kind = Kind(draw(int(Kind::SwitchMech) + 1)),
                          .slot = std::string(FIRED[draw(int(std::size(FIRED)))]),
                          .step = draw(_battle->steps() + 2) - 1,
                          .mech = 1 + uint32_t(draw(3)),
                          .isOn = draw(4) > 0};
        // With the shots drawn anyway, this makes 12 of 22 actions a shot on average.
        if (draw(2)) action.kind = Kind::Fire; // or nobody would ever win
        if (action.kind == Kind::Kit) action.slot = draw(2) ? "kit1" : "kit2";
        return action;
    }
    static std::string describe(const TurnAction& action) {
        // Indexed by the kind's number, so the order must follow Kind and a new kind needs a name
        // here.
        constexpr std::string_view NAMES[]{"cool",    "walk",   "jump",  "fire", "teleport", "charge",
                                           "harpoon", "shield", "drone", "kit",  "switch"};
        std::string text(NAMES[size_t(action.kind)]);
        if (action.kind == Kind::Fire || action.kind == Kind::Kit) text += " " + action.slot;
        if (action.kind == Kind::Walk || action.kind == Kind::Jump || action.kind == Kind::Teleport) text += std::to_string(action.step);
        if (action.kind == Kind::SwitchMech) text += std::to_string(action.mech);
        if (action.kind == Kind::Shield || action.kind == Kind::Drone) text += action.isOn ? " on" : " off";
        return text;
    }

    // What the player's buttons would let through.
    bool isAllowedByClient(const TurnAction& action) {
        const MechFigures& mech = _fight.attacker();
        const auto isFree = [&](std::string_view button) {
            const ActionAvailability available = getActionAvailability(_fight, buttonOf(button));
            return available.isPossible && available.against.empty();
        };
        // The step must not be negative, must be near enough, and must be the very one
        // getAvailableStep gives back; any other answer counts as a refusal. From step 3 with a
        // reach of 2, step 5 passes the distance and 6 does not.
        const auto reaches = [&](std::string_view motion, int32_t most) {
            return action.step >= 0 && std::abs(action.step - mech.currentStepCode) <= most &&
                   getAvailableStep(_fight, _fight.currentPlayerID, mech.currentStepCode, action.step, motion) == action.step;
        };
        switch (action.kind) {
        case Kind::ShutDown:
            return true;
        case Kind::Walk:
            return reaches("walk", mech.stepsPerWalk);
        case Kind::Jump:
            return reaches("jump", mech.stepsPerJump);
        case Kind::Fire:
            return isFree(action.slot);
        case Kind::Teleport:
            // With the whole field as its reach, distance alone bars no teleport within the field.
            return isFree("teleport") && reaches("teleport", _battle->steps());
        case Kind::Charge:
            return isFree("charge");
        case Kind::Harpoon:
            return isFree("harpoon");
        case Kind::Shield:
            // Asking for the state the shield already has is refused; the drone is treated alike.
            return isFree("shield") && mech.shieldActive != action.isOn;
        case Kind::Drone:
            return isFree("drone") && mech.droneActive != action.isOn;
        case Kind::Kit:
            // A kit needs no button, only a filled slot, which actInClient empties after use.
            return mech.mechStructure->getSlot(action.slot) != 0;
        case Kind::SwitchMech: {
            // This is null if the player has no such mech, and the checks below then stop at once.
            // Otherwise the mech must live, be off the field and not have been switched to before.
            const auto other = _fight.getMechBattleData(_fight.currentPlayerID, action.mech);
            const KrPlayerData& player = _fight.player(_fight.currentPlayerID);
            return other && other->HP > 0 && player.selectedMechID != action.mech && switchesTo(player, action.mech) == 0;
        }
        }
        return false;
    }
    static uint32_t switchesTo(const KrPlayerData& player, uint32_t mech) {
        // Mechs count from 1 and the array from 0. at() throws for any number outside 1 to 3, also
        // for 0, which wraps round to a huge index.
        return std::array{player.switchMech1Uses, player.switchMech2Uses, player.switchMech3Uses}.at(mech - 1);
    }

    /// Shots do the least they can, or the most.
    void luck(bool mostDamage) {
        constexpr int32_t BEFORE_LEAST = -1, BEFORE_MOST = 157;
        // A new generator each time, so that the next number does not depend on how many were
        // drawn before.
        _data.battleState->battle_syncRandom = make<SyncRandom>(mostDamage ? BEFORE_MOST : BEFORE_LEAST);
    }

    // Plays an action without checking it, so isAllowedByClient has to come first. The calculation
    // runs before its use is counted, and apply() at the end brings the result into the fight.
    void actInClient(const TurnAction& action) {
        const BattleAction button = buttonOf(action.slot);
        const auto mech = _fight.getMechBattleData(_fight.currentPlayerID);
        const auto useSpecial = [&](std::string_view special, auto&& calculate) {
            calculate();
            countUse(*mech, special, 0);
        };
        switch (action.kind) {
        case Kind::ShutDown:
            calculateShutDown(_fight, 1);
            break;
        case Kind::Walk:
            calculateMove(_fight, "walk", action.step);
            break;
        case Kind::Jump:
            calculateMove(_fight, "jump", action.step);
            break;
        case Kind::Fire:
            fireLocallyCalculations(_fight, button.type, button.equipmentID);
            countUse(*mech, button.type, button.equipmentID);
            break;
        case Kind::Teleport:
            useSpecial(Slots::TELEPORT, [&] { calculateTeleport(_fight, action.step); });
            break;
        case Kind::Charge:
            useSpecial(Slots::CHARGE, [&] { calculateCharge(_fight); });
            break;
        case Kind::Harpoon:
            useSpecial(Slots::HARPOON, [&] { calculateHarpoon(_fight); });
            break;
        case Kind::Shield:
            calculateShield(_fight, action.isOn);
            break;
        case Kind::Drone:
            calculateDrone(_fight, action.isOn);
            if (!action.isOn) mech->resetDrone();
            break;
        case Kind::Kit:
            calculateKit(_fight, button.equipmentID);
            mech->mechStructure->setSlot(action.slot, 0);
            break;
        case Kind::SwitchMech:
            // Leaves before the apply() below, as switchInClient applies the change itself.
            return switchInClient(action.mech);
        }
        _fight.apply();
    }
    void switchInClient(uint32_t mech) {
        // Taken before the switch, because attacker() means another mech once selectedMechID has
        // changed. The newcomer is then put where the old one stood.
        const int32_t step = _fight.attacker().currentStepCode;
        calculateMechSwitch(_fight, mech);
        KrPlayerData& player = _fight.player(_fight.currentPlayerID);
        player.selectedMechID = mech;
        _fight.turnData.set_step(_fight.currentSide(), step);
        _fight.apply();
        _fight.attacker().resetAlreadyFired();
        // This count is what bars a second switch to the same mech in isAllowedByClient.
        ++*std::array{&player.switchMech1Uses, &player.switchMech2Uses, &player.switchMech3Uses}.at(mech - 1);
    }

    // Both as one text, so that a difference is seen at once.
    std::string clientsFigures() const {
        std::string text = "turn of " + std::to_string(_fight.currentSide());
        for (const uint32_t playerID : PLAYERS) {
            const KrPlayerData& player = _fight.player(playerID);
            text += "\nmech " + std::to_string(player.selectedMechID) + " on " + std::to_string(_fight.mech(playerID).currentStepCode);
            if (playerID == _fight.currentPlayerID) text += " AP " + std::to_string(player.AP);
            for (uint32_t number = 1; number <= _data.battleState->zelmoraPerPlayer; ++number) {
                const MechFigures& mech = _fight.mech(playerID, number);
                text += figures({mech.HP, mech.HPMax, mech.energy, mech.energyMax, mech.energyRegeneration, mech.heat, mech.heatMax,
                                 mech.heatCooling, mech.bullets, mech.rockets, mech.resist1, mech.resist2, mech.resist3, mech.shieldActive,
                                 mech.droneActive});
            }
        }
        return text;
    }
    std::string serversFigures() const {
        // The server counts sides and mechs from 0 and the client from 1, so 1 is added to make
        // the texts match.
        std::string text = "turn of " + std::to_string(_battle->current() + 1);
        for (const size_t number : {0, 1}) {
            const Battle::Side& side = _battle->side(number);
            text += "\nmech " + std::to_string(side.onField + 1) + " on " + std::to_string(side.step);
            if (number == _battle->current()) text += " AP " + std::to_string(side.actionPoints);
            for (const BattleMech& mech : side.mechs)
                text += figures({mech.hitPoints, mech.hitPointsMax, mech.energy, mech.energyMax, mech.energyRegeneration, mech.heat,
                                 mech.heatMax, mech.heatCooling, mech.bullets, mech.rockets, mech.resistances[0], mech.resistances[1],
                                 mech.resistances[2], mech.isShieldOn, mech.isDroneOn});
        }
        return text;
    }
    // Both callers must hand over their values in the order of NAMES. A mech with 80 of 100 hit
    // points begins with HP 80 / 100; a shield or drone that is on shows as 1.
    static std::string figures(const std::array<int32_t, 15>& values) {
        constexpr std::array<std::string_view, 15> NAMES{"HP",      "/",       "energy",  "/", "+", "heat",   "/",    "-",
                                                         "bullets", "rockets", "resists", "",  "",  "shield", "drone"};
        std::string text = "\n   ";
        for (size_t i = 0; i < values.size(); ++i) text += " " + std::string(NAMES[i]) + " " + std::to_string(values[i]);
        return text;
    }

    KrDataManager& _data;
    std::mt19937 _random;
    const bool _isAgainstTurret; // which nothing moves
    Fight _fight;
    // Adding to the end of a deque leaves the addresses of earlier items valid, which a vector
    // would not promise. Declared before _battle, it also outlives it.
    std::deque<BattleItem> _items;
    std::optional<Battle> _battle;
};
}

TEST(SameRules, holdInTheClientAndOnTheServer) {
    TestGame game;
    KrDataManager& data = game.data;
    data.initialize();
    const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
    // Covers the client's items only; the server's are changed one by one as serversMech copies
    // them.
    for (const auto& [id, item] : catalogue.items) makeStrange(*item);
    data.itemCatalogues->itemsDB_online = catalogue.items;
    data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
    data.itemCatalogues->setItemsCategoriesData(true);
    // Skills and weight limits come from the server's own files, so that the client does not
    // differ merely by its settings.
    data.playerSkillsManager->parseData(readJsonFile("localserver/data/skills.json")["general"]["playerSkillsDB"]);
    const Value general = readJsonFile("localserver/data/general.json")["general"];
    data.mechSettings->weightMax = general["weightMax"].toUint();
    data.mechSettings->weightOverloadHPPenalty = general["weightOverloadHPPenalty"].toUint();
    for (unsigned seed = 0; seed < 1000; ++seed) {
        const Turn turn;
        // The first battle that differs ends the test, and its number is the seed to repeat it
        // with.
        ASSERT_TRUE(SameBattle(data, seed).fight(400)) << "battle " << seed;
    }
}
