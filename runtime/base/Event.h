#pragma once

#include "runtime/base/Callback.h"
#include "runtime/value/Value.h"

#include <memory>
#include <string>

class EventSource;

/// Something that happened. Types are texts, often composed at run time; `data` carries whatever the sender adds.
/// Kinds with fields of their own derive from this one.
class Event {
public:
    explicit Event(std::string type, Value data = {}) : type(std::move(type)), data(std::move(data)) {}
    virtual ~Event() = default;

    std::string type;
    Value data;
    mutable Ref<EventSource> target;         ///< what it happened to; the sender itself unless it names another
    mutable EventSource* current = nullptr;  ///< whose listeners are being called
    mutable bool isStopped = false;          ///< set by a listener: containers further up don't hear of it
    mutable bool isDefaultPrevented = false; ///< set by a listener: the runtime's own answer (as to the back key) is left out
};

/// Something that others listen to.
///
/// Listeners are called at once, in the order they were added. The same owner and method count once, and go when their owner goes.
/// A listener may add and remove listeners, drop the source, or fail: the others are still called.
class EventSource : public Object {
public:
    ~EventSource() override;

    template<class Owner, class Class, class... Arguments>
    void on(std::string_view type, Owner* owner, void (Class::*method)(Arguments...)) {
        addListener(type, Callback(owner, method));
    }
    template<class Owner, class Class, class... Arguments>
    void off(std::string_view type, Owner* owner, void (Class::*method)(Arguments...)) {
        removeListener(type, Callback(owner, method));
    }
    void addListener(std::string_view type, Callback callback);
    void removeListener(std::string_view type, const Callback& callback);
    void removeListenersOf(const Object* owner);
    bool hasListener(std::string_view type) const;

    void dispatch(const Event& event);
    void dispatch(std::string type, Value data = {}) { dispatch(Event(std::move(type), std::move(data))); }

protected:
    EventSource();

private:
    struct Listeners;
    std::unique_ptr<Listeners> _listeners; // most display objects never have any
};
