/*
 * Two kinds of text row make up the raid board: one takes five ready captions, the other fills
 * itself from a player's record and shows a labelled frame of its background clip.
 */
#pragma once

#include "client/kit/lists/TextRow.h"

struct RaidLeaderboardData;

/// The captions above the board.
class RaidLeaderboardListHeader final : public TextRow {
public:
    void initialize(std::string_view rank, std::string_view score, std::string_view level, std::string_view name, std::string_view prize);
};

/// A player on the board.
class RaidLeaderboardListRow final : public TextRow {
public:
    // These are frame labels for setBackground, which passes its argument to the clip unchecked.
    static constexpr std::string_view BACKGROUND_REGULAR1 = "regular1", BACKGROUND_REGULAR2 = "regular2", BACKGROUND_SELF = "self",
                                      BACKGROUND_TOP10 = "top10", BACKGROUND_TOP10_SELF = "self_top10";
    void initialize(const RaidLeaderboardData& player);
    void setBackground(std::string_view label) { mcBackground.stopAt(label); }

private:
    void showPrize(std::string_view currency, uint32_t amount);
    Clip &mcBackground = child("mcBackground"), &mcRankProgression = child("mcRankProgression");
};
