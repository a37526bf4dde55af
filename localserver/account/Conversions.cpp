/*
 * Turns old gold into new gold and boxes, and unused deprecated items into kits.
 * askForGoldConversion sends the client the rates, and convertGold handles the reply; it sets the
 * old gold to zero, which also ends the asking. Amounts are worked out from the server's own data:
 * the client chooses no more than the number of boxes and the rarity.
 */
#include "localserver/account/Conversions.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"

#include <cmath>

namespace {
constexpr const char* OLD_GOLD = "oldGold";

const Value& rates() {
    static const Value rates = LocalServer::data("offers.json")["goldConversion"];
    return rates;
}

/// Part of the old gold may go into boxes, as long as some new gold is left.
void convertGold(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    // Whole division: at a cost of 10, 105 old gold make 10 new, and the odd 5 are lost when the
    // old gold is cleared. 64 bits keep a huge number of boxes from overflowing the product below.
    const int64_t newGold = account.state[OLD_GOLD].toInt() / rates()["newGoldCost"].toInt(), boxes = request["boxes"].toInt();
    const int64_t left = newGold - boxes * rates()["boxNewGoldCost"].toInt();
    // The minimum that must be left counts only when boxes are bought. With 10 new gold and 2
    // boxes at 3 each, 4 are left, which is refused if the minimum is 5.
    if (newGold <= 0 || boxes < 0 || (boxes > 0 && left < rates()["unconvertableNewGold"].toInt()))
        return client.send("KRV_CANNOT_COMPLETE_NEW_ECONOMY_GOLD_CONVERSION");
    account.state.set(OLD_GOLD, 0);
    account.profile().set("gold", int32_t(left));
    addUnclaimedBox(account, rates()["box"].toInt(), int32_t(boxes) + rates()["freeBoxes"].toInt());
    beginGracePeriod(account);
    client.send("KRV_CONVERT_GOLD_TO_NEW_ECONOMY");
}

/// Retired items that no mech carries become kits of their rarity, worth as much or a little more.
void convertLegacyItems(ClientLink& client, const Value& request) {
    constexpr int32_t POWER_KITS = 301, RARITIES = 5;
    constexpr const char* MESSAGE = "KRV_CONVERT_LEGACY_ITEMS_TO_POWER";
    Account& account = *client.account;
    const int32_t rarity = request["rarity"].toInt(-1);
    Value destroyed = Value::list(), kits = Value::list(), kept = Value::list();
    double power = 0;
    for (const Value& owned : account.state["inventory"].items()) {
        const Value& item = itemOf(owned["itemID"].toInt());
        // An item has to be off every mech, deprecated and of the rarity asked for. Anything else
        // stays in the inventory as it is.
        const bool isMeant = owned["equipped"].toInt() <= 0 && item["isDeprecated"].toBool() && item["specialStatus"] == rarity;
        (isMeant ? destroyed : kept).add(isMeant ? owned["playerItemID"] : owned);
        if (isMeant) power += item["materialPowerContribution"].toReal(0);
    }
    // Rarities 0 to 4 lead to the kits 301 to 305. A missing rarity reads as -1 and ends in the
    // other branch.
    if (rarity >= 0 && rarity < RARITIES && power > 0) {
        // Must come before addItem, or storing the kept items would wipe out the new kits.
        account.state.set("inventory", kept);
        const int32_t kitID = POWER_KITS + rarity;
        // Adds kits until they cover the power: 250 with kits of 100 make three, worth 300. The
        // loop counts on a kit's contribution being above zero.
        for (double filled = 0; filled < power; filled += itemOf(kitID)["materialPowerContribution"].toReal())
            kits.add(Value::object({{"itemID", kitID}, {"playerItemID", account.addItem(kitID, 0)}}));
    } else {
        // Nothing was converted, so the client must not be told to remove anything; it gets two
        // empty lists.
        destroyed = Value::list();
    }
    client.send(MESSAGE, Value::object({{"playerItemIDsToDestroy", destroyed}, {"newKitsData", kits}}));
}

const RequestArea CONVERSIONS({{"KRV_CONVERT_GOLD_TO_NEW_ECONOMY", convertGold},
                               {"KRV_CONVERT_LEGACY_ITEMS_TO_POWER", convertLegacyItems}});
}

bool askForGoldConversion(ClientLink& client) {
    const int32_t oldGold = client.account->state[OLD_GOLD].toInt();
    if (oldGold <= 0) return false;
    client.send("KRV_GOLD_CONVERSION_REQUIRED", Value::object({{OLD_GOLD, oldGold}, {"conversionData", rates()}}));
    return true;
}
