#include "client/managers/socket/InitialData.h"

#include "client/data/ItemDBDumper.h"

struct InitialData::State {};
InitialData::InitialData() = default;
InitialData::~InitialData() = default;
void InitialData::getInitialData(bool, bool) {}
void InitialData::forgetInitialData() {}
