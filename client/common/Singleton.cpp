/*
 * Keeps a stack of callbacks and runs them from the newest down until none is left, including
 * those pushed meanwhile.
 */
#include "client/common/Singleton.h"

#include "runtime/base/Turn.h"

namespace {
auto& forgetting = *new std::vector<std::function<void()>>;
}

void singletons::remember(std::function<void()> forget) { forgetting.push_back(std::move(forget)); }

void forgetSingletons() {
    const Turn turn;
    while (!forgetting.empty()) {
        const auto forget = std::move(forgetting.back());
        // Popped before the call, because a destructor that runs in it may push another.
        forgetting.pop_back();
        forget();
    }
}
