// Decoding a message of 2,500 items with 60 fields may take twice as long as inflating it.
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"

#include <benchmark/benchmark.h>

namespace {

/// Mostly small numbers, with a few texts, as the server describes items.
Value::Bytes message() {
    const char* kinds[] = {"torso", "leg", "sideWeapon", "topWeapon", "drone"};
    uint32_t chance = 1;
    Value items = Value::list();
    for (int i = 0; i < 2500; i++) {
        Value item =
            Value::object({{"itemID", i}, {"name", "Item number " + std::to_string(i)}, {"type", kinds[i % 5]}, {"isInShop", i % 3 == 0}});
        for (int field = 4; field < 60; field++) {
            chance = chance * 1664525 + 1013904223;
            item.set("property" + std::to_string(field), chance >> 31 ? 0 : int32_t(chance >> 20));
        }
        items.add(item);
    }
    return writeAmf3(Value::object({{"items", items}}));
}

void inflate(benchmark::State& state) {
    Value::Bytes packed = zlibPack(message());
    for (auto _ : state) benchmark::DoNotOptimize(zlibUnpack(packed));
}
BENCHMARK(inflate)->Unit(benchmark::kMillisecond);

void decode(benchmark::State& state) {
    Value::Bytes bytes = message();
    for (auto _ : state) benchmark::DoNotOptimize(readAmf3(bytes));
    state.counters["bytes"] = double(bytes.size());
}
BENCHMARK(decode)->Unit(benchmark::kMillisecond);

} // namespace
