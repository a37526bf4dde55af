#pragma once

class Value;

/// Makes the online player's profile anew from the initial data, with what the game state keeps about the account.
void createOnlineProfile(const Value& message);
