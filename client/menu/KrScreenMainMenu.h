#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

class KrMechView;
class KrTutorialArrowController;

/// The hub between all areas of the game, with the player's mechs. The tutorial leaves one way open, and points at it.
class KrScreenMainMenu final : public KrBaseScreen {
public:
    KrScreenMainMenu();
    ~KrScreenMainMenu() override;
    void initialize() override;
    void refreshScreen() override;
    void onEnterFrameTrigger() override;
    void notifyClientDataReloaded() override { refreshScreen(); }
    void backClicked() override;
    void removeMe() override;

    void refreshButtonsForTutorial(uint32_t destination = 0); ///< 0 for where the tutorial is
    void levelUpClosed() { refreshButtonsForTutorial(); }
    void onCampaignButtonHitSub();
    void showQuestsScreen(int32_t tab = 1, int32_t questID = -1);

    // The mechs, as the screens director presents them.
    void activateSelectedMechTaunt();
    bool selectMech(uint32_t mechID, bool forceLockedVisualEffect = false);
    void pointOnMech();
    void removeShadowFromMech();

    void onQuestsDataUpdated();
    void refreshStarterPackMechCounter();

private:
    void arenaClicked();
    void workshopClicked();
    void shopClicked();
    void upgradeClicked();
    void baseClicked();
    void clanClicked();
    void raidClicked();
    void showMechs();

    KrBasicButton& mcArenaButton = child("mcArenaButton");
    KrBasicButton& mcCampaignButton = child("mcCampaignButton");
    KrBasicButton& mcWorkshopButton = child("mcWorkshopButton");
    KrBasicButton& mcShopButton = child("mcShopButton");
    KrBasicButton& mcUpgradeButton = child("mcUpgradeButton");
    KrBasicButton& mcBaseButton = child("mcBaseButton");
    KrBasicButton& mcClanButton = child("mcClanButton");
    KrBasicButton& mcRaidButton = child("mcRaidButton");
    KrBasicButton& btnOptions = child("btnOptions");
    Clip& mcTutorialArrow = child("mcTutorialArrow");
    TextField& txtLevel = child("txtLevel");
    TextField& txtGold = child("txtGold");
    TextField& txtTokens = child("txtTokens");
    std::vector<Ref<KrMechView>> _mechs;
    Ref<KrTutorialArrowController> _arrow;
};
