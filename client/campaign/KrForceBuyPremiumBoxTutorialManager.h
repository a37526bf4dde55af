#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Object.h"

/// Leads a player who has just finished the first chapter to the premium box in the shop, step by step.
class KrForceBuyPremiumBoxTutorialManager final : public Object, ManagerAccess {
public:
    ~KrForceBuyPremiumBoxTutorialManager() override;
    static constexpr int32_t TUTORIAL_STAGE_START = 0, TUTORIAL_STAGE_CLICK_ON_BACK_TO_MAIN_MENU = 1, TUTORIAL_STAGE_CLICK_ON_SHOP = 2,
                             TUTORIAL_STAGE_CLICK_PREMIUM_BOX = 3, TUTORIAL_STAGE_FINISH = 4;
    static constexpr int32_t PREMIUM_BOX_GACHA_ID = 2;

    void beginTrackingUserProgress(); ///< at every login
    bool shouldStartTutorial();
    void startTutorial();
    int32_t currentTutorialStage() const { return _stage; }
    bool leadsToShop() const { return _stage == TUTORIAL_STAGE_CLICK_ON_SHOP; }
    bool isLeading() const { return _stage != TUTORIAL_STAGE_START && _stage != TUTORIAL_STAGE_FINISH; }

private:
    uint32_t highestChapter() const;
    void advance();
    void screenOpened(const Value& data);

    uint32_t _highestChapterWhenStartedTracking = 0;
    int32_t _stage = TUTORIAL_STAGE_START;
    int32_t _subscription = 0;
};
