#pragma once

#include "localserver/LocalServer.h"

/// Tells the player once, as soon as a screen waits for him, which saved files were damaged, or that nothing can be saved.
void tellOfSaves(const Ref<LocalServer>& server, Object& owner);
