/*
 * Ties the wallet client to the game: it decides whether the player may use Kin, and runs
 * payments, bets, the daily claim and backups on top of it. The client's results come back as bus
 * messages, while the server's answers arrive through the `onKin…` methods. A payment is first
 * prepared by the client, then sent to the server for approval, and ends in one of two stored
 * answers. Balances after bets and claims are shown at once and then checked against the network.
 * What is allowed is worked out anew from settings, tutorial and level at each call.
 */
#include "client/services/KrKinManager.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrKinClient.h"
#include "client/services/WalletRequests.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/device/RuntimePermissions.h"
#include "runtime/store/SafeFile.h"
#include "runtime/store/Store.h"
#include "runtime/value/Json.h"

namespace {
constexpr const char *READ_STORAGE = "android.permission.READ_EXTERNAL_STORAGE",
                     *WRITE_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";

std::filesystem::path backupFile() { return Store::documentsFolder() / "KinWallet.json"; }
bool hasBackup() {
    // With an error code, a folder that can't be reached counts as having no backup instead of
    // throwing.
    std::error_code isUnreachable;
    return std::filesystem::exists(backupFile(), isUnreachable);
}

/// What a text says about where it is, in letters that tell small from large.
std::string about(std::string_view textKey) {
    return TextChanges::replaceStringInText(KrLanguageManager::gi()->getText(textKey), "%PLACE%",
                                            TextUtils::asWritten(backupFile().string()));
}

/// "" where there is none to be read.
std::string addressIn(const std::filesystem::path& file) {
    // The address is legible without the passphrase, so a restore can compare wallets before it
    // asks for one.
    try {
        const auto backup = readFile(file).value_or(Value::Bytes());
        return readJson({reinterpret_cast<const char*>(backup.data()), backup.size()})["pkey"].toText();
    } catch (const std::runtime_error&) {
        return "";
    }
}
}

KrKinManager::KrKinManager() { resetKinShopItemsBoughtToday(); }
KrKinManager::~KrKinManager() = default;

// The client and its loaded state stay, because the wallet belongs to the device and not to the
// player.
void KrKinManager::forgetPlayer() {
    _canClaimKin = _bettingActive = _bettingActivatedThisSession = false;
    _challenge = Challenge::None;
    _challengesDone = {};
    _dayOfClaim.reset();
    _lastTransactionID.clear();
    _onSuccess = _onFail = {};
    resetKinShopItemsBoughtToday();
}

/// The server's answer to a payment that was on its way will never come, nor one about the account.
void KrKinManager::newPlayerData() {
    // With both answers dropped, a transaction that is built later isn't passed to the server for
    // the new player.
    _onSuccess = _onFail = {};
    if (!_initialized) return initialize();
    // A loaded account needs only its balance. Otherwise the status is asked again, which can also
    // start the onboarding once more.
    _accountLoaded ? _kinClient->refreshBalance() : _kinClient->refreshAccountStatus();
}

// Whether there is one.

const Value& KrKinManager::kinData() const {
    const std::string text = dataM->getGeneralSetting("kinData", "").toText();
    // The setting is parsed only when its text changes, as amounts are read often. An empty text
    // at the start matches the empty cache and gives an absent value without a warning.
    if (text == _dataText) return _data;
    _dataText = text;
    // Cleared before parsing, so that a broken text can't leave the old amounts in force.
    _data = Value();
    try {
        _data = readJson(text);
    } catch (const JsonError&) {
    }
    if (!_data.isObject()) _data = Value();
    if (_data.isAbsent()) OvLogger::log("Warning: kinData setting is invalid");
    return _data;
}

// This can turn false again after loading, for instance when a setting changes; `kin()` then gives
// 0 although the client still knows a balance. The level limit is inclusive: with a
// `kinMinXPLevel` of 5, level 5 is enough.
bool KrKinManager::isAllowed() const {
    if (tutorialM->isTutorialActive() || !KrKinClient::isSupported() || dataM->getGeneralSetting("kinEnabled", "0").toInt() == 0)
        return false;
    const Value& data = kinData();
    return !data.isAbsent() && data["kinMinXPLevel"].toInt() <= dataM->myProfile()->level &&
           dataM->getGeneralSetting("kinAndroidEnabled", "0").toInt() == 1;
}

void KrKinManager::initialize() {
    if (_initialized || !isAllowed()) return;
    // Set only once the wallet is allowed, so earlier calls can be repeated, while later ones
    // don't subscribe a second time.
    _initialized = true;
    _kinClient = make<KrKinClient>();
    // The subscriptions come before the client's start, so that no message it publishes while
    // starting is missed.
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_LOAD_SUCCESS, this, &KrKinManager::accountLoaded);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_LOAD_FAIL, this, &KrKinManager::accountFailed);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_TRANSACTION_FAIL, this, &KrKinManager::transactionFailed);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_TRANSACTION_SUCCESS, this, &KrKinManager::transactionSucceeded);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_ONBOARDING_REQUIRED, this, &KrKinManager::onboardingRequired);
    KrPubSub::sub(MESSAGE_KIN_ACCOUNT_BUILD_WHITELISTABLE_TRANSACTION_SUCCESS, this, &KrKinManager::transactionBuilt);
    _kinClient->initialize(dataM->getGeneralSetting("kinIsTestEnvironment", 0).toInt() == 1);
}

void KrKinManager::accountLoaded() {
    OvLogger::log("Kin client loaded : Address = " + _kinClient->publicAddress());
    // Remembered even while the wallet isn't allowed, so that it is enabled without another load
    // once the conditions are met.
    _accountLoaded = true;
    if (isAllowed()) KrPubSub::pub(MESSAGE_KIN_READY_FOR_DISPLAY);
}
void KrKinManager::accountFailed() { OvLogger::log("Kin client loading failed"); }

void KrKinManager::onboardingRequired(const Value& message) { remoteM->socketM->wallet->kin_onboard(message["publicAddress"].text()); }
// The server's word alone doesn't load the account. The status is asked again, and a positive
// answer publishes the success that `accountLoaded` waits for.
void KrKinManager::onKinOnboardSuccess() { _kinClient->refreshAccountStatus(); }
void KrKinManager::onKinOnboardFailed() { OvLogger::log("Could not onboard kin wallet"); }

uint32_t KrKinManager::kin() const { return isEnabled() ? _kinClient->balance() : 0; }
void KrKinManager::refreshKin() {
    if (isEnabled()) _kinClient->refreshBalance();
}

// Payments. The server approves what the wallet has signed, and its answer stands for the payment.

void KrKinManager::buyUsingKin(uint32_t, uint32_t price, const Answer<>& paid, const Answer<>& failed) {
    pay("kinSystemWalletAddress", price, "Torvane Purchase", paid, failed);
}

void KrKinManager::placeBet(const Answer<>& placed, const Answer<>& failed) {
    showMessage(MESSAGE_BET_ACCEPTED);
    pay("kinChallengeWalletAddress", pvpBet(), "Torvane Challenge", placed, failed);
}

void KrKinManager::pay(std::string_view destinationSetting, uint32_t price, const std::string& memo, const Answer<>& paid,
                       const Answer<>& failed) {
    // Stored before the client is called, because a client without an account reports the failure
    // within that call. A second payment started now would take over the answers of the first.
    _onSuccess = paid;
    _onFail = failed;
    // Kept for the second step, as the message with the built transaction doesn't name the
    // destination.
    _lastWhitelistDestination = dataM->getGeneralSetting(destinationSetting, "").toText();
    if (!_kinClient) return finishPayment(_onFail);
    _kinClient->buildWhitelistableTransaction(_lastWhitelistDestination, price, memo);
}

void KrKinManager::transactionBuilt(const Value& message) {
    if (_onSuccess || _onFail) // the player may have gone meanwhile
        remoteM->socketM->wallet->kin_whitelistTransaction(message["whitelistableTransaction"], _lastWhitelistDestination);
}

void KrKinManager::onKinWhitelistTransactionSuccess(const Value& transactionID) {
    // Stored before the answer is called, so that the buyer can already read it there.
    _lastTransactionID = transactionID.toText();
    finishPayment(_onSuccess);
}

void KrKinManager::finishPayment(Answer<>& outcome) {
    // `outcome` refers to one of the two members, so it is moved out before both are cleared. The
    // call comes last, because it may start another payment whose answers must not be wiped.
    Answer<> answer = std::exchange(outcome, {});
    _onSuccess = _onFail = {};
    answer();
}

// Its shop.

bool KrKinManager::isKinShopItemAvailableForPurchase(uint32_t itemID) const {
    const Value& bought = _shopPurchasesData["itemPurchasedToday"];
    // A list from an earlier day stays in place but doesn't count. Entry 7 bought yesterday is
    // available again, while bought today it isn't.
    return !dataM->questsManager->isFromToday(_shopPurchasesData["lastPurchaseTime"].toReal(0)) ||
           !std::ranges::count(bought.items(), Value(itemID));
}

void KrKinManager::kinShopItemBought(uint32_t itemID) {
    // Yesterday's entries must go before the time is renewed, or they would count as bought today.
    // With 3 bought yesterday and 7 now, only 7 remains.
    if (!dataM->questsManager->isFromToday(_shopPurchasesData["lastPurchaseTime"].toReal(0))) resetKinShopItemsBoughtToday();
    _shopPurchasesData.set("lastPurchaseTime", dataM->currentTime());
    _shopPurchasesData.at("itemPurchasedToday").add(itemID);
    refreshKin();
}

void KrKinManager::setShopPurchasesData(const Value& purchases) {
    // Data without a purchase time is ignored, which keeps the list that `kinShopItemBought` adds
    // to.
    if (!purchases["lastPurchaseTime"].isNothing()) _shopPurchasesData = purchases;
}

void KrKinManager::resetKinShopItemsBoughtToday() {
    _shopPurchasesData = Value::object({{"lastPurchaseTime", 0}, {"itemPurchasedToday", Value::list()}});
}

// Bets.

uint32_t KrKinManager::challengesLeftToday() const {
    // The smaller number is taken off because the counts are unsigned: 7 done of 5 gives 5 - 5 = 0
    // and not a huge number.
    return maxChallengesPerDay() - std::min(challengesDoneToday(), maxChallengesPerDay());
}

// Both bets and, while challenges are left today, the bonus. A bet of 10 with a bonus of 5 gives
// 25, and 20 once the day's challenges are used up.
uint32_t KrKinManager::pvpWin() const { return 2 * pvpBet() + (challengesLeftToday() > 0 ? amount("challengeWinBonus") : 0); }

void KrKinManager::toggleBettingState(bool showMessage) {
    // Betting counts as active only while the balance covers it. If the flag is set but the
    // balance has fallen too low, this switches the flag off and may show the message.
    const bool hasEnough = kin() >= pvpBet(), isActive = bettingActive();
    if (!isActive && !hasEnough && showMessage) showNotEnoughKinToBetMessage();
    _bettingActive = !isActive && hasEnough;
}

void KrKinManager::activateBetting(bool oncePerRun, bool showMessage) {
    if (bettingActive() || (oncePerRun && _bettingActivatedThisSession)) return;
    // Noted even if the balance turns out too small, so callers that ask for it once per run don't
    // bring up the message again.
    _bettingActivatedThisSession = true;
    toggleBettingState(showMessage);
}

void KrKinManager::deactivateBetting(bool showMessage) {
    // Looks at the flag itself, not at `bettingActive()`, so that a bet the balance no longer
    // covers is cleared too.
    if (_bettingActive) toggleBettingState(showMessage);
}

void KrKinManager::showNotEnoughKinToBetMessage(const Answer<>& closed) {
    screensM->screenConfirmation()->displayCustomMessage(
        "<BR>" + TextChanges::replaceStringInText(getSpecificText("kin_notEnoughToBet"), "%VALUE%", std::to_string(pvpBet())),
        [answer = Answer<>(closed)](bool) mutable { answer(); });
}

void KrKinManager::onBattleStarted(bool opponentBet) {
    if (!isEnabled()) return;
    // A challenge needs both bets. A player who bet alone is told that it's cancelled, and one who
    // didn't bet sees nothing.
    _challenge = _bettingActive && opponentBet ? Challenge::Active : Challenge::None;
    if (_bettingActive) opponentBet ? showMessage(MESSAGE_BET_ACTIVE, pvpWin()) : showMessage(MESSAGE_BET_CANCELLED);
}

void KrKinManager::onBattleCancelled() {
    // Only a running challenge can be cancelled, so a battle without a bet doesn't end with news
    // about one.
    if (_challenge == Challenge::Active) _challenge = Challenge::Cancelled;
}

void KrKinManager::onBattleEnded(bool won) {
    if (!isEnabled()) return;
    // Taking the state out makes a second call for the same battle find None, so a result counts
    // once.
    const Challenge challenge = std::exchange(_challenge, Challenge::None);
    if (challenge != Challenge::Active || !won) screensM->tellIfOpened(SCR_QUEST_STATUS_UPDATE, "forgetBet");
    if (challenge == Challenge::Cancelled) showMessage(MESSAGE_BET_CANCELLED);
    if (challenge != Challenge::Active) return;
    // The win is read before `challengeCompleted()` raises the count. With one challenge left,
    // reading it afterwards would lose the bonus.
    const uint32_t bet = pvpBet(), win = pvpWin();
    // Takes off no more than there is, as the balance is unsigned: 5 Kin and a bet of 10 leave 0.
    if (!won) return _kinClient->manuallyUpdateBalance(kin() - std::min(kin(), bet));
    showMessage(MESSAGE_BET_WON, win);
    _kinClient->manuallyUpdateBalance(kin() + win);
    challengeCompleted();
}

void KrKinManager::showMessage(std::string_view kind, uint32_t value) {
    struct Message {
        std::string_view kind, title, body;
    };
    static constexpr Message MESSAGES[]{
        {MESSAGE_BET_ACCEPTED, "kin_kinChallenge", "kin_challengeAccepted"},
        {MESSAGE_BET_CANCELLED, "kin_challengeCancelled", "kin_opponentDidNotBet"},
        {MESSAGE_BET_ACTIVE, "kin_challengeStarted", "kin_winnerReward"},
        {MESSAGE_BET_WON, "kin_challengeWon", "kin_yourReward"},
    };
    // The result is used without a check, so `kind` has to be one of the four in the table. A new
    // kind needs its row here.
    const Message& message = *std::ranges::find(MESSAGES, kind, &Message::kind);
    // The screen has to be added before it can be told what to show.
    screensM->addScreen(SCR_QUEST_STATUS_UPDATE);
    screensM->tell(
        SCR_QUEST_STATUS_UPDATE, "showQuestStatus",
        KrQuestStatusUpdateData{.title = getSpecificText(message.title),
                                .body = TextChanges::replaceStringInText(getSpecificText(message.body), "%VALUE%", std::to_string(value)),
                                .isCompleted = true,
                                .isKin = true});
}

// The daily claim.

bool KrKinManager::canClaimKin() const {
    // A reset later than the one noted opens the claim again without the server. If the note says
    // 1000 and the next reset is at 2000, it is open. Before anything is noted, only the flag
    // counts.
    return _canClaimKin || (_dayOfClaim && dataM->questsManager->dailyQuestsLastResetTime > *_dayOfClaim);
}

void KrKinManager::setCanClaimKin(bool canClaim) {
    _canClaimKin = canClaim;
    _dayOfClaim = dataM->questsManager->dailyQuestsLastResetTime;
}

void KrKinManager::claimKin() {
    if (!_kinClient) return;
    screensM->screenConfirmation()->displayWaiting();
    // Closed before the server answers, so the same day's claim isn't offered twice. A failure
    // doesn't open it again; that takes a new day or the server's word.
    setCanClaimKin(false);
    remoteM->socketM->wallet->kin_claim(_kinClient->publicAddress());
}

void KrKinManager::onKinClaimSuccess() {
    // Uses the client's own balance, because `kin()` gives 0 while the wallet isn't enabled and
    // the sum would then be wrong.
    _kinClient->manuallyUpdateBalance(_kinClient->balance() + kinClaimBonus());
    screensM->removeScreen(SCR_CONFIRMATION);
    const auto reward = make<KrDisplayRewardData>();
    reward->type = KrDisplayRewardData::REWARD_TYPE_KIN;
    reward->amount = kinClaimBonus();
    dataM->rewards->displayRewards({reward}, "", false);
    if (!screensM->isScreenOpened(SCR_MULTIPLAYER_LADDER)) return;
    // The bonus may now cover a bet. This comes before the ladder is told, so that it finds the
    // new state.
    activateBetting();
    screensM->tell(SCR_MULTIPLAYER_LADDER, "refreshKin");
}

void KrKinManager::onKinClaimFailed() { tell(getSpecificText("kin_claimFailed")); }

// Backups.

void KrKinManager::tell(const std::string& text) { screensM->screenConfirmation()->displayCustomMessage("<BR>" + text); }

/// Asks for it where it's missing; the flow then begins anew.
bool KrKinManager::mayUseStorage(const std::string& permission, void (KrKinManager::*flow)()) {
    // `permissionChanged` calls this method again after a grant, so a flow must be able to start
    // from its beginning.
    _lastBackupRestoreFunction = flow;
    RuntimePermissions& permissions = RuntimePermissions::current();
    if (permissions.state(permission) == RuntimePermissions::State::Granted) return true;
    // Listens before it asks, so that a quick answer isn't missed.
    permissions.on(PERMISSION_CHANGED, this, &KrKinManager::permissionChanged);
    permissions.request(permission);
    return false;
}

void KrKinManager::permissionChanged(const Event& event) {
    using State = RuntimePermissions::State;
    RuntimePermissions& permissions = RuntimePermissions::current();
    // Comes off before the flow restarts, because the flow may listen again for its next
    // permission.
    permissions.off(PERMISSION_CHANGED, this, &KrKinManager::permissionChanged);
    const State state = permissions.state(event.data["permission"].toText());
    const std::string needed = "Kin Backup And Restore requires Storage permission";
    if (state == State::Granted) return (this->*_lastBackupRestoreFunction)();
    if (state == State::NeedsReason) return tell(needed);
    if (state == State::Denied) tell(needed + ". Go to Settings -> Apps -> Torvane -> Permissions -> Storage");
}

void KrKinManager::askForPassphrase(std::string_view type) { screensM->screenConfirmation()->displayQuestionOrNotification(type); }

void KrKinManager::backupAccount() {
    // One permission is asked for at a time. After reading is granted the flow restarts, passes
    // the first check and asks for writing; the next grant brings it to the question.
    if (!mayUseStorage(READ_STORAGE, &KrKinManager::backupAccount) || !mayUseStorage(WRITE_STORAGE, &KrKinManager::backupAccount)) return;
    if (!hasBackup()) return askForPassphrase("enterKinWalletPassword_create");
    screensM->screenConfirmation()->displayCustomYesNoQuestion(getSpecificText("kin_overwriteBackup"), [this](bool isWanted) {
        isWanted ? askForPassphrase("enterKinWalletPassword_create") : createAccountPasswordCancelled();
    });
}

/// The old backup stays until the new one is whole.
void KrKinManager::setAccountPassword(const std::string& passphrase) {
    const std::string path = backupFile().string();
    if (passphrase.empty() || !_kinClient) return tell(getSpecificText("kin_backupNeedsPassphrase"));
    try {
        // The backup is made in full before the disk is touched, so a failed export leaves the old
        // file alone.
        const std::string backup = _kinClient->exportAccountSecret(passphrase);
        std::filesystem::create_directories(backupFile().parent_path());
        replaceFile(path, {reinterpret_cast<const uint8_t*>(backup.data()), backup.size()});
        tell(about("kin_backupSaved"));
    } catch (const std::exception& error) {
        OvLogger::log("The wallet's backup can't be written", error.what());
        tell(about("kin_backupFailed"));
    }
}
void KrKinManager::createAccountPasswordCancelled() { tell(getSpecificText("kin_cancelled")); }

void KrKinManager::restoreAccount() {
    if (!mayUseStorage(READ_STORAGE, &KrKinManager::restoreAccount)) return;
    if (!hasBackup()) return tell(about("kin_noBackup"));
    // The balance is checked first: above 0 it means that the wallet is enabled and there is a
    // client to ask. With 250 Kin, a backup of another address warns of the loss, as does one
    // whose address can't be read, while one of the same address doesn't.
    const bool isLost = kin() > 0 && addressIn(backupFile()) != _kinClient->publicAddress();
    std::string loss;
    if (isLost)
        loss = "<BR>" +
               TextChanges::replaceStringInText(getSpecificText("kin_walletWillBeLost"), "%KIN%", TextUtils::getNumberWithComma(kin()));
    screensM->screenConfirmation()->displayCustomYesNoQuestion(about("kin_restoreFrom") + loss, [this](bool isWanted) {
        isWanted ? askForPassphrase("enterKinWalletPassword_restore") : restoreAccountCancelled();
    });
}

void KrKinManager::validateRestoreAccountPassword(const std::string& passphrase) {
    try {
        const auto backup = readFile(backupFile());
        // The file may have gone since the question was asked, so it is looked for again.
        if (!backup) return tell(about("kin_noBackup"));
        if (_kinClient && _kinClient->importAccountFromSecret({backup->begin(), backup->end()}, passphrase))
            return tell(about("kin_restored"));
    } catch (const std::exception& error) {
        OvLogger::log("The wallet's backup can't be read", error.what());
    }
    // Reached by a refused import, a missing client and an exception alike, so the player gets an
    // answer in each case.
    tell(getSpecificText("kin_restoreFailed"));
}
void KrKinManager::restoreAccountCancelled() { tell(getSpecificText("kin_cancelled")); }
