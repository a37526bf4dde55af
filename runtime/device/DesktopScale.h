#pragma once

/// How much larger than on a usual screen the player has everything drawn: 2 for 200 %. 1 where windows are enlarged for their programs.
double desktopScale();
