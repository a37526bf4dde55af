/*
 * Sorts the server's news into sticky and regular items and remembers which are new to the player.
 * setNews() filters and fills the lists, getNews() hands out translated copies, and
 * newsDisplayed() marks them as seen. getNews() leaves _newest alone, so that isNewsItemNew()
 * still works while the screen is built; newsDisplayed() has to come after that.
 */
#include "client/menu/KrNewsHandler.h"

#include "client/account/AccountRequests.h"
#include "client/account/PlayerAccount.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
KrNewsItemData newsOfSale(const Value& sale) {
    KrNewsItemData item;
    item.category = KrNewsHandler::NEWS_CATEGORY_IMAGE;
    item.startDate = sale["startDate"].toUint();
    item.duration = sale["duration"].toUint();
    item.imageUrl = sale["newsImageLink"].toText();
    item.clickTarget = sale["clickTarget"].toUint();
    item.clickTargetItemID = sale["clickTargetItemID"].toUint();
    return item;
}
}

void KrNewsHandler::setNews(const Value& news, const Value& sale) {
    const double now = dataM->currentTime(), seen = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->account->lastNewsID;
    _news = {}; // without new ones, those stay new that the player is just reading
    // Goes in before the other news, so the sale leads the sticky ones.
    if (!sale["newsImageLink"].toText().empty() && KrSalesManager::gi()->isSaleActive(now, KrSalesManager::ANY_SECTION, true))
        _news.sticky.push_back(newsOfSale(sale));
    for (const Value& entry : news.items()) {
        KrNewsItemData item(entry);
        if (!item.isForThisPlatform() || !item.isShownAt(now)) continue;
        // Taken before the item is added, so the size is its index. With start dates 50, 40 and 30
        // and 35 as the last seen, _newest ends at 1, and positions 0 and 1 are new.
        if (!item.sticky && item.startDate > seen) _newest = int(_news.regular.size());
        (item.sticky ? _news.sticky : _news.regular).push_back(std::move(item));
    }
}

KrNewsHandler::News KrNewsHandler::getNews(bool showAll) {
    const bool hasNew = _newest >= 0;
    if (hasNew) remoteM->socketM->account->lobby_setLastNewsID();
    if (tutorialM->isTutorialActive()) return {};
    for (List* list : {&_news.sticky, &_news.regular}) // the player may have chosen another language since they came
        for (KrNewsItemData& item : *list) item.translate(KrLanguageManager::getLanguageCodeByID(dataM->languageID));
    // Without new items or showAll, the regular ones are left out.
    return hasNew || showAll ? _news : News{_news.sticky, {}};
}

bool KrNewsHandler::hasNewNews(bool regularOnly) const {
    if (tutorialM->isTutorialActive() || _isDisplayed) return false;
    // Sticky news count as new until they have been displayed, unless regularOnly leaves them out.
    return _newest >= 0 || (!regularOnly && !_news.sticky.empty());
}

void KrNewsHandler::newsDisplayed() {
    _newest = -1;
    _isDisplayed = true;
}

void KrNewsHandler::forgetPlayer() {
    _news = {};
    _newest = -1;
    _isDisplayed = false;
}
