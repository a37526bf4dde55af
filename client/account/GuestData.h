#pragma once

class Value;

/// That of a guest, or of somebody whose account hasn't taken it over yet.
bool isGameOnDevice();

/// What a guest has reached on this device, for the account that it becomes.
Value getGuestData();
