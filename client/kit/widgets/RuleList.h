#pragma once

#include "client/common/KrClip.h"

/// What players should know of a feature: numbered sentences beneath a title, as large as there is room for them.
class RuleList final : public KrClip {
public:
    void show(std::string_view title, const std::vector<std::string>& rules);

private:
    TextField& txtTitle = child("txtTitle");
    Clip& mcRules = child("mcRules");
    Node& mcSizer_rules = child("mcSizer_rules");
};
