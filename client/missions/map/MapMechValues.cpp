/*
 * Keeps what each mech has during a mission: it adds up the whole values from the mounted items,
 * takes damage off, applies upgrades and shows the result on the panel. The numbers live in the
 * mission's own list of stats, where an "Origin" or "Max" value is the whole and its partner is
 * what is left. The whole values must be created before setAllMechsToDefaultStats copies them
 * over. An upgrade that is won waits in expectUpgrade until createUpgrade lays it on the map and
 * adds it to the held ones; using one goes through upgradesClickedSub, which tells the server,
 * changes the stats and takes it out of the list.
 */
#include "client/missions/map/MapMechValues.h"

#include "client/battle/KrMechStatsResolver.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/kit/widgets/KrBar.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionMapObjects.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapPanels.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapReports.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"

namespace {
using Mech = KrMechStructure;
using Stats = KrMissionMechStats;

// Legs give hit points only; torso and modules give to every value.
void addBody(Stats& stats, const KrItemData& item) {
    stats.hpMax += item.HPBase;
    if (item.type == Mech::LEG) return;
    stats.energyOrigin += item.energyBase;
    stats.energyRegenerationOrigin += item.energyAddon;
    stats.heatOrigin += item.heatBase;
    stats.heatCoolingOrigin += item.heatAddon;
    stats.bulletsOrigin += item.bullets;
    stats.rocketsOrigin += item.rockets;
}

// Works on the finished sums, so it has to come after the last addBody. The casts cut fractions
// off before the skills are applied.
void addSkills(Stats& stats, uint32_t playerID) {
    using Resolver = KrMechStatsResolver;
    stats.energyOrigin = Resolver::getEnergyBase(int32_t(stats.energyOrigin), playerID);
    stats.energyRegenerationOrigin = Resolver::getEnergyAddon(int32_t(stats.energyRegenerationOrigin), playerID);
    stats.heatOrigin = Resolver::getHeatBase(int32_t(stats.heatOrigin), playerID);
    stats.heatCoolingOrigin = Resolver::getHeatAddon(int32_t(stats.heatCoolingOrigin), playerID);
    stats.hpMax = Resolver::getHPMax(int32_t(stats.hpMax), playerID);
}

std::string ofWhole(double left, double whole) { return numberText(left) + " / " + numberText(whole); }

void showRaised(Clip& panel, std::string_view field, double value, bool isRaised) {
    TextField& text = panel.child(field);
    if (isRaised)
        text.setMarkup(coloured(KrDataManager::COLOR_GOOD, numberText(value)));
    else
        text.setText(numberText(value));
}
}

void MapMechValues::reset() { _createUpgrade.clear(); }

// Values.

KrMissionMechStats& MapMechValues::currentMechStats() const { return *map.mission().missionCurrentMechStats(); }
// Without stats for a current mech the answer is no, so callers can ask this before
// currentMechStats, which needs them.
bool MapMechValues::isMechAlive() const {
    const auto stats = map.mission().missionCurrentMechStats();
    return stats && stats->hp > 0;
}

void MapMechValues::createAllMechsDefaultStats() {
    for (uint32_t mechID = 1; mechID <= map.zelmoraPerPlayer(); ++mechID) createMechDefaultStats(mechID);
}

void MapMechValues::createMechDefaultStats(uint32_t mechID) const {
    // Mech IDs count from 1 and the list from 0, so mech 3 needs three entries; a list with one
    // gets two more.
    auto& all = map.mission().mission_mechStats;
    while (all.size() < mechID) all.push_back(make<Stats>()); // the server has left one out
    Stats& stats = *all[mechID - 1];
    // The sums below are added onto the stats, so a second run would count every item twice. The
    // flag lets later calls leave at once.
    if (std::exchange(stats.missionOriginValuesCreated, true)) return;
    stats.hpMax = 0; // a mission made on the device comes with it
    const uint32_t playerID = dataM->player1PlayerID;
    const auto user = dataM->playersData[playerID];
    for (const auto& playerItem : user->items) {
        // Items of other mechs, unequipped ones and those the database doesn't know are passed
        // over.
        const auto item = playerItem->equipped == mechID ? dataM->itemsDB[playerItem->itemID] : nullptr;
        if (item && (item->type == Mech::TORSO || item->type == Mech::LEG || item->type == Mech::MODULE)) addBody(stats, *item);
    }
    addSkills(stats, playerID);
    // The penalty for weight comes off after the skills and before the bonus, so the bonus counts
    // from the reduced value: 1000 less 100 makes 900, and then 1080.
    if (const auto mech = user->mechStructures[mechID]) stats.hpMax -= dataM->playerMechs->getOverloadHPPenaltyForWeight(mech->mechWeight);
    addHpBonus(stats);
}

void MapMechValues::addHpBonus(Stats& stats) const {
    constexpr double HP_BONUS = (100 + HP_BONUS_PERCENT) / 100.;
    // The flag keeps the bonus from being added twice. It stays unset while there is no bonus, so
    // takeHpBonus can still add it later.
    if (stats.hasHpBonus || !dataM->shopTables->hasHpBonus()) return;
    // Rounded up: 1001 becomes 1202.
    stats.hpMax = std::ceil(stats.hpMax * HP_BONUS);
    stats.hasHpBonus = true;
}

void MapMechValues::takeHpBonus() {
    for (const auto& stats : map.mission().mission_mechStats) {
        const double before = stats->hpMax;
        addHpBonus(*stats);
        // What is left rises by as many points as the whole: 400 of 1000 becomes 600 of 1200. A
        // mech at 0 stays there, and one that already had the bonus gains nothing.
        if (stats->hp > 0) stats->hp += stats->hpMax - before;
    }
    if (map.mission().missionCurrentMechStats()) refreshCurrentMechStats(true);
}

// This also drops what EN and HT upgrades have added, since energy and heat go back to their
// origins.
void MapMechValues::setAllMechsToDefaultStats() {
    for (const auto& stats : map.mission().mission_mechStats) {
        stats->hp = stats->hpMax;
        stats->energy = stats->energyOrigin;
        stats->energyRegeneration = stats->energyRegenerationOrigin;
        stats->heat = stats->heatOrigin;
        stats->heatCooling = stats->heatCoolingOrigin;
        stats->bullets = stats->bulletsOrigin;
        stats->rockets = stats->rocketsOrigin;
    }
}

/// A beaten mech stays beaten.
void MapMechValues::damageCurrentMech(uint32_t amount) {
    Stats& stats = currentMechStats();
    // The subtraction is done in floating point, so a hit larger than what is left goes below zero
    // and is then lifted to 1: 30 less 50 leaves 1.
    if (stats.hp > 0) stats.hp = std::max(stats.hp - amount, 1.0);
    refreshHP(true);
}

// The panel.

void MapMechValues::refreshHP(bool animate) {
    const Stats& stats = currentMechStats();
    KrBar& bar = map.mcMechStats.child("mcBarHP");
    // A whole of zero shows an empty bar instead of dividing by it.
    bar.setFill(stats.hpMax > 0 ? stats.hp / stats.hpMax : 0, animate);
    TextField& text = map.mcMechStats.child("txtHP");
    text.setText(TextUtils::getNumberWithComma(stats.hp) + " / " + TextUtils::getNumberWithComma(stats.hpMax));
}

void MapMechValues::refreshCurrentMechStats(bool animate) {
    animate = animate && map.useAnimations();
    const Stats& stats = currentMechStats();
    refreshHP(animate);
    // Regeneration and cooling take their colour from energy and heat, because an upgrade raises
    // both values of a pair together.
    const bool isEnergyRaised = stats.energy > stats.energyOrigin, isHeatRaised = stats.heat > stats.heatOrigin;
    showRaised(map.mcMechStats, "txtEnergy", stats.energy, isEnergyRaised);
    showRaised(map.mcMechStats, "txtEnergyRegeneration", stats.energyRegeneration, isEnergyRaised);
    showRaised(map.mcMechStats, "txtHeat", stats.heat, isHeatRaised);
    showRaised(map.mcMechStats, "txtHeatCooling", stats.heatCooling, isHeatRaised);
    showAmmunition("Bullets", stats.bullets, stats.bulletsOrigin, animate);
    showAmmunition("Rockets", stats.rockets, stats.rocketsOrigin, animate);
    placeRegenerationAndCooling(stats.bulletsOrigin > 0 || stats.rocketsOrigin > 0);
    map.panels->refreshMechTabs();
}

void MapMechValues::showAmmunition(std::string_view kind, double left, double whole, bool animate) {
    // The kind completes the names of three children of the panel, such as mcBullets, mcBarBullets
    // and txtBullets.
    const std::string name(kind);
    Node& icon = map.mcMechStats.child("mc" + name);
    KrBar& bar = map.mcMechStats.child("mcBar" + name);
    TextField& text = map.mcMechStats.child("txt" + name);
    icon.setVisible(whole > 0);
    bar.setVisible(whole > 0);
    // A mech that can't carry this kind has its bar hidden, and the division is left out.
    if (whole > 0) bar.setFill(left / whole, animate);
    text.setText(whole > 0 ? ofWhole(left, whole) : "");
}

/// They move into the column of the ammunition when there is none.
void MapMechValues::placeRegenerationAndCooling(bool hasAmmunition) {
    constexpr double ICONS_X = 144, TEXTS_X = 166.75;
    for (const std::string_view name : {"mcEnergyRegeneration", "mcHeatCooling", "txtEnergyRegeneration", "txtHeatCooling"}) {
        Node& node = map.mcMechStats.child(name);
        // The first x seen is remembered and never overwritten. Reading it anew each time would
        // take a node that has already moved for one in its designed place.
        const double designed = _designedX.try_emplace(std::string(name), node.x()).first->second;
        node.setX(hasAmmunition ? designed : name.starts_with("mc") ? ICONS_X : TEXTS_X);
    }
}

// Upgrades that are won.

void MapMechValues::createAvailableUpgrades() {
    // Outside the tutorial the list is left as it is.
    if (tutorialM->isTutorialActive()) availableUpgrades = {"HP", "EN", "HT"};
}

// Only one upgrade can wait; a second call before createUpgrade replaces the first.
void MapMechValues::expectUpgrade(std::string_view code, MapSquare square) {
    _createUpgrade = code;
    _createUpgradeSquare = square;
}

void MapMechValues::createUpgrade() {
    constexpr uint32_t WAIT = 25;
    if (_createUpgrade.empty()) return;
    // Emptied as it is read, so the same upgrade can't be created again when the next object is
    // destroyed.
    const std::string code = std::exchange(_createUpgrade, "");
    map.pickups->createSpecificMapPickup(_createUpgradeSquare, "upgrade", missionUpgradesDB(code), WAIT);
    // Added at once, not when the pickup has finished showing. MapObjects::createMap builds the
    // icons from this list when the map is made again.
    map.mission().mission_upgrades.push_back(code);
}

// Upgrades that are used.

void MapMechValues::upgradesClicked(int32_t slot) {
    // While the autopilot is on, a tap never uses an upgrade; at most it brings up the autopilot's
    // arrow.
    if (!map.autopilot->autopilotActive()) {
        if (upgradesClickedSub(slot)) screensM->touchDispatch->ignoreSecondTap(); // the next one comes to stand there
        return;
    }
    if (map.panels->isUpgradesBarVisibleInScreen() && !map.reports->isMissionComplete() && isMechAlive())
        map.autopilot->activateUserAutopilotArrow();
}

/// What is full stays as it is.
bool MapMechValues::canUse(std::string_view code) const {
    const Stats& stats = currentMechStats();
    if (code == "BL") return stats.bullets < stats.bulletsOrigin;
    if (code == "RK") return stats.rockets < stats.rocketsOrigin;
    // EN and HT can always be used, since they raise a value above its origin. HP is let through
    // at full health during the first upgrade tutorial, which ends only when an upgrade has been
    // used.
    return code != "HP" || stats.hp < stats.hpMax || map.panels->isFirstUpgradeTutorialActive();
}

/// Each use adds the same amount again.
void MapMechValues::use(std::string_view code) const {
    Stats& stats = currentMechStats();
    const CampaignSettings& settings = *dataM->campaignSettings;
    // A share is rounded up: 15 percent of 250 is 37.5 and counts as 38. Refill then stops at the
    // whole, so 230 with that share ends at 250, not 268.
    const auto part = [](double whole, uint32_t percent) { return std::ceil(whole * percent / 100); };
    const auto refill = [&](double left, double whole, uint32_t percent) { return std::min(left + part(whole, percent), whole); };
    if (code == "HP") {
        stats.hp = refill(stats.hp, stats.hpMax, settings.missionUpgrade_hpRatio);
    } else if (code == "BL") {
        stats.bullets = refill(stats.bullets, stats.bulletsOrigin, settings.missionUpgrade_ammoRatio);
    } else if (code == "RK") {
        stats.rockets = refill(stats.rockets, stats.rocketsOrigin, settings.missionUpgrade_ammoRatio);
    } else if (code == "EN") {
        // Counted from the origin and not from the present value, so uses don't compound: with 100
        // and 20 percent, two of them give 120 and then 140. There is no upper limit.
        stats.energy += part(stats.energyOrigin, settings.missionUpgrade_energyRatio);
        stats.energyRegeneration += part(stats.energyRegenerationOrigin, settings.missionUpgrade_energyRatio);
    } else if (code == "HT") {
        stats.heat += part(stats.heatOrigin, settings.missionUpgrade_heatRatio);
        stats.heatCooling += part(stats.heatCoolingOrigin, settings.missionUpgrade_heatRatio);
    }
}

// Every check comes before the first change, so a false answer means that neither the stats nor
// the held upgrades were touched.
bool MapMechValues::upgradesClickedSub(int32_t slot) {
    tooltip->hideToolTip();
    if (map.reports->isMissionComplete() || !map.mission().missionCurrentMechStats()) return false;
    if (map.isSaving()) {
        map.activateSavingAnimation();
        return false;
    }
    // A negative slot stands for the one chosen on the panel. That can be negative too, so the
    // range is checked only after this.
    if (slot < 0) slot = map.pickups->chosenUpgrade();
    auto& held = map.mission().mission_upgrades;
    if (slot < 0 || std::cmp_greater_equal(slot, held.size()) || !canUse(held[size_t(slot)])) return false;
    const std::string code = held[size_t(slot)];
    const bool isTutorial = tutorialM->isTutorialActive();
    // The use is applied below without waiting for an answer. In the tutorial nothing is sent, and
    // the guest's data is saved on the device instead.
    if (!isTutorial) remoteM->socketM->missions->mission_useUpgrade(code, map.mission().missionCurrentMechID);
    use(code);
    // The battle screen is told after the use, so the stats it is handed already hold the new
    // values.
    if (!map.useAnimations())
        screensM->tell(SCR_BATTLE, "baseUpgradeUsed", missionUpgradesDB(code), map.mission().missionCurrentMechStats());
    refreshCurrentMechStats(true);
    // The held codes and the icons are matched by index, so both lose the same slot together.
    held.erase(held.begin() + slot);
    map.pickups->removeUpgradeIcon(size_t(slot));
    if (isTutorial)
        dataM->localStores->saveGuestData("missionBaseMap upgradesClickedSub");
    else
        map.activateSaving();
    map.playSound("kitUsed", 1);
    if (map.panels->isFirstUpgradeTutorialActive()) {
        map.panels->endFirstUpgradeTutorial();
        map.panels->refreshTutorial();
    }
    return true;
}

// Ends the saving that upgradesClickedSub has started.
void MapMechValues::upgradeUsed() { map.deactivateSaving(false); }
