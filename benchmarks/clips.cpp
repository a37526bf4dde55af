// Making 1,000 clips with 40 children each may take three times as long as asking for that many pieces of memory.
#include "runtime/clips/ClipReader.h"
#include "runtime/display/Clip.h"

#include <benchmark/benchmark.h>

namespace {
constexpr int CLIPS = 1000;
constexpr int CHILDREN = 40;

Ref<const ClipDesign> design() {
    std::string svg = "<svg viewBox='0 0 100 100'><path d='M0 0L100 0L50 80Z' fill='#433539'/>";
    for (int i = 0; i < CHILDREN; ++i)
        svg += "<g id='mcPart" + std::to_string(i) + "' transform='translate(" + std::to_string(i) +
               " 5)'><path d='M0 0L9 0L5 8Z' fill='#F58A1F'/></g>";
    return readClip("benchmark", svg + "</svg>");
}

void memoryAlone(benchmark::State& state) {
    std::vector<void*> pieces;
    // 1,000 clips of 41 nodes make 41,000 pointers, reserved ahead so that push_back doesn't grow
    // the vector within the measured time.
    pieces.reserve(CLIPS * (CHILDREN + 1));
    for (auto _ : state) {
        for (int i = 0; i < CLIPS * (CHILDREN + 1); ++i) pieces.push_back(calloc(1, 160));
        benchmark::DoNotOptimize(pieces.data());
        // Freeing isn't measured. clear() keeps the vector's capacity, so the next round appends
        // without growing it either.
        state.PauseTiming();
        for (void* piece : pieces) free(piece);
        pieces.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(memoryAlone)->Unit(benchmark::kMillisecond);

void makeClips(benchmark::State& state) {
    // The design is read once before the loop and shared by the clips, so reading the SVG doesn't
    // count.
    const auto drawn = design();
    std::vector<Ref<Clip>> clips;
    clips.reserve(CLIPS);
    for (auto _ : state) {
        for (int i = 0; i < CLIPS; ++i) clips.push_back(makeClip(drawn));
        // As in memoryAlone, letting go of the old clips is left out of the time.
        state.PauseTiming();
        clips.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(makeClips)->Unit(benchmark::kMillisecond);
} // namespace
