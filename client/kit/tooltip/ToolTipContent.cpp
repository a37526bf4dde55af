/*
 * Keeps a table from type names to describing functions, filled by the constructors of ToolTipType
 * constants and read by toolTipOf.
 */
#include "client/kit/tooltip/ToolTipContent.h"

#include <map>

namespace {
// Created on first use, so constants in other files can register during start-up in whatever order
// they are initialized.
auto& types() {
    static std::map<std::string, ToolTipType::Describe, std::less<>> all;
    return all;
}

const ToolTipType REGULAR_TEXT("regularText", [](const std::string& text, int64_t) { return ToolTipContent{.explanation = text}; });
}

// For a name that is already there, emplace keeps the earlier function.
ToolTipType::ToolTipType(std::string_view name, Describe describe) { types().emplace(name, describe); }

ToolTipContent toolTipOf(std::string_view type, const std::string& text, int64_t id) {
    const auto known = types().find(type);
    return known != types().end() ? known->second(text, id) : ToolTipContent();
}
