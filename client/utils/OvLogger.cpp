/*
 * Keeps log lines in memory, oldest first, and joins them on request. Lines with a time also go to
 * stderr, the others are only kept.
 */
#include "client/utils/OvLogger.h"

#include "runtime/time/Loop.h"
#include "runtime/value/Numbers.h"

#include <cmath>
#include <cstdio>
#include <deque>
#include <execinfo.h>

namespace {
constexpr size_t MOST_LINES = 201;

// Created on first use, so that code running during static initialization can log already.
std::deque<std::string>& lines() {
    static std::deque<std::string> kept;
    return kept;
}

std::string join(std::span<const Value> values, char separator) {
    std::string joined;
    for (const Value& value : values) {
        if (&value != values.data()) joined += separator;
        joined += value.isList() ? join(value.items(), ',') : value.toText();
    }
    return joined;
}
}

void OvLogger::keepLine(std::initializer_list<Value> values, bool withTime) {
    std::string line = join(std::span(values.begin(), values.size()), withTime ? ',' : ' ');
    if (withTime) {
        // Whole milliseconds written as seconds: 1234.7 becomes 1.234. Before there is a loop, the
        // time is 0.
        const double milliseconds = Loop::exists() ? std::floor(Loop::current().now()) : 0;
        line = numberText(milliseconds / 1000) + (values.size() ? "," : "") + line;
        std::fprintf(stderr, "%s\n", line.c_str());
    }
    // Makes room before adding, so the count never passes the limit.
    if (lines().size() == MOST_LINES) lines().pop_front();
    lines().push_back(std::move(line));
}

std::string OvLogger::getLog() {
    std::string log;
    for (const std::string& line : lines()) log += (log.empty() ? "" : "\n") + line;
    return log;
}

void OvLogger::logStackTrace() {
    void* calls[64];
    const int count = backtrace(calls, 64);
    char** names = backtrace_symbols(calls, count);
    std::string trace;
    for (int i = 0; i < count; i++) trace += std::string(names[i]) + "\n";
    // The names lie in one block from malloc, so one free releases them all. The whole trace
    // counts as a single line of the log.
    std::free(names);
    log(trace);
}
