/*
 * Goes through the known languages, has a checker compare their texts with the list of keys, and
 * prints the faults one per line. The exit code is 0 without faults, 1 with some and 2 for an
 * unknown language.
 */
#include "tests/client/texts/TextChecker.h"

#include <algorithm>
#include <iostream>

/// check-texts [LANGUAGE...]: names what is wrong with the texts of these languages, or of all.
int main(int count, char** arguments) {
    const std::vector<std::string> wished(arguments + 1, arguments + count);
    const TextChecker checker("tests/client/texts/text-keys.json", "assets/texts");
    std::size_t languages = 0, faults = 0;
    for (const auto& language : Texts::languages()) {
        if (!wished.empty() && std::find(wished.begin(), wished.end(), language.folder) == wished.end()) continue;
        ++languages;
        for (const auto& fault : checker.faultsIn(language)) {
            std::cout << fault << '\n';
            ++faults;
        }
    }
    // A name that fits no folder leaves the count short: with one of two names known, 1 is less
    // than 2. Faults of the known language are printed by then, but the exit code is 2.
    if (languages < wished.size()) {
        std::cerr << "There is no such language. Their names are those of the folders in assets/texts.\n";
        return 2;
    }
    std::cout << (faults == 0 ? "All is well." : std::to_string(faults) + " faults.") << std::endl;
    return faults == 0 ? 0 : 1;
}
