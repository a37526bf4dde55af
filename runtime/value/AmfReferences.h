#pragma once

#include "runtime/value/Value.h"

#include <stdexcept>

struct AmfError : std::runtime_error {
    using runtime_error::runtime_error;
};

/// What the values of a message can refer to, while it is read. It refuses what hostile messages make of that: values that hold themselves,
/// endless levels, and a few bytes that stand for billions of values.
class AmfReferences {
public:
    void countValue() { addWeight(1); }

    /// Reads something that later values can refer to. It gets its number first, since it may hold others.
    template<class Read> Value keep(Read read) {
        if (++_level > Value::MOST_LEVELS) throw AmfError("AMF: too many levels");
        size_t number = _known.size();
        size_t weightBefore = _weight;
        _known.emplace_back();
        Value value = read();
        _known[number] = {value, _weight - weightBefore};
        _level--;
        return value;
    }
    Value recall(size_t number);

private:
    struct Known {
        Value value; ///< absent until it is complete
        size_t weight = 0;
    };
    void addWeight(size_t weight) {
        constexpr size_t most = 1 << 24;
        _weight += weight;
        if (_weight > most) throw AmfError("AMF: too many values");
    }

    std::vector<Known> _known;
    size_t _level = 0;
    size_t _weight = 0; ///< values read so far, as many as they would be without references
};
