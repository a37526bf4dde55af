#pragma once

#include "client/common/ManagerArea.h"
#include "client/menu/KrNewsItemData.h"

/// The news that the server sends: sticky ones, which are always shown first, and the others, the newest first.
class KrNewsHandler final : public ManagerArea {
public:
    static constexpr uint32_t NEWS_TYPE_STICKY = 1, NEWS_TYPE_REGULAR = 2;
    static constexpr uint32_t NEWS_SUB_TYPE_REGULAR = 1, NEWS_SUB_TYPE_SPECIAL_SALE = 2, NEWS_SUB_TYPE_WEB_VIEW = 3,
                              NEWS_SUB_TYPE_SEASON_RESULTS = 4;
    static constexpr uint32_t NEWS_CATEGORY_IMAGE = 1, NEWS_CATEGORY_WEB_VIEW = 2;

    void forgetPlayer() override;                       ///< what was new to him goes along
    void setNews(const Value& news, const Value& sale); ///< with the sale that is on, if there is one

    using List = std::vector<KrNewsItemData>;
    struct News {
        List sticky, regular;
    };
    News getNews(bool showAll = false); ///< for the screen that shows them: what is new, and everything from the second time on
    bool hasNewNews(bool regularOnly = false) const;
    bool isNewsItemNew(int position) const { return position <= _newest; } ///< among the regular ones

    bool newsDisplayedThisSession() const { return _isDisplayed; }
    void newsDisplayed();

private:
    News _news;
    int _newest = -1; // the last regular item that the player hasn't seen; -1 when there is none
    bool _isDisplayed = false;
};
