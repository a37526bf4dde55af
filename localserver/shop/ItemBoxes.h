#pragma once

#include "runtime/value/Value.h"

class Account;

// Item boxes: what they cost a player now, and what is in them. `boxes.json` says it.

Value boxesFor(Account& account); ///< all that there are, as clients read them
Value boxFor(Account& account, int32_t boxID);
/// Some get cheaper with every purchase, for a while; the regular one gets dearer until the next day.
void countBoxPurchase(Account& account, int32_t boxID, int32_t amount);

/// Draws what is in a box, gives it, and answers it as a reward. A name stands for a box that isn't on sale: "free", "fortune".
Value openBox(Account& account, std::string_view boxID);
Value openBoxes(Account& account, const Value& boxIDs); ///< a reward for each, which clients show one after another
void offerExtraCards(Account& account, int32_t cards);  ///< one for each regular box, or what clients show as one
Value takeExtraCard(Account& account);                  ///< one more item, for a video; absent when none is offered
Value drawItems(Account& account, const Value& content, std::string_view boxID = "");
Value giveBoxForLevels(Account& account, int32_t before, int32_t now); ///< every few levels there is one; else it's an empty reward
bool takeUnclaimedBox(Account& account, int32_t boxID);                ///< false when the player has none
void addUnclaimedBox(Account& account, int32_t boxID, int32_t amount = 1);

// A notification of the device may have promised one, to a player who comes back after some days.
bool hasNotificationBox(Account& account, int32_t notificationID);     ///< and keeps it until it is taken, or another one comes
int32_t takeNotificationBox(Account& account, int32_t notificationID); ///< 0 when the player has none

/// Up to which level of the armory items are found, counted from 0. One that has been reached when this was asked stays.
int32_t armoryLevel(Account& account);

/// One is free every few hours, and two can wait. After some of them comes a better one.
bool takeFreeBox(Account& account, bool& isFortuneBox);
