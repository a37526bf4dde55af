/*
 * Declares a screen that turns a number picked on a scroller into one request for several runs of
 * the same mission. A mission's data must arrive through setData() before a launch, and new
 * credits or a new profile run it again with the stored values.
 */
#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrScrollerNew.h"
#include "client/screens/KrBaseScreen.h"

/// Completes a mission again without a battle. Each nuke costs the fuel of one run.
class KrScreenLaunchNukes final : public KrBaseScreen {
public:
    KrScreenLaunchNukes();
    void initialize() override;
    void setData(uint32_t storyID, int32_t missionSlot, uint32_t mode, uint32_t costPerMission);
    void newPlayerData() override { battleCreditsModified(); }
    void battleCreditsModified();                      ///< after a refill
    void missionCompletedSuccess(const Value& reward); ///< the server has agreed
    void backClicked() override { removeMe(); }

private:
    uint32_t launchable(uint32_t moreCredits = 0) const;
    uint32_t requiredBattleCredits() const { return _selected * _cost; }
    void select(uint32_t nukes);
    // The cast drops the fraction: 3.7 selects 3.
    void scrolled(double position) { select(uint32_t(position)); }
    void launchClicked();

    KrBasicButton& btnClose = child("btnClose");
    KrBasicButton& btnLaunch = child("btnLaunch");
    KrScrollerNew& mcScroller = child("mcScroller");
    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc1 = child("txtDesc1");
    TextField& txtDesc2 = child("txtDesc2");
    TextField& txtSelected = child("txtSelected");
    TextField& txtBattleCredits = child("txtBattleCredits");

    uint32_t _selected = 0;
    uint32_t _storyID = 0, _mode = 0, _cost = 0;
    int32_t _missionSlot = 0;
    // False until the first setData(): a refresh before that does nothing, and a launch throws.
    bool _hasData = false;
};
