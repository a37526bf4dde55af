#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/lists/KrInterfaceItemView.h"
#include "client/kit/widgets/KrBar.h"

class KrBasicButton;
class KrMechStructure;
class KrMechView;

/// What the menu shows of a story.
struct CampaignMenuItem {
    uint32_t storyID = 0;
    uint32_t firstChapter = 1;    ///< of the two that are shown
    uint32_t completionRatio = 0; ///< percent
    Ref<KrMechStructure> bossMechStructure;
    bool locked = false;
    std::string unlockMessage;
};

/// A story to choose: a small map of the chapters where the player is, the next boss, and how much is done.
class KrCampaignMenuButton final : public KrBaseClass, public KrInterfaceItemView {
public:
    KrCampaignMenuButton();
    ~KrCampaignMenuButton() override;

    void setData(const Argument& data) override; ///< a `CampaignMenuItem`
    bool isEnabled() const override { return true; }
    uint32_t ID() const override { return _storyID; }
    double getItemWidth() const override { return mcMouseHitArea.width(); }
    double getItemHeight() const override { return mcMouseHitArea.height(); }
    void removeMe() override;
    void addBossMech(const Ref<KrMechStructure>& structure);

private:
    void showChapters(const CampaignMenuItem& item);

    TextField& txtProgress = child("txtProgress");
    TextField& txtTitle = child("txtTitle");
    TextField& txtBattleType = child("txtBattleType");
    TextField& txtLocked = child("txtLocked");
    KrBasicButton& btnEnter;
    Node& mcLocked = child("mcLocked");
    KrBar& progressBar = child("progressBar");
    Node& mcWorldMapSizer = child("mcWorldMapSizer");
    Container& mcWorldMapHolder = child("mcWorldMapHolder");
    Container& mcBossHolder = child("mcBossHolder");
    Node& mcMouseHitArea = child("mcMouseHitArea");
    Clip& mcBackground = child("mcBackground");
    uint32_t _storyID = 0;
    Ref<KrMechView> _boss;
};
