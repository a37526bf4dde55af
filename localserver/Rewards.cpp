/*
 * Pays a reward into an account and answers it as it was really paid, for the client to show.
 * giveReward only notes earned gold and leaves the paying to giveBought.
 */
#include "localserver/Rewards.h"

#include "localserver/Accounts.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/ItemBoxes.h"

Value giveReward(Account& account, Value reward) {
    if (const int32_t gold = reward["gold"].toInt(); gold > 0) account.did("earnGold", gold);
    return giveBought(account, std::move(reward));
}

Value giveBought(Account& account, Value reward) {
    constexpr std::pair<std::string_view, std::string_view> CURRENCIES[]{
        {"gold", "gold"}, {"tokens", "bonusTokens"}, {"battleCredits", "battleCredits"}};
    refuel(account); // no more comes with time when presents have filled it up
    Value& profile = account.profile();
    // Amounts below zero count as none, so a reward can't take anything away.
    for (const auto& [name, field] : CURRENCIES) profile.set(field, profile[field].toInt() + std::max(reward[name].toInt(), 0));
    if (reward["nukes"].toInt() > 0) {
        const int32_t most = generalSetting("nukesData")["maxNukes"].toInt();
        // With room for 10, a player who has 8 gets 2 of 5 nukes, and one who has 12 gets none.
        // The reward is changed as well, so that the answer tells the real number.
        reward.set("nukes", std::clamp(most - account.state["nukes"].toInt(), 0, reward["nukes"].toInt()));
    }
    for (const std::string_view name : {"arenaCoins", "clanCoins", "nukes"})
        account.state.set(name, account.state[name].toInt() + std::max(reward[name].toInt(), 0));
    for (const Value& box : reward["boxes"].items()) addUnclaimedBox(account, box.toInt());
    for (const auto& [box, amount] : reward["boxFragments"].fields()) {
        Value& owned = account.state.at("boxFragments").at(box);
        owned = owned.toInt() + std::max(amount.toInt(), 0);
    }
    if (const Value levelUp = gainExperience(account, reward["xp"].toInt()); !levelUp.isNothing()) reward.set("levelUpData", levelUp);
    return reward;
}
