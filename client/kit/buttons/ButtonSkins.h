#pragma once

#include "runtime/display/Clip.h"

/// A button of a kind ("regular", "pictureE", "emote", …) for a place of that size, not yet initialised. Its plate keeps its form, its
/// caption grows with it. An unknown kind is nothing.
Ref<Clip> makeButton(std::string_view kind, double width, double height);
