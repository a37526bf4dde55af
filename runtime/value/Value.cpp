/*
 * Holds the untyped value: numbers, booleans and dates lie in the value itself, while texts,
 * bytes, lists and objects lie in a heap box that counts its holders. Reading goes straight to the
 * box and falls back to one shared absent value. Changing goes through ownBox, which first copies
 * a box that others hold. A list keeps its items by position and other fields in an object beside
 * them; an object keeps its values parallel to a table of names that several objects may share.
 */
#include "runtime/value/Value.h"

#include "runtime/value/FieldNames.h"
#include "runtime/value/Numbers.h"

#include <charconv>
#include <stdexcept>

namespace {

/// "12" is the name of a position, "012" and "1.0" aren't.
std::optional<size_t> positionNamed(std::string_view name) {
    // Eight digits at most, so "123456789" is an ordinary name. The second zero rule gives each
    // position exactly one name.
    if (name.empty() || name.size() > 8 || (name[0] == '0' && name.size() > 1)) return {};
    size_t position = 0;
    auto [end, error] = std::from_chars(name.begin(), name.end(), position);
    return end == name.end() && error == std::errc() ? std::optional(position) : std::nullopt;
}

} // namespace

// Header and characters share one allocation, the characters starting right behind the header.
// There is no closing zero, so the stored size is the one sign of where the text ends.
Value::TextBox* Value::TextBox::make(std::string_view text) {
    if (text.size() > UINT32_MAX) throw std::length_error("a text of 4 GB");
    auto* box = new (::operator new(sizeof(TextBox) + text.size())) TextBox;
    box->size = uint32_t(text.size());
    std::ranges::copy(text, reinterpret_cast<char*>(box + 1));
    return box;
}

struct Value::BytesBox : Box {
    explicit BytesBox(Bytes bytes) : bytes(std::move(bytes)) {}
    Bytes bytes;
};

// The value at a position belongs to the name at the same position. The table may hold more names
// than there are values, because others that share it have more fields; a name found at or past
// the end of the values counts as lacking. Removed fields stay as gaps so that later positions
// still fit.
struct Value::ObjectBox : Box {
    ObjectBox(std::shared_ptr<FieldNames> names, std::vector<Value> values) : names(std::move(names)), values(std::move(values)) {}

    const Value& operator[](std::string_view name) const {
        size_t position = names->find(name);
        return position < values.size() ? values[position] : absent();
    }
    bool has(std::string_view name) const { return names->find(name) < values.size(); }

    Value& at(std::string_view name) {
        size_t count = values.size();
        bool hasSpareNames = count < names->size();
        // Objects filled in the same order keep sharing one table: with names x, y and a value for
        // x alone, asking for y only appends a value.
        if (hasSpareNames && (*names)[count] == name) return values.emplace_back();
        if (size_t position = names->find(name); position < count) return values[position];
        // A new name must land at the position of the new value. With names x, y and one value, z
        // would become the third name but the second value, so the spare y is dropped in a table
        // of its own first.
        if (hasSpareNames) takeOwnNames();
        // The table may still be shared here. Others don't notice the longer table, since they
        // look no further than their own values.
        names->add(name);
        return values.emplace_back();
    }

    bool remove(std::string_view name) {
        if (!has(name)) return false;
        // Removing the name from a shared table would take the field from the other objects too.
        // The position is looked up only afterwards, because the new table closes gaps.
        if (names.use_count() > 1) takeOwnNames();
        size_t position = names->find(name);
        names->remove(position);
        values[position] = {};
        // Closes the gaps once they are more than half: of 4 values, the third removal does it.
        if (++removed > values.size() / 2) takeOwnNames();
        return true;
    }

    /// Only those that are left.
    void takeOwnNames() {
        auto own = std::make_shared<FieldNames>();
        std::vector<Value> left;
        // The loop ends with the values, so spare names are left behind as well.
        for (size_t i = 0; i < values.size(); i++) {
            if (names->isRemoved(i)) continue;
            own->add(names->all()[i]);
            left.push_back(std::move(values[i]));
        }
        names = std::move(own);
        values = std::move(left);
        removed = 0;
    }

    std::shared_ptr<FieldNames> names;
    std::vector<Value> values;
    size_t removed = 0; // so many gaps are among the values
};

struct Value::ListBox : Box {
    explicit ListBox(std::vector<Value> items) : items(std::move(items)) {}

    Value& at(size_t position) {
        if (position >= MOST_ITEMS) throw std::length_error("position " + std::to_string(position) + " in a list");
        // Skipped positions become absent items. After each new one, items that were waiting by
        // name move in, so the list may end up longer than asked for.
        while (items.size() <= position) {
            items.emplace_back();
            takeNamedItems();
        }
        return items[position];
    }
    /// Far positions may have been set by name before the list reached them.
    void takeNamedItems() {
        if (named.size() == 0) return;
        // With 3 items and the names "3" and "4" waiting, both move over in turn. The name is
        // recomputed only in the condition, so the removal still uses the one just copied.
        for (std::string next; next = std::to_string(items.size()), named.has(next); named.remove(next)) items.push_back(named[next]);
    }

    std::vector<Value> items;
    Value named; // absent, or an object that never names a position up to the size of the list
};

// An Integer never holds more than 32 bits, which toInt relies on when it narrows. Larger numbers
// become reals and are exact only up to 2^53.
Value::Value(int64_t value) noexcept : _kind(Kind::Integer) {
    if (std::in_range<int32_t>(value)) {
        _content.integer = value;
    } else {
        *this = double(value);
    }
}

Value::Value(uint64_t value) noexcept : Value(double(value)) {
    if (std::in_range<int32_t>(value)) *this = int32_t(value);
}

Value::Value(std::string_view text) : Value(Kind::Text, TextBox::make(text)) {}

Value Value::list(std::initializer_list<Value> items) { return list(std::vector(items)); }
Value Value::list(std::vector<Value> items) { return {Kind::List, new ListBox(std::move(items))}; }
Value Value::bytes(Bytes bytes) { return {Kind::Bytes, new BytesBox(std::move(bytes))}; }

Value Value::object(std::initializer_list<std::pair<std::string_view, Value>> fields) {
    auto* box = new ObjectBox(std::make_shared<FieldNames>(), {});
    // From here on the value owns the box and frees it if a later step throws.
    Value object(Kind::Object, box);
    box->values.reserve(fields.size());
    // A name given twice keeps its first place and gets the last value.
    for (const auto& [name, value] : fields) box->at(name) = value;
    return object;
}

// The values must be in the order of the names. Fewer values than names are allowed: the remaining
// fields are absent.
Value Value::object(std::shared_ptr<FieldNames> names, std::vector<Value> values) {
    return {Kind::Object, new ObjectBox(std::move(names), std::move(values))};
}

Value Value::date(double millisecondsSince1970) {
    Value date = millisecondsSince1970;
    // Stored like a real, but the other kind keeps isNumber from being true for it.
    date._kind = Kind::Date;
    return date;
}

const Value& Value::absent() {
    static const Value value;
    return value;
}

// Box has no virtual destructor, so the kind must choose the type to delete. A new boxed kind
// needs a case here, or its box is never freed.
void Value::destroyBox() noexcept {
    switch (_kind) {
    case Kind::Text:
        delete &box<TextBox>();
        break;
    case Kind::Bytes:
        delete &box<BytesBox>();
        break;
    case Kind::List:
        delete &box<ListBox>();
        break;
    case Kind::Object:
        delete &box<ObjectBox>();
        break;
    default:
        break;
    }
}

template<class T> T& Value::ownBox() {
    if (_content.box->holders > 1) {
        // The copy is made before the count goes down, so a failed allocation changes nothing. It
        // is shallow: values inside only gain a holder and are copied when they are changed
        // themselves.
        auto* copy = new T(box<T>());
        _content.box->holders--;
        _content.box = copy;
    }
    return box<T>();
}

bool Value::toBool() const {
    switch (_kind) {
    case Kind::Absent:
    case Kind::Null:
        return false;
    case Kind::Boolean:
    case Kind::Integer:
        return _content.integer;
    case Kind::Real:
        return _content.real != 0 && !std::isnan(_content.real);
    case Kind::Text:
        // Only the length counts: "0" and "false" are true.
        return !text().empty();
    default:
        return true;
    }
}

int32_t Value::toInt() const { return _kind == Kind::Integer ? int32_t(_content.integer) : toInt32(toReal()); }
uint32_t Value::toUint() const { return toUint32(toReal()); }

double Value::toReal() const {
    switch (_kind) {
    case Kind::Null:
        return 0;
    case Kind::Boolean:
    case Kind::Integer:
        return double(_content.integer);
    case Kind::Real:
    case Kind::Date:
        return _content.real;
    case Kind::Text:
        // Just the empty text is 0; one of blanks alone holds no number and gives not-a-number.
        return text().empty() ? 0 : parseNumber(text()).value_or(NOT_SET);
    default:
        return NOT_SET;
    }
}

std::string Value::toText() const {
    switch (_kind) {
    case Kind::Boolean:
        return _content.integer ? "true" : "false";
    case Kind::Integer:
        return std::to_string(_content.integer);
    case Kind::Real:
        return numberText(_content.real);
    default:
        return std::string(text());
    }
}

const Value::Bytes& Value::toBytes() const {
    static const Bytes none;
    return _kind == Kind::Bytes ? box<BytesBox>().bytes : none;
}

size_t Value::size() const {
    if (isList()) return box<ListBox>().items.size();
    // Gaps of removed fields don't count, so this can be less than the highest position in use.
    // Named fields of a list aren't counted either.
    return isObject() ? box<ObjectBox>().values.size() - box<ObjectBox>().removed : 0;
}

const Value& Value::item(size_t position) const {
    if (isList() && position < size()) return box<ListBox>().items[position];
    // The named part is absent or an object, so this goes one step deeper at most.
    if (isList()) return box<ListBox>().named.item(position);
    return isObject() ? box<ObjectBox>()[std::to_string(position)] : absent();
}

const Value& Value::operator[](std::string_view name) const {
    if (isObject()) return box<ObjectBox>()[name];
    if (!isList()) return absent();
    // In a list of 3, "1" finds an item, while "01" and "7" are looked up among the names.
    if (auto position = positionNamed(name); position && *position < size()) return item(*position);
    return box<ListBox>().named[name];
}

bool Value::has(std::string_view name) const {
    if (isObject()) return box<ObjectBox>().has(name);
    if (!isList()) return false;
    auto position = positionNamed(name);
    return (position && *position < size()) || box<ListBox>().named.has(name);
}

std::span<const Value> Value::items() const {
    if (!isList()) return {};
    return box<ListBox>().items;
}

void Value::add(Value item) {
    if (isObject()) throw std::logic_error("an item is added to an object");
    // The position after the last item is never waiting among the names, so this makes exactly
    // that item, and perhaps moves in those waiting behind it.
    at(size()) = std::move(item);
}

Value& Value::at(size_t position) {
    if (isObject()) return ownBox<ObjectBox>().at(std::to_string(position));
    if (!isList()) *this = list();
    return ownBox<ListBox>().at(position);
}

Value& Value::at(std::string_view name) {
    if (!isObject() && !isList()) *this = object();
    if (isObject()) return ownBox<ObjectBox>().at(name);
    // A far position stays a name: a short message must not make a long list.
    if (auto position = positionNamed(name); position && *position <= size()) return at(*position);
    return ownBox<ListBox>().named.at(name);
}

bool Value::remove(std::string_view name) {
    // Asked first so that a name that is lacking doesn't copy a shared box.
    if (!has(name)) return false;
    if (isObject()) return ownBox<ObjectBox>().remove(name);
    if (auto position = positionNamed(name); position && *position < size()) {
        removeAt(*position);
        return true;
    }
    return ownBox<ListBox>().named.remove(name);
}

void Value::removeAt(size_t position) {
    if (!isList() || position >= size()) return;
    auto& items = ownBox<ListBox>().items;
    // Later items move down by one. Positions kept by name don't move; they lay beyond the longer
    // list and so lie beyond the shorter one.
    items.erase(items.begin() + ptrdiff_t(position));
}

Value::Fields Value::fields() const {
    Fields fields;
    // This copy holds the box, so changing the original meanwhile gives the original a new one.
    // Iterators point into the box and need the Fields to live as long as they do.
    fields._object = isList() ? box<ListBox>().named : *this;
    return fields;
}

Value::Fields::Iterator Value::Fields::begin() const { return _object.isObject() ? Iterator(_object.box<ObjectBox>(), 0) : Iterator(); }

Value::Fields::Iterator Value::Fields::end() const {
    return _object.isObject() ? Iterator(_object.box<ObjectBox>(), _object.box<ObjectBox>().values.size()) : Iterator();
}

Value::Fields::Iterator::Iterator(const ObjectBox& object, size_t position) : _object(&object), _position(position) {
    while (_position < object.values.size() && object.names->isRemoved(_position)) _position++;
}

Value::Fields::Iterator& Value::Fields::Iterator::operator++() { return *this = Iterator(*_object, _position + 1); }
Value::Fields::Field Value::Fields::Iterator::operator*() const { return {(*_object->names)[_position], _object->values[_position]}; }

/// Whether the contents are equal, by a rule for what they hold.
template<class Equal> bool Value::hasContentOf(const Value& other, Equal equal) const {
    // Copies that still share a box needn't be walked through.
    if (_content.box == other._content.box) return true;
    if (isText()) return text() == other.text();
    if (_kind == Kind::Bytes) return toBytes() == other.toBytes();
    // For objects both spans are empty and only the count decides here. With equal counts, finding
    // each field in the other is enough, whatever the order.
    if (size() != other.size() || !std::ranges::equal(items(), other.items(), equal)) return false;
    if (isList()) return equal(box<ListBox>().named, other.box<ListBox>().named);
    return std::ranges::all_of(fields(), [&](const auto& field) { return other.has(field.name) && equal(field.value, other[field.name]); });
}

bool operator==(const Value& a, const Value& b) {
    // Comes first because null reads as 0 and would otherwise equal 0 and false.
    if (a.isNothing() || b.isNothing()) return a.isNothing() && b.isNothing();
    // Two texts are compared by their characters: "1" and "1.0" differ, though each equals the
    // number 1.
    if (a._kind == b._kind && a.isBoxed()) return a.hasContentOf(b, std::equal_to<Value>());
    return a.toReal() == b.toReal();
}

bool Value::isSame(const Value& other) const {
    if (isNumber() && other.isNumber()) return toReal() == other.toReal();
    if (_kind != other._kind) return false;
    if (isBoxed()) return hasContentOf(other, [](const Value& a, const Value& b) { return a.isSame(b); });
    // Booleans and dates are left for the comparison. Absent needs the first test, since it reads
    // as not-a-number, which doesn't equal itself.
    return isNothing() || toReal() == other.toReal();
}
