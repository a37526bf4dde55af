#pragma once

#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/RewardAmounts.h"
#include "client/rewards/RewardBoxes.h"
#include "client/rewards/RewardCredits.h"
#include "client/rewards/RewardExit.h"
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
    void itemCardsScreenClosed(); ///< also after the screen that says that there is no room for items
    void boxAnswered();           ///< the server has opened a box, or refused to
    void closeClicked();
    void leave(bool animated);
    void endLeaving(); ///< at once, if it is on its way out
    void removeMe() override { leave(false); }
    void newPlayerData() override;
    int32_t toTake(std::initializer_list<std::string_view> types) const; ///< of these amounts, what isn't credited yet

    // What is on show.
    static constexpr std::string_view FROM_STREAK = "DailyLoginStreak", FROM_PACKAGES = "FreePackages";
    std::string openedFrom; ///< one of these, or none
    bool addItemsToInventory = true;
    bool isCredited = false; ///< a login has brought all of it meanwhile
    const KrDisplayRewardData& entry() const { return *_loot[_slot]; }
    void write(TextField& field, std::string_view text) { updateTextAndFormat(field, text); }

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

    bool waitsForTap() const;
    void enter();
    void select();
    void next();
    void startAmount();
    void showAmount();
    void amountCollected();
    void startBox();
    void boxStands();
    void startItem();
    void finishRunningAnimation();
    void finishLeaving();
    void screenClosed(const Value& message);
    void directorStarted() { leave(true); }
    void setTitle(std::string_view text);

    Clip& mcBackground = child("mcBackground");
    Clip& mcBlackCover = child("mcBlackCover");
    Clip& mcReflection = child("mcReflection");
    Clip& mcRays = child("mcRays");
    Clip& mcItemSizer = child("mcItemSizer");
    Clip& mcEffectsHolder = child("mcEffectsHolder");
    TextField& txtFirstClearBonus = child("txtFirstClearBonus");
    TextField& txtTapToCollect = child("txtTapToCollect");

    RewardCrate _crate{mcEffectsHolder};
    RewardAmounts _amounts{*this};
    RewardBoxes _boxes{*this};
    RewardCredits _credits{*this};
    RewardExit _exit{*this};

    Entries _loot;
    size_t _slot = 0;
    Phase _phase = Phase::Done;
    bool _skipAutoClosing = false, _closingScreen = false;
    const double _restingY;
    Ref<Node> _itemIcon;
};
