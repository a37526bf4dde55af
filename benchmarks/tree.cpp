// 1,000 containers with 40 children may take three times as long as getting the same number of empty blocks of memory.
#include "runtime/display/Container.h"

#include <benchmark/benchmark.h>

namespace {
constexpr int CONTAINERS = 1000;
constexpr int CHILDREN = 40;

void blocks(benchmark::State& state) {
    // 41,000 places, made once before the timing, so that only the blocks themselves are measured.
    std::vector<void*> blocks(CONTAINERS * (CHILDREN + 1));
    for (auto _ : state) {
        for (void*& block : blocks) block = std::calloc(1, 160);
        // Makes the compiler take the blocks as used, so that it can't leave out getting them.
        benchmark::ClobberMemory();
        for (void* block : blocks) std::free(block);
    }
}
BENCHMARK(blocks)->Unit(benchmark::kMillisecond);

void containers(benchmark::State& state) {
    std::vector<Ref<Container>> containers(CONTAINERS);
    for (auto _ : state) {
        for (auto& container : containers) {
            container = make<Container>();
            for (int i = 0; i < CHILDREN; ++i) {
                const auto child = make<Container>();
                child->setPosition(i, i);
                container->addChild(child);
            }
        }
        benchmark::ClobberMemory();
        // Lets go of the containers within the measured time, as blocks() frees there too, and
        // keeps the vector's length for the next round.
        containers.assign(CONTAINERS, nullptr);
    }
}
BENCHMARK(containers)->Unit(benchmark::kMillisecond);

} // namespace
