/*
 * Keeps the listeners of a source in one list, created with the first of them, and calls those of
 * an event's type in order. Entries are shared, so that dispatch can work on a copy of the list
 * while listeners change the real one.
 */
#include "runtime/base/Event.h"

#include "runtime/base/Turn.h"

namespace {
struct Listener {
    std::string type;
    Callback callback;
};
using List = std::vector<std::shared_ptr<Listener>>;
} // namespace

struct EventSource::Listeners {
    List list;

    List::iterator find(std::string_view type, const Callback& callback) {
        return std::find_if(list.begin(), list.end(),
                            [&](const auto& entry) { return entry->type == type && entry->callback == callback; });
    }
    // Runs only when a listener is added; until then entries of destroyed owners stay and are
    // passed over.
    void dropGone() {
        std::erase_if(list, [](const auto& entry) { return entry->callback.isGone(); });
    }
};

EventSource::EventSource() = default;

// Defined here because the unique_ptr can delete Listeners only where that type is complete.
EventSource::~EventSource() = default;

void EventSource::addListener(std::string_view type, Callback callback) {
    if (!_listeners) _listeners = std::make_unique<Listeners>();
    _listeners->dropGone();
    // A repeated listener keeps its first place in the order.
    if (_listeners->find(type, callback) != _listeners->list.end()) return;
    _listeners->list.push_back(std::make_shared<Listener>(Listener{std::string(type), std::move(callback)}));
}

void EventSource::removeListener(std::string_view type, const Callback& callback) {
    if (!_listeners) return;
    if (auto found = _listeners->find(type, callback); found != _listeners->list.end()) _listeners->list.erase(found);
}

void EventSource::removeListenersOf(const Object* owner) {
    if (_listeners) std::erase_if(_listeners->list, [&](const auto& entry) { return entry->callback.owner() == owner; });
}

bool EventSource::hasListener(std::string_view type) const {
    return _listeners && std::any_of(_listeners->list.begin(), _listeners->list.end(),
                                     [&](const auto& entry) { return entry->type == type && entry->callback.isAlive(); });
}

void EventSource::dispatch(const Event& event) {
    if (!_listeners) return;
    Turn turn; // the source stays, though a listener may drop it
    const Ref<EventSource> self(this);
    // Set only once: an event dispatched again by another source keeps its first target, while
    // current changes each time.
    if (!event.target) event.target = self;
    event.current = this;
    // A listener added during the calls isn't in this copy and waits for the next event.
    List called;
    std::copy_if(_listeners->list.begin(), _listeners->list.end(), std::back_inserter(called),
                 [&](const auto& entry) { return entry->type == event.type; });
    for (const auto& entry : called) {
        const auto& list = _listeners->list;
        // Compares the entry itself, not its content: one removed and added again meanwhile is a
        // new entry and isn't called this time.
        if (!entry->callback.isAlive() || std::find(list.begin(), list.end(), entry) == list.end()) continue;
        // Holds the owner through its own call, even if the listener drops the last other
        // reference.
        const Ref<Object> owner(entry->callback.owner());
        guarded([&] { entry->callback(event); });
    }
}
