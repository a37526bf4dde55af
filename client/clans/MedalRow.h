#pragma once

#include "client/clans/ClanMarks.h"
#include "runtime/display/Clip.h"

/// Medals of past weeks, hanging side by side from right to left.
class MedalRow {
public:
    struct Group {
        std::string_view kind; ///< "medalClan" for weeks that a clan won, "medal" for a player's own
        ClanMarks::Medals weeks;
        double overlap = 0;      ///< of neighbours
        uint32_t mostWeeks = 10; ///< that one medal can stand for: 3, 5 or 10
    };
    static std::vector<std::string> clipsOf(const Group& group); ///< the clips of a group, the least ones first

    /// Hangs them up instead of what hung there. Every second one is long; a row below another goes on where that one ends.
    void show(Container& holder, const Node& sizer, const std::vector<Group>& groups, size_t medalsAbove = 0);
    void removeMe();
    bool isEmpty() const { return _lowerEnds.empty(); }
    const std::vector<Point>& lowerEnds() const { return _lowerEnds; } ///< of the medals

private:
    Ref<Node> _picture;
    std::vector<Point> _lowerEnds;
};

/// Fly from medals: the more there are, the more sparks.
class MedalSparks {
public:
    void step(Container& holder, const std::vector<Point>& medals); ///< every tick
    void removeMe();

private:
    void strike(Container& holder, const std::vector<Point>& medals);
    std::vector<Ref<Clip>> _sparks;
};

ClanMarks::Medals medalsOf(const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id);

/// "Clan weekly wins:" and a line for each place; nothing for somebody who has won no week. They were weeks of a "Player" or a "Clan".
std::string weeklyWinsText(std::string_view whose, const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id);
