#pragma once

#include <cstdint>
#include <set>
#include <string>

/// Who sees more than players do, as `assets/staff.txt` says. What is empty there is off.
struct StaffSettings {
    std::set<uint32_t> userIDs;       ///< accounts that see the staff's extras
    uint32_t debuggerAccountID = 0;   ///< one that may open the debugger, too
    std::string debuggerSequence;     ///< opens it when typed
    std::string adminToolsAccessCode; ///< asked for before the tools open

    static StaffSettings& ours(); ///< read when they are first needed
};
