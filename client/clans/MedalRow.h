#pragma once

#include "client/clans/ClanMarks.h"
#include "runtime/display/Container.h"

/// Medals of past weeks, hanging side by side from right to left.
class MedalRow {
public:
    struct Group {
        std::string_view kind; ///< "medalClan" for weeks that a clan won, "medal" for a player's own
        ClanMarks::Medals weeks;
        double overlap = 0; ///< of neighbours
    };
    /// The clips of a group, the least ones first. One medal can stand for 3, 5 or 10 weeks.
    static std::vector<std::string> clipsOf(const Group& group);

    void show(Container& holder, const Node& sizer, const std::vector<Group>& groups); ///< instead of what hung there
    void removeMe();
    bool isEmpty() const { return _lowerEnds.empty(); }
    const std::vector<Point>& lowerEnds() const { return _lowerEnds; } ///< of the medals

private:
    Ref<Node> _picture;
    std::vector<Point> _lowerEnds;
};

/// "Clan weekly wins:" and a line for each place; nothing for somebody who has won no week. The first word says whose weeks they were.
std::string weeklyWinsText(std::string_view whose, const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id);
