/*
 * Checks a letter's size and shape, dates it and puts it at the head of the stored list.
 */
#include "localserver/account/Letters.h"

#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "runtime/value/Json.h"

namespace {
// 1 << 20 bytes are 1,048,576; a longer letter is turned away before it is parsed.
constexpr size_t MOST_LETTERS = 20, LONGEST = 1 << 20;
constexpr const char* LETTERS = "letters";
const ServerAreaClass<Letters> SUPPORT;

// Broken JSON gives an empty value, which then fails the test for a body and an email.
Value read(const Value::Bytes& letter) {
    try {
        return readJson({reinterpret_cast<const char*>(letter.data()), letter.size()})["ticket"];
    } catch (const JsonError&) {
        return {};
    }
}
}

bool Letters::take(const Value::Bytes& letter) {
    if (letter.size() > LONGEST) return false;
    Value ticket = read(letter);
    if (!ticket["comment"]["body"].isText() || !ticket["requester"]["email"].isText()) return false;
    ticket.set("date", worldTime());
    const Value before = _server.records()[LETTERS];
    // The newest comes first, so the 21st letter pushes out the oldest.
    std::vector<Value> kept{ticket};
    for (const Value& earlier : before.items())
        if (kept.size() < MOST_LETTERS) kept.push_back(earlier);
    _server.records().set(LETTERS, Value::list(kept));
    _server.keepSoon();
    LocalServer::log("a letter to the support: " + ticket["subject"].toText());
    return true;
}
