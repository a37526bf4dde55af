/*
 * Keeps a list of requests that await an answer and ends the link when one waits too long. open
 * records a request and says whether it may go out now; handle finds the oldest one that a message
 * answers, runs the handler with its question, then schedules the whenOver work and sends the next
 * request that was held back. A single timer, _watch, serves the whole list. The work of whenOver
 * runs from the loop, never inside the call that ends the request.
 */
#include "client/link/OpenRequests.h"

#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"

namespace {
bool isFighting() { return KrScreensManager::gi()->screenNavigation->isBattleOpened(); }
}

OpenRequests::OpenRequests() { generateSingletonClassesPointers(); }

size_t OpenRequests::count(std::string_view name) const { return size_t(std::ranges::count(_open, name, &Request::name)); }
Value OpenRequests::asked(std::string_view name) const {
    const auto request = std::ranges::find(_open, name, &Request::name);
    return request == _open.end() ? Value() : request->fields;
}

void OpenRequests::whenOver(std::string_view name, Object* owner, Loop::Work work) {
    const auto last = std::find_if(_open.rbegin(), _open.rend(), [=](const Request& request) { return request.name() == name; });
    if (last == _open.rend())
        after(0, owner, std::move(work));
    else
        last->whenOver.emplace_back(owner, std::move(work));
}

void OpenRequests::end(const Request& request) {
    // Owners are held weakly, so the work of one that is gone is dropped. While the work runs, its
    // turn counts as answered, even if other requests of that turn are still open.
    for (const auto& [owner, work] : request.whenOver)
        if (const Ref<Object> alive = owner.get())
            after(0, alive.get(), [this, work, turn = request.turn] {
                _answeredTurn = turn;
                guarded(work);
                _answeredTurn = 0;
            });
}

uint64_t OpenRequests::turn() {
    // The first call in a turn raises the number and schedules the reset, and further calls return
    // the same number. Counting starts at 1, which leaves 0 to mean none.
    if (_endOfTurn) return _turn;
    _endOfTurn = after(0, this, [this] { _endOfTurn = 0; });
    return ++_turn;
}

bool OpenRequests::isAwaited(uint64_t turn) const {
    return turn != _answeredTurn && std::ranges::find(_open, turn, &Request::turn) != _open.end();
}

void OpenRequests::await(std::string_view name) {
    if (isOpen(name)) return;
    // Nothing is sent for this entry. It is marked as sent and has turn 0, so that it belongs to
    // no notice but is timed like the others.
    _open.push_back({Value::object({{"cmd", name}}), true, Loop::current().now(), isFighting(), 0, {}});
    watch();
}

void OpenRequests::arrived(std::string_view name) {
    _open.remove_if([=](const Request& request) { return request.name() == name; });
}

bool OpenRequests::open(const Value& request) {
    const MessageHandlers& handlers = MessageHandlers::all();
    const std::string_view name = request["cmd"].text();
    if (!handlers.hasAnswer(name)) return true;
    // Determined before the request is added, since afterwards isOpen would be true for it in
    // every case.
    const bool isNext = !handlers.needsQuestion(name) || !isOpen(name);
    _open.push_back({request, isNext, Loop::current().now(), isFighting(), turn(), {}});
    watch();
    return isNext;
}

bool OpenRequests::Request::isAnsweredBy(const Value& message) const {
    return isSent && MessageHandlers::all().isAnswer(message["cmd"].text(), name());
}

/// The server answers requests of one kind in their order.
void OpenRequests::handle(const Value& message, const std::function<void()>& handler) {
    const auto answered = std::ranges::find_if(_open, [&](const Request& request) { return request.isAnsweredBy(message); });
    if (answered == _open.end()) return handler();
    // Taken off the list before the handler runs, so that isOpen no longer counts it there and the
    // handler may ask the same again.
    Request request = std::move(*answered);
    _open.erase(answered);
    _question = request.fields;
    _answeredTurn = request.turn;
    const bool isUsable = guarded(handler);
    _question = {};
    _answeredTurn = 0;
    if (!isUsable) return reopen(std::move(request));
    end(request);
    sendNext(request.name());
}

/// An answer that can't be used is none, and waiting for another one brings nothing.
void OpenRequests::reopen(Request request) {
    // Dated back by the longest wait, so that watch finds it due at once. The running timer is
    // replaced because watch does nothing while one is set.
    request.since = Loop::current().now() - LONGEST_WAIT * 1000;
    _open.push_front(std::move(request));
    cancel(_watch);
    _watch = after(0, this, [this] {
        _watch = 0;
        watch();
    });
}

void OpenRequests::sendNext(std::string_view name) {
    const auto next = std::ranges::find_if(_open, [=](const Request& request) { return !request.isSent && request.name() == name; });
    if (next == _open.end()) return;
    next->isSent = true;
    // The wait starts afresh with the sending, so the time spent in the queue doesn't count.
    next->since = Loop::current().now();
    remoteM->socketM->send(next->fields);
}

void OpenRequests::linkEnded() {
    for (const Request& request : std::exchange(_open, {})) end(request);
}

// Patience.

void OpenRequests::stillArriving() {
    for (Request& request : _open) request.since = Loop::current().now();
}

/// Looks again when the oldest would be due.
void OpenRequests::watch() {
    // One timer is enough: if the times have moved on since it was set, it fires early, finds
    // nothing due and is set again.
    if (_watch || _open.empty()) return;
    Request& oldest = *std::ranges::min_element(_open, {}, &Request::since);
    const double due = oldest.since + LONGEST_WAIT * 1000;
    if (due <= Loop::current().now()) {
        // A request from before the battle gets another full wait while the fight lasts. Asked at
        // 5000 ms it is due at 25000, and if a battle is open then, it is next due at 45000.
        if (oldest.isOfBattle || !isFighting()) return remoteM->socketM->giveUp(oldest.fields);
        oldest.since = Loop::current().now();
        return watch();
    }
    // The loop's clock counts milliseconds, while after takes seconds.
    _watch = after((due - Loop::current().now()) / 1000, this, [this] {
        _watch = 0;
        watch();
    });
}
