/*
 * Scales both sides by size / longer: 200 by 100 becomes 50 by 25 for size 50.
 */
#include "client/utils/McUtils.h"

#include "runtime/display/Clip.h"

void McUtils::resize(Clip& clip, double size) {
    const double longer = std::max(clip.width(), clip.height());
    if (longer > 0) clip.setSize(clip.width() * size / longer, clip.height() * size / longer);
}
