#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/display/Container.h"

#include <array>
#include <vector>

class KrMechView;

/// Six mechs that stand behind every clan war, in pairs.
class KrClanWarEyeCandyMechs final : public Object, protected ManagerAccess {
public:
    using Holders = std::array<Container*, 3>; ///< the nearest first
    KrClanWarEyeCandyMechs();
    ~KrClanWarEyeCandyMechs() override;
    void createMechs(const Holders& holders);
    void removeMechs();

private:
    std::vector<Ref<KrMechView>> _mechs;
};
