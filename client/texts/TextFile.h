#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// One file of texts in one language: a key, "=" and a quoted text on each line.
///
///     # Lines like this one are for people.
///     confirmation_update = "UPDATE     "
///
/// Inside the quotes \n is a line break, \" a quotation mark, \\ a backslash and \u{A0} any character by its number.
/// A line that can't be read is reported and left out; the others count.
class TextFile {
public:
    struct Entry {
        std::string key;
        std::string text;
        int line;
    };

    explicit TextFile(const std::filesystem::path& path);
    TextFile(std::string name, std::string_view content);

    std::vector<Entry> entries;      ///< in the file's order, repeated keys included
    std::vector<std::string> faults; ///< "file:line: what is wrong"

private:
    void read(std::string_view content);

    std::string _name;
};
