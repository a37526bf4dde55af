#pragma once

class Value;

/// The report of a battle that was won in a mission. The device keeps it until the server has answered: the link may have been dead for a
/// while, and the server is told again before the mission goes on.
namespace UnheardVictory {
void keep(const Value& report);
void tellAgain();
void heard();
}
