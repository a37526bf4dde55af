/*
 * Looks up each phrase by its English words first and then by language; a phrase with no entry
 * comes back in English.
 */
#include "localserver/Texts.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"

std::string textIn(const std::string& language, const std::string& english) {
    static const Value texts = LocalServer::data("texts.json");
    const Value& translated = texts[english][language];
    return translated.isNothing() ? english : translated.toText();
}

std::string textFor(const Account& player, const std::string& english) { return textIn(player.state["language"].toText(), english); }
