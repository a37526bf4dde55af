#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/inventory/InventoryNotice.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"

/// There is no room left: the player buys more, or uses up items in upgrades.
class KrScreenInventoryFull final : public InventoryNotice {
    void initialize() override {
        InventoryNotice::initialize();
        write("txtTitle", getScreenText("title_expandItemSlots"));
        write("txtSlots", used("itemSlotsMaxed", countedItems()));
        write("txtSubtitle", getScreenText("itemSlotsFull"));
        write("txtBuySlots", moreSlots());
        write("txtFreeSlots", getScreenText("freeSlots"));
        updateTextInBox(child("txtOr"), getScreenText("or"));
        btnUpgrade.setText(getScreenText("upgrade"));
        onHit("btnClose", &KrScreenInventoryFull::removeMe);
        offerRoom();
        onHit("btnUpgrade", &KrScreenInventoryFull::upgradeClicked);
        const bool isMissionWaiting = dataM->myProfile()->campaign->missionID > 0; // of who comes back, and was led to the shop first
        if (isMissionWaiting || screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) btnUpgrade.disableMe(); // nothing leads back into it
    }
    void upgradeClicked() {
        removeMe();
        if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) return goThroughMainMenu();
        KrShopManager::gi()->close();
        if (screensM->isScreenOpened(SCR_HANGER_UPGRADE)) return;
        // What has come off a mech in the workshop can only be used up once the server knows.
        if (!screensM->tellIfOpened(SCR_WORKSHOP, "goToUpgrades")) screensM->screenTransitionsManager()->upgrade();
    }
    /// A gift has led to the shop before the player was in the game. Closing it leads in, which takes its time.
    void goThroughMainMenu() {
        screensM->screensDirector->addLocationTask(KrScreensDirectorTask::LOCATION_MAIN_MENU); // it closes the shop
        screensM->screensDirector->addLocationTask(KrScreensDirectorTask::LOCATION_UPGRADE);
    }
    KrBasicButton& btnUpgrade = child("btnUpgrade");
};

namespace {
const ScreenClass<KrScreenInventoryFull> KR_SCREEN_INVENTORY_FULL;
}
