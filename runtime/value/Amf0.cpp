/*
 * Reads and writes values in AMF0, where a marker byte tells the kind of what follows. The reader
 * chooses by the marker and calls itself for fields and items; what can be referred to later is
 * read inside _references.keep, which numbers it before its contents. The writer puts out no
 * references of AMF0's own, so an object held twice is written twice. Both sides change to AMF3
 * behind the marker AMF3.
 */
#include "runtime/value/Amf0.h"

namespace {

// The numbers belong to the format. Those without a value count on from the one before: ABSENT is
// 6, LONG_TEXT 12 and AMF3 17.
enum Marker : uint8_t {
    REAL,
    BOOLEAN,
    TEXT,
    OBJECT,
    NOTHING = 5,
    ABSENT,
    REFERENCE,
    KEYED_LIST,
    END_OF_FIELDS,
    LIST,
    DATE,
    LONG_TEXT,
    TYPED_OBJECT = 16,
    AMF3
};

} // namespace

Value Amf0Reader::read() {
    _references.countValue();
    uint8_t marker = _in.byte();
    switch (marker) {
    case REAL:
        return _in.real();
    case BOOLEAN:
        return _in.flag();
    case TEXT:
        return _in.text();
    case OBJECT:
        return _references.keep([this] { return readFields(); });
    case NOTHING:
        return nullptr;
    case ABSENT:
        return {};
    case REFERENCE:
        return _references.recall(_in.uint16());
    case KEYED_LIST:
        return _references.keep([this] { return readKeyedList(); });
    case LIST:
        return _references.keep([this] { return readList(); });
    case DATE: {
        Value date = Value::date(_in.real());
        _in.uint16(); // a time zone that nobody sets
        return date;
    }
    case LONG_TEXT:
        return _in.text(_in.uint32());
    case TYPED_OBJECT:
        _in.text();
        return _references.keep([this] { return readFields(); });
    case AMF3:
        // One reader serves every AMF3 part met here, so a later part can refer to texts and
        // objects of an earlier one.
        return _amf3.read();
    default:
        throw AmfError("AMF: unknown kind " + std::to_string(marker));
    }
}

Value Amf0Reader::readFields() {
    Value object = Value::object();
    for (std::string_view name = _in.text(); !name.empty(); name = _in.text()) object.set(name, read());
    // An empty name and this marker end the fields together, as the bytes 0, 0, 9.
    if (_in.byte() != END_OF_FIELDS) throw AmfError("AMF: a field without a name");
    return object;
}

Value Amf0Reader::readKeyedList() {
    _in.uint32(); // a hint for the size
    Value list = Value::list();
    for (auto [name, value] : readFields().fields()) list.set(name, value);
    return list;
}

Value Amf0Reader::readList() {
    std::vector<Value> items;
    // The count may claim more than there is. Nothing is reserved for it, and read() throws once
    // the data ends.
    for (uint32_t count = _in.uint32(); count > 0; count--) items.push_back(read());
    return Value::list(std::move(items));
}

namespace {

void writeText(ByteWriter& out, std::string_view text) {
    if (text.size() <= UINT16_MAX) {
        out.byte(TEXT);
        out.text(text);
    } else {
        out.byte(LONG_TEXT);
        out.uint32(uint32_t(text.size()));
        out.raw(text);
    }
}

// Names have no marker and no long form, so one beyond 65535 bytes makes out.text throw a
// length_error.
void writeField(ByteWriter& out, std::string_view name, const Value& value) {
    if (name.empty()) return; // it would end the fields
    out.text(name);
    writeAmf0(out, value);
}

void writeFields(ByteWriter& out, const Value& value) {
    for (auto [name, field] : value.fields()) writeField(out, name, field);
    out.text("");
    out.byte(END_OF_FIELDS);
}

// Named fields need the keyed form, in which items go under their positions. Two items and a field
// "a" become the count 2, then "0", "1" and "a"; the count leaves out the named ones.
void writeList(ByteWriter& out, const Value& list) {
    bool hasNames = !list.fields().empty();
    out.byte(hasNames ? KEYED_LIST : LIST);
    out.uint32(uint32_t(list.size()));
    for (size_t i = 0; i < list.size(); i++) {
        if (hasNames) {
            writeField(out, std::to_string(i), list[i]);
        } else {
            writeAmf0(out, list[i]);
        }
    }
    if (hasNames) writeFields(out, list);
}

} // namespace

void writeAmf0(ByteWriter& out, const Value& value) {
    switch (value.kind()) {
    case Value::Kind::Absent:
        return out.byte(ABSENT);
    case Value::Kind::Null:
        return out.byte(NOTHING);
    case Value::Kind::Boolean:
        out.byte(BOOLEAN);
        return out.flag(value.toBool());
    case Value::Kind::Integer:
    case Value::Kind::Real:
        // AMF0 has one kind of number, so integers are written as doubles too.
        out.byte(REAL);
        return out.real(value.toReal());
    case Value::Kind::Date:
        out.byte(DATE);
        out.real(value.toReal());
        return out.uint16(0); // no time zone
    case Value::Kind::Text:
        return writeText(out, value.text());
    case Value::Kind::Bytes:
        return writeAmf3Within0(out, value);
    case Value::Kind::List:
        return writeList(out, value);
    case Value::Kind::Object:
        out.byte(OBJECT);
        return writeFields(out, value);
    }
}

void writeAmf3Within0(ByteWriter& out, const Value& value) {
    Amf3Writer amf3(out);
    bool isPlainList = value.isList() && value.fields().empty();
    // The list itself stays AMF0 and its items change one by one. They share one writer, so later
    // items can refer back to earlier ones.
    if (isPlainList) {
        out.byte(LIST);
        out.uint32(uint32_t(value.size()));
    }
    for (const Value& item : isPlainList ? value.items() : std::span(&value, 1)) {
        out.byte(AMF3);
        amf3.write(item);
    }
}
