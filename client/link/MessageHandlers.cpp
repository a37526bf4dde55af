/*
 * Gathers every feature's message handlers into one table that answers which handler a name has,
 * which requests it answers and whether it must wait for its number. MessageArea constants only
 * note down their functions while the program starts. The first call of all() runs these functions
 * on an empty table and keeps the result, which is constant from then on. An area noted down after
 * that call would have no effect.
 */
#include "client/link/MessageHandlers.h"

#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"

#include <stdexcept>
#include <vector>

namespace {
std::vector<MessageArea::Add>& areas() {
    // Built on first use, because the areas register from other source files during static
    // initialisation, whose order across files isn't defined.
    static std::vector<MessageArea::Add> all;
    return all;
}
}

MessageArea::MessageArea(Add add) { areas().push_back(add); }

void MessageHandlers::operator()(std::string_view name, Handler handler) { add(name, std::move(handler), {}); }

void MessageHandlers::operator()(std::initializer_list<std::string_view> names, const Handler& handler) {
    for (std::string_view name : names) add(name, handler, {});
}

void MessageHandlers::answer(std::string_view name, std::initializer_list<std::string_view> requests, Handler handler) {
    add(name, std::move(handler), {});
    answers(name, requests);
}

void MessageHandlers::answers(std::string_view name, std::initializer_list<std::string_view> requests) {
    // Indexed by request, not by message: a refusal R given for requests A and B is stored as A ->
    // {R} and B -> {R}.
    for (const std::string_view request : requests) _answers[std::string(request)].emplace(name);
}

void MessageHandlers::answer(std::string_view name, std::initializer_list<std::string_view> requests, AnswerHandler handler) {
    // The question is looked up when the message is handled, not when the handler is registered,
    // since OpenRequests sets it just for the length of that call.
    answer(name, requests, Handler([handler = std::move(handler)](const Value& message) {
               handler(message, KrRemoteManager::gi()->openRequests->question());
           }));
    // It is the requests that are marked, not the message. OpenRequests::open then holds back a
    // second request of such a name, so that the question can't be mistaken.
    _needQuestion.insert(requests.begin(), requests.end());
}

void MessageHandlers::lastWords(std::string_view name, Handler handler) {
    add(name, std::move(handler), {});
    _lastWords.emplace(name);
}

void MessageHandlers::inBattleOrder(std::string_view name, Handler handler) {
    add(name, std::move(handler), [] { return true; });
}

void MessageHandlers::inBattleOrder(std::string_view name, Handler handler, std::function<bool()> isNumbered) {
    add(name, std::move(handler), std::move(isNumbered));
}

void MessageHandlers::add(std::string_view name, Handler handler, std::function<bool()> isNumbered) {
    // emplace keeps an existing entry and returns false, so a second registration throws and never
    // replaces the first handler.
    if (!_handlers.emplace(name, Entry{std::move(handler), std::move(isNumbered)}).second)
        throw std::logic_error("a message has two handlers: " + std::string(name));
}

const MessageHandlers::Handler* MessageHandlers::find(std::string_view name) const {
    const auto found = _handlers.find(name);
    return found == _handlers.end() ? nullptr : &found->second.handler;
}

bool MessageHandlers::isInBattleOrder(std::string_view name) const {
    const auto found = _handlers.find(name);
    // The condition is evaluated on each call, so the result for one name can change as the game
    // goes on.
    return found != _handlers.end() && found->second.isNumbered && found->second.isNumbered();
}

bool MessageHandlers::isAnswer(std::string_view name, std::string_view request) const {
    const auto answers = _answers.find(request);
    return answers != _answers.end() && answers->second.contains(name);
}

std::vector<std::string> MessageHandlers::names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : _handlers) names.push_back(name);
    return names;
}

const MessageHandlers& MessageHandlers::all() {
    static const MessageHandlers handlers = [] {
        MessageHandlers everybodys;
        for (const MessageArea::Add add : areas()) add(everybodys);
        return everybodys;
    }();
    return handlers;
}
