/*
 * Keeps the player's choices of speed, autopilot and particles, and combines them with the
 * server's settings when asked. A choice has a current value and one remembered for the campaign;
 * the setters write the second only on request, so that PvP and replays can change the speed
 * without touching it. The server's settings are read anew on each question and never stored here.
 * Whether base maps are hidden also feeds into whether the autopilot is allowed during the
 * tutorial.
 */
#include "client/game/GameOptions.h"

#include "client/arena/LadderRanks.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/missions/MissionMapObjects.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
// Indexed by clipParticleEffectsLevel, from 0 for none to 3 for full.
constexpr std::array PARTICLES_BY_LEVEL{0.0, 0.2, 0.5, 1.0};

bool isPvPOrReplay(const KrDataManager& data) {
    return data.gameType == KrDataManager::GAME_TYPE_PVP || data.gameType == KrDataManager::GAME_TYPE_REPLAY;
}
}

// Resets the current and the remembered values together, or the next player would inherit the
// campaign's. Effects and unsaved settings stay as they are.
void GameOptions::forgetPlayer() {
    userAutopilot = lastUserAutopilotInCampaign = false;
    _generalSpeedRatio = lastGeneralSpeedRatioInCampaign = GENERAL_SPEED_RATIO_NORMAL;
}

// Speed.

bool GameOptions::shouldForceDoubleSpeed() const { return dataM->getGeneralSetting("forceDoubleSpeed", 0) == 1; }
// The forced speed only hides the chosen one, which shows again once the setting is off.
uint32_t GameOptions::generalSpeedRatio() const { return shouldForceDoubleSpeed() ? GENERAL_SPEED_RATIO_DOUBLE : _generalSpeedRatio; }

void GameOptions::setGeneralSpeedRatioAsNormal(bool rememberInCampaign) { chooseSpeed(GENERAL_SPEED_RATIO_NORMAL, rememberInCampaign); }
void GameOptions::setGeneralSpeedRatioAsDouble(bool rememberInCampaign) { chooseSpeed(GENERAL_SPEED_RATIO_DOUBLE, rememberInCampaign); }

void GameOptions::chooseSpeed(uint32_t ratio, bool rememberInCampaign) {
    _generalSpeedRatio = ratio;
    if (rememberInCampaign) lastGeneralSpeedRatioInCampaign = ratio;
}

// The rank must be at or below the setting: with 10, ranks 10 and 9 get double speed and 11
// doesn't. The default of 0 leaves out ranks from 1 up.
void GameOptions::setPVPAndReplaysDoubleSpeed() {
    if (!isPvPOrReplay(*dataM.get())) return;
    // Takes player 1 directly, not myProfile, so in a replay with its own players the rank is that
    // of the replay's first player. That profile must exist.
    const uint32_t rank =
        dataM->ladderRanks->getLadderRankByProgress(uint32_t(dataM->playersProfile[dataM->player1PlayerID]->ladderProgress));
    if (rank <= dataM->getGeneralSetting("pvpDoubleSpeedRequiredRank", 0).toUint()) setGeneralSpeedRatioAsDouble(false);
}

// Returns to normal speed, not to the one chosen before; the campaign's remembered speed is
// untouched.
void GameOptions::removePVPAndReplaysDoubleSpeed() {
    if (isPvPOrReplay(*dataM.get())) setGeneralSpeedRatioAsNormal(false);
}

// Autopilot.

bool GameOptions::isAutopilotAllowed(bool strictTutorial) const {
    // In an active tutorial the strict form always refuses, and the other one allows it only when
    // base maps are hidden. Outside the tutorial this line has no effect.
    if (tutorialM->isTutorialActive() && (strictTutorial || !useHiddenBaseMap())) return false;
    // Off unless the server enables it, and never in PvP or replays, whatever the setting.
    return dataM->getGeneralSetting("enableAutopilot", 0).toInt() != 0 && !isPvPOrReplay(*dataM.get());
}

void GameOptions::setUserAutopilotOn(bool rememberInCampaign) { chooseAutopilot(true, rememberInCampaign); }
void GameOptions::setUserAutopilotOff(bool rememberInCampaign) { chooseAutopilot(false, rememberInCampaign); }

void GameOptions::chooseAutopilot(bool on, bool rememberInCampaign) {
    userAutopilot = on;
    if (rememberInCampaign) lastUserAutopilotInCampaign = on;
}

// Effects.

void GameOptions::refreshClipParticlesRatio() {
    // Any level but 0 switches the effects on. Level 2 gives a ratio of 0.5; a level outside 0 to
    // 3 leaves the ratio as it was.
    clipParticleEffects = clipParticleEffectsLevel != 0;
    if (clipParticleEffectsLevel >= 0 && clipParticleEffectsLevel < int32_t(PARTICLES_BY_LEVEL.size()))
        clipParticleEffectsRatio = PARTICLES_BY_LEVEL.at(size_t(clipParticleEffectsLevel));
}

// Base maps.

bool GameOptions::useHiddenBaseMap() const {
    // The profile is read only while the tutorial is active, so outside it none is needed. Before
    // the first mission the map stays visible even if the server hides it.
    const bool isBeforeMissions =
        tutorialM->isTutorialActive() && dataM->myProfile()->tutorialLevel < KrTutorialManager::TUTORIAL_LEVEL_MISSION1;
    return !isBeforeMissions && dataM->getGeneralSetting("hideBaseMaps", 0).toInt() == 1;
}

bool GameOptions::isMandatoryMissionMapObject(std::string_view code) const {
    // With a visible map every object stays, so the list matters only for a hidden one.
    return !useHiddenBaseMap() || std::ranges::count(mandatoryMissionMapObjects, code) > 0;
}
