#pragma once

#include "client/kit/buttons/KrIntractable.h"
#include "client/menu/ExperienceCount.h"
#include "client/menu/KrLadderRankDisplay.h"
#include "client/screens/KrBaseScreen.h"

/// The bar across the top of the areas: what the player owns, level and rank, and the ways to more. Whoever changes the profile's
/// currencies or experience refreshes it. A layout may lack any part.
class KrScreenTopBar : public KrBaseScreen {
public:
    KrScreenTopBar();
    ~KrScreenTopBar() override;
    void initialize() override;
    void refresh(bool animateXP = false, bool forceCounters = false); ///< `forceCounters` shows gold and tokens at once
    void onEnterFrameTrigger() override;
    void newPlayerData() override { refresh(); }
    void notifyRemoved() override;

    bool isLevelUpDisplayInProgress() const; ///< the experience that is being counted reaches the next level
    bool willAnnounceLevelUp() const { return _hasLevelUpToAnnounce && _experience.isCounting(); }
    void hideLvlAndXp();
    void showLvlAndXp();

    // Buttons.
    bool canClickOnButton();
    void showGetGoldTokensButtons();
    void hideGetGoldTokensButtons();
    void enableButtons();
    void disableButtons();
    void getGoldClicked();
    void getTokensClicked();
    void kinClicked();

    void getGoldMouseOver();
    void getTokensMouseOver();
    void tooltipMouseOverSub(const std::string& type);
    void tooltipMouseOutSub();

private:
    /// A number that runs towards what the player has.
    struct Purse {
        TextField* text;
        int64_t shown = -1; // until it is first set
        void show(int64_t value);
        void runTo(int64_t value);
    };

    void setUp();
    void optionsClicked();
    void showTokens();
    void showKin();
    void kinReady();
    void refreshExperience(bool animate);
    bool hasMostExperience() const; ///< the server allows no more
    void showLevel(int32_t level);
    void drawExperience();
    void countExperience();
    void fadeLevel(double alpha);
    std::vector<KrButton*> buttons() const; ///< those of this layout

    TextField* txtGold = optionalChild("txtGold");
    TextField* txtTokens = optionalChild("txtTokens");
    Node* mcTokens = optionalChild("mcTokens");
    Node* mcTokensShadow = optionalChild("mcTokensShadow");
    Node* mcBackgroundCover = optionalChild("mcBackgroundCover");
    TextField* txtKin = optionalChild("txtKin");
    Node* mcKin = optionalChild("mcKin");
    Node* mcKinShadow = optionalChild("mcKinShadow");
    Clip* mcLevelAndXp = optionalChild("mcLevelAndXp");
    KrIntractable* mcOptionsButton = optionalChild("mcOptionsButton");
    KrLadderRankDisplay* mcLadderRankDisplay = optionalChild("mcLadderRankDisplay");
    Node* mcEnableBaseBuildingIndicator = optionalChild("mcEnableBaseBuildingIndicator");
    Ref<KrButton> btnGetGold, btnGetTokens, btnKin;

    bool _isSetUp = false;
    Purse _gold{txtGold}, _tokens{txtTokens};
    int64_t _kinShown = -1;
    ExperienceCount _experience;
    bool _hasLevelUpToAnnounce = false;
    bool _isDingDue = false; // every other tick
};
