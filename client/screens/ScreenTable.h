#pragma once

#include <string_view>
#include <vector>

// What is fixed for every screen that there is. A name that none has is an error.

std::vector<std::string_view> allScreens();
int layerOfScreen(std::string_view name);                              ///< one of the layers in ScreenLayers.h
std::vector<std::string_view> screensKeptAbove(std::string_view name); ///< also those that were opened before it
bool isScreenStepped(std::string_view name);                           ///< by every tick, while it is open
bool isScreenPriced(std::string_view name);                            ///< a tap on it may pay at once
