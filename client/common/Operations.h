#pragma once

#include "runtime/base/Answer.h"
#include "runtime/value/Value.h"

#include <any>
#include <functional>
#include <map>
#include <span>
#include <string>

/// What an operation called by name is given, or answers: a value, or any other thing as it is (a record, a list, a function to call back).
/// Values are converted as the operation needs them.
class Argument {
public:
    Argument() = default;
    template<class T>
    requires(!std::is_same_v<std::decay_t<T>, Argument>) Argument(T&& thing) {
        if constexpr (std::is_constructible_v<Value, T>)
            _value = Value(std::forward<T>(thing));
        else
            _thing = std::decay_t<T>(std::forward<T>(thing));
    }

    template<class T> T as() const {
        if constexpr (std::is_same_v<T, Value>)
            return _value;
        else if constexpr (std::is_same_v<T, bool>)
            return _value.toBool();
        else if constexpr (std::is_same_v<T, uint32_t>)
            return _value.toUint();
        else if constexpr (std::is_integral_v<T>)
            return T(_value.toInt());
        else if constexpr (std::is_floating_point_v<T>)
            return T(_value.toReal());
        else if constexpr (std::is_same_v<T, std::string>)
            return _value.toText();
        else if (!_thing.has_value())
            return T(); // left out by the caller
        else
            return std::any_cast<T>(_thing);
    }
    bool isAbsent() const { return _value.isAbsent() && !_thing.has_value(); }

private:
    Value _value;
    std::any _thing;
};

/// Operations that others call by their names, because they don't know the class, or because a table names what a touch does.
class Operations {
public:
    using Arguments = std::span<const Argument>;
    using Operation = std::function<Argument(Arguments)>;

    /// Arguments that the caller leaves out are absent: false, 0, "" or an empty thing.
    template<class Owner, class Class, class Result, class... Parameters>
    void add(std::string name, Owner* owner, Result (Class::*method)(Parameters...)) {
        add(std::move(name),
            [owner, method](Arguments arguments) { return call(owner, method, arguments, std::index_sequence_for<Parameters...>()); });
    }
    void add(std::string name, Operation operation) { _operations.insert_or_assign(std::move(name), std::move(operation)); }

    bool has(std::string_view name) const { return _operations.contains(name); }
    /// An unknown name answers nothing.
    Argument operator()(std::string_view name, Arguments arguments) const {
        const auto found = _operations.find(name);
        if (found == _operations.end()) return {};
        const Operation operation = found->second; // it may end the object that holds the list
        return operation(arguments);
    }

private:
    template<class Owner, class Class, class Result, class... Parameters, size_t... Positions>
    static Argument call(Owner* owner, Result (Class::*method)(Parameters...), Arguments arguments, std::index_sequence<Positions...>) {
        const auto argument = [&](size_t position) { return position < arguments.size() ? arguments[position] : Argument(); };
        if constexpr (std::is_void_v<Result>) {
            (owner->*method)(argument(Positions).template as<std::decay_t<Parameters>>()...);
            return {};
        } else {
            return (owner->*method)(argument(Positions).template as<std::decay_t<Parameters>>()...);
        }
    }

    std::map<std::string, Operation, std::less<>> _operations;
};
