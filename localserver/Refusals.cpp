/*
 * Looks a refusal up by its English text, then by language, in a table read once; the English text
 * is both key and fallback.
 */
#include "localserver/Refusals.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"

std::string refusalIn(const std::string& language, const std::string& english) {
    static const Value refusals = LocalServer::data("refusals.json");
    const Value& translated = refusals[english][language];
    return translated.isNothing() ? english : translated.toText();
}

std::string refusalFor(const Account& player, const std::string& english) { return refusalIn(player.state["language"].toText(), english); }
