/*
 * Declares the hub screen, whose buttons are references bound to named children of the screen
 * while it is being constructed. The turntable, badges and scenery are helper objects that the
 * screen owns and that outside code can reach through it. Several ways to other areas are public
 * as well, while other button clicks stay private. The arrow controller and a few flags carry
 * state from one call to the next.
 */
#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/quests/KrQuestsMiniPanel.h"
#include "client/screens/KrBaseScreen.h"

class KrTutorialArrowController;
class MenuBadges;
class MenuScenery;
class MenuTurntable;

/// The hub between all areas of the game, with the player's mechs. The tutorial leaves one way open, and points at it.
class KrScreenMainMenu final : public KrBaseScreen {
public:
    KrScreenMainMenu();
    // Has to be defined where the three helper types are complete, since they are only declared
    // above and a unique_ptr can't delete an incomplete type.
    ~KrScreenMainMenu() override;
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void newPlayerData() override;
    void notifyRemoved() override;

    // The pointers are const, so each helper is set during construction and stays the same object
    // until the screen is destroyed.
    const std::unique_ptr<MenuTurntable> turntable; ///< the player's mechs
    const std::unique_ptr<MenuBadges> badges;       ///< counters and offers
    const std::unique_ptr<MenuScenery> scenery;     ///< light and seasons

    void refreshButtonsForTutorial(uint32_t destination = 0); ///< 0 for where the tutorial is
    void levelUpClosed();
    void showArrow(Point at, double rotation = 0, uint32_t delayFrames = 0);
    void hideArrow();

    // Ways on.
    void workshopClicked();
    void onCampaignButtonHitSub();
    void raidClickedSub();
    void showQuestsScreen(int32_t tab = 1, int32_t questID = -1);
    void onHideQuestsScreen();
    void onQuestsDataUpdated() { mcQuestsMiniPanel.onQuestsDataUpdated(); }

private:
    void arenaClicked();
    void shopClicked();
    void upgradeClicked();
    void baseClicked();
    void clanClicked();
    void raidClicked();
    void kinClicked();
    void exitBetaClicked();
    void supportClicked();
    void resetAccountClicked();
    void enterCampaign(uint32_t storyID);

    void chooseWhatIsShown();
    void showWhatServerAllows();
    void openFirstTime();
    void showOffers();
    void setTexts() override;
    void runEntryChecks();
    void rebuild();
    void freePackagesUpdated();
    void shopClosed();
    void appActivated();
    void secondPassed();
    void vipUpdated();
    void kinReady();
    void fadeOffer(bool show);

    // A reference can't be bound again later, so each named child has to exist by the time the
    // members are initialized.
    KrBasicButton& mcArenaButton = child("mcArenaButton");
    KrBasicButton& mcWorkshopButton = child("mcWorkshopButton");
    KrBasicButton& mcShopButton = child("mcShopButton");
    KrBasicButton& mcCampaignButton = child("mcCampaignButton");
    KrBasicButton& mcUpgradeButton = child("mcUpgradeButton");
    KrBasicButton& mcUpgradeSmallButton = child("mcUpgradeSmallButton");
    KrBasicButton& mcBaseButton = child("mcBaseButton");
    KrBasicButton& mcClanButton = child("mcClanButton");
    KrBasicButton& mcRaidButton = child("mcRaidButton");
    KrBasicButton& mcKinButton = child("mcKinButton");
    KrBasicButton& mcSupportBtn = child("mcSupportBtn");
    KrBasicButton& mcResetAccountBtn = child("mcResetAccountBtn");
    KrBasicButton& exitBetaBtn = child("exitBetaBtn");
    // Holds plain pointers and owns nothing. It must stay below the button references, because
    // members are initialized in the order of declaration and the addresses are taken from them.
    const std::vector<KrBasicButton*> _areaButtons{&mcArenaButton,    &mcWorkshopButton, &mcShopButton,
                                                   &mcCampaignButton, &mcUpgradeButton,  &mcUpgradeSmallButton,
                                                   &mcBaseButton,     &mcClanButton,     &mcRaidButton};
    KrQuestsMiniPanel& mcQuestsMiniPanel = child("mcQuestsMiniPanel");
    Clip& mcTutorialArrow = child("mcTutorialArrow");
    Ref<KrTutorialArrowController> _arrow;
    bool _isFirstRefresh = true, _isOfTutorial = false, _isOutdated = false, _hasRoomForRaid = false, _hasRoomForClan = true;
};
