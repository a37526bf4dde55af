/*
 * Collects the readers that features register through InitialDataArea constants, and calls those
 * of a step in the order of their registration.
 */
#include "client/link/initialData/InitialDataArea.h"

namespace {
// Static inside a function, so the list exists before the first constant uses it, whichever source
// file is initialised first.
auto& areas() {
    static std::vector<std::pair<InitialDataStep, InitialDataArea::Read>> all;
    return all;
}
}

InitialDataArea::InitialDataArea(InitialDataStep step, Read read) { areas().emplace_back(step, read); }

void readInitialData(InitialDataStep step, const Value& message) {
    for (const auto& [itsStep, read] : areas())
        if (itsStep == step) read(message);
}

void readInitialData(InitialDataStep first, InitialDataStep end, const Value& message) {
    for (int step = int(first); step < int(end); step++) readInitialData(InitialDataStep(step), message);
}
