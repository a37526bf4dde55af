#pragma once

#include "runtime/base/Object.h"

#include <cstring>

class Event;

/// A method to be called on an owner that may be gone by then. Two are equal when owner, area and method are the same.
///
/// The method takes nothing, the event, or the kind of event it expects: `void closeClicked()`, `void moved(const PointerEvent& event)`.
/// An area of a larger object names the whole as its owner: `Callback(whole, this, &Area::changed)`.
class Callback {
public:
    template<class Owner, class Class, class... Arguments>
    Callback(Owner* owner, void (Class::*method)(Arguments...)) : Callback(owner, static_cast<Class*>(owner), method) {}

    template<class Area, class Class, class... Arguments>
    requires(sizeof...(Arguments) <= 1) Callback(Object* owner, Area* area, void (Class::*method)(Arguments...))
        : _owner(owner), _area(static_cast<Class*>(area)), _invoke(&invoke<Class, Arguments...>) {
        static_assert(sizeof(method) <= sizeof(_method));
        std::memcpy(_method, &method, sizeof(method));
    }

    bool isAlive() const { return bool(_owner); }
    bool isGone() const { return _owner.isDestroyed(); } ///< for good
    Object* owner() const { return _owner.get(); }
    void operator()(const Event& event) const { _invoke(_area, _method, event); } ///< only while `isAlive()`
    bool operator==(const Callback& other) const {
        return _owner.isSameAs(other._owner) && _area == other._area && _invoke == other._invoke &&
               std::memcmp(_method, other._method, sizeof(_method)) == 0;
    }

private:
    template<class Class, class... Arguments> static void invoke(void* area, const char* bytes, const Event& event) {
        void (Class::*method)(Arguments...);
        std::memcpy(&method, bytes, sizeof(method));
        (static_cast<Class*>(area)->*method)(dynamic_cast<Arguments>(event)...);
    }

    Weak<Object> _owner;
    void* _area;
    void (*_invoke)(void*, const char*, const Event&);
    char _method[16] = {};
};
