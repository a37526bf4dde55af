#pragma once

#include <cstdint>
#include <set>
#include <string>

/// Who sees more than players do, as `assets/staff.txt` says. What is empty there is off.
struct StaffSettings {
    std::set<uint32_t> userIDs;        ///< accounts that see the staff's extras
    uint32_t debuggerAccountID = 0;    ///< one that may open the debugger, too
    std::string debuggerSequence;      ///< opens it when typed
    std::string debuggerTaps;          ///< "1221": areas of the welcome screen; tapped in this order, they show the button that opens it
    std::string adminToolsAccessCode;  ///< asked for before the tools open
    bool hasTappedForDebugger = false; ///< somebody at this device, since the program runs

    static StaffSettings& ours(); ///< read when they are first needed
};
