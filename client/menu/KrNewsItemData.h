#pragma once

#include "runtime/value/Value.h"

#include <optional>

/// A piece of news, as the server sends it. Dates are the server's seconds.
struct KrNewsItemData {
    KrNewsItemData() = default;
    explicit KrNewsItemData(const Value& item);

    uint32_t newsID = 0, dataID = 0, priority = 0, languageID = 0; ///< kept for the server
    std::string newsTitle;                                         ///< of a web page's picture, the page's address
    std::string newsText;                                          ///< with markup, or a season's winners
    std::string imageUrl;
    std::string newsPageLink; ///< where a tap leads, before anything else
    uint32_t startDate = 0, duration = 0;
    bool sticky = false;
    uint32_t category = 0;
    uint32_t clickTarget = 0, clickTargetItemID = 0; ///< for `KrSpecialOffersManager::doAction`
    uint32_t platform = 0;
    Value inLanguages; ///< its texts and its picture by the language's code, from servers that send them all

    void translate(std::string_view language);
    bool isForThisPlatform() const;
    bool isShownAt(double time) const { return startDate <= time && time <= double(startDate) + duration; }
};

/// Who has won a season, read from the text of a piece of news.
struct SeasonWinners {
    struct Clan {
        std::string name, flag;
    };
    struct Player {
        std::string name, gold;
    };
    std::vector<Clan> clans;
    std::vector<Player> players;
    std::vector<int32_t> itemIDs; ///< what they get

    static std::optional<SeasonWinners> read(std::string_view text); ///< nothing for other texts
};
