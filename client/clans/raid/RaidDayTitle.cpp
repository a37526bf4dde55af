/*
 * Writes a tier's number and sets its frame and fill by label; the number is bright for the
 * current tier and grey otherwise.
 */
#include "client/clans/raid/RaidDayTitle.h"

namespace {
const ClipClass<RaidDayTitle> RAID_DAY_TITLE;
}

void RaidDayTitle::initialize(uint32_t tier, std::string_view frame, std::string_view fill) {
    constexpr Colour BRIGHT = 0xFFF3D9, GREY = 0xDDDDDD;
    updateTextAndFormat(txtDay, std::to_string(tier));
    updateTextColor(txtDay, fill == FILL_CURRENT ? BRIGHT : GREY);
    mcFrame.stopAt(frame);
    mcFill.stopAt(fill);
}
