#pragma once

#include "client/clans/ClanMarks.h"
#include "runtime/display/Clip.h"

/// Paints a clan's flag on a clip "clanFlag". What was painted becomes a picture, so another flag needs another clip:
///
///     if (const auto flag = KrClanFlag::make(clan.flag, mcSizer_clanFlag)) mcIconsHolder.addChild(flag);
class KrClanFlag final {
public:
    /// The whole flag at the place and in the size of its box; nothing for a text that is no flag.
    static Ref<Clip> make(std::string_view flag, const Node& sizer);

    void initialize(const Ref<Clip>& flag, bool runAsMobile = true); ///< as a picture; otherwise its parts can be changed
    void updateFlag(const ClanMarks::Flag& parts);
    void setCenterFrame(uint32_t shape) { showShape("mcCenter", shape); }
    void setSidesFrame(uint32_t shape) { showShape("mcSides", shape); }
    void setCenterColor(uint32_t colour) { tint("mcCenter", colour); }
    void setSidesColor(uint32_t colour) { tint("mcSides", colour); }
    void setBackgroundColor(uint32_t colour) { tint("mcBackground", colour); }
    void removeMe();

private:
    void showShape(std::string_view part, uint32_t shape);
    void tint(std::string_view part, uint32_t colour);

    Ref<Clip> mcFlag;
    bool _runAsMobile = true;
};
