#pragma once

#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/RewardPieces.h"
#include "client/screens/KrBaseScreen.h"

/// Presents what the player gets, one thing after another. Every tap goes on; what is collected is credited then, and not before.
class KrScreenDisplayReward final : public KrBaseScreen {
public:
    using Entries = std::vector<Ref<KrDisplayRewardData>>;

    KrScreenDisplayReward();
    ~KrScreenDisplayReward() override;
    void initialize() override;
    void refreshScreen(const Entries& rewards, const std::string& openedFrom, bool addItemsToInventory);
    void onEnterFrameTrigger() override;
    void hitAreaClickedSub();
    void itemCardsScreenClosed(); ///< so is the one that says that there is no room
    void closeClicked();
    void removeMe() override { leave(false); }
    void newPlayerData() override;

private:
    enum class Phase {
        Entering,
        Selecting,
        ShowingCrate,
        CrateWaits,
        CrateOpened,
        ShowingAmount,
        AmountWaits,
        Collecting,
        ShowingBox,
        BoxWaits,
        CardsShown,
        ShowingItem,
        ItemWaits,
        Done
    };
    struct Currency;

    const KrDisplayRewardData& entry() const { return *_loot[_slot]; }
    const Currency* currency() const;
    bool isLast() const { return _slot + 1 == _loot.size(); }
    void next();

    // A tick of each phase.
    void enter();
    void select();
    void showAmount();
    void centreAmount();
    void collect();
    void showBox();

    void startAmount();
    void startBox();
    void startItem();
    void finishRunningAnimation();
    void amountCollected();
    void boxStands();
    void hideFragments();
    void openBox();
    void boxAnswered();
    void addRewardToProfile();
    void finalizeRewards();
    void leave(bool animated);
    void finishLeaving();
    void screenClosed(const Value& message);
    void directorStarted() { leave(true); }
    void setTitle(std::string_view text);

    Clip& mcBackground = child("mcBackground");
    Clip& mcBlackCover = child("mcBlackCover");
    Clip& mcReflection = child("mcReflection");
    Clip& mcRays = child("mcRays");
    Clip& mcEffectsHolder = child("mcEffectsHolder");
    Clip& mcPile = child("mcPile");
    Clip& mcGoldXP = child("mcGoldXP");
    Node& mcGoldXPTextPosition = child("mcGoldXPTextPosition");
    Clip& mcItemBox = child("mcItemBox");
    Clip& mcItemSizer = child("mcItemSizer");
    Clip& mcGoldCoinsFlyingHolder = child("mcGoldCoinsFlyingHolder");
    TextField& txtFragmentsTitle = child("txtFragmentsTitle");
    TextField& txtFirstClearBonus = child("txtFirstClearBonus");

    Entries _loot;
    size_t _slot = 0;
    Phase _phase = Phase::Done;
    std::string _openedFrom;
    bool _addItemsToInventory = true;
    bool _isCredited = false; // a login has brought all of it while it was on show
    bool _rewardsFinalized = false, _skipAutoClosing = false, _closingScreen = false;
    const double _restingY;
    RewardCrate _crate{mcEffectsHolder};
    RewardCoins _coins{*this};
    GrowIn _growth;
    RewardFragments _fragments{*this};
    uint32_t _ticks = 0; // of the phase
    int64_t _left = 0;   // to count down
    Ref<Node> _itemIcon, _fragmentTile;
};
