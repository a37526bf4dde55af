#pragma once

#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Names.h"

/// Lets the screens manager make a screen by the name of its class. A constant beside the class does it, in its source file:
///
///     const ScreenClass<KrScreenNews> KR_SCREEN_NEWS;
///
/// "screenNews" is made as `KrScreenNews`. Other classes for the same name are asked for by their own:
/// `screensM->addScreen(SCR_TOP_BAR, true, "KrScreenTopBarClone")`.
class ScreenClassBase {
public:
    virtual Ref<KrBaseScreen> make() const = 0;

protected:
    explicit ScreenClassBase(std::string className);
    ~ScreenClassBase();

private:
    std::string _className;
    const ScreenClassBase* _older; // of the same name, which counts again when this one goes
};

template<class Screen> class ScreenClass final : public ScreenClassBase {
public:
    explicit ScreenClass(std::string className = typeName(typeid(Screen))) : ScreenClassBase(std::move(className)) {}
    Ref<KrBaseScreen> make() const override { return ::make<Screen>(); }
};

/// Makes a screen by the name of its class; nothing for a class that doesn't exist.
Ref<KrBaseScreen> makeScreen(std::string_view className);
bool hasScreenClass(std::string_view className);
