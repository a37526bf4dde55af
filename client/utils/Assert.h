#pragma once

#include <stdexcept>
#include <string>

/// Checks of arguments and states. Each throws an error with the message, of the kind that the caller names.
class Assert {
public:
    Assert() = delete;

    template<class Error = std::invalid_argument, class T> static void NotNull(const T& value, const std::string& message) {
        check<Error>(bool(value), message);
    }
    template<class Error = std::invalid_argument, class List> static void NotNullOrEmpty(const List& list, const std::string& message) {
        check<Error>(!list.empty(), message);
    }
    /// Equal numbers pass.
    template<class Error = std::invalid_argument> static void GreaterThan(double a, double b, const std::string& message) {
        check<Error>(!(a < b), message);
    }
    template<class Error = std::invalid_argument> static void State(bool condition, const std::string& message) {
        check<Error>(condition, message);
    }

private:
    template<class Error> static void check(bool condition, const std::string& message) {
        if (message.empty()) throw std::invalid_argument("Parameter message cannot be null");
        if (!condition) throw Error(message);
    }
};
