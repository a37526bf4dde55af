/*
 * Lets a button core be constructed with the defaults of its members.
 */
#include "client/mobiles/buttons/KrButtonCore.h"

KrButtonCore::KrButtonCore() = default;
