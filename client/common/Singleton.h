#pragma once

#include "runtime/base/Names.h"
#include "runtime/base/Object.h"

#include <functional>

/// Lets every singleton go, the newest first. Tests start the program several times in one process.
void forgetSingletons();

namespace singletons {
void remember(std::function<void()> forget);
}

/// Gives a class its one instance, made on first use, for as long as the program runs.
template<class T> class Singleton {
public:
    static T* getInstance() {
        if (!_instance) {
            _isAllowed = true;
            // The constructor may ask for the instance of another class, but not for its own.
            _instance = make<T>();
            singletons::remember([] { _instance = nullptr; });
        }
        return _instance.get();
    }
    static T* gi() { return getInstance(); }
    static bool hasInstance() { return bool(_instance); } ///< without making one

protected:
    Singleton() {
        if (!std::exchange(_isAllowed, false)) {
            const std::string name = typeName(typeid(T));
            throw std::logic_error("Error: Instantiation failed: Use " + name + ".getInstance() instead of new.");
        }
    }
    ~Singleton() = default;

private:
    static inline Ref<T> _instance;
    static inline bool _isAllowed = false;
};

/// A pointer to a manager. Following one that nobody has set yet is an error, never undefined behaviour.
template<class T> class Manager {
public:
    Manager() = default;
    Manager(T* manager) : _manager(manager) {}

    T* get() const { return _manager; }
    T* operator->() const {
        if (!_manager) throw EmptyReference(typeid(T));
        return _manager;
    }
    explicit operator bool() const { return _manager; }

private:
    T* _manager = nullptr;
};
