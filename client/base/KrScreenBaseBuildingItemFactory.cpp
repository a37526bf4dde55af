/*
 * Shows the kinds of items a factory can make as a scrolling list, and points out buttons in it
 * for the tutorial. The main screen sends the types by "refreshScreen": the first time they fill
 * the list, later they renew its rows in place. A tap goes from the list to the row, which sends
 * the request itself. Other screens reach the methods by the names registered in the constructor.
 */
#include "client/base/KrItemFactoryItemType.h"
#include "client/game/KrDataManager.h"
#include "client/kit/lists/KrHorizontalItemsScroller.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/display/Stage.h"

namespace {
using Types = std::vector<KrItemFactoryItemTypeData>;
// The first two are factory levels and not places in the list. The best one must match the highest
// level in the rules, or no row gets the separator.
constexpr uint32_t BEST_TYPE = 20, FIRST_TYPE = 1, ARROW_DELAY = 10;

/// The row before the one that is producing, or before the last open one.
uint32_t startSlot(const Types& types) {
    // Signed, because the row before the first is -1, which ends up as 0. With levels 1 to 5 and
    // 20 listed and 1 to 3 open, the last open index is 2 and the list starts at 1.
    int32_t slot = 0;
    for (int32_t i = 0; std::cmp_less(i, types.size()); ++i) {
        const KrItemFactoryItemTypeData& type = types[size_t(i)];
        const bool isProducing = type.endBuildTime > KrDataManager::gi()->currentTime();
        if (isProducing || !type.locked) slot = i - 1;
        // Without this, open rows further on would move the start away from the one that is
        // producing.
        if (isProducing) break;
    }
    return uint32_t(std::max(slot, 0));
}
}

/// What an item factory can make, side by side. The base's screen opens it, keeps it up to date, and carries out what is tapped.
class KrScreenBaseBuildingItemFactory final : public KrBaseScreen {
public:
    KrScreenBaseBuildingItemFactory() {
        handler("refreshScreen", &KrScreenBaseBuildingItemFactory::showTypes);
        handler("backClicked", &KrScreenBaseBuildingItemFactory::backClicked);
        handler("showTutorialArrowOnFirstItemBuildButton", &KrScreenBaseBuildingItemFactory::showTutorialArrowOnFirstItemBuildButton);
        handler("showTutorialArrowOnFirstItemAddButton", &KrScreenBaseBuildingItemFactory::showTutorialArrowOnFirstItemAddButton);
        handler("showTutorialArrowOnFirstItemSkipButton", &KrScreenBaseBuildingItemFactory::showTutorialArrowOnFirstItemSkipButton);
        handler("hideTutorialArrow", &KrScreenBaseBuildingItemFactory::hideTutorialArrow);
        btnClose.on(HIT, this, &KrScreenBaseBuildingItemFactory::removeMe);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        updateTextInBox(child("txtTitle"), getSpecificText("baseBuilding_structureItemFactory"));
    }
    void backClicked() override {
        if (!tutorialM->isTutorialActive()) removeMe();
    }
    void newPlayerData() override {} ///< the base refreshes it

private:
    // Goes by level, the row's ID, and not by its place: the best row is 20 even when it is the
    // sixth. Gives null if the view is no row of this kind.
    KrItemFactoryItemType* row(uint32_t type) const { return dynamic_cast<KrItemFactoryItemType*>(itemsScroller.getItemView(type)); }

    // The number of types tells whether the levels listed are still the same, since each new
    // factory level adds one until all are shown: level 3 gives 6, level 4 gives 7. With the same
    // number the rows are updated where they are, so the list need not be filled again.
    void showTypes(Types types) {
        if (!itemsScroller.isInitiated()) {
            fill(types);
        } else if (types.size() != _count) {
            removeMe(); // another level: the player opens it anew
        } else {
            for (const KrItemFactoryItemTypeData& type : types) row(type.level)->setData(type);
        }
        _count = types.size();
    }

    void fill(const Types& types) {
        // Looks at the level in the data, so the best kind gets its own design wherever it stands.
        // This is set before the items are handed over.
        itemsScroller.setViewClassFunction([](const Argument& type) -> Ref<Clip> {
            const bool isBest = type.as<KrItemFactoryItemTypeData>().level == BEST_TYPE;
            return makeClip(isBest ? "KrItemFactoryItemTypeWithSeparator" : "KrItemFactoryItemType");
        });
        itemsScroller.activateScrolling(KrHorizontalItemsScroller::Navigation::FingerScrolling);
        itemsScroller.setItemSelectedFunction({this, &KrScreenBaseBuildingItemFactory::rowTapped});
        itemsScroller.setItems(std::vector<Argument>(types.begin(), types.end()), startSlot(types));
    }
    // The list knows only which row was tapped, so the pointer's position goes along for the row
    // to find the button.
    void rowTapped(uint32_t type) { row(type)->handleMouseClick(stage()->pointer()); }

    // The tutorial.

    void showTutorialArrowOnFirstItemBuildButton() {
        // The arrow is made only in this step, so it has to come before the other three, which use
        // it unchecked.
        if (!_arrow) _arrow = make<KrTutorialArrowController>(find("mcTutorialArrow"));
        pointAt(row(FIRST_TYPE)->btnBuild, false);
    }
    void showTutorialArrowOnFirstItemAddButton() { pointAt(row(FIRST_TYPE)->btnPlus, true); }
    void showTutorialArrowOnFirstItemSkipButton() { pointAt(row(FIRST_TYPE)->btnSkip, false); }
    void hideTutorialArrow() { _arrow->deactivateTutorialArrow(); }

    // Brings the first row into view, moves the arrow there and limits clicks to the button. The
    // list must have been filled before.
    void pointAt(KrBasicButton& button, bool fromAbove) {
        constexpr double DOWNWARDS = -90;
        itemsScroller.bringItemToFront(FIRST_TYPE);
        hideTutorialArrow();
        // From above, the tip is at the middle of the top edge, otherwise at the middle of the
        // right one. For a button at 10, 200 that is 100 wide and 40 high, that is 60, 200 or 110,
        // 220.
        const Point at = fromAbove ? Point{button.x() + button.width() / 2, button.y()}
                                   : Point{button.x() + button.width(), button.y() + button.height() / 2};
        _arrow->activateTutorialArrowWithTimer(*row(FIRST_TYPE), at, fromAbove ? DOWNWARDS : 0, ARROW_DELAY);
        tutorialM->onlyClickableClip = &button;
    }

    KrBasicButton& btnClose = child("btnClose");
    KrHorizontalItemsScroller& itemsScroller = child("itemsScroller");
    // How many types came last, for showTypes() to compare with.
    size_t _count = 0;
    Ref<KrTutorialArrowController> _arrow;
};

namespace {
const ScreenClass<KrScreenBaseBuildingItemFactory> KR_SCREEN_BASE_BUILDING_ITEM_FACTORY;
}
