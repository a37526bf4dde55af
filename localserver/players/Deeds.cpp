/*
 * Counts special kills and combos for both sides of a battle, and works out a player's totals for
 * all time. add() expects the calls of one battle in their order, because it compares each with
 * what earlier ones left behind: the side, the mechs destroyed so far and the hits of the turn.
 * statistics() uses none of that, but reads the account or makes numbers up.
 */
#include "localserver/players/Deeds.h"

#include "localserver/Accounts.h"
#include "localserver/players/WorldPlayer.h"

namespace {
constexpr std::string_view KILLS[]{"drone", "charge", "teleport", "harpoon"};
constexpr std::string_view COMBOS[]{"sword", "machineGun", "shotgun", "flameThrower", "stomp"};

std::string kindOf(const BattleItem& item) {
    // The picture's name up to its first digit: "shotgun12" gives "shotgun". A name without digits
    // is taken whole.
    return item.type == "leg" ? "stomp" : item.picture.substr(0, item.picture.find_first_of("0123456789"));
}

size_t destroyedMechs(const Value& side) {
    size_t count = 0;
    for (const auto& [number, mech] : side["mechs"].fields()) count += mech["HP"].toInt() <= 0;
    return count;
}
}

void Deeds::add(const Battle& battle, const Battle::Call& call) {
    // The exchange has to stand first, or `||` could skip it and leave an old side in `_side`.
    if (std::exchange(_side, call.side) != call.side || call.name == "KRV_BATTLE_ENERGY_REGENERATION") _hits.clear();
    const std::string slot = call.name == "KRV_BATTLE_CHARGE"     ? "charge"
                             : call.name == "KRV_BATTLE_HARPOON"  ? "harpoon"
                             : call.name == "KRV_BATTLE_TELEPORT" ? "teleport"
                                                                  : call.fields["slotName"].toText();
    const size_t other = 1 - call.side;
    const size_t destroyed = destroyedMechs(call.fields["syncData"][other == 0 ? "player1" : "player2"]);
    // The other side's count is compared with the one from the call before: from 1 to 2 is a kill,
    // 2 again is none.
    const bool destroysOne = destroyed > std::exchange(_destroyed[other], destroyed);
    if (destroysOne && std::ranges::count(KILLS, slot)) ++_counts[call.side][slot + "Kills"];

    const BattleItem* weapon = battle.side(call.side).mech().item(slot);
    // Kills are counted above this line, so a drone can have them although it takes no part in
    // combos.
    if (call.name != "KRV_BATTLE_FIRE_WEAPON" || !weapon || slot == "drone") return;
    const std::string kind = kindOf(*weapon);
    // Looked up before this hit is added, so the first of a kind is no combo: three swords in a
    // turn make two. Kinds outside COMBOS are remembered too, since a stomp can follow any of
    // them.
    const bool isCombo = kind == "stomp" ? !_hits.empty() : std::ranges::count(_hits, kind) > 0;
    if (isCombo && std::ranges::count(COMBOS, kind)) ++_counts[call.side][kind + "Combos"];
    _hits.push_back(kind);
}

Value Deeds::statistics(const WorldPlayer& player) {
    constexpr uint32_t WINS_PER_KILL = 3, WINS_PER_COMBO = 2;
    Value statistics = Value::object({{"highestLadderProgress", player.ladderProgress}});
    const auto count = [&](const std::string& type, uint32_t madeUp) {
        statistics.set(type, player.account ? player.account->state["statistics"][type].toUint() : madeUp);
    };
    std::map<std::string, uint32_t, std::less<>> carried;
    for (uint32_t mech = 1; mech <= player.mechs.size(); ++mech)
        for (const auto& [slot, item] : player.items(mech)) ++carried[item->type == "sideWeapon" ? kindOf(*item) : slot];
    // Whole numbers, rounded down: 2 drones and 10 victories make 20 / 3 = 6 kills.
    for (const std::string_view slot : KILLS) count(std::string(slot) + "Kills", carried[std::string(slot)] * player.wins / WINS_PER_KILL);
    for (const std::string_view kind : COMBOS) {
        // Five shotguns are two pairs. A stomp needs no second weapon of its kind.
        const uint32_t pairs = kind == "stomp" ? 1 : carried[std::string(kind)] / 2;
        count(std::string(kind) + "Combos", pairs * player.wins / WINS_PER_COMBO);
    }
    if (player.account) {
        const Value& state = player.account->state;
        statistics.set("highestLadderProgress",
                       std::max({int32_t(player.ladderProgress), state["playerProfile"]["currentSeasonHighestLadderProgress"].toInt(),
                                 state["statistics"]["highestLadderProgress"].toInt()}));
    }
    return statistics;
}
