#pragma once

#include <cstdint>
#include <initializer_list>
#include <limits>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What comes from outside and has no type yet: a message of the server, a stored setting, free fields of an event.
///
/// Absent, null, false, 0 and "" are five different things. Reading never fails: what isn't there is absent, and "3" can be read as 3.
/// A Value is a value: a copy can be changed without changing the original (copying shares until then).
class Value {
public:
    enum class Kind : uint8_t { Absent, Null, Boolean, Integer, Real, Text, List, Object, Date, Bytes };
    struct Field;
    using Bytes = std::vector<uint8_t>;

    Value() noexcept = default;
    Value(std::nullptr_t) noexcept : _kind(Kind::Null) {}
    Value(bool value) noexcept : _kind(Kind::Boolean) { _integer = value; }
    Value(int32_t value) noexcept : _kind(Kind::Integer) { _integer = value; }
    Value(uint32_t value) noexcept;
    Value(int64_t value) noexcept;
    Value(uint64_t value) noexcept;
    Value(double value) noexcept : _kind(Kind::Real) { _real = value; }
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    template<class T> Value(const T*) = delete; // a pointer is no truth value
    Value(const Value& other) noexcept;
    Value(Value&& other) noexcept;
    Value& operator=(Value other) noexcept;
    ~Value();

    static Value list(std::initializer_list<Value> items = {});
    static Value list(std::vector<Value> items);
    static Value object(std::initializer_list<std::pair<std::string_view, Value>> fields = {});
    static Value date(double millisecondsSince1970);
    static Value bytes(Bytes bytes);

    Kind kind() const { return _kind; }
    bool isAbsent() const { return _kind == Kind::Absent; }
    bool isNothing() const { return _kind <= Kind::Null; } ///< absent or null
    bool isNumber() const { return _kind == Kind::Integer || _kind == Kind::Real; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isObject() const { return _kind == Kind::Object; }
    bool is(bool value) const { return _kind == Kind::Boolean && bool(_integer) == value; } ///< "exactly false"

    // Read as something, converted as the game does: texts that hold numbers are numbers.
    bool toBool() const;           ///< false for nothing, false, 0, not-a-number and ""
    int32_t toInt() const;         ///< cut and wrapped; 0 where there is no number
    uint32_t toUint() const;       ///< cut and wrapped; 0 where there is no number
    double toReal() const;         ///< not-a-number where there is none; null is 0, absent isn't
    std::string toText() const;    ///< "" for nothing; numbers in their shortest decimal form
    std::string_view text() const; ///< the text itself, "" for every other kind
    const Bytes& toBytes() const;  ///< empty for every other kind
    int32_t toInt(int32_t ifNothing) const { return isNothing() ? ifNothing : toInt(); }
    double toReal(double ifNothing) const { return isNothing() ? ifNothing : toReal(); }
    std::string toText(std::string_view ifNothing) const { return isNothing() ? std::string(ifNothing) : toText(); }

    // Lists hold items by position and, as some servers send them, fields by name as well. Objects hold fields in their order.
    // Reading what isn't there gives an absent value. A number as a name finds the position in a list, and the field in an object.
    size_t size() const; ///< items of a list, fields of an object
    const Value& operator[](size_t position) const;
    const Value& operator[](int position) const { return position < 0 ? absent() : (*this)[size_t(position)]; }
    const Value& operator[](std::string_view name) const;
    const Value& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    bool has(std::string_view name) const; ///< a field is there, even one that holds null
    std::span<const Value> items() const;
    class Fields; ///< for (const auto& [name, value] : data.fields())
    Fields fields() const;

    // Changing. Anything that isn't a list or an object becomes one first.
    void add(Value item);
    void set(size_t position, Value item); ///< the list grows as far as needed
    void set(std::string_view name, Value value);
    Value& at(std::string_view name); ///< to be changed in place; made absent where it was lacking
    Value& at(size_t position);
    bool remove(std::string_view name);
    void removeAt(size_t position);

    /// Loose: "3" equals 3, null equals absent, true equals 1. Lists and objects are equal when their contents are.
    friend bool operator==(const Value& a, const Value& b);
    /// The same kind with the same content; whole reals and integers are the same.
    bool isSame(const Value& other) const;

    static const Value& absent();

private:
    struct TextBox;
    struct BytesBox;
    struct ListBox;
    struct ObjectBox;

    Kind _kind = Kind::Absent;
    union {
        int32_t _integer;
        double _real = 0;
        TextBox* _text;
        BytesBox* _bytes;
        ListBox* _list;
        ObjectBox* _object;
    };
};
static_assert(sizeof(Value) == 16);
