/*
 * Stores the screen that a subject belongs to and sets its text group.
 */
#include "client/screens/ScreenSubject.h"

#include "client/screens/KrBaseScreen.h"

ScreenSubject::ScreenSubject(KrBaseScreen& screen, std::string_view textGroup) : _screen(&screen) {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName(textGroup);
}
ScreenSubject::~ScreenSubject() = default;
