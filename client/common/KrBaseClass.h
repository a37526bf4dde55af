#pragma once

#include "client/common/KrClip.h"
#include "client/common/ManagerAccess.h"

/// A visual component with the managers at hand.
class KrBaseClass : public KrClip, protected ManagerAccess {
protected:
    uint32_t lastLanguageID = 0; ///< the language that the component's texts are in; 0 before the first
};
