/*
 * Plays a rocket strike on a mission and then hands out its reward, with the map locked from
 * launch to reward. The steps are chained by timers: the fall takes one second, the explosion
 * another, then giveRewards runs and unlocks the map. Reward and level wait in members meanwhile,
 * and newPlayerData may change how they are given.
 */
#include "client/campaign/map/WorldNukes.h"

#include "client/battle/results/BattleResults.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/sound/KrSoundManager.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "runtime/time/Tween.h"

void WorldNukes::createNukeAnimationAndGiveRewards(int32_t slot, const Value& reward) {
    const auto mission = place(slot);
    if (!mission) return;
    _reward = reward;
    _level = KrLevelUpData::create(reward["levelUpData"]);
    KrLevelUpManager::gi()->keep(_level); // the rocket may never land here
    // Reset for each launch, since newPlayerData may have set it during an earlier one.
    _isCredited = false;
    worldMap.lockMap();
    worldMap.screenMissionDifficulty.hide();
    // Rocket and holder are made once and reused. The holder is added first, so the rocket flies
    // in front of the explosion.
    if (!_rocket) {
        _explosionHolder = make<Container>();
        _explosionHolder->setScale(0.3);
        worldMap.mcMapContentHolder->addChild(_explosionHolder);
        _rocket = externalAssetsM->getAsset("general", "rocket2_new");
        _rocket->setScale(1.2);
        _rocket->setRotation(90);
        worldMap.mcMapContentHolder->addChild(_rocket);
    }
    _explosionHolder->setPosition(positionOf(*mission));
    _rocket->setPosition(mission->xPos, double(mission->yPos) - 500);
    _rocket->setVisible(true);
    soundM->createSound("fireRocket2");
    tween(*_rocket, &worldMap).seconds(1).ease(Ease::linear).to(Y, double(mission->yPos) - 20).then([this] { explode(); });
}

void WorldNukes::explode() {
    _rocket->setVisible(false);
    soundM->createSound("heatBombBlast");
    effectsM->createHeatBombExplosion({0, 0}, "red", *_explosionHolder);
    after(1, &worldMap, [this] { giveRewards(); });
}

void WorldNukes::giveRewards() {
    // If new player data came during the fall, the reward is only shown; otherwise
    // missionCompletedSuccess gets it together with the level.
    if (_isCredited)
        dataM->battleResults->showMissionReward(make<KrRewardData>(_reward));
    else
        dataM->battleResults->missionCompletedSuccess(worldMap.storyID(), {}, _reward, _level);
    worldMap.unlockMap();
}
