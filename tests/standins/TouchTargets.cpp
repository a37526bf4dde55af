/*
 * Names no target screens: the list is always empty.
 */
#include "client/managers/screens/TouchTargets.h"

std::vector<std::string_view> TouchTargets::getTargetScreens() const { return {}; }
