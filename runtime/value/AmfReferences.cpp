/*
 * Recalls finished values by number and adds their full weight again, so repeated references count
 * towards the limit.
 */
#include "runtime/value/AmfReferences.h"

Value AmfReferences::recall(size_t number) {
    if (number >= _known.size()) throw AmfError("AMF: a reference to nothing");
    const Known& known = _known[number];
    if (known.value.isAbsent()) throw AmfError("AMF: something holds itself");
    addWeight(known.weight);
    return known.value;
}
