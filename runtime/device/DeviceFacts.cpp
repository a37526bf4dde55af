/*
 * Answers from SDL and from what Linux tells under /proc and /sys, read anew at each call. A line
 * that can't be read becomes "unknown", and memory that can't be read becomes 0.
 */
#include "runtime/device/DeviceFacts.h"

#include <SDL.h>
#include <fstream>
#include <unistd.h>

namespace {
std::string lineOf(const char* file) {
    std::string line;
    std::getline(std::ifstream(file), line);
    return line.empty() ? "unknown" : line;
}
} // namespace

std::string DeviceFacts::system() const { return SDL_GetPlatform(); }

std::vector<std::string> DeviceFacts::languages() const {
    // SDL gives one block for the whole list, so a single SDL_free is enough. The list ends with
    // an entry without a language; null leaves the result empty.
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
    std::vector<std::string> languages;
    for (const SDL_Locale* locale = locales.get(); locale && locale->language; ++locale)
        languages.push_back(locale->country ? std::string(locale->language) + "-" + locale->country : locale->language);
    return languages;
}

double DeviceFacts::memoryInUse() const {
    double all = 0;
    double inUse = 0;
    // The second number counts resident pages: 1000 of them at 4096 bytes are 4096000 bytes.
    std::ifstream("/proc/self/statm") >> all >> inUse;
    return inUse * double(sysconf(_SC_PAGESIZE));
}

Value DeviceFacts::model() const {
    const std::string maker = lineOf("/sys/class/dmi/id/sys_vendor");
    const std::string product = lineOf("/sys/class/dmi/id/product_name");
    return Value::object({{"device", product},
                          {"brand", maker},
                          {"model", product},
                          {"product", product},
                          {"yearClass", 0},
                          {"manufacturer", maker},
                          {"name", product}});
}
