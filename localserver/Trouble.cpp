/*
 * Damages answers in two ways: one makes the bytes unreadable, the other swaps parts of a message
 * for odd values. The dice that choose the parts are seeded with the variant, so what one number
 * has shown can be had again with the same number and message.
 */
#include "localserver/Trouble.h"

#include <limits>
#include <random>

namespace {
// Drawn from by position, so a change to the order or number of entries changes what each variant
// does.
const std::vector<Value>& oddValues() {
    static const std::vector<Value> values{{},
                                           nullptr,
                                           false,
                                           true,
                                           0,
                                           -1,
                                           1,
                                           1e9,
                                           -2e9,
                                           0.5,
                                           1e300,
                                           "",
                                           "x",
                                           "-7",
                                           "<b",
                                           "%",
                                           "a|b,c",
                                           "\u00fc",
                                           std::numeric_limits<double>::quiet_NaN(),
                                           std::string(500, 'W'),
                                           Value::list(),
                                           Value::object(),
                                           Value::list({1, 2, 3}),
                                           Value::list({nullptr, "x"}),
                                           Value::object({{"1", 1}})};
    return values;
}

// Gives a reference into the message, so that an assignment to it changes the message itself. The
// position must be below value.size(), for fields as for list entries.
Value& pickPart(Value& value, size_t position) {
    if (value.isList()) return value.at(position);
    auto field = value.fields().begin();
    std::advance(field, position);
    return value.at((*field).name);
}

// Four times out of five it goes one level down, otherwise it replaces the value where it stands.
// A value without parts is replaced at once, which ends the descent.
void spoilOnePart(Value& value, std::mt19937_64& dice) {
    constexpr int LEVELS = 5; // passed by, more often than not
    if (value.size() > 0 && dice() % LEVELS) return spoilOnePart(pickPart(value, dice() % value.size()), dice);
    value = oddValues()[dice() % oddValues().size()];
}
}

// Flips every bit and keeps the length: 0x7B becomes 0x84. Doing it twice gives the first bytes
// back.
Value::Bytes garbled(Value::Bytes bytes) {
    for (uint8_t& byte : bytes) byte = uint8_t(~byte);
    return bytes;
}

Value spoiled(Value message, uint32_t variant) {
    constexpr int MOST_PARTS = 4;
    std::mt19937_64 dice(variant);
    for (uint64_t parts = 1 + dice() % MOST_PARTS; parts > 0; --parts) {
        // Picking a part first keeps the message as a whole from being replaced. Two rounds may
        // hit the same part, and an empty message comes back unchanged.
        if (message.size() > 0) spoilOnePart(pickPart(message, dice() % message.size()), dice);
    }
    return message;
}
