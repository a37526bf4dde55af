#include "localserver/JsonFile.h"

#include <gmock/gmock.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {
/// The names that the files of `localserver/data` use, and those that somebody asks for.
class DataNames {
public:
    DataNames() {
        for (const char* room : {"client", "localserver"})
            for (const auto& entry : std::filesystem::recursive_directory_iterator(room))
                if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h") addQuotedNames(entry.path());
        for (const auto& entry : std::filesystem::directory_iterator("localserver/data")) {
            if (entry.path().extension() != ".json") continue;
            _file = entry.path().filename();
            add(readJsonFile(entry.path()));
        }
    }
    std::set<std::string> unread() const {
        std::set<std::string> names;
        for (const auto& [name, file] : _used)
            if (!_known.contains(name)) names.insert(file + ": " + name);
        return names;
    }

private:
    void addQuotedNames(const std::filesystem::path& source) {
        std::ifstream stream(source);
        const std::string text{std::istreambuf_iterator<char>(stream), {}};
        static const std::regex quoted(R"re("([^"\\\n]+)")re");
        for (std::sregex_iterator found(text.begin(), text.end(), quoted), end; found != end; ++found) _known.insert((*found)[1]);
    }
    void add(const Value& data) {
        if (data.isText()) _known.insert(data.toText()); // a build, a boss or a scheme that another entry names
        for (const Value& item : data.items()) add(item);
        if (data.isList()) return;
        for (const auto& [name, value] : data.fields()) {
            // Comments, what players type, and sentences with their translations.
            if (name == "about" || name == "translations" || _file == "gifts.json" || _file == "pages.json") continue;
            if (!std::isdigit(static_cast<unsigned char>(name.front()))) _used.emplace(name, _file);
            add(value);
        }
    }

    std::string _file;
    std::set<std::string> _known;
    std::map<std::string, std::string> _used; // with the first file
};
}

/// What has another name than its reader expects is silently 0, or its default.
TEST(Data, hasNoNamesThatNobodyReads) { EXPECT_THAT(DataNames().unread(), testing::IsEmpty()); }
