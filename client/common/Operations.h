#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <any>
#include <functional>
#include <map>
#include <span>
#include <string>

/// What an operation called by name is given, or answers: a value, or any other thing as it is (a record, a list, a function to call back).
/// Values are converted as the operation needs them; things must be of the very type that it takes. Whatever is missing is false, 0, "" or
/// empty.
class Argument {
public:
    Argument() = default;
    template<class T>
    requires(!std::is_same_v<std::decay_t<T>, Argument>) Argument(T&& thing) {
        if constexpr (std::is_constructible_v<Value, T>)
            _value = Value(std::forward<T>(thing));
        else if constexpr (IsRef<std::decay_t<T>>::value)
            _object = std::forward<T>(thing);
        else
            _thing = std::decay_t<T>(std::forward<T>(thing));
    }

    template<class T> T as() const {
        if constexpr (std::is_same_v<T, Argument>)
            return *this;
        else if constexpr (std::is_same_v<T, Value>)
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
        else if constexpr (IsRef<T>::value)
            return dynamic_cast<typename IsRef<T>::Type*>(_object.get());
        else if (!_thing.has_value())
            return T();
        else
            return std::any_cast<T>(_thing);
    }
    const Value& value() const { return _value; }
    template<class T> const T* thing() const { return std::any_cast<T>(&_thing); } ///< nothing for one of another type
    bool isAbsent() const { return _value.isAbsent() && !_object && !_thing.has_value(); }

private:
    template<class T> struct IsRef : std::false_type {};
    template<class T> struct IsRef<Ref<T>> : std::true_type { using Type = T; };

    Value _value;
    Ref<Object> _object;
    std::any _thing;
};

/// Operations that others call by their names, because they don't know the class, or because a table names what a touch does.
class Operations {
public:
    using Arguments = std::span<const Argument>;
    using Operation = std::function<Argument(Arguments)>;

    /// A method's own defaults don't come along: name those of the last parameters here. Leaving out any other argument is an error.
    template<class Owner, class Class, class Result, class... Parameters>
    void add(std::string name, Owner* owner, Result (Class::*method)(Parameters...), std::vector<Argument> defaults = {}) {
        addMethod<Parameters...>(std::move(name), owner, method, std::move(defaults));
    }
    template<class Owner, class Class, class Result, class... Parameters>
    void add(std::string name, Owner* owner, Result (Class::*method)(Parameters...) const, std::vector<Argument> defaults = {}) {
        addMethod<Parameters...>(std::move(name), owner, method, std::move(defaults));
    }
    void add(std::string name, Operation operation) { _operations.insert_or_assign(std::move(name), std::move(operation)); }

    bool has(std::string_view name) const { return _operations.contains(name); }
    Argument operator()(std::string_view name, Arguments arguments = {}) const {
        const auto found = _operations.find(name);
        if (found == _operations.end()) throw std::logic_error("nothing is called " + std::string(name));
        const Operation operation = found->second; // it may end the object that holds the list
        return operation(arguments);
    }

private:
    /// A text that is only looked at has to live somewhere meanwhile.
    template<class Parameter>
    using Passed = std::conditional_t<std::is_same_v<std::decay_t<Parameter>, std::string_view>, std::string, std::decay_t<Parameter>>;

    template<class... Parameters, class Owner, class Method>
    void addMethod(std::string name, Owner* owner, Method method, std::vector<Argument> defaults) {
        constexpr size_t COUNT = sizeof...(Parameters);
        add(name, [name, owner, method, defaults = std::move(defaults)](Arguments given) {
            if (given.size() >= COUNT) return call<Parameters...>(owner, method, given, std::index_sequence_for<Parameters...>());
            if (given.size() + defaults.size() < COUNT) throw std::invalid_argument(name + " needs more arguments");
            std::vector<Argument> all(given.begin(), given.end());
            all.insert(all.end(), defaults.end() - std::ptrdiff_t(COUNT - given.size()), defaults.end());
            return call<Parameters...>(owner, method, all, std::index_sequence_for<Parameters...>());
        });
    }
    template<class... Parameters, class Owner, class Method, size_t... Positions>
    static Argument call(Owner* owner, Method method, Arguments arguments, std::index_sequence<Positions...>) {
        const auto result = [&] { return (owner->*method)(arguments[Positions].template as<Passed<Parameters>>()...); };
        if constexpr (std::is_void_v<decltype(result())>) {
            result();
            return {};
        } else {
            return result();
        }
    }

    std::map<std::string, Operation, std::less<>> _operations;
};
