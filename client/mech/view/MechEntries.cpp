#include "client/mech/view/MechEntries.h"

void MechEntries::activateEntry1(bool, Answer<> ended) { view.endOnNextTick("entry1", std::move(ended)); }
void MechEntries::activateEntry2(bool, Answer<> ended) { view.endOnNextTick("entry2", std::move(ended)); }
void MechEntries::activateEntry3(Answer<> ended) { view.endOnNextTick("entry3", std::move(ended)); }
void MechEntries::activateEntry4(Answer<> ended) { view.endOnNextTick("entry4", std::move(ended)); }
void MechEntries::activateExit1(Answer<> ended) { view.endOnNextTick("exit1", std::move(ended)); }
bool MechEntries::entryAnimationActive() const { return unbuilt("KrMechView.entryAnimationActive"); }
bool MechEntries::entry4Active() const { return unbuilt("KrMechView.entry4Active"); }
void MechEntries::entryHandler() {}
