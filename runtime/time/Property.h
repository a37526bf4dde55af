#pragma once

#include "runtime/base/Object.h"
#include "runtime/display/Effects.h"

#include <functional>
#include <string>

/// Something about an object that a tween can change.
struct Property {
    std::string name;
    std::function<double(Object&)> get;
    std::function<void(Object&, double)> set;
    const Property* partner = nullptr; ///< changes with it: SCALE is that of both axes

    bool isSameAs(const Property& other) const { return !name.empty() && name == other.name; }
};

/// One for any getter and setter: `property("angle", &KrPlatform::angle, &KrPlatform::setAngle)`.
template<class Class, class Number> Property property(std::string name, Number (Class::*get)() const, void (Class::*set)(Number)) {
    return {std::move(name), [get](Object& object) { return double((dynamic_cast<Class&>(object).*get)()); },
            [set](Object& object, double value) { (dynamic_cast<Class&>(object).*set)(Number(value)); }};
}

extern const Property X, Y, WIDTH, HEIGHT, SCALE_X, SCALE_Y, SCALE, ROTATION, ALPHA, FRAME;
Property tintBy(Colour colour); ///< how far a node is tinted in that colour, from 0 to 1
