/*
 * Gives the keyboard manager just its construction and destruction.
 */
#include "client/managers/KrKeyboardManager.h"

#include "runtime/display/Stage.h"

KrKeyboardManager::KrKeyboardManager() = default;
KrKeyboardManager::~KrKeyboardManager() = default;
