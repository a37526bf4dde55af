#pragma once

#include "client/screens/ScreenSubject.h"

#include <cstdint>
#include <string>

class KrScreenBaseBuildingMain;
class KrScreenYesNoPopup;

/// What the player wants done at the place that was touched last: asked, refused, or sent to the server.
class BaseOrders final : public ScreenSubject {
public:
    explicit BaseOrders(KrScreenBaseBuildingMain& screen);

    void showInfo();
    void chooseStructure(); ///< to be built there
    void buildGoldMine();
    void buildItemFactory();
    void handleUpgradeAction(); ///< shows what it brings, or why it can't begin
    void upgradeClicked();
    void handleCollectAction();
    void handleSkipAction();    ///< a build, an upgrade or the items in production
    void refreshSkipQuestion(); ///< shows what would be paid now

    // Production, by the rows of the item factory's screen.
    void openItemFactory();
    void refreshItemFactory();
    void notifyBuildItemRequested(uint32_t itemType);
    void notifyAddItemToQueueRequested(uint32_t itemType);
    void notifyRemoveItemFromQueueRequested(uint32_t itemType);
    void notifySkipBuildItemQueueRequested(uint32_t itemType);

private:
    void build(uint32_t type);
    bool canCollectFromCurrentStructure();
    void showGoldFlying();
    void tryToSkip();
    void pleaseWait();
    uint32_t position() const;

    std::string skipQuestion(uint32_t price) const;

    KrScreenBaseBuildingMain& _screen;
    Weak<KrScreenYesNoPopup> _skipQuestion;
};
