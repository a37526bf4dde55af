/*
 * Lets the player browse, rename, copy and choose saved teams of mechs. Two IDs must be kept
 * apart: _inspectBuildID is the team on view, while the manager's selectedBuildID is the one the
 * mechs carry, and it follows the view only in useInspectedBuild(). Renaming and copying are sent
 * at once through saveTeams(), and flags remember what has happened so that leaving knows whether
 * the mechs need to be loaded anew. Each way out ends in openPreviousScreen(), except
 * keepChanges(), which applies without moving on.
 */
#include "client/workshop/KrScreenMechBuilds.h"

#include "client/clans/KrScreenClanMenu.h"
#include "client/clans/RaidEnemyThumb.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/screens/TouchDispatch.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/InventoryRequests.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "client/workshop/WorkshopMech.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenMechBuilds> KR_SCREEN_MECH_BUILDS;
constexpr int32_t BUILDS = KrMechBuildsManager::maxBuilds;
constexpr uint32_t MECHS = KrMechBuildData::MECHS;
}

KrScreenMechBuilds::KrScreenMechBuilds() {
    handler("backClicked", &KrScreenMechBuilds::backClicked);
    // The values in braces stand in for arguments that aren't told, and equal the defaults in the
    // declaration.
    handler("activateSelectOnlyMode", &KrScreenMechBuilds::activateSelectOnlyMode, {1u, false});
    handler("changeBuildName", &KrScreenMechBuilds::changeBuildName);
    handler("cloneConfirmed", &KrScreenMechBuilds::cloneConfirmed);
    handler("cloneCancelled", &KrScreenMechBuilds::cloneCancelled);
    handler("keepChanges", &KrScreenMechBuilds::keepChanges);
}

void KrScreenMechBuilds::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("mechBuilds");
    updateTextAndFormat(txtTitle, getScreenText("title"));
    // Has to come before the captions and the first inspect(), because it can fill the second
    // team, whose name and colour they show.
    _mechs456Migrated = dataM->mechBuildsM->migrateMechs456ToBuild2();

    const auto prepare = [this](KrBasicButton& button, const std::string& caption, void (KrScreenMechBuilds::*clicked)()) {
        // An empty caption leaves the button's own face as it is, as with the close button.
        if (!caption.empty()) button.setText(caption);
        button.on(HIT, this, clicked);
    };
    prepare(btnClone, getScreenText("clone"), &KrScreenMechBuilds::cloneClicked);
    prepare(btnCancelClone, getGeneralText("cancel"), &KrScreenMechBuilds::cloneCancelled);
    prepare(btnRename, getScreenText("rename"), &KrScreenMechBuilds::renameClicked);
    prepare(btnSelect, getSpecificText("selectAccount_select"), &KrScreenMechBuilds::selectClicked);
    prepare(btnClose, "", &KrScreenMechBuilds::closeClicked);
    btnCancelClone.setVisible(false);
    mcWorkshopGuide.setVisible(false);
    txtWorkshopGuide.setVisible(false);
    for (int32_t buildID = 0; buildID < BUILDS; ++buildID) {
        KrBasicSelectable& button = buildButton(buildID);
        // buildClicked() reads the team back from this text, so it must remain a plain number.
        button.id = std::to_string(buildID);
        button.on(HIT, this, &KrScreenMechBuilds::buildClicked);
        refreshCaption(buildID);
        cloneMarker(buildID).setPosition(button.position());
        cloneMarker(buildID).setVisible(false);
        cloneMarker(buildID).setTakesInput(false); // the button below does
    }
    inspect(dataM->mechBuildsM->selectedBuildID);
}

/// The teams are as the player has made them; which one his mechs shall carry is still said when he leaves.
void KrScreenMechBuilds::newPlayerData() {
    // Comes first, while _inspectBuildID still names the team whose button was disabled for
    // copying.
    if (_cloning) setCloning(false);
    _mechs456Migrated = dataM->mechBuildsM->migrateMechs456ToBuild2();
    for (int32_t buildID = 0; buildID < BUILDS; ++buildID) refreshCaption(buildID);
    inspect(_inspectBuildID);
}

// For a battle.

bool KrScreenMechBuilds::canFight(int32_t buildID, uint32_t mechs) const {
    const auto build = dataM->mechBuildsM->getBuildData(buildID);
    // Only as many mechs as the battle needs are checked: with 1, the first alone must be ready.
    // The minimum keeps a larger demand, say 5, within the three that a team has. If none are
    // needed, the check passes by itself, so emptiness is tested separately.
    const auto needed = std::span(build->mechStructures).first(std::min(mechs, MECHS));
    return !build->isEmpty() && std::ranges::all_of(needed, &PlayerMechs::isMechStructureReadyForBattle);
}

// To be called once, after initialize(): the button and the guide text are moved relative to where
// they stand, and the last check relies on the team that initialize() has put on view.
void KrScreenMechBuilds::activateSelectOnlyMode(uint32_t mechsPerPlayer, bool requireThreeReady) {
    constexpr double FREED_ROOM = 31, HIDDEN = 0.2, SECOND_ROW = 10;
    KrMechBuildsManager& builds = *dataM->mechBuildsM;
    updateTextAndFormat(txtTitle, getScreenText("selectTitle"));
    btnRename.setVisible(false);
    btnClone.setVisible(false);
    btnSelect.moveBy(0, -FREED_ROOM);

    bool hasMoreThanTwo = false;
    for (int32_t buildID = 0; buildID < BUILDS; ++buildID) {
        // IDs count from 0, so 2 is the third team. The hint at the workshop appears only if all
        // teams from there on are empty.
        if (buildID >= 2 && !builds.getBuildData(buildID)->isEmpty()) hasMoreThanTwo = true;
        if (canFight(buildID, mechsPerPlayer)) continue;
        buildButton(buildID).disableMe();
        // The selected team can't be clicked either if it isn't ready, but it stays fully visible
        // because it is the one on view.
        if (buildID != builds.selectedBuildID) buildButton(buildID).setAlpha(HIDDEN);
    }
    if (!hasMoreThanTwo) {
        mcWorkshopGuide.setVisible(true);
        txtWorkshopGuide.setVisible(true);
        updateTextAndFormat(txtWorkshopGuide, getScreenText("workshopGuide"));
        if (txtWorkshopGuide.rowCount() > 1) txtWorkshopGuide.moveBy(0, SECOND_ROW);
    }
    // Affects the team on view at opening; buildClicked() enables the button again when another
    // one is chosen.
    if (requireThreeReady && std::ranges::count(builds.getBuildsWith3ReadyMechs(), _inspectBuildID) == 0) btnSelect.disableMe();
}

// Looking through them.

void KrScreenMechBuilds::buildClicked(const Event& event) {
    const int32_t buildID = std::stoi(dynamic_cast<const KrBasicSelectable&>(*event.current).id);
    // Also keeps a team from being copied onto itself.
    if (buildID == _inspectBuildID) return;
    if (!_cloning) {
        inspect(buildID);
        btnSelect.enableMe();
        return;
    }
    // Stored before anything else, as cloneConfirmed() reads it, whether it is called right here
    // or later as the answer to the question.
    _cloningToBuildID = buildID;
    // Nothing is lost by overwriting an empty team, so no question is asked.
    if (dataM->mechBuildsM->getBuildData(buildID)->isEmpty())
        cloneConfirmed();
    else
        screensM->screenConfirmation()->displayQuestionOrNotification("cloneMechBuild", _inspectBuildID, buildID);
}

void KrScreenMechBuilds::inspect(int32_t buildID) {
    // Set first, because all the refreshes below read it. The team that the mechs carry isn't
    // touched.
    _inspectBuildID = buildID;
    mcSelectedBuildMarker.setY(buildButton(buildID).y());
    refreshThumbs();
    refreshWeights();
    refreshName();
}

/// Those of an empty one are grey.
std::string KrScreenMechBuilds::captionOf(int32_t buildID) const {
    // The player's text is escaped before the colour is put around it; the other way round, the
    // colour markup would be escaped too and show up as text.
    const std::string name = escapeMarkup(dataM->mechBuildsM->getBuildName(buildID, true));
    return dataM->mechBuildsM->getBuildData(buildID)->isEmpty() ? coloured("999999", name) : name;
}
void KrScreenMechBuilds::refreshCaption(int32_t buildID) { buildButton(buildID).setText_withHTMLColoringForMobile(captionOf(buildID)); }

void KrScreenMechBuilds::refreshName() {
    constexpr double DISTANCE = 15;
    updateTextAndFormat(txtSelectedBuildName, captionOf(_inspectBuildID), SIZE_KEEP_CURRENT, false, true);
    // Puts the icon just left of the centred name, so the text must be set beforehand. With the
    // field at 100, 200 wide, a text of 80 and an icon of 20, the middle is 200 and the icon goes
    // to 125, ending 15 short of the text at 160.
    const double middle = txtSelectedBuildName.x() + txtSelectedBuildName.width() / 2;
    mcBuildIcon.setX(middle - txtSelectedBuildName.textWidth() / 2 - DISTANCE - mcBuildIcon.width());
}

void KrScreenMechBuilds::refreshThumbs() {
    const auto build = dataM->mechBuildsM->getBuildData(_inspectBuildID);
    for (uint32_t mech = 0; mech < MECHS; ++mech) {
        const KrMechStructure& owned = *build->mechStructures[mech];
        const auto colours = make<KrMechViewManualColors>();
        colours->setByMechStructure(owned);
        // The view needs item IDs, but the build holds IDs of the player's own items. The
        // conversion works in place, so it is done on a copy; otherwise the saved team itself
        // would be changed. The colours are read from the unconverted original.
        const auto shown = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
        shown->initialize(owned.playerID, owned.mechID);
        shown->copyMechStructure(owned);
        shown->convertPlayerItemIDsIntoItemIDs();
        RaidEnemyThumb& thumb = child("mcMechThumb" + std::to_string(mech));
        thumb.initialize_mechView({shown}, colours, 1, uint32_t(_inspectBuildID) + 1, false, true);
    }
}

void KrScreenMechBuilds::refreshWeights() {
    for (uint32_t mech = 0; mech < MECHS; ++mech) {
        // Mech IDs start at 1, whereas the clips on the screen are numbered from 0.
        const uint32_t weight = dataM->mechBuildsM->getMechStructureWeight(_inspectBuildID, mech + 1);
        Clip& icon = child("mcWeight" + std::to_string(mech));
        updateTextAndFormat(child("txtWeight" + std::to_string(mech)), weight ? TextUtils::getNumberWithComma(weight) : "");
        icon.setVisible(weight > 0);
        // Reaching the emphasis value exactly already gives the second frame. A weight of 0 shows
        // neither figure nor icon.
        icon.stopAt(weight >= WorkshopMech::WEIGHT_EMPHASIZE_VAL ? 2 : 1);
    }
}

// Names.

void KrScreenMechBuilds::renameClicked() { screensM->screenConfirmation()->displayQuestionOrNotification("changeMechBuildName"); }

void KrScreenMechBuilds::changeBuildName(std::string_view name) {
    dataM->mechBuildsM->renameBuild(_inspectBuildID, name);
    refreshName();
    refreshCaption(_inspectBuildID);
    // Only a new name for the carried team makes closing apply changes. For another team, saving
    // it below is enough.
    if (_inspectBuildID == dataM->mechBuildsM->selectedBuildID) _selectedBuildAltered = true;
    saveTeams();
}

// Copies. While one is made, the next team that is touched becomes it.

void KrScreenMechBuilds::setCloning(bool cloning) {
    _cloning = cloning;
    // Works on the team on view, so _inspectBuildID must be the same when copying starts and when
    // it ends.
    KrBasicSelectable& source = buildButton(_inspectBuildID);
    cloning ? source.disableMe() : source.enableMe();
    cloning ? btnRename.disableMe() : btnRename.enableMe();
    for (int32_t buildID = 0; buildID < BUILDS; ++buildID) cloneMarker(buildID).setVisible(cloning && buildID != _inspectBuildID);
    mcSelectedBuildMarker.setVisible(!cloning);
    btnClone.setVisible(!cloning);
    btnCancelClone.setVisible(cloning);
    screensM->touchDispatch->ignoreSecondTap(); // the other button stands there now
}

void KrScreenMechBuilds::cloneConfirmed() {
    dataM->mechBuildsM->cloneBuild(_inspectBuildID, _cloningToBuildID);
    // Must precede inspect(): it enables the button of the source, which is still on view here.
    // Afterwards it would enable the target's button and leave the source disabled.
    setCloning(false);
    inspect(_cloningToBuildID);
    refreshCaption(_cloningToBuildID);
    btnSelect.enableMe();
    _buildCloned = true;
    // The mechs still carry the old content of this team. They are loaded before saveTeams(),
    // which sends what they carry together with the builds.
    if (_cloningToBuildID == dataM->mechBuildsM->selectedBuildID) dataM->mechBuildsM->loadSelectedBuild();
    saveTeams();
}

/// At once: the link may get lost here, and the device may end the game. With the mechs, they are told again after the next login if the
/// server hasn't heard of them.
void KrScreenMechBuilds::saveTeams() {
    remoteM->socketM->inventory->inventory_updateMechBuilds(dataM->mechBuildsM->exportData());
    const auto hub = screensM->screenTransitionsManager();
    hub->haveTeamsChanged = true;
    // The present mechs are handed over before sendChanges(), so that they go out along with the
    // teams.
    hub->mechItemsDataToSave = dataM->playerMechs->createPlayerItemsArr();
    hub->sendChanges();
}

// The way back.

void KrScreenMechBuilds::selectClicked() {
    if (screensM->screenTransitionsManager()->cameFromClanWarPreparation) dataM->clanWarsM->defenceTeamChanged = true;
    // The whole chain of conditions is tested before the question mark. Choosing the team already
    // carried, with nothing copied or migrated, just goes back.
    _buildCloned || _mechs456Migrated || _inspectBuildID != dataM->mechBuildsM->selectedBuildID ? applyChanges() : openPreviousScreen();
}

/// Only who selects an empty team wants bare mechs.
void KrScreenMechBuilds::turnFromEmptyTeam() {
    const KrMechBuildsManager& builds = *dataM->mechBuildsM;
    // Reads the list directly, so it relies on the builds having been created. After this,
    // _inspectBuildID may differ from what the screen shows, which is fine only on the way out.
    if (builds.buildsData.at(size_t(_inspectBuildID))->isEmpty()) _inspectBuildID = builds.selectedBuildID;
}

void KrScreenMechBuilds::closeClicked() {
    turnFromEmptyTeam();
    // With team 0 carried and 3 on view, closing keeps 0 if nothing has changed. After a copy, a
    // migration or a rename of the carried team, closing applies the team on view, here 3.
    haveMechsChanged() ? applyChanges() : openPreviousScreen();
}

void KrScreenMechBuilds::keepChanges() {
    turnFromEmptyTeam();
    // Does what closing does, but without the notice, the delay and the change of screen.
    if (haveMechsChanged()) useInspectedBuild();
}

void KrScreenMechBuilds::applyChanges() {
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    after(0.1, this, &KrScreenMechBuilds::applyChangesSub); // once the notice is to be seen
}

void KrScreenMechBuilds::applyChangesSub() {
    useInspectedBuild();
    // The notice is removed last, so it stays up until the previous screen has been opened.
    openPreviousScreen();
    screensM->removeScreen(SCR_CONFIRMATION);
}

void KrScreenMechBuilds::useInspectedBuild() {
    KrMechBuildsManager& builds = *dataM->mechBuildsM;
    // The exchange stores the new ID and yields the old one, so the workshop's notes are reset
    // only on a real change. It has to happen before loadSelectedBuild(), which goes by
    // selectedBuildID, and loading before saveTeams(), which collects the items from the mechs.
    if (std::exchange(builds.selectedBuildID, _inspectBuildID) != _inspectBuildID) { // another team begins with its first mech
        dataM->screenNotes->workshop_mechID = 1;
        KrUpgradeManager::gi()->selectedPlayerItemID = -1;
    }
    builds.loadSelectedBuild();
    saveTeams();
}

void KrScreenMechBuilds::openPreviousScreen() {
    KrScreenTransitionsManager& hub = *screensM->screenTransitionsManager();
    // The first flag that is set decides, so the order ranks them if several are. With none set,
    // the way leads to the mech hangar.
    if (hub.cameFromMultiplayerLadder)
        hub.multiplayerLadderClicked();
    else if (hub.cameFromRaid)
        hub.raidMenuClicked();
    else if (hub.cameFromWorldMapClanBoss)
        hub.singlePlayerClicked();
    else if (hub.cameFromClanWarPreparation)
        hub.communityClanClicked(false, KrScreenClanMenu::TAB_WAR_PREPARATION);
    else if (hub.cameFromClanWarInspectEnemy)
        hub.clanWarBaseClicked(KrClanWarsManager::ALIGNMENT_ENEMY_CLAN, hub.clanWarInspectEnemy_playerID);
    else
        hub.hangerMechClicked();
}
