#pragma once

#include "runtime/clips/ClipDesign.h"

#include <pugixml.hpp>

// What a clip file says about time. Frames are numbers or labels; a frame that doesn't exist throws a runtime_error.

/// Takes up the frames, labels, states and stops of a clip.
void readTimeline(pugi::xml_node element, ClipDesign& design);
int readFrame(std::string_view text, const ClipDesign& design);
FrameSet readFrames(std::string_view text, const ClipDesign& design); ///< "3", "6-8", "12-" or labels

/// 3 for a group named "frame3", 0 for everything else: such groups are the frames of the clip around them.
int frameNumber(pugi::xml_node element);

/// The way of a child of `design` through its key frames, from the pose that the design gives it.
Track readTrack(pugi::xml_node element, const ClipDesign& design, const Pose& pose);
