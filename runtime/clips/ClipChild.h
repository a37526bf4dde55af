#pragma once

#include "runtime/clips/ClipDesign.h"
#include "runtime/clips/SvgShape.h"

// What a clip file says about a single child. `place` has entered its element.

/// Puts a child where its coordinates begin; answers how they are stretched.
Stretch setPose(ClipDesign::Child& child, const SvgPlace& place, Point origin);

void readText(pugi::xml_node element, const SvgPlace& place, ClipDesign::Child& child);
void readInstance(pugi::xml_node element, const SvgPlace& place, ClipDesign::Child& child); ///< of another clip

/// Makes it a clip, which begins with the frame that the element names.
void setDesign(ClipDesign::Child& child, pugi::xml_node element, const Ref<const ClipDesign>& design);

Effects readEffects(const SvgDocument& document, pugi::xml_node element);
