#pragma once

#include "runtime/base/Event.h"
#include "runtime/time/Loop.h"

/// Notes the types of the events it hears, each with the moment when that isn't the start.
class Witness final : public Object {
public:
    explicit Witness(std::string name = "") : _name(std::move(name)) {}

    template<class... Types> void listenTo(EventSource& source, Types... types) { (source.on(types, this, &Witness::hear), ...); }
    std::string heard() { return std::exchange(_heard, ""); } ///< since the last time

private:
    void hear(const Event& event) {
        _heard += (_heard.empty() ? "" : " ") + _name + event.type;
        if (const double now = Loop::current().now(); now > 0) _heard += "@" + std::to_string(int(now));
    }
    std::string _name;
    std::string _heard;
};
