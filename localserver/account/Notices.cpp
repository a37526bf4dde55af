/*
 * Keeps a player's notices as a list in the account's state, each with a number by which it is
 * removed later.
 */
#include "localserver/account/Notices.h"

#include "localserver/Accounts.h"

namespace {
constexpr const char* NOTICES = "notificationsData"; // clients read it

Value add(Account& player, Value notice) {
    if (!player.state[NOTICES].isList()) player.state.set(NOTICES, Value::list());
    uint32_t number = 1;
    // One more than the highest number still there: after 2 and 5 comes 6. An empty list starts at
    // 1, so numbers of removed notices can return.
    for (const Value& earlier : player.state[NOTICES].items()) number = std::max(number, earlier["notificationID"].toUint() + 1);
    notice.set("notificationID", number);
    player.state.at(NOTICES).add(notice);
    return notice;
}
}

Value addNotice(Account& player, const std::string& kind, const std::string& name) {
    return add(player, Value::object({{"kind", kind}, {"name", name}}));
}

Value addNoticeInWords(Account& player, const std::string& text) { return add(player, Value::object({{"kind", "words"}, {"text", text}})); }

// Builds the list anew without that number; an unknown number changes nothing.
void removeNotice(Account& player, uint32_t notificationID) {
    Value left = Value::list();
    for (const Value& notice : player.state[NOTICES].items())
        if (notice["notificationID"] != notificationID) left.add(notice);
    player.state.set(NOTICES, left);
}
