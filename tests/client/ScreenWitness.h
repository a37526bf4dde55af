#pragma once

#include "client/screens/ScreenClass.h"

/// Stands in for a screen, and notes what it is told: "Battle.useKitLocally 2".
///
///     const ScreenClass<ScreenWitness> battle{"KrScreenBattle"};
class ScreenWitness final : public KrBaseScreen {
public:
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        _heard.push_back(name().substr(std::string_view("screen").size()) + "." + std::string(operation));
        for (const Argument& argument : arguments)
            if (const std::string text = argument.value().toText(); !text.empty()) _heard.back() += " " + text;
        return has(operation) ? KrBaseScreen::call(operation, arguments) : Argument();
    }
    static std::vector<std::string> heard() { return std::exchange(_heard, {}); } ///< by all of them, since the last time

private:
    static inline std::vector<std::string> _heard;
};
