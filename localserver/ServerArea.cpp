/*
 * Keeps the lists of areas and initial data files, which constants fill as they are constructed;
 * the lists are made at first use, so the order of files doesn't matter.
 */
#include "localserver/ServerArea.h"

namespace {
std::vector<ServerAreas::Entry>& knownAreas() {
    static std::vector<ServerAreas::Entry> areas;
    return areas;
}
std::vector<const char*>& knownFiles() {
    static std::vector<const char*> files;
    return files;
}
}

ServerAreas::ServerAreas(const Entry& entry) { knownAreas().push_back(entry); }
const std::vector<ServerAreas::Entry>& ServerAreas::all() { return knownAreas(); }

InitialDataFile::InitialDataFile(const char* name) { knownFiles().push_back(name); }
const std::vector<const char*>& InitialDataFile::all() { return knownFiles(); }

void addPart(Value& message, const Value& part) {
    for (const auto& [name, value] : part.fields()) {
        // {a: 1} and then {b: 2} under "general" leave both; under other names the later value
        // replaces the earlier.
        if (name == "general" || name == "generalSettings")
            addPart(message.at(name), value);
        else
            message.set(name, value);
    }
}
