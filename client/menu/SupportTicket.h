#pragma once

#include <string>
#include <string_view>

// A letter to the support, and what the support has to know about the player.

/// Whether mail can be sent there: "somebody@example.com", "\"two words\"@example.com" or "somebody@[127.0.0.1]".
bool isMailAddress(std::string_view address);

std::string defaultTicketName(); ///< what the player is called, as far as we know him

/// Account, device, progress and the log, in the form that the support's programs read. Before a login there is less of it.
std::string diagnosticsForSupport();

/// The whole letter, as it is sent.
std::string supportTicket(std::string_view name, std::string_view email, std::string_view subject, std::string_view comment);
