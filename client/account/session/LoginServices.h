#pragma once

#include <array>
#include <string_view>

/// The ids of the services that an account can be linked to.
class LoginServices {
public:
    LoginServices() = delete;
    static constexpr std::string_view TORVANE = "phpbb"; ///< the game's own accounts
    static constexpr std::string_view GOOGLE_PLAY = "gplay", FACEBOOK = "facebook", KONGREGATE = "kong", GAME_CENTER = "gamecenter";
    static constexpr std::string_view GENERATED_USER = "generated"; ///< made by the server for this installation
    static constexpr std::array<std::string_view, 5> ALL_SERVICES{TORVANE, GOOGLE_PLAY, FACEBOOK, KONGREGATE, GAME_CENTER};
    static constexpr std::array<std::string_view, 2> MAJOR_SERVICES{TORVANE, FACEBOOK};
};
