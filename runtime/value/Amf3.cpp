/*
 * Reads and writes values in AMF3, where texts, shared values and the forms of objects are
 * numbered as they appear and can later be named by that number. The reader keeps them in _texts,
 * _references and _traits; the writer counts them in _texts, _knownCount and _traitsCount. Both
 * must give out numbers at the same moments, or references lead to the wrong thing. Heads are
 * numbers of up to 29 bits whose lowest bit tells something new from a reference. Parts of lists
 * and objects gather in one _builder, from a mark taken at their start.
 */
#include "runtime/value/Amf3.h"

#include "runtime/value/Numbers.h"

namespace {

enum Marker : uint8_t { ABSENT, NOTHING, FALSE, TRUE, INTEGER, REAL, TEXT, DATE = 8, LIST, OBJECT, BYTES = 12 };

// What the lowest bits of an object's head say.
constexpr uint32_t IS_NEW = 1, HAS_NEW_TRAITS = 2, ENCODES_ITSELF = 4, IS_DYNAMIC = 8;

// The head of a new text of length 0, which is 0 << 1 | 1. Such a text gets no number, neither
// when reading nor when writing.
constexpr uint32_t EMPTY_TEXT = IS_NEW;
constexpr uint32_t LARGEST = (1 << 29) - 1;

} // namespace

Value readAmf3(std::span<const uint8_t> data) {
    ByteReader in(data);
    return Amf3Reader(in).read();
}

Value::Bytes writeAmf3(const Value& value) {
    ByteWriter out;
    Amf3Writer(out).write(value);
    return out.take();
}

Value Amf3Reader::read() {
    _references.countValue();
    uint8_t marker = _in.byte();
    switch (marker) {
    case ABSENT:
        return {};
    case NOTHING:
        return nullptr;
    case FALSE:
        return false;
    case TRUE:
        return true;
    case INTEGER:
        // For example 0x1FFFFFFF becomes 0xFFFFFFF8, and shifting that back as a signed number
        // gives -1.
        return int32_t(readUint29() << 3) >> 3; // the highest of 29 bits is the sign
    case REAL:
        return _in.real();
    case TEXT:
        return readText();
    default:
        return readShared(marker);
    }
}

/// What later values can refer to.
Value Amf3Reader::readShared(uint8_t marker) {
    switch (marker) {
    case DATE:
        // The head of a new date carries nothing more, so its other bits are ignored.
        return readOrRecall([this](uint32_t) { return Value::date(_in.real()); });
    case LIST:
        return readOrRecall([this](uint32_t head) { return readList(head); });
    case OBJECT:
        return readOrRecall([this](uint32_t head) { return readObject(head); });
    case BYTES:
        return readOrRecall([this](uint32_t head) {
            auto bytes = _in.raw(head >> 1);
            return Value::bytes({bytes.begin(), bytes.end()});
        });
    default:
        throw AmfError("AMF: unknown kind " + std::to_string(marker));
    }
}

// Seven bits come from each of the first three bytes, whose highest bit says that another follows,
// and eight from a fourth. The bytes 0x81 0x00 give 1 << 7 | 0, which is 128.
inline uint32_t Amf3Reader::readUint29() {
    uint32_t number = _in.byte();
    if (number < 0x80) return number; // nearly always
    number &= 0x7F;
    for (int i = 0; i < 2; i++) {
        uint8_t part = _in.byte();
        number = number << 7 | (part & 0x7F);
        if (part < 0x80) return number;
    }
    return number << 8 | _in.byte(); // the fourth byte has no flag
}

// Takes a head that was already read, because readNamedFields must first compare it with the end.
inline const Value& Amf3Reader::textFor(uint32_t head) {
    if (head & IS_NEW) return readNewText(head);
    if (head >> 1 >= _texts.size()) throw AmfError("AMF: a reference to no text");
    return *_texts[head >> 1];
}

const Value& Amf3Reader::readNewText(uint32_t head) {
    if (head == EMPTY_TEXT) return _emptyText;
    // A deque leaves its elements in place when it grows at the end, so the pointers in _texts and
    // in the names of Traits stay valid.
    return *_texts.emplace_back(&_textStorage.emplace_back(_in.text(head >> 1)));
}

// An even head is a reference: 6 recalls number 3. For something new, keep gives out the number
// before the contents are read, so a container's number is lower than those of what it holds.
template<class Read> Value Amf3Reader::readOrRecall(Read read) {
    uint32_t head = readUint29();
    if (!(head & IS_NEW)) return _references.recall(head >> 1);
    return _references.keep([&] { return read(head); });
}

Value Amf3Reader::readList(uint32_t head) {
    size_t count = checkedCount(head >> 1);
    size_t start = _builder.mark();
    readNamedFields();
    Value named;
    // Named fields come before the items in the data, but both are built from the same start. So
    // the fields first become an object of their own and are set on the finished list.
    if (_builder.mark() > start) named = _builder.objectSince(start);
    for (size_t i = 0; i < count; i++) _builder.put(read());
    Value list = _builder.listSince(start);
    for (auto [name, value] : named.fields()) list.set(name, value);
    return list;
}

// The values of the fixed fields come in the order of the names in the form, without repeating
// them. Further fields follow with their names if the form is dynamic.
Value Amf3Reader::readObject(uint32_t head) {
    size_t traits = readTraits(head);
    size_t start = _builder.mark();
    for (size_t i = 0; i < _traits[traits].names.size(); i++) {
        _builder.name(*_traits[traits].names[i]);
        _builder.put(read());
    }
    if (_traits[traits].isDynamic) readNamedFields();
    return _builder.objectSince(start);
}

/// Answers their number: reading the fields may move them.
size_t Amf3Reader::readTraits(uint32_t head) {
    if (!(head & HAS_NEW_TRAITS)) {
        // Head 5, binary 101, is a new object of the known form number 1.
        if (head >> 2 >= _traits.size()) throw AmfError("AMF: a reference to no class");
        return head >> 2;
    }
    if (head & ENCODES_ITSELF) throw AmfError("AMF: an object with its own encoding");
    // It must be read though nobody uses it: it may take a number among the texts, and the names
    // of the fields lie behind it.
    readText(); // the name of the class
    Traits traits{{}, bool(head & IS_DYNAMIC)};
    // Head 35 is 2 << 4 | 3, a new form with two names and no further fields.
    for (size_t count = checkedCount(head >> 4); count > 0; count--) traits.names.push_back(&readText());
    _traits.push_back(std::move(traits));
    return _traits.size() - 1;
}

void Amf3Reader::readNamedFields() {
    for (uint32_t head = readUint29(); head != EMPTY_TEXT; head = readUint29()) {
        _builder.name(textFor(head));
        _builder.put(read());
    }
}

/// Everything takes a byte at least, so a count beyond the data is wrong.
size_t Amf3Reader::checkedCount(uint32_t count) const {
    if (count > _in.left()) throw EndOfData();
    return count;
}

void Amf3Writer::write(const Value& value) {
    switch (value.kind()) {
    case Value::Kind::Absent:
        return _out.byte(ABSENT);
    case Value::Kind::Null:
        return _out.byte(NOTHING);
    case Value::Kind::Boolean:
        return _out.byte(value.toBool() ? TRUE : FALSE);
    case Value::Kind::Integer:
    case Value::Kind::Real:
        return writeNumber(value.toReal());
    case Value::Kind::Text:
        _out.byte(TEXT);
        return writeText(value.text());
    case Value::Kind::Date:
        _out.byte(DATE);
        break;
    case Value::Kind::Bytes:
        _out.byte(BYTES);
        break;
    case Value::Kind::List:
        _out.byte(LIST);
        break;
    case Value::Kind::Object:
        _out.byte(OBJECT);
        break;
    }
    // Dates, bytes, lists and objects each take a number here, before their contents, just as
    // readOrRecall does it.
    if (refersBack(value)) return;
    if (value.isList() || value.isObject()) return writeContainer(value);
    writeHead(value.toBytes().size()); // none for a date
    if (value.kind() == Value::Kind::Date) return _out.real(value.toReal());
    _out.raw(value.toBytes());
}

void Amf3Writer::writeContainer(const Value& value) {
    if (++_level > Value::MOST_LEVELS) throw AmfError("AMF: too many levels"); // nobody would read them
    value.isList() ? writeList(value) : writeObject(value);
    _level--;
}

void Amf3Writer::writeNumber(double number) {
    auto whole = wholeNumber(number);
    // An integer has 29 bits with its sign, so it reaches from -268435456 to 268435455. The mask
    // below turns -1 into 0x1FFFFFFF; other numbers go out as doubles.
    if (whole && *whole >= -(1 << 28) && *whole < 1 << 28) {
        _out.byte(INTEGER);
        writeUint29(uint32_t(*whole) & LARGEST);
    } else {
        _out.byte(REAL);
        _out.real(number);
    }
}

void Amf3Writer::writeUint29(uint32_t number) {
    if (number < 1 << 21) {
        for (int shift = 14; shift > 0; shift -= 7) {
            // Leading groups of zeros are left out. 200 is 1 * 128 + 72 and becomes 0x81 0x48.
            if (number >> shift) _out.byte(uint8_t(number >> shift | 0x80));
        }
        _out.byte(number & 0x7F);
    } else {
        // Three groups of seven bits with the flag, from bit 22, 15 and 8 on, leave eight bits for
        // the last byte.
        for (int shift = 22; shift >= 8; shift -= 7) _out.byte(uint8_t(number >> shift | 0x80));
        _out.byte(uint8_t(number)); // the fourth byte has no flag
    }
}

/// Of something new with this many characters, bytes or items.
void Amf3Writer::writeHead(size_t size) {
    // One of the 29 bits says that it is new, so 28 remain for the size.
    if (size > LARGEST >> 1) throw std::length_error("AMF: a size of " + std::to_string(size));
    writeUint29(uint32_t(size) << 1 | IS_NEW);
}

void Amf3Writer::writeText(std::string_view text) {
    if (!text.empty()) {
        // The map's size is taken before the text goes in, so the first one gets 0. The keys are
        // views of the caller's texts, which is why the values must outlive the writer's work.
        auto [known, isNew] = _texts.try_emplace(text, uint32_t(_texts.size()));
        if (!isNew) return writeUint29(known->second << 1);
    }
    writeHead(text.size());
    _out.raw(text);
}

bool Amf3Writer::refersBack(const Value& value) {
    uint32_t number = _knownCount;
    // A value without an identity can't be found again, but it still takes a number, since the
    // reader gives it one. Therefore _knownCount counts apart from the size of _known.
    if (value.identity()) number = _known.try_emplace(value.identity(), number).first->second;
    if (number < _knownCount) {
        writeUint29(number << 1);
        return true;
    }
    _knownCount++;
    return false;
}

void Amf3Writer::writeList(const Value& list) {
    writeHead(list.size());
    writeNamedFields(list);
    for (const Value& item : list.items()) write(item);
}

void Amf3Writer::writeObject(const Value& object) {
    if (object.has("")) return writeFixedObject(object);
    if (_anonymous) {
        writeUint29(*_anonymous << 2 | IS_NEW);
    } else {
        // Fixed forms take numbers as well, so this isn't always 0. After one fixed object it is
        // 1, and later anonymous objects begin with head 5.
        _anonymous = _traitsCount++;
        writeUint29(IS_DYNAMIC | HAS_NEW_TRAITS | IS_NEW);
        writeText("");
    }
    writeNamedFields(object);
}

/// An empty name ends the fields that follow with their names, so an object that has one names all of them first.
void Amf3Writer::writeFixedObject(const Value& object) {
    // Each such object brings a form of its own that is not referred to again, yet it has to be
    // counted to keep later numbers right.
    _traitsCount++;
    writeUint29(uint32_t(object.size()) << 4 | HAS_NEW_TRAITS | IS_NEW);
    writeText("");
    for (auto [name, value] : object.fields()) writeText(name);
    for (auto [name, value] : object.fields()) write(value);
}

void Amf3Writer::writeNamedFields(const Value& value) {
    for (auto [name, field] : value.fields()) {
        if (name.empty()) continue; // lists can't have it here
        writeText(name);
        write(field);
    }
    writeText("");
}
