#pragma once

/// The web page around the program. An installed program has none.
class ExternalInterfaceWrapper {
public:
    ExternalInterfaceWrapper() = delete;
    static constexpr bool isAvailable() { return false; }
};
