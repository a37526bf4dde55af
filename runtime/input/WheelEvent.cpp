/*
 * Sends a turn of the wheel upwards from the node under the pointer, or to the stage itself.
 */
#include "runtime/input/WheelEvent.h"

#include "runtime/base/Turn.h"
#include "runtime/display/Stage.h"

void turnWheel(Stage& stage, int rows) {
    const Turn turn;
    Node* target = stage.inputAt(stage.pointer());
    (target ? target : &stage)->dispatchUpwards(WheelEvent(rows));
    stage.stopHovering(); // what was under it rolls away
}
