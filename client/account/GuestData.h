#pragma once

class Value;

/// What a guest has reached on this device, for the account that it becomes.
Value getGuestData();
