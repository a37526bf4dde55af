#pragma once

#include "runtime/base/Object.h"

#include <functional>

/// A function to be called every time that something happens. It goes with its owner; an empty one does nothing.
template<class... Arguments> class Handler {
public:
    Handler() = default;
    Handler(std::nullptr_t) {}
    template<class Owner, class Class>
    Handler(Owner* owner, void (Class::*method)(Arguments...))
        : Handler(owner, [owner, method](Arguments... arguments) { (owner->*method)(arguments...); }) {}
    Handler(Object* owner, std::function<void(Arguments...)> function) : _owner(owner), _function(std::move(function)) {}

    explicit operator bool() const { return _function && _owner; }
    void operator()(Arguments... arguments) const {
        const Ref<Object> owner = _owner.get(); // it may drop itself meanwhile
        if (!owner || !_function) return;
        const auto function = _function;
        function(arguments...);
    }

private:
    Weak<Object> _owner;
    std::function<void(Arguments...)> _function;
};
