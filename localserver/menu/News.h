#pragma once

#include "localserver/ServerArea.h"
#include "localserver/menu/NewsPictures.h"

/// What is new: the pieces of `data/news.json`, each from its day on, and who has won the last seasons of the arena. The best players and
/// the members of the best clan get a prize, at their next visit.
class News final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void welcome(Account& account) override;
    void addInitialData(ClientLink& client, Value& message) override;
    Value medals() const; ///< of the seasons of this world, as `pastWeeks()` tells of those before
    void tellOfSeason();  ///< which has ended
    NewsPictures pictures;

private:
    void addSale(const Account& account, std::vector<Value>& news);
    std::string addressOf(const std::string& picture, const std::string& words, const std::string& number = "");
    void keep(std::string_view name, const Value& value);
    double firstDay(); ///< of this world
};
