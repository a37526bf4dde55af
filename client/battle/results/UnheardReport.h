#pragma once

class Value;

/// The report of a battle that was won in a mission, or fought against a Titan. The device keeps it until the server has answered: the link
/// may have been dead for a while, and the server is told again after each of the next three logins, before a mission goes on.
namespace UnheardReport {
void keep(const Value& report);
void tellAgain();
void heard();
}
