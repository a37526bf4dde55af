#pragma once

class Account;
class Value;

/// What a guest has achieved becomes the new account's, once. The tokens of a new account are a present on top.
void takeGuestData(Account& account, const Value& guest);
