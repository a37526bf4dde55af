#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class FieldNames;

/// What comes from outside and has no type yet: a message of the server, a stored setting, free fields of an event.
///
/// Absent, null, false, 0 and "" are five different things. Reading never fails: what isn't there is absent, and "3" can be read as 3.
/// A Value is a value: a copy can be changed without changing the original (copying shares until then). What was read or copied together
/// belongs to one thread.
class Value {
public:
    enum class Kind : uint8_t { Absent, Null, Boolean, Integer, Real, Date, Text, Bytes, List, Object };
    using Bytes = std::vector<uint8_t>;

    Value() noexcept = default;
    Value(std::nullptr_t) noexcept : _kind(Kind::Null) {}
    Value(bool value) noexcept : _content{.integer = value}, _kind(Kind::Boolean) {}
    Value(int32_t value) noexcept : _content{.integer = value}, _kind(Kind::Integer) {}
    Value(uint32_t value) noexcept : Value(int64_t(value)) {}
    Value(int64_t value) noexcept; ///< a real beyond 32 bits
    Value(uint64_t value) noexcept;
    Value(double value) noexcept : _content{.real = value}, _kind(Kind::Real) {}
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    template<class T> Value(const T*) = delete; // a pointer is no truth value
    Value(const Value& other) noexcept : _content(other._content), _kind(other._kind) {
        if (isBoxed()) ++_content.box->holders;
    }
    Value(Value&& other) noexcept : _content(other._content), _kind(std::exchange(other._kind, Kind::Absent)) {}
    Value& operator=(Value other) noexcept {
        std::swap(_content, other._content);
        std::swap(_kind, other._kind);
        return *this;
    }
    ~Value() {
        if (isBoxed() && --_content.box->holders == 0) destroyBox();
    }

    static Value list(std::initializer_list<Value> items = {});
    static Value list(std::vector<Value> items);
    static Value object(std::initializer_list<std::pair<std::string_view, Value>> fields = {});
    static Value object(std::shared_ptr<FieldNames> names, std::vector<Value> values); ///< one of many that are alike
    static Value date(double millisecondsSince1970);
    static Value bytes(Bytes bytes);

    Kind kind() const { return _kind; }
    bool isAbsent() const { return _kind == Kind::Absent; }
    bool isNothing() const { return _kind <= Kind::Null; } ///< absent or null
    bool isNumber() const { return _kind == Kind::Integer || _kind == Kind::Real; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isObject() const { return _kind == Kind::Object; }
    bool is(bool value) const { return _kind == Kind::Boolean && bool(_content.integer) == value; } ///< "exactly false"

    // Read as something, converted as the game does: texts that hold numbers are numbers.
    bool toBool() const;        ///< false for nothing, false, 0, not-a-number and ""
    int32_t toInt() const;      ///< cut and wrapped; 0 where there is no number
    uint32_t toUint() const;    ///< cut and wrapped; 0 where there is no number
    double toReal() const;      ///< not-a-number where there is none; null and "" are 0, absent isn't
    std::string toText() const; ///< numbers in their shortest decimal form, "true", "false"; "" for nothing and what has no text
    std::string_view text() const { return isText() ? box<TextBox>().view() : std::string_view(); } ///< "" for every other kind
    const Bytes& toBytes() const;                                                                   ///< empty for every other kind
    int32_t toInt(int32_t ifNothing) const { return isNothing() ? ifNothing : toInt(); }
    double toReal(double ifNothing) const { return isNothing() ? ifNothing : toReal(); }
    std::string toText(std::string_view ifNothing) const { return isNothing() ? std::string(ifNothing) : toText(); }

    // Lists hold items by position and, as some servers send them, fields by name as well. Objects hold fields in their order.
    // Reading what isn't there gives an absent value. A number as a name finds the position in a list, and the field in an object.
    size_t size() const; ///< items of a list, fields of an object
    template<std::integral Position> const Value& operator[](Position position) const {
        return std::cmp_less(position, 0) ? absent() : item(size_t(position));
    }
    const Value& operator[](std::string_view name) const;
    bool has(std::string_view name) const; ///< a field is there, even one that holds null
    std::span<const Value> items() const;
    class Fields;
    Fields fields() const; ///< for (auto [name, value] : data.fields()); what has a name, in a list too

    // Changing. Anything that isn't a list or an object becomes one first.
    void add(Value item);
    void set(size_t position, Value item) { at(position) = std::move(item); }
    void set(std::string_view name, Value value) { at(name) = std::move(value); }
    Value& at(std::string_view name); ///< to be changed in place; made absent where it was lacking
    Value& at(size_t position);       ///< the same; a list grows as far as needed, up to MOST_ITEMS
    bool remove(std::string_view name);
    void removeAt(size_t position);
    static constexpr size_t MOST_ITEMS = 1 << 24;

    /// Loose: "3" equals 3, null equals absent, true equals 1. Lists and objects are equal when their contents are.
    friend bool operator==(const Value& a, const Value& b);
    /// The same kind with the same content; whole reals and integers are the same.
    bool isSame(const Value& other) const;
    friend std::ostream& operator<<(std::ostream& out, const Value& value); ///< as JSON, for people

    /// How deep lists and objects may lie in each other in data from outside. Readers refuse more.
    static constexpr size_t MOST_LEVELS = 256;
    /// The same for copies that still share what they hold; none where nothing is shared.
    const void* identity() const { return isBoxed() ? _content.box : nullptr; }

    static const Value& absent();

private:
    struct Box {
        Box() = default;
        Box(const Box&) {} // a copy starts with its own holder
        uint32_t holders = 1;
    };
    struct TextBox : Box {
        static TextBox* make(std::string_view text);
        static void operator delete(void* memory) { ::operator delete(memory); } // its characters make it larger than its class
        std::string_view view() const { return {reinterpret_cast<const char*>(this + 1), size}; }
        uint32_t size;
    };
    struct BytesBox;
    struct ListBox;
    struct ObjectBox;
    union Content {
        int64_t integer; // as wide as the rest: what is written in one piece can be copied without waiting
        double real;
        Box* box;
    };

    Value(Kind kind, Box* box) : _content{.box = box}, _kind(kind) {}
    bool isBoxed() const { return _kind >= Kind::Text; }
    template<class T> T& box() const { return static_cast<T&>(*_content.box); }
    template<class T> T& ownBox(); ///< to be changed: no other value shares it
    void destroyBox() noexcept;
    const Value& item(size_t position) const;
    template<class Equal> bool hasContentOf(const Value& other, Equal equal) const;

    Content _content{.real = 0};
    Kind _kind = Kind::Absent;
};
static_assert(sizeof(Value) == 16);

/// What has a name in an object or list, in order. Changing the original meanwhile is safe.
class Value::Fields {
public:
    struct Field {
        std::string_view name;
        const Value& value;
    };
    class Iterator {
    public:
        using difference_type = ptrdiff_t;
        using value_type = Field;
        Iterator() = default;
        Field operator*() const;
        Iterator& operator++();
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator&) const = default;

    private:
        friend Fields;
        Iterator(const ObjectBox& object, size_t position);
        const ObjectBox* _object = nullptr;
        size_t _position = 0;
    };
    bool empty() const { return _object.size() == 0; }
    Iterator begin() const;
    Iterator end() const;

private:
    friend Value;
    Value _object;
};
