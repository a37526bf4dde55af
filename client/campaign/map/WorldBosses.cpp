/*
 * Stands the taunting boss on the map and lets the pilot or the boss speak. showBossDialog()
 * decides who: it drops the call during a tutorial or a change of screens, postpones it while data
 * or a level-up is pending, and otherwise tries the pilot's line before the boss's. stepDialog()
 * takes up a postponed call once nothing covers the map. What was shown goes into the mission
 * notes after a second in plain view, so that it isn't repeated. createDialog() has to come before
 * showBossDialog(), which uses the dialog without a test.
 */
#include "client/campaign/map/WorldBosses.h"

#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/widgets/KrWorldMapBossDialogController.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/missions/MissionNotes.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Tween.h"

namespace {
using Place = KrWorldMapLocationData;
constexpr double SECONDS_TO_NOTICE = 1;
}

WorldBosses::WorldBosses(KrScreenMissionWorldMap& screen)
    : WorldMapSubject(screen), mcBossDialogMissionMarker(screen.child("mcBossDialogMissionMarker")) {
    // The marker comes with the screen and stays off it until a boss dialog puts it on the nodes
    // layer.
    mcBossDialogMissionMarker.removeFromParent();
}
WorldBosses::~WorldBosses() = default;

// The items are those of mode 0, whichever mode the user plays.
Ref<KrMechView> WorldBosses::makeBoss(const KrWorldMapLocationData& location, double sizeRatio) const {
    const auto boss = campaign().getMissionBossData(worldMap.storyID(), location.campaignID, location.bossID, 0);
    if (!boss) return {};
    const auto view = make<KrMechView>();
    view->initialize(KrDataManager::LOCAL_OPPONENT_ID, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, sizeRatio, false);
    view->buildMech(*boss->getBossMechStructure());
    return view;
}

// On its place.

void WorldBosses::addTauntBoss() {
    // Called again, this replaces the boss instead of adding a second one.
    removeTauntBoss();
    const int32_t slot = _isTauntBossOff ? -1 : campaign().getTauntBossLocationID(worldMap.storyID());
    if (slot < 0) return;
    const auto location = place(slot);
    const bool isLast = location->chapterID == Place::LAST_CHAPTER;
    _tauntBoss = makeBoss(*location, isLast ? 0.37 : 0.3);
    if (!_tauntBoss) return;
    _tauntBoss->setMechHorizontalScale(-1);
    // Measured from the feet, so that bosses of different heights stand on the same ground: 15
    // below the place, or 30 in the last chapter. With yPos 200 and 60 from centre to bottom, the
    // centre goes to 155 and the feet to 215.
    _tauntBoss->setPosition(location->xPos + 5.0, location->yPos + 15 - _tauntBoss->getSizerHeightFromCenterToBottom() + (isLast ? 15 : 0));
    _tauntBoss->breathing->activateBreathing();
    worldMap.mcMapContentHolder->addChild(_tauntBoss);
}

void WorldBosses::removeTauntBoss() {
    // The member is emptied before the view is removed, so a call that comes in meanwhile finds
    // nothing to remove again.
    if (const auto boss = std::exchange(_tauntBoss, nullptr)) boss->removeMe();
}

int32_t WorldBosses::slotOfBossAt(Point at) const {
    // The bounds are taken in the nodes layer, so the point has to be given in its coordinates
    // too.
    const bool isSeen = _tauntBoss && _tauntBoss->bounds(worldMap.nodesLayer.get()).contains(at);
    return isSeen ? campaign().getTauntBossLocationID(worldMap.storyID()) : -1;
}

void WorldBosses::onEnterFrameTrigger() {
    if (_tauntBoss) _tauntBoss->onEnterFrameTrigger();
}

// Its words.

void WorldBosses::createDialog() {
    removeDialog();
    _dialog = make<KrWorldMapBossDialogController>(worldMap);
}
void WorldBosses::hideDialog() {
    if (_dialog) _dialog->hideDialog();
}
void WorldBosses::removeDialog() {
    if (_dialog) _dialog->removeMe();
}
void WorldBosses::stepDialog() {
    if (_isDialogPostponed && !worldMap.isCovered()) showPostponedDialog();
    if (_dialog) _dialog->onEnterFrameTrigger();
}

// The slot is where the player stands, and the boss who speaks is the next one from there. With
// force he speaks even if his chapter was noted already; the pilot's turn and the reasons to keep
// silent don't depend on it.
void WorldBosses::showBossDialog(int32_t slot, bool force) {
    if (tutorialM->isTutorialActive() || KrScreensDirector::isBusy()) return;
    // After a tutorial on the device, the boss's items come with the data. And a new level lies over the map.
    _isDialogPostponed = remoteM->socketM->initialData->isAskingForData() || dataM->myProfile()->hasPandingLevelUp();
    if (_isDialogPostponed) return;
    const uint32_t storyID = worldMap.storyID();
    const int32_t highest = campaign().getHighestPlayableMissionSlot(storyID, KrSinglePlayerManager::MISSION_MODE_NORMAL);
    // While the chapter of the highest playable mission is locked, neither of them speaks.
    if (campaign().isChapterLocked(storyID, campaign().getChapterForSlot(storyID, highest))) return;
    MissionNotes& notes = *dataM->missionNotes;
    // An empty line, as for most slots or with the story switched off, falls through to the boss.
    if (const std::string story = isPilotDue(highest) ? campaign().getStoryDialog(highest) : ""; !story.empty()) {
        rememberOnceNoticed(notes.missionWorldMap_lastStoryDialogShown, highest);
        return _dialog->showDialog(0, {}, story, false);
    }

    const auto from = place(slot);
    // The note holds the last chapter whose boss has spoken: with 2 noted, a slot in chapter 3 is
    // due and one in chapter 2 isn't.
    const bool isDue = force || std::cmp_less(notes.missionWorldMap_lastBossDialogShown, from->chapterID);
    if (!isDue || std::cmp_greater_equal(slot + 1, places().size())) return;
    const int32_t bossSlot = campaign().getNextBossLocationID(storyID, slot);
    if (bossSlot < 0) return;
    const uint32_t chapterID = from->chapterID;
    // A forced dialog isn't noted, so it doesn't use up the regular one.
    if (!force) rememberOnceNoticed(notes.missionWorldMap_lastBossDialogShown, int32_t(chapterID));
    // The number after the flag falls by 5 with each chapter and is 0 in the last.
    _dialog->showDialog(chapterID, makeBoss(*place(bossSlot), 0.6), campaign().getBossDialog(chapterID), true,
                        (Place::LAST_CHAPTER - double(chapterID)) * 5, {&worldMap, [this] { bossDialogEnded(); }});
    if (const auto node = worldMap.nodes->nodeAt(bossSlot)) showBossDialogMissionMarker(node, chapterID);
}

/// The pilot takes the user for a newcomer, which nobody is in the later stories. And his praise isn't meant for who went straight on after
/// the victory, and lost.
bool WorldBosses::isPilotDue(int32_t highest) const {
    // The note keeps a single slot, the last one the pilot spoke at, which is enough to stop him
    // from repeating himself there.
    if (worldMap.storyID() != KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1) return false;
    if (highest == dataM->missionNotes->missionWorldMap_lastStoryDialogShown) return false;
    return highest != WorldMap::AFTER_FIRST_BOSS || dataM->myProfile()->battles->lastBattleResult == BattleState::BATTLE_RESULT_WIN;
}

void WorldBosses::showPostponedDialog() {
    // The flag is cleared before the call because showBossDialog() may set it again. Cleared
    // afterwards, a second postponement would be lost. The slot is worked out anew, as the
    // recommended mission may have changed since.
    if (std::exchange(_isDialogPostponed, false)) showBossDialog(campaign().getRecommendedMissionSlot(worldMap.storyID()));
}

/// Who goes straight into the next mission passes this map behind the black cover, and an offer may lie over it: he hears the boss at the
/// next visit.
void WorldBosses::rememberOnceNoticed(int32_t& lastShown, int32_t shown) {
    // lastShown is written a second later through the reference, so it has to be a field that
    // lives on, as those of the mission notes, and not a local variable.
    after(SECONDS_TO_NOTICE, &worldMap, [this, &lastShown, shown] {
        if (worldMap.isOnDisplay() && !worldMap.isCovered()) lastShown = shown;
    });
}

void WorldBosses::showBossDialogMissionMarker(const Ref<Node>& node, uint32_t chapterID) {
    // Ends the pulse of an earlier marker and clears its leaving flag, or the new one would shrink
    // away after its first growth.
    removeBossDialogMissionMarker();
    Clip& marker = mcBossDialogMissionMarker;
    marker.setPosition(node->position());
    marker.stopAt(int(chapterID));
    marker.setScale(1);
    worldMap.nodesLayer->addChild(&marker);
    if (node->parent() == worldMap.nodesLayer.get()) worldMap.nodesLayer->addChild(node); // on top of it
    pulse(true);
}

// Swings between 1.1 and 0.9, a second each way, by starting itself again. Leaving is looked at
// after a growth only, so the marker shrinks away from its full size. If the dialog ends just
// after a growth, that takes 2.5 seconds: one down, one up and half a second to vanish.
void WorldBosses::pulse(bool grows) {
    tween(mcBossDialogMissionMarker, &worldMap).seconds(1).to(SCALE, grows ? 1.1 : 0.9).then([this, grows] {
        if (!grows || !_isMarkerLeaving) return pulse(!grows);
        tween(mcBossDialogMissionMarker, &worldMap).seconds(0.5).to(SCALE, 0.2).then([this] { removeBossDialogMissionMarker(); });
    });
}

void WorldBosses::removeBossDialogMissionMarker() {
    _isMarkerLeaving = false; // the last dialog may have ended just now, in the place of the next
    // Without this the running tween would start the next pulse on a marker that is no longer
    // shown.
    stopTweens(mcBossDialogMissionMarker);
    mcBossDialogMissionMarker.removeFromParent();
}
