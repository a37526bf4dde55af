#pragma once

#include "client/screens/ScreenSubject.h"
#include "runtime/display/Geometry.h"

class Container;
class KrScreenBaseBuildingMain;
class KrTutorialArrowController;
class Node;

/// The tutorial's lesson at the base: build an item factory, craft two items, go back. It has rules and a state of its own, nothing of it
/// reaches the server, and one thing can be touched at a time.
class BaseLesson final : public ScreenSubject {
public:
    enum Stage {
        NONE,
        TUTORIAL_STAGE_CLICK_ON_EMPTY_GROUND,
        TUTORIAL_STAGE_CLICK_ON_BUILD,
        TUTORIAL_STAGE_CLICK_ON_BUILD_ITEM_FACTORY,
        TUTORIAL_STAGE_CLICK_ON_ITEM_FACTORY, ///< when it has been built
        TUTORIAL_STAGE_CLICK_ON_PRODUCE,
        TUTORIAL_STAGE_CLICK_ON_ITEM,
        TUTORIAL_STAGE_CLICK_ON_ADD_ITEM,
        TUTORIAL_STAGE_CLICK_ON_SKIP,
        TUTORIAL_STAGE_WAIT_FOR_ITEM_COLLECTION,
        TUTORIAL_STAGE_CLICK_ON_BACK
    };

    explicit BaseLesson(KrScreenBaseBuildingMain& screen);
    ~BaseLesson() override;
    void prepareScreenForTutorial(); ///< before anything is shown
    void begin();
    void end();

    bool isInTutorial() const { return _baseBuildingTutorialStage != NONE; }
    bool mayLeave() const { return _baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_BACK; }
    void reached(Stage stage); ///< what the player was led to has been done; it counts only in that stage
    void placeClicked();
    void itemCardsClosed() { reached(TUTORIAL_STAGE_WAIT_FOR_ITEM_COLLECTION); }
    void refreshTutorialArrowIfNeeded(); ///< the places have been made anew
    void keepCrafting();                 ///< while it waits for a tap in the item factory

private:
    void proceedToNextTutorialStage();
    void pointAtPlace();
    void pointAtAction(std::string_view name);
    void point(Container& holder, Point at, Node& target, uint32_t delayFrames = 0);
    void payItem();

    KrScreenBaseBuildingMain& _screen;
    int _baseBuildingTutorialStage = NONE;
    Ref<KrTutorialArrowController> _arrow;
};
