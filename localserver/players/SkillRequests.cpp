/*
 * Sells arena skills for arena coins, one level at a time. upgrade finds the skill in skills.json,
 * takes its next level and checks the price; coins and level change only after all checks have
 * passed, and a refusal sends its reason as text.
 */
#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/Texts.h"

namespace {
/// Sells the next level of an arena skill.
void upgrade(ClientLink& client, const Value& request) {
    const auto refuse = [&](const char* why) {
        client.send("KRV_UPGRADE_SKILL", Value::object({{"status", false}, {"error", textFor(*client.account, why)}}));
    };
    const Value skills = LocalServer::data("skills.json")["general"]["playerSkillsDB"]["skills"];
    const std::string_view name = request["skillName"].text();
    const auto skill = std::ranges::find_if(skills.items(), [&](const Value& each) { return each["type"] == name; });
    if (name.empty() || skill == skills.items().end()) return refuse("This skill isn't for sale");

    Value& state = client.account->state;
    // Levels are stored by the skill's place in skills.json, so another order in that file would
    // hand players the levels of other skills.
    Value& level = state.at("skillsData").at(size_t(skill - skills.items().begin()));
    // The level reached is also the index of the next one: at level 0, entry 0 is for sale.
    const Value& next = (*skill)["levels"][level.toInt()];
    if (next.isNothing()) return refuse("This skill is at its highest level");
    const int32_t coins = state["arenaCoins"].toInt() - next["cost"].toInt();
    if (coins < 0) return refuse("You don't have enough arena coins");
    refuel(*client.account); // a skill for fuel counts from now on
    state.set("arenaCoins", coins);
    level = level.toInt() + 1;
    noteMechs(*client.account); // they may have more hit points
    client.confirm("KRV_UPGRADE_SKILL");
}
const InitialDataFile SKILL_LEVELS("skills.json");
const RequestArea SKILLS({{"KRV_UPGRADE_SKILL", upgrade}});
}
