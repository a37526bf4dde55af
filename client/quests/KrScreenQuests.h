/*
 * Declares a screen with two tabs, each picked by number, that lists quests as views on one
 * scrolling strip. Tab taps go through selectTab, and the mouse wheel feeds the same
 * FingerScrolling object that the class keeps for its strip. Fresh player data and fresh quest
 * data take one path, onQuestsDataUpdated.
 */
#pragma once

#include "client/kit/lists/FingerScrolling.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/quests/KrQuestView.h"
#include "client/screens/KrBaseScreen.h"

class Timer;

/// The day's quests and the achievements, over the main menu. What is done is claimed with a tap.
class KrScreenQuests final : public KrBaseScreen {
public:
    KrScreenQuests();
    ~KrScreenQuests() override;
    void initialize() override;
    // Without arguments it asks for tab 1 and quest -1, the same values that _tab and
    // _markedQuestID start with.
    void doOpenAnim(int32_t tab = 1, int32_t questID = -1);
    void onQuestsDataUpdated();
    void newPlayerData() override { onQuestsDataUpdated(); }
    void onEnterFrameTrigger() override;
    void backClicked() override;
    void notifyRemoved() override;

private:
    void loadQuestsData();
    void secondPassed();
    int32_t showSecondsLeft();
    void refreshCounters();

    void dailyTabClicked() { selectTab(1); }
    void achievementsTabClicked() { selectTab(2); }
    void selectTab(int32_t tab);
    void showList();

    // The strip of quests.
    void pressed();
    void released();
    void lost(); // without having been lifted
    void wheelTurned(const WheelEvent& wheel) { _finger.push(wheel); }
    void viewClicked(const Event& event);
    void claimReward(int32_t playerQuestID);
    double pointerX() const;
    void moveStrip(double x);

    // Tabs count from 1, so tab 2 gives the child "mcBackground2"; the number must match a child
    // of that name.
    Clip& background(int32_t tab) const { return child("mcBackground" + std::to_string(tab)); }
    // These references are bound while the screen is constructed, so the children must exist by
    // then and must outlive their use here.
    KrIntractable& mcTab1Btn = child("mcTab1Btn");
    KrIntractable& mcTab2Btn = child("mcTab2Btn");
    TextHolder& mcCounter1 = child("mcCounter1");
    TextHolder& mcCounter2 = child("mcCounter2");
    Container& mcTileListHolder = child("mcTileListHolder");
    Node& mcListSizer = child("mcListSizer");
    Node& iconLoading = child("iconLoading");
    TextField& txtLoading = child("txtLoading");
    Ref<KrButton> btnClose;

    int32_t _tab = 1;
    int32_t _markedQuestID = -1;
    std::vector<Ref<KrQuestView>> _views;
    Ref<Timer> _timer;
    FingerScrolling _finger;
    bool _isPressed = false;
};
