#pragma once

#include "runtime/value/AmfReferences.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/ValueBuilder.h"

#include <deque>
#include <optional>
#include <unordered_map>

/// The first AMF3 value in the data; what lies behind it is ignored. Throws an AmfError or EndOfData.
Value readAmf3(std::span<const uint8_t> data);

/// Objects are written as anonymous ones, numbers as integers where they are whole and have at most 29 bits.
Value::Bytes writeAmf3(const Value& value);

/// Reads values that may refer to what came before them. Class names are dropped.
class Amf3Reader {
public:
    explicit Amf3Reader(ByteReader& in) : _in(in) {}
    Value read();

private:
    /// The form of an object: the names of its first fields, and whether further ones follow with their names.
    struct Traits {
        std::vector<const Value*> names;
        bool isDynamic;
    };

    uint32_t readUint29();
    const Value& readText() { return textFor(readUint29()); }
    const Value& textFor(uint32_t head);
    const Value& readNewText(uint32_t head);
    Value readShared(uint8_t marker);
    Value readList(uint32_t head);
    Value readObject(uint32_t head);
    size_t readTraits(uint32_t head);
    void readNamedFields();
    template<class Read> Value readOrRecall(Read read);
    size_t checkedCount(uint32_t count) const;

    ByteReader& _in;
    ValueBuilder _builder;
    std::deque<Value> _textStorage; // where they keep their places
    std::vector<const Value*> _texts;
    const Value _emptyText = "";
    AmfReferences _references;
    std::vector<Traits> _traits;
};

/// Writes values that refer to what came before them. They must live until the last one is written.
class Amf3Writer {
public:
    explicit Amf3Writer(ByteWriter& out) : _out(out) {}
    void write(const Value& value);

private:
    void writeNumber(double number);
    void writeUint29(uint32_t number);
    void writeHead(size_t size);
    void writeText(std::string_view text);
    void writeContainer(const Value& value);
    void writeList(const Value& list);
    void writeObject(const Value& object);
    void writeFixedObject(const Value& object);
    void writeNamedFields(const Value& value);
    bool refersBack(const Value& value);

    ByteWriter& _out;
    std::unordered_map<std::string_view, uint32_t> _texts;
    std::unordered_map<const void*, uint32_t> _known;
    uint32_t _knownCount = 0;
    std::optional<uint32_t> _anonymous; ///< the number of the class that has no name and any fields
    uint32_t _traitsCount = 0;
    size_t _level = 0;
};
