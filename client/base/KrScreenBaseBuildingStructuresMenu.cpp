/*
 * Shows for each of two structure types whether it can be built now, is locked behind a level of
 * the headquarters, or has no further one to come. refreshScreen puts the same question to the
 * base manager for both types through offer. Every button then ends in tellBase, which closes the
 * menu and passes an operation to the main base screen. The menu neither builds nor knows the
 * chosen place; that screen keeps it.
 */
#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"

#include <algorithm>

/// What can be built on an empty place: a gold mine or an item factory, for how much, or from which level of the headquarters on.
class KrScreenBaseBuildingStructuresMenu final : public KrBaseScreen {
public:
    KrScreenBaseBuildingStructuresMenu() {
        handler("backClicked", &KrScreenBaseBuildingStructuresMenu::backClicked);
        handler("showTutorialArrowOnItemFactory", &KrScreenBaseBuildingStructuresMenu::showTutorialArrowOnItemFactory);
        btnBuildGoldMine.on(HIT, this, &KrScreenBaseBuildingStructuresMenu::buildGoldMine);
        btnBuildItemFactory.on(HIT, this, &KrScreenBaseBuildingStructuresMenu::buildItemFactory);
        btnGoldMineLocked.on(HIT, this, &KrScreenBaseBuildingStructuresMenu::openHQUpgrade);
        btnItemFactoryLocked.on(HIT, this, &KrScreenBaseBuildingStructuresMenu::openHQUpgrade);
        btnClose.on(HIT, this, &KrScreenBaseBuildingStructuresMenu::cancel);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("baseBuilding");
        updateTextInBox(child("txtTitle"), getScreenText("buildStructure"));
        updateTextInBox(child("txtGoldMineTitle"), BaseFigures::getStructureName(KrBaseBuildingDB::STRUCTURE_TYPE_GOLD_MINE));
        updateTextInBox(child("txtItemsFactoryTitle"), BaseFigures::getStructureName(KrBaseBuildingDB::STRUCTURE_TYPE_ITEM_FACTORY));
    }

    // Nothing is remembered between calls, so this can run again whenever gold, levels or
    // structures have changed.
    void refreshScreen() override {
        offer(KrBaseBuildingDB::STRUCTURE_TYPE_GOLD_MINE, btnBuildGoldMine, btnGoldMineLocked, child("txtGoldMineAllBuilt"));
        offer(KrBaseBuildingDB::STRUCTURE_TYPE_ITEM_FACTORY, btnBuildItemFactory, btnItemFactoryLocked, child("txtItemFactoryAllBuilt"));
    }

    // Back does nothing during the tutorial, which may just then be pointing at a button of this
    // menu.
    void backClicked() override {
        if (!tutorialM->isTutorialActive()) cancel();
    }

private:
    void offer(uint32_t type, KrBasicButton& build, KrBasicButton& locked, TextField& allBuilt) {
        const KrBaseBuildingManager& base = *dataM->baseBuildingManager;
        // A negative level means that no level of the headquarters brings another one.
        const int32_t level = base.getHQLevelRequiredToBuildNextInstanceOfStructure(type);
        // Exactly one of three things is shown. If one can be built, it is the price; if not and
        // the level is 4, the locked button asks for level 4; if not and the level is negative,
        // the text says that all are built.
        build.setVisible(base.canBuildInstanceOfStructure(type));
        // Building counts as the upgrade from level 0, so the price comes from the same table as
        // later upgrades.
        build.setText(std::to_string(base.db.getGoldRequiredToUpgradeStructure(type, 0)));
        locked.setVisible(!build.isVisible() && level >= 0);
        // Written even when the level is negative, but then the button is hidden.
        locked.setText(TextChanges::replaceStringInText(getScreenText("hqLevelRequirement"), "%LEVEL%", std::to_string(level)));
        updateTextInBox(allBuilt, build.isVisible() || locked.isVisible() ? "" : getScreenText("allLevelsBuilt"));
    }

    void tellBase(const char* operation) {
        // Keeps the screen alive until the method ends, as removeMe may give up the last
        // reference.
        const Ref<Object> keep = this;
        removeMe();
        screensM->tell(SCR_BASE_BUILDING_MAIN, operation);
    }
    void buildGoldMine() { tellBase("buildGoldMine"); }
    void buildItemFactory() { tellBase("buildItemFactory"); }
    void openHQUpgrade() { tellBase("openHQUpgrade"); }
    void cancel() { tellBase("buildStructureCanceled"); }

    void showTutorialArrowOnItemFactory() {
        constexpr uint32_t DELAY = 10;
        _arrow = make<KrTutorialArrowController>(find("mcTutorialArrow"));
        // The target is the middle of the button's right edge: with x 100, width 80, y 50 and
        // height 40 it is 180, 70.
        _arrow->activateTutorialArrowWithTimer(
            *this, {btnBuildItemFactory.x() + btnBuildItemFactory.width(), btnBuildItemFactory.y() + btnBuildItemFactory.height() / 2}, 0,
            DELAY);
        // This must be the button the arrow points at, so the two have to be changed together.
        tutorialM->onlyClickableClip = &btnBuildItemFactory;
    }

    KrBasicButton& btnBuildGoldMine = child("btnBuildGoldMine");
    KrBasicButton& btnBuildItemFactory = child("btnBuildItemFactory");
    KrBasicButton& btnGoldMineLocked = child("btnGoldMineLocked");
    KrBasicButton& btnItemFactoryLocked = child("btnItemFactoryLocked");
    KrBasicButton& btnClose = child("btnClose");
    // Held here so that the controller outlives the method that starts it.
    Ref<KrTutorialArrowController> _arrow;
};

namespace {
const ScreenClass<KrScreenBaseBuildingStructuresMenu> KR_SCREEN_BASE_BUILDING_STRUCTURES_MENU;
}
