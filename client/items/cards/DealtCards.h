#pragma once

#include "client/items/cards/CardLayout.h"
#include "client/items/cards/KrItemCard.h"
#include "client/screens/ScreenSubject.h"

#include <vector>

class KrScreenItemCards;

/// The cards of the box: how they drop into their places, how they are turned over, and one more for watching a video.
class DealtCards : public ScreenSubject {
public:
    explicit DealtCards(KrScreenItemCards& screen);
    ~DealtCards() override;
    void reset() override;
    void createItemCards();
    void removeAllCards();
    void step(); ///< a tick

    const std::vector<Ref<KrItemCard>>& itemCards() const { return _cards; }
    CardLayout layout() const;
    bool shouldAutoFlipCards() const; ///< many cards, or nothing that an experienced player waits for
    bool isClicked(size_t card) const { return _states.at(card).isClicked; }
    void itemCardClicked(int32_t card);
    void stopPointing(); ///< on the way out

    // The extra card.
    void onVideoWatched(const std::vector<int32_t>& itemIDs, const std::vector<uint32_t>& playerItemIDs);
    void watchingVideoForExtraCardFailed();
    bool isWaitingForVideo() const { return _isWaitingForVideo; }

private:
    struct State {
        bool isClicked = false, isFlipped = false;
    };

    bool isExtraCard(size_t card) const { return int32_t(card) == _extraCard; }
    void createSpecificItemCard(size_t index);
    void dropCard(size_t index);
    void flipCard(size_t index);
    void cardFlipped(size_t index);
    void offerVideoIfDue();
    void handleAllCardsFlipped();
    bool insertExtraCard();
    void recalculateAllCardsTargetXPos();

    void pointAtCard();
    void hidePointer();
    bool canShowItemInfo() const;
    void showItemInfo();
    void showWatchVideoPopup();
    void watchVideo();

    KrScreenItemCards& _screen;
    Clip &mcCardsHolder, &mcItemInfoHolder, &mcTutorialArrow_card, &mcTutorialMarker_card;
    std::vector<Ref<KrItemCard>> _cards;
    std::vector<State> _states;
    uint32_t _stillMoving = 0;
    bool _areMoving = false;
    uint32_t _ticks = 0;
    uint32_t _ticksToPointer = 0; ///< since the last tap
    int32_t _extraCard = -1;
    bool _wasVideoOffered = false, _isWaitingForVideo = false;
};
