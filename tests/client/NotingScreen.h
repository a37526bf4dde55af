#pragma once

#include "client/screens/KrBaseScreen.h"

/// Stands in for a screen of any class, and notes what it is told: "MainMenu.refreshScreen true".
struct NotingScreen final : KrBaseScreen {
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        if (const auto answer = answers.find(operation); answer != answers.end()) return answer->second;
        std::string note = name().substr(6) + "." + std::string(operation);
        for (const Argument& argument : arguments) note += " " + argument.value().toText();
        notes.push_back(note);
        return has(operation) ? KrBaseScreen::call(operation, arguments) : Argument();
    }

    std::map<std::string, Argument, std::less<>> answers; ///< to what it is asked
    static inline std::vector<std::string> notes;
    static std::vector<std::string> takeNotes() { return std::exchange(notes, {}); }
};
