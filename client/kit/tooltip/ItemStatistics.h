#pragma once

#include "client/kit/tooltip/ToolTipContent.h"

class KrItemData;
class KrMechStructure;
class KrPlayerItemData;

// The figures of items and mechs, as the tooltip lists them.

ToolTipContent statisticsOf(const KrItemData& item, const KrPlayerItemData* owned = nullptr); ///< with what the owner has put into it
ToolTipContent statisticsOf(const KrMechStructure& mech);
