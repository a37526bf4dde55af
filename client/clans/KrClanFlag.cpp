/*
 * Draws a clan's flag by choosing frames and tints for the parts of a ready-made clip. make does
 * it all in one go: it parses the text, fetches the clip, then calls initialize and updateFlag in
 * that order, as the setters need mcFlag to be set.
 */
#include "client/clans/KrClanFlag.h"

#include "client/libraries/KrExternalAssetsManager.h"
#include "client/utils/ImageUtils.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr double SHARP = 3; // flags are shown larger than they are drawn

// From 1. A number without a colour is black.
constexpr std::array<Colour, ClanMarks::CLAN_FLAG_COLORS + 1> COLOURS{0x000000, 0x000000, 0x333333, 0x666666, 0x999999, 0xFFFFFF, 0x993366,
                                                                      0xCC6633, 0x990000, 0xFF0000, 0xFF6600, 0xFF9900, 0x339900, 0x006600,
                                                                      0x666600, 0x006666, 0x006699, 0x003366, 0x333300};
}

Ref<Clip> KrClanFlag::make(std::string_view flag, const Node& sizer) {
    const auto parts = ClanMarks::getClanFlagData(flag);
    if (!parts) return {};
    const auto clip = KrExternalAssetsManager::gi()->getAsset("general", "clanFlag", sizer.width(), sizer.height());
    clip->setPosition(sizer.position());
    KrClanFlag painter;
    painter.initialize(clip);
    painter.updateFlag(*parts);
    return clip;
}

void KrClanFlag::initialize(const Ref<Clip>& flag, bool runAsMobile) {
    mcFlag = flag;
    _runAsMobile = runAsMobile;
}

void KrClanFlag::updateFlag(const ClanMarks::Flag& parts) {
    setCenterFrame(parts[0]);
    // The five parts are, in order, the centre's shape, the sides' shape, and the colours of
    // centre, sides and background.
    setSidesFrame(parts[1]);
    setCenterColor(parts[2]);
    setSidesColor(parts[3]);
    setBackgroundColor(parts[4]);
    if (!_runAsMobile) return;
    std::vector<Node*> drawn;
    // Gathered into a list of its own, since adding the picture changes the clip's children.
    for (const auto& child : mcFlag->children()) drawn.push_back(child.get());
    mcFlag->addChild(ImageUtils::replaceByPicture(drawn, 0, 0, SHARP));
}

void KrClanFlag::showShape(std::string_view part, uint32_t shape) {
    Clip& clip = mcFlag->child(part);
    // Frames count from 1. With 5 frames, shapes 0 and 6 are ignored and the present frame stays.
    if (shape >= 1 && shape <= uint32_t(clip.totalFrames())) clip.stopAt(int(shape));
}

void KrClanFlag::tint(std::string_view part, uint32_t colour) {
    // The number is the index in the table, so 5 gives white; one past its end gives black.
    const Colour shown = colour < COLOURS.size() ? COLOURS.at(colour) : 0;
    mcFlag->child(part).operator Node&().changeEffects([=](Effects& effects) { effects.colours = ColourChange::tint(shown); });
}

void KrClanFlag::removeMe() {
    // The reference is emptied first, so a second call does nothing.
    if (const auto flag = std::exchange(mcFlag, nullptr)) flag->removeFromParent();
}
