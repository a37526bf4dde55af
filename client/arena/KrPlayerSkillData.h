#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// An arena skill: what each of its levels is worth and costs.
class KrPlayerSkillData final : public Object {
public:
    uint32_t skillID = 0; ///< its place in the server's list
    std::string type;
    std::vector<double> levelBonus;
    std::vector<uint32_t> levelsCost; ///< in arena coins
    uint32_t levelsTotal() const { return uint32_t(levelBonus.size()); }

    bool isEnabled() const;   ///< those of the base are only with the base
    bool isReduction() const; ///< the bonus is taken off
};
