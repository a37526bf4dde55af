#pragma once

#include "runtime/value/Value.h"

#include <map>

// How servers write flags, lists and tables.

inline bool isOne(const Value& flag) { return flag.toInt() == 1; }

template<class Integer> std::vector<Integer> integers(const Value& list) {
    std::vector<Integer> numbers;
    for (const Value& number : list.items()) numbers.push_back(Integer(number.toInt()));
    return numbers;
}

/// "12,15": nothing in an empty text.
std::vector<std::string> splitTexts(const Value& text, char separator = ',');
template<class Integer> std::vector<Integer> splitIntegers(const Value& text, char separator = ',') {
    std::vector<Integer> numbers;
    for (const std::string& number : splitTexts(text, separator)) numbers.push_back(Integer(Value(number).toInt()));
    return numbers;
}

/// What a list holds by place, or an object under names that are numbers, in the order of the numbers: tables come in both forms.
std::map<uint32_t, Value> numberedValues(const Value& table);
