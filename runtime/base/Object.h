#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

class Object;

/// Thrown where an empty reference is followed: a missing object ends the handler that missed it, and nothing else.
struct EmptyReference : std::logic_error {
    explicit EmptyReference(const std::type_info& type);
};

/// What weak references hold on to.
struct ObjectLife {
    const Object* object; // none once it is destroyed
    uint32_t watchers;
};

/// An object that is counted. When the last `Ref` lets go it counts as gone; if that happens in a turn, it is destroyed after that turn, so
/// a handler may drop its own object and go on for its last lines, or hold it again: a child may be taken off and put elsewhere.
/// Made with `make<T>()`; as a local variable it lives as long as its scope.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void hold() const { ++_holders; }
    void release() const;
    bool isHeld() const { return _holders > 0; }
    ObjectLife* life() const; ///< for weak references

protected:
    Object() = default;

private:
    friend class Turn;
    void endLife() const;          // nobody finds it any more
    mutable uint32_t _holders = 1; // whoever makes an object is its first holder
    mutable bool _isBuried = false;
    mutable ObjectLife* _life = nullptr;
};

/// A counted reference. Following an empty one is an error, never undefined behaviour.
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object) {
        if (_object) _object->hold();
    }
    Ref(const Ref& other) : Ref(other._object) {}
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template<class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
    ~Ref() {
        if (_object) _object->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    T* get() const { return _object; }
    T& operator*() const {
        if (!_object) throw EmptyReference(typeid(T));
        return *_object;
    }
    T* operator->() const { return &**this; }
    explicit operator bool() const { return _object; }
    template<class U> bool operator==(const Ref<U>& other) const { return _object == other.get(); }
    bool operator==(const T* other) const { return _object == other; }

    /// Takes over an object that counts one holder already.
    static Ref adopt(T* object) {
        Ref ref;
        ref._object = object;
        return ref;
    }

private:
    T* _object = nullptr;
};

/// A reference that doesn't keep its object: `get()` answers nothing once the last holder has let go.
template<class T> class Weak {
public:
    Weak() = default;
    Weak(T* object) : _life(object ? object->life() : nullptr), _object(object) { watch(); }
    Weak(const Ref<T>& object) : Weak(object.get()) {}
    Weak(const Weak& other) : _life(other._life), _object(other._object) { watch(); }
    Weak(Weak&& other) noexcept : _life(std::exchange(other._life, nullptr)), _object(other._object) {}
    ~Weak() {
        if (_life && --_life->watchers == 0) delete _life;
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(_life, other._life);
        std::swap(_object, other._object);
        return *this;
    }

    T* get() const { return !isDestroyed() && _life->object->isHeld() ? _object : nullptr; }
    explicit operator bool() const { return get(); }
    T* operator->() const { return &*Ref<T>(get()); }
    bool isSameAs(const Weak& other) const { return _life == other._life; } ///< also true for the same object that has gone
    bool isDestroyed() const { return !_life || !_life->object; }           ///< gone for good

private:
    void watch() {
        if (_life) ++_life->watchers;
    }
    ObjectLife* _life = nullptr;
    T* _object = nullptr;
};

/// Makes a counted object. A type may prepare its making: designed clips fetch their design.
template<class T, class... Arguments> Ref<T> make(Arguments&&... arguments) {
    if constexpr (requires { T::prepare(typeid(T)); }) T::prepare(typeid(T));
    return Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}
