#pragma once

#include "client/screens/KrBaseScreen.h"

#include <functional>

class KrButton;

/// What a battle of the ladder has changed: step by step, stars are won and lost, and ranks with them. OK waits until all is shown.
class KrScreenLadderStatus final : public KrBaseScreen {
public:
    KrScreenLadderStatus();
    ~KrScreenLadderStatus() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< it shows the way from the old rank
    void onEnterFrameTrigger() override;
    void closeClicked();
    void backClicked() override;
    void notifyRemoved() override;

    int32_t rankingListPosition() const { return _rankingListPosition; }
    void setRankingListPosition(int32_t position); ///< 0 shows none

private:
    /// A picture that grows beyond its size before it settles or goes.
    struct Swelling {
        Ref<Container> picture;
        bool reachedExtraSize = false;
        bool grow(double step);                   ///< answers whether it has reached its largest size before
        bool settle(double step, double growing); ///< answers whether it has come to rest
        bool vanish(double step);                 ///< answers whether it has gone
    };
    using Task = std::function<bool()>; ///< a tick of it; answers whether it is done

    void createTasks(int32_t from, int32_t to);
    void addRankChange(uint32_t to, bool isFull);
    uint32_t rankOf(int32_t progress) const;
    uint32_t starsOf(uint32_t rank) const;
    uint32_t firstStepOf(uint32_t rank) const;

    void addStar(uint32_t number, uint32_t total, bool scalesIn, bool isFull);
    void addStars(uint32_t total, bool isFull);
    void removeStars();
    void addRank(uint32_t rank);
    bool growNewestStar(uint32_t number, uint32_t total);
    void burstBehind(const Node& star); ///< a new one
    bool shrinkStar(uint32_t number, uint32_t total);
    void showRankingListPosition();
    void moveArrow(bool isUp);
    void glow();

    Clip& mcIconsHolder = child("mcIconsHolder");
    Clip& mcRankStarsHolder_back = child("mcRankStarsHolder_back");
    Clip& mcRankStarsHolder_front = child("mcRankStarsHolder_front");
    Clip& mcStarsBackground = child("mcStarsBackground");
    Clip& mcGlow1 = child("mcGlow1");
    Clip& mcGlow2 = child("mcGlow2");
    Clip& mcOliveLeaves = child("mcOliveLeaves");
    Clip& mcRankingListPositionChangeArrow = child("mcRankingListPositionChangeArrow");
    TextField& txtRank = child("txtRank");
    TextField& txtRankingListPosition = child("txtRankingListPosition");
    Ref<KrButton> btnClose;

    std::vector<Task> _tasks;
    size_t _taskSlot = 0;
    int32_t _taskTicks = 0; // of the one that runs
    std::vector<Swelling> _rankStars;
    Swelling _rank;
    bool _glowActive = false, _glowGrows = true;
    int32_t _rankingListPosition = 0;
    const double _positionX = txtRankingListPosition.x();
};
