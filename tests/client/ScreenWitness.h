#pragma once

#include "client/screens/ScreenClass.h"

/// Stands in for a screen, and notes what it is asked to do: "screenBattle.useKitLocally 2".
///
///     const ScreenClass<ScreenWitness> battle{"KrScreenBattle"};
class ScreenWitness final : public KrBaseScreen {
public:
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        _heard.push_back(name() + "." + std::string(operation));
        for (const Argument& argument : arguments)
            if (!argument.value().isNothing()) _heard.back() += " " + argument.value().toText();
        return {};
    }
    static std::vector<std::string> heard() { return std::exchange(_heard, {}); } ///< by all of them, since the last time

private:
    static inline std::vector<std::string> _heard;
};
