/*
 * Writes one side's state as twelve numbers, each followed by "_", with a closing "X" that marks
 * where the status ends.
 */
#include "client/battle/replays/KrReplayStatus.h"

std::string KrReplayStatus::getProtocolString() const {
    const std::initializer_list<int64_t> numbers{
        uint32_t(AP), HP,      uint32_t(energy), uint32_t(heat), uint32_t(bullets), uint32_t(rockets), uint32_t(step), shield,
        drone,        resist1, resist2,          resist3};
    std::string text;
    for (const int64_t number : numbers) text += std::to_string(number) + "_";
    return text + "X";
}
