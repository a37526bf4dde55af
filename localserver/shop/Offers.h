#pragma once

#include "runtime/value/Value.h"

class Account;

// What a player is offered for a while: packs, and goods at a lower price. `offers.json` says what, to whom and when.

// As clients read it; absent when none is on.
Value runningSale(const Account& account);
Value saleFor(const Account& account); ///< also absent when the player has bought it

enum SaleSection { GoldPackages = 2, ItemBoxes = 3, Premium = 5, ArenaGold = 7, ArenaExperience = 9, FuelTime = 12, ArenaCoins = 13 };
int32_t priceInSale(const Account& account, SaleSection section, int32_t price);
int32_t reducedBy(int32_t percent, int32_t price); ///< rounded up, as in a sale
struct EndedSale {
    double end = 0;
    int32_t effect = 0; ///< in percent
};
EndedSale endedSale(const Account& account, SaleSection section); ///< while the player was here or away, since the last login; or none
double rewardInSale(const Account& account, SaleSection section, double reward); ///< some make battles pay more
bool isBoxInSale(const Account& account, const Value& boxID);

/// The pack that a sale offers instead of lower prices; 0 without one. It is sold once.
int32_t packInSale(const Account& account);
Value improvementInSale(const Account& account); ///< when the sale is one of better parts (see BetterParts.h); else absent
void endSaleFor(Account& account);

/// Answers whether a player may buy a pack for money, and notes that it is sold.
bool sellPack(Account& account, const Value& packID);

// A box at a lower price for one player alone, once, when nothing else is offered.
Value personalOffer(const Account& account); ///< boxID, priceFactor, start and end; absent without one
Value nextPersonalOffer(Account& account);   ///< the same, and makes one when it is time
void endPersonalOffer(Account& account);

// Room for items. Players from before the limit have some time until it counts.

Value inventorySizeOf(const Account& account);
int32_t growInventory(Account& account, int32_t levels); ///< which the player has reached; answers the new size
void beginGracePeriod(Account& account);
bool hasRoomForItems(const Account& account);
