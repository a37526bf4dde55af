#pragma once

#include <string>

class Account;

/// Why a player doesn't get what he wants, in the language that his game shows; English where there is no translation.
std::string refusalIn(const std::string& language, const std::string& english);
std::string refusalFor(const Account& player, const std::string& english);
