#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Operations.h"
#include "client/screens/ScreenNames.h"

#include <array>
#include <vector>

class KrBaseScreen;

/// Which screens exist and which are open. A name outside ScreenNames.h is an error, except for `isScreenOpened`.
class ScreenRegistry : protected virtual ManagerAccess {
public:
    ScreenRegistry();
    ~ScreenRegistry();

    /// Makes the screen unless it exists, and shows it in its layer. The class is `KrScreen…` by its name unless another is given;
    /// an argument goes to the screen's `initialize`.
    void addScreen(std::string_view name, bool show = true, std::string_view className = "", const Argument& argument = {});
    void addIfNotOpened(std::string_view name, bool show = true);
    void removeScreen(std::string_view name, bool dropNextClick = false);
    bool isScreenOpened(std::string_view name) const;
    std::vector<std::string> getOpenedScreens(const std::vector<std::string_view>& except = {}) const;

    // A screen of any class, called by name. Nothing happens, and nothing is answered, while the screen doesn't exist; an operation that an
    // existing screen lacks is an error.
    template<class... Arguments> void tell(std::string_view name, std::string_view operation, Arguments&&... arguments) {
        callScreen(name, operation, std::array<Argument, sizeof...(Arguments)>{Argument(std::forward<Arguments>(arguments))...});
    }
    /// Answers whether the screen is open.
    template<class... Arguments> bool tellIfOpened(std::string_view name, std::string_view operation, Arguments&&... arguments) {
        const bool isOpened = isScreenOpened(name);
        if (isOpened) tell(name, operation, std::forward<Arguments>(arguments)...);
        return isOpened;
    }
    template<class Result, class... Arguments> Result ask(std::string_view name, std::string_view operation, Arguments&&... arguments) {
        return callScreen(name, operation, std::array<Argument, sizeof...(Arguments)>{Argument(std::forward<Arguments>(arguments))...})
            .template as<Result>();
    }

    /// Shows the screen and calls its `refreshScreen`.
    template<class... Arguments> void openRefreshed(std::string_view name, Arguments&&... arguments) {
        addScreen(name);
        tell(name, "refreshScreen", std::forward<Arguments>(arguments)...);
    }

    // The screen itself, open or hidden; nothing while it doesn't exist.
    Ref<KrBaseScreen> getScreen(std::string_view name) const;
    template<class Screen> Ref<Screen> getScreen(std::string_view name) const { return dynamic_cast<Screen*>(getScreen(name).get()); }

    static const std::array<std::string_view, 13> allStarterPackScreenNames;
    bool isBuyStarterPackOpened() const { return !getBuyStarterPackScreenName().empty(); }
    std::string_view getBuyStarterPackScreenName() const; ///< the first that is open, else ""
    Ref<KrBaseScreen> getBuyStarterPackScreen() const;

private:
    void createScreen(std::string_view name, std::string_view className, const Argument& argument);
    Argument callScreen(std::string_view name, std::string_view operation, Operations::Arguments arguments);

    std::map<std::string, Ref<KrBaseScreen>, std::less<>> _screens;
    std::vector<std::string> _openedScreens; // in the order in which they were shown
};
