/*
 * Holds a map object's place, names and picture; removal lets go of the picture only if it hangs
 * somewhere, and otherwise does nothing.
 */
#include "client/missions/KrMapObject.h"

#include "runtime/display/Clip.h"

KrMapObject::KrMapObject() = default;
KrMapObject::~KrMapObject() = default;

void KrMapObject::initialize(uint32_t row, uint32_t column, Ref<Clip> clip, std::string_view code, std::string_view grp) {
    this->row = row;
    this->column = column;
    this->code = code;
    this->grp = grp;
    mcGrp = std::move(clip);
}

void KrMapObject::removeMe() {
    if (!mcGrp || !mcGrp->parent()) return;
    mcGrp->removeFromParent();
    mcGrp = nullptr;
}
