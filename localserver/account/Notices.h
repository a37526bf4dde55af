#pragma once

#include "runtime/value/Value.h"

class Account;

// What players have to read. It is there until they have, however often their links are lost or they close the game before.

/// Clients have the words for each kind, and put the name into them. Answers what whoever is there already gets as
/// "KRV_LOBBY_NEW_NOTIFICATION".
Value addNotice(Account& player, const std::string& kind, const std::string& name = "");
Value addNoticeInWords(Account& player, const std::string& text);
void removeNotice(Account& player, uint32_t notificationID);
