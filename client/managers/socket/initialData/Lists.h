/*
 * Turns the server's flags, value lists and comma-separated texts into plain C++ values.
 */
#pragma once

#include "runtime/value/Value.h"

// How the server writes flags and lists.

inline bool isOne(const Value& flag) { return flag.toInt() == 1; }

// The cast comes after toInt, so with an unsigned Integer a -1 turns into the type's largest
// number.
template<class Integer> std::vector<Integer> integers(const Value& list) {
    std::vector<Integer> numbers;
    for (const Value& number : list.items()) numbers.push_back(Integer(number.toInt()));
    return numbers;
}

/// "12,15": nothing in an empty text.
std::vector<std::string> splitTexts(const Value& text);
template<class Integer> std::vector<Integer> splitIntegers(const Value& text) {
    std::vector<Integer> numbers;
    for (const std::string& number : splitTexts(text)) numbers.push_back(Integer(Value(number).toInt()));
    return numbers;
}
