/*
 * Ties names to the getters and setters of display objects, so that tweens can read and write a
 * value without knowing what it is. Tweens tell properties apart by name alone.
 */
#include "runtime/time/Property.h"

#include "runtime/display/Clip.h"

const Property X = property("x", &Node::x, &Node::setX);
const Property Y = property("y", &Node::y, &Node::setY);
const Property WIDTH = property("width", &Node::width, &Node::setWidth);
const Property HEIGHT = property("height", &Node::height, &Node::setHeight);
const Property SCALE_X = property("scaleX", &Node::scaleX, &Node::setScaleX);
const Property SCALE_Y = property("scaleY", &Node::scaleY, &Node::setScaleY);
// Has the name of SCALE_X and so counts as the same property; the vertical axis is reached through
// the partner pointer. It copies from SCALE_X and therefore has to stand below it.
const Property SCALE = {SCALE_X.name, SCALE_X.get, SCALE_X.set, &SCALE_Y};
const Property ROTATION = property("rotation", &Node::rotation, &Node::setRotation);
const Property ALPHA = property("alpha", &Node::alpha, &Node::setAlpha);
const Property FRAME = {"frame", [](Object& clip) { return double(dynamic_cast<Clip&>(clip).currentFrame()); },
                        [](Object& object, double value) {
                            auto& clip = dynamic_cast<Clip&>(object);
                            // Tweened values fall between frames: 2.4 shows frame 2, 2.6 shows
                            // frame 3.
                            const int frame = int(std::lround(value));
                            if (clip.currentFrame() != frame) clip.stopAt(frame); // its script runs once
                        }};

// Tints of different colours share one name, so a new one takes over from another.
Property tintBy(Colour colour) {
    return {"tint", [](Object& node) { return 1.0 - dynamic_cast<Node&>(node).effects().colours.multiply[0]; },
            [colour](Object& node, double amount) {
                dynamic_cast<Node&>(node).changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(colour, amount); });
            }};
}
