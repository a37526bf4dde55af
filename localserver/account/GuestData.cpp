/*
 * Rebuilds an account from what a guest's game reports, and holds every number against the
 * server's limits, since the report comes from outside. Profile numbers come first, then a new
 * inventory with numbers of its own, and last the mounting, which refers to those numbers.
 */
#include "localserver/account/GuestData.h"

#include "localserver/Accounts.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/workshop/Mounting.h"

void takeGuestData(Account& account, const Value& guest) {
    constexpr const char* TAKEN = "tookGuestData";
    static const Value limits = LocalServer::data("guestLimits.json");
    // Both tests are needed: a guest may bring a tutorialLevel of 0, after which the level alone
    // would not stop a second taking.
    if (account.profile()["tutorialLevel"].toInt() > 0 || account.state[TAKEN].toBool()) return;
    account.state.set(TAKEN, true);
    // Negative numbers become 0 and large ones the limit: with a limit of 500, 900 counts as 500.
    // The limits themselves must not be negative.
    const auto number = [&](std::string_view name) { return std::clamp(guest[name].toInt(), 0, limits["numbers"][name].toInt()); };
    Value& profile = account.profile();
    for (const char* name : {"gold", "battlesVSComputer", "winsVSComputer", "missionsCompleted", "tutorialLevel"})
        profile.set(name, number(name));
    profile.set("bonusTokens", profile["bonusTokens"].toInt() + number("bonusTokens"));
    profile.set("XP", number("xp"));
    // Worked out from the limited XP; a level that the guest reports is not used.
    profile.set("level", std::max(levelFor(number("xp")), 1));
    profile.set("mapProgress", guest["mapProgress"].text().substr(0, limits["placesOnTheMap"].toUint()));
    account.setName(guest["name"]);
    Value inventory = Value::list(), mounted = Value::list();
    for (const Value& owned : guest["items"].items()) {
        const Value& item = itemOf(owned["itemID"].toInt());
        const bool isPossible = !item.isAbsent() && item["displayLevel"].toInt() <= limits["levelOfItems"].toInt() &&
                                item["specialStatus"].toInt() <= limits["rarityOfItems"].toInt();
        // Unknown items, and those above the limits for level or rarity, are left out, as is
        // everything after the inventory is full.
        if (!isPossible || std::cmp_equal(inventory.size(), limits["items"].toInt())) continue;
        // Numbers run from 1 without gaps: if the second of three items is left out, the third
        // gets number 2. That is why mounted holds the new numbers and not the guest's.
        const auto playerItemID = uint32_t(inventory.size() + 1);
        const int32_t power = std::clamp(owned["power"].toInt(), 0, item["powerToUpgrade"].toInt());
        inventory.add(Value::object({{"playerItemID", playerItemID},
                                     {"itemID", item["itemID"]},
                                     {"equipped", 0},
                                     {"slotName", ""},
                                     {"power", power},
                                     {"colorID", 0}}));
        if (owned["equipped"].toInt() > 0)
            mounted.add(Value::object({{"playerItemID", playerItemID}, {"equipped", owned["equipped"]}, {"slotName", owned["slotName"]}}));
    }
    // The inventory goes in with nothing equipped, and before mountItems, which is given only
    // numbers of items in it.
    account.state.set("inventory", inventory);
    mountItems(account, mounted, {1, 2, 3});
    noteMechs(account);
    account.did("completeCampaignMissions", profile["missionsCompleted"].toInt(), Value::object({{"storyID", 0}, {"mode", 0}}));
}
