/*
 * Reads the named entries of the staff file into one StaffSettings, which all callers of ours()
 * share.
 */
#include "client/staff/StaffSettings.h"

#include "client/texts/TextFile.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Numbers.h"

#include <sstream>

namespace {
// Text that is no number becomes 0.
uint32_t readID(const std::string& text) { return uint32_t(parseNumber(text).value_or(0)); }

StaffSettings read() {
    StaffSettings settings;
    const TextFile file("assets/staff.txt");
    for (const auto& fault : file.faults) OvLogger::log(fault);
    for (const auto& [name, text, line] : file.entries) {
        if (name == "userIDs") {
            // IDs are separated by white space; repeated ones count once, as they go into a set.
            std::istringstream ids(text);
            for (std::string id; ids >> id;) settings.userIDs.insert(readID(id));
        }
        if (name == "debuggerAccountID") settings.debuggerAccountID = readID(text);
        if (name == "debuggerSequence") settings.debuggerSequence = text;
        if (name == "debuggerTaps") settings.debuggerTaps = text;
        if (name == "adminToolsAccessCode") settings.adminToolsAccessCode = text;
    }
    return settings;
}
}

StaffSettings& StaffSettings::ours() {
    // Read at the first call only, so later changes to the file need a restart. Callers get the
    // object itself, and what they change in it lasts for the run.
    static StaffSettings settings = read();
    return settings;
}
