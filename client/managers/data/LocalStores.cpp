/*
 * Gives `Stores` an empty definition, followed by the area's constructor and destructor.
 */
#include "client/managers/data/LocalStores.h"

struct LocalStores::Stores {};

LocalStores::LocalStores() = default;
LocalStores::~LocalStores() = default;
