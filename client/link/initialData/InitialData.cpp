/*
 * Runs the load of the player's data from the request to the finished game state. After
 * getInitialData the server goes through its phases, which the message handlers answer with the
 * setupPhase requests, and then sends the data to gotInitialData. The settings are read at once;
 * the message then waits in _midWorkData for some frames, so that the loading text can appear
 * before the catalogue is read. Once the items are there, continueGetInitialDataAfterItemLoad
 * fills the profile and the rest and announces the end. Flags set by the request are kept until
 * that last part uses them up.
 */
#include "client/link/initialData/InitialData.h"

#include "client/account/GuestData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/common/GlobalAccess.h"
#include "client/common/ServerFields.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/items/catalogue/ItemCache.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenTick.h"
#include "client/services/KrGuestABTestManager.h"
#include "client/staff/StaffSettings.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
// Settings that doGetInitialData treats specially: the first keeps its value during a mission, the
// second is forced on during a raid.
constexpr std::string_view HIDES_MAPS = "hideBaseMaps", HAS_RAIDS = "raidEnabled";
constexpr int32_t FRAMES_TO_SHOW_TEXT = 5; // before the catalogue is read, which takes a while

using Assets = KrExternalAssetsManager;
constexpr ServerField<Assets> VERSIONS[]{
    {"version_client", &Assets::server_version_client_pc},       {"server_version_items1", &Assets::server_version_items1},
    {"server_version_items2", &Assets::server_version_items2},   {"server_version_items3", &Assets::server_version_items3},
    {"server_version_general", &Assets::server_version_general}, {"server_version_music", &Assets::server_version_music},
    {"server_version_sound", &Assets::server_version_sound},     {"version_ipad", &Assets::version_client_ios},
    {"version_android", &Assets::version_client_android},        {"version_steam", &Assets::version_client_steam},
};
}

// The request, and what the server asks for before it answers.

void InitialData::getInitialData(bool withGuestData, bool afterTutorial) {
    // The request carries this version of the cached items, so that the server knows which
    // catalogue the client already has.
    const std::string itemsVersion = ItemCache::gi()->getVersion();
    // Stays set until gotInitialData. The handlers of the three phases act only while it is set.
    _isAskingForData = true;
    // Remembered here because the guest's local data are reset only at the end of the load, in
    // doGetInitialData_finalFunctions.
    _resetGuestData = withGuestData;
    if (withGuestData) {
        _loadExternalLibraryWhenGetInitialDataIsOver = true;
        dataM->localStores->giveGuestToAccount(); // which has it on the server, even if nobody hears of it
        if (dataM->hasPlayerProfile()) loginM->keepGuest(dataM->myProfile()->playerName);
    }
    sendObjectToSocket(afterTutorial ? "KRV_GET_INITIAL_DATA_AFTER_TUTORIAL" : "KRV_GET_INITIAL_DATA",
                       {{"fpsMin", screensM->screenTick->fpsMin()},
                        {"fpsMax", screensM->screenTick->fpsMax()},
                        {"fpsAvg", screensM->screenTick->fpsAvg()},
                        {"sessionID", dataM->loginData->sessionID},
                        {"uniqueID", dataM->loginData->uniqueID},
                        {"userbase", GlobalAccess::gi()->userbase},
                        {"itemsVersion", itemsVersion.empty() ? Value(nullptr) : Value(itemsVersion)},
                        {"supportsCompactItems", true},
                        {"version", externalAssetsM->getVersionNumber()},
                        {"platform", KrPlatformUtils::sourcePlatform},
                        {"guestData", withGuestData ? getGuestData() : Value()}});
    // Comes after the request has been built, as that reports the lowest and highest frame rates
    // up to now.
    screensM->tell(SCR_FPS_TRACKER, "resetMinAndMaxFPS");
}

void InitialData::getInitialData_setupPhase2() { sendObjectToSocket("KRV_GET_INITIAL_DATA_SETUP_PHASE_2"); }

// An ID of 0 stands for no notification; that is what phase2Done passes when there is none to
// redeem.
void InitialData::getInitialData_setupPhase3(bool dailyLoginStreakWithMythical, int32_t notificationID, int32_t packageID) {
    sendObjectToSocket(
        "KRV_GET_INITIAL_DATA_SETUP_PHASE_3",
        {{"dailyLoginStreakWithMythical", dailyLoginStreakWithMythical}, {"notificationID", notificationID}, {"packageID", packageID}});
}

void InitialData::getInitialData_setupPhase4() {
    const bool isTested = KrGuestABTestManager::hasData();
    sendObjectToSocket("KRV_GET_INITIAL_DATA_SETUP_PHASE_4",
                       {{"abTestDefinitionID", isTested ? Value(KrGuestABTestManager::getDefinitionID()) : Value()}});
}

// Shared by the check after phase 1 and by the initial data themselves, so the versions are taken
// over twice in a usual load. The welcome text is refreshed after the copying, since it shows
// them.
void InitialData::setVersionParameters(const Value& general) {
    copyFields(general, *externalAssetsM.get(), VERSIONS);
    screensM->tell(SCR_WELCOME_BACKGROUND, "refreshVersionText");
}

bool InitialData::checkVersions(const Value& general) {
    setVersionParameters(general);
    return isClientUpToDate();
}

/// A client that was new enough at its start may play on.
bool InitialData::isClientUpToDate() {
    // Checks again only while the last result was negative. Once the flag is true, a higher
    // version sent later doesn't stop the running client.
    if (!externalAssetsM->versionsUpToDate) externalAssetsM->checkVersions();
    if (externalAssetsM->versionsUpToDate) return true;
    // The loading notice has to go first, because the load ends here and nothing later would hide
    // it.
    KrLoadingTimer::gi()->hideLoading();
    screensM->screenConfirmation()->displayQuestionOrNotification("clientIsNotUpToDate", -1, -1);
    screensM->tellIfOpened(SCR_DEBUGGER, "addTrace", "WARNING : " + externalAssetsM->clientNotUpToDateMessage);
    return false;
}

// A second delivery replaces the first. The items are used by the next gotInitialData and then
// dropped.
void InitialData::keepItemsForNextLoad(const Value& items, bool areCompact) {
    _itemsDataForNextLoad = items;
    _itemsDataIsCompact = areCompact;
}

void InitialData::forgetInitialData() {
    // The frame callback is stopped before the message is cleared; otherwise it would start the
    // catalogue with an empty message.
    stopEveryFrame(this, &InitialData::getInitialData_startLoadingItems);
    remoteM->socketM->catalogueLoad->stopReadingItems();
    _midWorkData = _itemsDataForNextLoad = {};
}

// The answer, up to the items.

/// What the player is told stays true over a login that he doesn't see, unless it is about the link. Questions were about the data before.
static bool isNoticeToKeep() {
    const bool isSeen = KrLoginManager::gi()->loginState() == KrLoginManager::STATE_LOGGING_IN;
    if (isSeen || !KrScreensManager::gi()->isScreenOpened(SCR_CONFIRMATION)) return false;
    const auto box = KrScreensManager::gi()->screenConfirmation();
    // A part that the box doesn't have counts as not shown.
    const auto isShown = [&](std::string_view part) { return box->getMember(part) && box->getMember(part)->isVisible(); };
    const bool isAboutLink = isOneOf(box->getQuestionOrNotificationType(), std::array{"notLoggedIn", "connectionLost"});
    // A notice is recognised by its lone OK button without an input field. A box that asks for
    // text or offers a choice is a question and isn't kept.
    return isShown("btnOKOnly") && !isShown("mcInput") && !isAboutLink;
}

// Takes the message by value, because it adds the items and their format before passing it on.
void InitialData::gotInitialData(Value message) {
    _isAskingForData = false;
    KrGuestABTestManager::clear();
    tutorialM->setAddGuestDataToNextConnection(false);
    // Items within the message win over those sent ahead, which are used only if the message has
    // none.
    const bool cameAhead = message["items"].isNothing() && !_itemsDataForNextLoad.isNothing();
    if (cameAhead) message.set("items", _itemsDataForNextLoad);
    // Set in either case, so that the format always matches the items in use. If the message
    // brings its own items while compact ones were kept, the value is false.
    message.set("itemsDataIsCompact", cameAhead && _itemsDataIsCompact);
    // Also cleared when they weren't used, so that old items can't slip into a later load.
    _itemsDataForNextLoad = {};
    doGetInitialData(message);
    screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "enterChatIfDidNotEnterOnInit");
}

void InitialData::doGetInitialData(const Value& message) {
    KrLoadingTimer::gi()->removeLostConnectionMessage();
    setVersionParameters(message["general"]);
    readInitialData(InitialDataStep::Settings, message);
    const Value& settings = message["general"]["generalSettings"];
    // A copy, not a reference, since the settings it comes from are replaced below.
    const Value hidesMaps = dataM->generalSettings[HIDES_MAPS].toInt();
    const Value& raid = message["raidData"]; // whoever has just started the game stands in the raid that he has left
    // The raid may be known to the running game or only to the message, as after a restart.
    // Without raid data in the message, neither counts.
    const bool isInRaid =
        !raid.isNothing() && (dataM->raidData->isRaidInProgress() || KrRaidData::isInProgress(raid["missionStatus"].toText()));
    dataM->generalSettings = settings.isNothing() ? Value::object() : settings;
    // Must come after the settings have been replaced, or the flags of the test group would be
    // lost, and before the next two lines, whose values take precedence over those flags.
    doGetInitialData_abTest(message);
    if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) dataM->generalSettings.set(HIDES_MAPS, hidesMaps); // a mission ends as it began
    if (isInRaid) dataM->generalSettings.set(HAS_RAIDS, 1);
    // From here until the catalogue takes the message over, isWaitingForFrame is true.
    _midWorkData = message;
    // A question that is still open is about old data and gives way to the loading text. A notice
    // worth keeping stays, and then the progress goes to the black screen if that is active.
    if (screensM->isScreenOpened(SCR_CONFIRMATION) && !isNoticeToKeep())
        screensM->screenConfirmation()->displayQuestionOrNotification("loadingExternalAssets", 0);
    else if (screensM->screenBlack()->isActive())
        screensM->screenBlack()->setText("(0%)");
    onExternalAssetsLoadComplete();
}

/// The flags of the player's test group are settings that replace the usual ones.
void InitialData::doGetInitialData_abTest(const Value& message) {
    auto& test = dataM->abTestData;
    test = {message["abTestFlags"], message["abTestBucketID"].toInt(), message["abTestBucketName"].toText()};
    // Goes field by field, so settings that the group doesn't mention keep the server's usual
    // values.
    for (const auto& [name, value] : test.flags.fields()) dataM->generalSettings.set(name, value);
    dataM->localStores->setABBucket(test.bucketName);
}

void InitialData::onExternalAssetsLoadComplete() {
    if (!isClientUpToDate()) {
        // Ends the wait, so that isWaitingForFrame doesn't report a load that won't go on.
        _midWorkData = {};
        return showDebuggerButtonToStaff();
    }
    const bool hasItems = !_midWorkData["items"].isNothing();
    KrLoadingTimer::gi()->showLoading(getSpecificText(hasItems ? "confirmation_updatingItems" : "confirmation_loadingData"));
    // Without items there is no long pause to announce, so the next step may run at the first
    // frame.
    _framesUntilItems = hasItems ? FRAMES_TO_SHOW_TEXT : 0;
    everyFrame(this, &InitialData::getInitialData_startLoadingItems);
}

void InitialData::getInitialData_startLoadingItems() {
    // Starting from 5, the calls that find 5, 4, 3, 2 and 1 return, and the sixth goes on.
    // Starting from 0, the first call does.
    if (_framesUntilItems-- > 0) return;
    stopEveryFrame(this, &InitialData::getInitialData_startLoadingItems);
    // The member is emptied before the catalogue starts, so the message has a single holder and
    // isWaitingForFrame is already false.
    remoteM->socketM->catalogueLoad->doGetInitialData_setItems(std::exchange(_midWorkData, {}));
}

// The rest.

void InitialData::continueGetInitialDataAfterItemLoad(const Value& message) {
    doGetInitialData_settingsAndProfile(message);
    // The end is excluded: Features is read in doGetInitialData_finalFunctions, after the
    // currencies.
    readInitialData(InitialDataStep::Inventory, InitialDataStep::Features, message);
    if (!isNoticeToKeep()) screensM->removeScreen(SCR_CONFIRMATION);
    // Taking the flag out resets it, so the guest's data are reset once for each request that
    // carried them.
    doGetInitialData_finalFunctions(message, std::exchange(_resetGuestData, false));

    OvLogger::log("userID: " + std::to_string(dataM->loginData->userID));
    HoldsPlayerData::tellOfNewData();
    screensM->screenNavigation->showNewPlayerData();
    showDebuggerButtonToStaff();
    offerExternalLibrary();
    // Published last, so that listeners find the profile, the screens and the lists complete.
    KrPubSub::pub(MESSAGE_FINISHED_GET_INITIAL_DATA);
}

void InitialData::showDebuggerButtonToStaff() {
    const StaffSettings& staff = StaffSettings::ours();
    // The test for a positive ID keeps an unset one from matching a userID of 0.
    const bool isDebuggerAccount = staff.debuggerAccountID > 0 && dataM->loginData->userID == staff.debuggerAccountID;
    if (screensM->btnDebugger)
        screensM->btnDebugger->setVisible(dataM->loginData->specialUser || isDebuggerAccount || staff.hasTappedForDebugger);
}

void InitialData::offerExternalLibrary() {
    // During the tutorial the library is offered only after a load with guest data, which sets the
    // flag. The flag is used up even if nothing has to be loaded.
    if (!_loadExternalLibraryWhenGetInitialDataIsOver && tutorialM->isTutorialActive()) return;
    _loadExternalLibraryWhenGetInitialDataIsOver = false;
    if (externalAssetsM->shouldLoadExternalLibrary() && !screensM->isScreenOpened(SCR_WELCOME_BACKGROUND))
        screensM->addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
}
