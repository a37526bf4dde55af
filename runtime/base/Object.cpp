#include "runtime/base/Object.h"

#include "runtime/base/Names.h"
#include "runtime/base/Turn.h"

EmptyReference::EmptyReference(const std::type_info& type) : logic_error("an empty reference to " + typeName(type) + " was followed") {}

Object::~Object() { endLife(); }

void Object::endLife() const {
    if (!_life) return;
    _life->object = nullptr;
    if (--_life->watchers == 0) delete _life;
    _life = nullptr;
}

ObjectLife* Object::life() const {
    if (!_life) _life = new ObjectLife{this, 1};
    return _life;
}

void Object::release() const {
    if (--_holders == 0 && !_isBuried) Turn::bury(this);
}
