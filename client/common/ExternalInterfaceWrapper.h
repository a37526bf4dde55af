#pragma once

#include <string_view>

/// The web page around the program. An installed program has none, so all that would reach it answers `NOT_AVAILABLE`.
class ExternalInterfaceWrapper {
public:
    ExternalInterfaceWrapper() = delete;
    struct NotAvailable {};
    static constexpr NotAvailable NOT_AVAILABLE{};

    static constexpr bool isAvailable() { return false; }
    template<class... Arguments> static NotAvailable call(std::string_view, const Arguments&...) { return NOT_AVAILABLE; }
    template<class Handler> static NotAvailable addCallback(std::string_view, const Handler&) { return NOT_AVAILABLE; }
    static NotAvailable executeLine(std::string_view) { return NOT_AVAILABLE; }
    static NotAvailable initJSUserData(int, std::string_view) { return NOT_AVAILABLE; }
    static NotAvailable setJSTags(std::string_view) { return NOT_AVAILABLE; }
    static void log(std::string_view) {}
    static constexpr std::string_view getPageElementScriptCode() { return "document.getElementById('game')"; }
};
