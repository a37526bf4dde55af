#pragma once

#include "runtime/display/Container.h"

#include <array>

class KrMechView;
class KrReplayData;

/// Shows who fights in a replay: the first mech of each side, face to face.
class ReplayMechs final : public Object {
public:
    ReplayMechs(Container& holder, double size);
    ~ReplayMechs() override;
    void show(const KrReplayData& replay, const std::array<Point, 2>& feet);
    void remove();

private:
    Container& _holder;
    const double _size;
    std::array<Ref<KrMechView>, 2> _views;
};
