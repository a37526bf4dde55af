/*
 * Puts the clan's boss on the 1v1 campaign map and points to it from the screen's edge while it is
 * scrolled out of sight. The tick handler compares the picture and boss ID last placed with the
 * current ones, rebuilds the node when they differ, then decides on the pointer. A tap on the boss
 * or pointer ends in clanBossClicked(), which opens the details screen. initClanBoss() and
 * clanBossHandler() share the flag that tells whether the pointer has been set up.
 */
#include "client/campaign/map/WorldClanBoss.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldBosses.h"
#include "client/campaign/map/WorldMissions.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/campaign/widgets/KrWorldMapLocationPointer.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/display/Stage.h"

namespace {
using Campaign = KrSinglePlayerManager;
// Both the margin within which the boss counts as out of sight and the place where the pointer
// then stands.
constexpr double FROM_EDGE = 70;
}

WorldClanBoss::WorldClanBoss(KrScreenMissionWorldMap& screen)
    : WorldMapSubject(screen), mcClanBossPointer(screen.child("mcClanBossPointer")) {
    mcClanBossPointer.setVisible(false);
}
WorldClanBoss::~WorldClanBoss() = default;

// A preview is enough, so a true result doesn't mean that the player is in a clan; picture() and
// initPointer() test that themselves.
bool WorldClanBoss::showClanBoss() const {
    const auto profile = dataM->myProfile();
    return worldMap.storyID() == Campaign::STORY_ID_CAMPAIGN_1V1 && (profile->clan->hasClanBoss() || profile->hasClanBossPreview());
}

bool WorldClanBoss::showClanBossPointer() const {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    return showClanBoss() && clan.isClanBossAlive() && clan.clan_bossBattlesLeft() > 0;
}

Point WorldClanBoss::place() const {
    const auto boss = dataM->myProfile()->clan->clanBossData;
    return boss ? Point{double(boss->xPos), double(boss->yPos)} : Point();
}

// False as long as no node has been placed.
bool WorldClanBoss::isSeenAt(Point at) const { return _node && _node->bounds(worldMap.nodesLayer.get()).contains(at); }

/// None when it isn't here.
std::string_view WorldClanBoss::picture() const {
    // The result is kept in a string_view member, which works because each return is a literal.
    if (!showClanBoss()) return "";
    const PlayerClan& clan = *dataM->myProfile()->clan;
    const bool isReady = clan.isInClan() && clan.clanHasEnoughBossTickets();
    return !isReady ? "worldMapClanBoss_locked" : clan.isClanBossAlive() ? "worldMapClanBoss_completed" : "worldMapClanBoss_available";
}

std::string WorldClanBoss::bossID() const {
    const auto boss = dataM->myProfile()->clan->clanBossData;
    return boss ? boss->ID : "";
}

void WorldClanBoss::placeNode() {
    if (_node) _node->removeFromParent();
    _node = nullptr;
    // Both are stored before the early return, or the handler would see a difference on each tick
    // and place the node again.
    _picture = picture();
    _bossID = bossID();
    if (_picture.empty()) return;
    const Ref<Clip> titan = externalAssetsM->getAsset("general", _picture);
    const std::string& avatar = dataM->myProfile()->clan->clanBossData->battleAvatar;
    if (titan->hasLabel(avatar)) titan->stopAt(avatar); // else it is one that has no picture here
    _node = titan;
    _node->setPosition(place());
    worldMap.nodesLayer->addChild(_node);
}

void WorldClanBoss::initClanBoss() {
    placeNode();
    // Makes the next tick set the pointer up afresh.
    _hasPointer = false;
}

void WorldClanBoss::initPointer() {
    const PlayerClan& clan = *dataM->myProfile()->clan;
    mcClanBossPointer.initialize({&worldMap, [this] { manuallySelectBossMission(); }});
    if (clan.isInClan()) mcClanBossPointer.setCounter(clan.clan_bossBattlesLeft());
    const KrClanBossData& boss = *clan.clanBossData;
    mcClanBossPointer.setEnemyAvatar(boss.battleAvatar, boss.colorID, boss.themeID);
    // The height is set just here; the handler moves the pointer only sideways.
    mcClanBossPointer.setY(boss.yPos);
}

/// The clan collects its tickets, beats the boss or loses it while the map is open, and who is let into a clan there meets another one.
void WorldClanBoss::clanBossHandler() {
    if (_isPointerGone) return;
    if (picture() != _picture || bossID() != _bossID) placeNode();
    if (!_node || !showClanBossPointer()) {
        // Once the pointer may show again, it is initialized anew with the boss and counter of
        // that time.
        _hasPointer = false;
        return mcClanBossPointer.hideMe();
    }
    const PlayerClan& clan = *dataM->myProfile()->clan;
    const uint32_t battles = clan.isInClan() ? clan.clan_bossBattlesLeft() : 0; // a new day brings more
    // The exchange stores the new number and yields the old one: with 2 shown and 3 left now, the
    // pointer is set up again and its counter becomes 3.
    if (std::exchange(_battlesShown, battles) != battles) _hasPointer = false;
    if (!std::exchange(_hasPointer, true)) initPointer();
    // The node's x on the screen. A scroll position of -500 and a node at 550 give 50, which is
    // below 70, so the pointer stands at 70 and points left; a node at 570 gives exactly 70 and
    // counts as in sight on that side.
    const double x = worldMap.scrolling->position() + _node->x();
    const bool isLeft = x < FROM_EDGE;
    if (!isLeft && x <= STAGE_WIDTH - FROM_EDGE) return mcClanBossPointer.hideMe();
    mcClanBossPointer.setX(isLeft ? FROM_EDGE : STAGE_WIDTH - FROM_EDGE);
    mcClanBossPointer.setDirection(isLeft ? KrWorldMapLocationPointer::DIRECTION_LEFT : KrWorldMapLocationPointer::DIRECTION_RIGHT);
    mcClanBossPointer.showMe();
}

void WorldClanBoss::clanBossClicked() {
    if (worldMap.isMapLocked()) return;
    worldMap.screenMissionDifficulty.hide();
    worldMap.scrolling->hideTitle();
    // Remembered before the details open, with the boss's own slot instead of a place on the map.
    user().setLastSelectedMissionSlotAndMode(worldMap.storyID(), Campaign::CLAN_BOSS_MISSION_SLOT, 0);
    if (screensM->isScreenOpened(SCR_CLAN_BOSS_MISSION_DETAILS))
        screensM->tell(SCR_CLAN_BOSS_MISSION_DETAILS, "open");
    else
        screensM->addScreen(SCR_CLAN_BOSS_MISSION_DETAILS);
}

void WorldClanBoss::manuallySelectBossMission() {
    if (!showClanBoss()) return;
    // Comes first, so that the boss's slot is already recorded when the map moves to the focused
    // mission.
    clanBossClicked();
    worldMap.scrolling->resetMapPositionToFocusedMission(true);
    worldMap.scrolling->refreshTilesVisibility();
    worldMap.nodes->refreshMapObjects();
    worldMap.bosses->hideDialog();
}

/// The battle counts at once; the door takes it back when it doesn't come about.
void WorldClanBoss::enterClanBossBattle() {
    // Must precede the count, or a player sent to collect coins would lose a battle.
    if (worldMap.missions->mustCollectClanCoins()) return;
    dataM->myProfile()->clan->clan_bossBattlesDone.raise();
    campaign().startBattle_phase1(Campaign::BATTLE_TYPE_CLAN_BOSS, Campaign::ENEMY_TYPE_CLAN_BOSS, false, false,
                                  BattleTypeResolver::shouldPvEBattleBeOnServer(Campaign::BATTLE_TYPE_CLAN_BOSS));
}

void WorldClanBoss::clanBossInactive() {
    if (_node) _node->setVisible(false);
    mcClanBossPointer.removeFromParent();
    // Stops the handler, which could otherwise place a new, visible node and use a pointer that
    // has left the screen.
    _isPointerGone = true;
}

void WorldClanBoss::closeClanBossMissionDetails() { screensM->tellIfOpened(SCR_CLAN_BOSS_MISSION_DETAILS, "close"); }
