#pragma once

#include <string>

class Account;

/// What the server says in words of its own, in the language that the player's game shows; English where there is no translation.
std::string textIn(const std::string& language, const std::string& english);
std::string textFor(const Account& player, const std::string& english);
