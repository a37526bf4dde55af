#pragma once

#include "runtime/value/Amf3.h"

/// Reads one AMF0 value and what it holds. Each part of it may change to AMF3.
class Amf0Reader {
public:
    explicit Amf0Reader(ByteReader& in) : _in(in), _amf3(in) {}
    Value read();

private:
    Value readFields();
    Value readKeyedList();
    Value readList();

    ByteReader& _in;
    Amf3Reader _amf3;
    AmfReferences _references;
};

void writeAmf0(ByteWriter& out, const Value& value);        ///< only bytes, which AMF0 doesn't have, change to AMF3
void writeAmf3Within0(ByteWriter& out, const Value& value); ///< changes at once, or with each item of a list
