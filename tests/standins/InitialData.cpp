/*
 * Accepts requests for initial data without fetching or forgetting any. Linked strong definitions
 * take the place of the weak members.
 */
#include "client/managers/socket/InitialData.h"

#include "client/data/ItemDBDumper.h"

struct InitialData::State {};
[[gnu::weak]] InitialData::InitialData() = default;
[[gnu::weak]] InitialData::~InitialData() = default;
[[gnu::weak]] void InitialData::getInitialData(bool, bool) {}
[[gnu::weak]] void InitialData::forgetInitialData() {}
