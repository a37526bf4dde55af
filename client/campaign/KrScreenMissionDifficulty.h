#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

class KrScreenMissionWorldMap;
class KrWorldMapLocationData;
class MissionReward;

/// The panel of a mission on the world map: its modes, what each brings, what it costs, and the way in. A part of the map's design.
class KrScreenMissionDifficulty final : public KrBaseScreen {
public:
    KrScreenMissionDifficulty();
    ~KrScreenMissionDifficulty() override;

    void settle(); ///< once, when it has its place in the map's design
    void show(int32_t missionSlot, uint32_t mode);
    void hide();
    bool isOpen() const { return _isOpen; }
    void backClicked() override; ///< the mission is no longer selected
    void newPlayerData() override;
    void onVideoWatched();
    void setTitle(std::string_view text);
    static std::string getTextForMode(int32_t mode); ///< "" for an unknown one

    KrScreenMissionWorldMap* worldMap = nullptr; ///< which it is a part of

private:
    // What the mission may give. Reasons for a row, in their order.
    struct Reward {
        std::string_view kind;
        uint32_t minimum, maximum;
    };
    std::vector<Reward> collectRewards() const;
    void refreshRewards();
    void placeReward(const Reward& reward, bool twoPerLine, uint32_t& rows);
    int32_t fragmentMachineID() const;
    void addFragmentTile(MissionReward& row);
    void fragmentTapped(int32_t tile, int64_t itemID);

    KrIntractable& tab(uint32_t mode) const;
    void tabClicked(const Event& event);
    void selectTab(uint32_t mode);
    void refreshTab();
    bool isPlayable() const;
    Ref<KrWorldMapLocationData> location() const;

    void showBonusButtons();
    void premiumPackageBought();
    void showPremium();

    void battleClicked();
    void lockedClicked();
    void nukeClicked();
    void tellNukes();
    void videoClicked();
    void premiumClicked();

    TextField& txtScreenTitle = child("txtScreenTitle");
    TextField& txtRewardsTitle = child("txtRewardsTitle");
    Container& mcRewardsHolder = child("mcRewardsHolder");
    Clip& mcTabsBg = child("mcTabsBg");
    Container& mcPremium = child("mcPremium");
    KrBasicButton& battleBtn = child("battleBtn");
    KrBasicButton& battleLockedBtn = child("battleLockedBtn");
    KrBasicButton& nukeBtn = child("nukeBtn");
    KrBasicButton& nukeEmptyBtn = child("nukeEmptyBtn");
    KrBasicButton& closeBtn = child("closeBtn");
    KrBasicButton& videoBtn = child("videoBtn");
    KrBasicButton& premiumBtn = child("premiumBtn");

    Point _place; // as designed; the next as well
    double _battleButtonX = 0;
    int32_t _missionSlot = -1;
    uint32_t _mode = 0;
    bool _isOpen = false, _isSettled = false;
};
