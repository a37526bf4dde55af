#pragma once

#include "client/common/KrBaseClass.h"

/// The player's ladder rank, or the place in the ranking list. Touched, it drops a stripe with a star for each step within the rank.
class KrLadderRankDisplay final : public KrBaseClass {
public:
    KrLadderRankDisplay();
    void addRank();             ///< redraws it
    void onEnterFrameTrigger(); ///< by its owner, every tick
    void showRankInfo();
    void hideRankInfo() { _isShowingStars = keepsStars; }
    bool keepsStars = false; ///< where there is room for them, they stay

private:
    void pointerOver();
    void pointerOut();
    void createStars();
    void showText(const std::string& text, bool isPlace);

    Container& mcRankIconHolder = child("mcRankIconHolder");
    Node& mcSizer_rank = child("mcSizer_rank");
    TextField* txtRank = optionalChild("txtRank");
    Node* mcRankingListPositionAddon = optionalChild("mcRankingListPositionAddon");
    Node& mcTooltip_rank = child("mcTooltip_rank");
    Clip* mcStarsWindow = optionalChild("mcStarsWindow"); // below the bar
    Clip* mcStarsStripe = mcStarsWindow ? mcStarsWindow->optionalChild("mcStarsStripe") : optionalChild("mcStarsStripe");

    Node* mcStarsCloth = mcStarsWindow ? mcStarsWindow->find("mcStarsCloth") : nullptr; // behind them

    Point _textPlace;
    bool _isShowingStars = false;
    double _target = 0; // where the stripe comes to rest while it is shown
};
