#pragma once

#include "runtime/base/Object.h"

#include <functional>

/// A function handed over to be called once, when a dialog, a cover or an animation has ended.
/// It keeps its object alive until then: a screen may have closed itself and still have its last lines to run.
template<class... Arguments> class Answer {
public:
    Answer() = default;
    Answer(std::nullptr_t) {}
    template<class Function>
    requires std::is_invocable_v<Function, Arguments...> Answer(Function function) : _function(std::move(function)) {}
    template<class Owner, class Class>
    Answer(Owner* owner, void (Class::*method)(Arguments...))
        : _function([owner = Ref<Owner>(owner), method](Arguments... arguments) { (owner.get()->*method)(arguments...); }) {}

    explicit operator bool() const { return bool(_function); }
    void operator()(Arguments... arguments) { // forgets first: the function may hand over the next one
        if (auto function = std::exchange(_function, nullptr)) function(arguments...);
    }

private:
    std::function<void(Arguments...)> _function;
};
