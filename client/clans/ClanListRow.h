#pragma once

#include "client/kit/lists/TextRow.h"

/// What a row of the clans' lists shows of a player.
struct ClanListRowData {
    uint32_t level = 0;
    std::string name;
    uint32_t rankIconNumber = 0; ///< of the ladder rank
    std::string flag;            ///< a country's code, or ""
};

struct ClanListRowDataForMembers final : ClanListRowData {
    uint32_t arenaPoints = 0;
    uint32_t wins = 0;
    std::string lastOnline; ///< may hold markup
};

struct ClanListRowDataForBossLeaderboard final : ClanListRowData {
    uint32_t tickets = 0;
    uint32_t damage = 0;
    uint32_t prize_clanCoins = 0;
    int32_t prize_gold = -1; ///< -1 for none
    bool hideTickets = false;
};

struct ClanListRowDataForWarMembers final : ClanListRowData {
    uint32_t mechs = 0; ///< in the war
};

/// A player in a list of the clan's. What a kind's design lacks isn't shown.
///
///     const auto row = makeClanListRow<ClanMemberListRow>(member);
///     row->setBackground(ClanListRow::BACKGROUND_SELF);
///     cells.push_back(row->makeCell(member.playerID, 743, 33));
class ClanListRow : public TextRow {
public:
    static constexpr std::string_view BACKGROUND_REGULAR1 = "regular1", BACKGROUND_REGULAR2 = "regular2", BACKGROUND_ONLINE = "online",
                                      BACKGROUND_SELF = "self", BACKGROUND_TOP10 = "top10";
    void setBackground(std::string_view label) { mcBackground.stopAt(label); }

protected:
    void initializeSub(const ClanListRowData& data); ///< what all kinds have

private:
    Clip& mcBackground = child("mcBackground");
};

class ClanMemberListRow final : public ClanListRow {
public:
    static constexpr std::string_view PICTURE = "mcClanMemberRow";
    void initialize(const ClanListRowDataForMembers& data);
};

class ClanBossLeaderboardListRow final : public ClanListRow {
public:
    static constexpr std::string_view PICTURE = "mcClanBossLeaderboardRow";
    void initialize(const ClanListRowDataForBossLeaderboard& data);
};

class ClanWarMemberListRow final : public ClanListRow {
public:
    static constexpr std::string_view PICTURE = "mcClanWarMemberRow";
    void initialize(const ClanListRowDataForWarMembers& data) { initializeSub(data); }
};

/// The captions above such a list, in the order of its columns.
class ClanListHeader : public TextRow {
protected:
    void write(std::initializer_list<std::pair<std::string_view, std::string_view>> captions);
};

class ClanMemberListHeader final : public ClanListHeader {
public:
    static constexpr std::string_view PICTURE = "mcClanMemberHeader_mobile";
    void initialize(std::string_view level, std::string_view name, std::string_view arenaPoints, std::string_view wins,
                    std::string_view lastOnline);
};

class ClanBossLeaderboardListHeader final : public ClanListHeader {
public:
    static constexpr std::string_view PICTURE = "mcClanBossLeaderboardHeader_mobile";
    void initialize(std::string_view level, std::string_view name, std::string_view tickets, std::string_view damage,
                    std::string_view prize);
};

class ClanWarMemberListHeader final : public ClanListHeader {
public:
    static constexpr std::string_view PICTURE = "mcClanWarMemberHeader_mobile";
    void initialize(std::string_view members);
};

/// A row or header of one of these classes, filled.
template<class Row, class... Content> Ref<Row> makeClanListRow(const Content&... content) {
    const Ref<Clip> clip = makeClip(Row::PICTURE);
    const Ref<Row> row(&dynamic_cast<Row&>(*clip));
    row->initialize(content...);
    return row;
}
