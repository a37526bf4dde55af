#pragma once

#include "client/common/ManagerArea.h"
#include "client/quests/DailyCount.h"
#include "runtime/base/Answer.h"
#include "runtime/value/Value.h"

#include <filesystem>
#include <optional>

class Event;
class KrKinClient;

/// The player's wallet, as the game uses it: its shop, the daily claim, bets on battles of the ladder, and backups.
class KrKinManager final : public ManagerArea {
public:
    KrKinManager();
    ~KrKinManager() override;
    void forgetPlayer() override;
    void newPlayerData() override;
    void initialize(); ///< works once, as soon as the player may have one
    bool isEnabled() const { return _accountLoaded && isAllowed(); }
    uint32_t kin() const; ///< 0 while it isn't enabled
    void refreshKin();

    // Payments, one at a time. The server's number for the last one is what others prove it with.
    void buyUsingKin(uint32_t itemID, uint32_t price, const Answer<>& paid, const Answer<>& failed);
    void placeBet(const Answer<>& placed, const Answer<>& failed);
    const std::string& lastTransactionID() const { return _lastTransactionID; }

    // Its shop sells each entry once a day.
    bool isKinShopItemAvailableForPurchase(uint32_t itemID) const;
    void kinShopItemBought(uint32_t itemID);
    void setShopPurchasesData(const Value& purchases);
    void resetKinShopItemsBoughtToday();

    // Bets.
    void activateBetting(bool oncePerRun = false, bool showMessage = false); ///< when the balance covers one
    void deactivateBetting(bool showMessage = false);
    void toggleBettingState(bool showMessage = false);
    bool bettingActive() const { return _bettingActive && kin() >= pvpBet(); }
    void showNotEnoughKinToBetMessage(const Answer<>& closed = {});
    uint32_t pvpBet() const { return amount("challengeCost"); }
    uint32_t pvpWin() const; ///< with a bonus for the first ones of the day
    uint32_t maxChallengesPerDay() const { return amount("maxChallengesPerDay"); }
    uint32_t challengesDoneToday() const { return _challengesDone.today(); }
    uint32_t challengesLeftToday() const;
    void challengeCompleted() { _challengesDone.raise(); }
    void setChallengesDoneToday(uint32_t count) { _challengesDone.set(count); }
    void onBattleStarted(bool opponentBet);
    void onBattleCancelled();     ///< while mechs were picked: the bet comes back, and the end says so
    void onBattleEnded(bool won); ///< of the ladder

    static constexpr std::string_view MESSAGE_BET_ACCEPTED = "betAccepted", MESSAGE_BET_CANCELLED = "betCancelled",
                                      MESSAGE_BET_ACTIVE = "betActive", MESSAGE_BET_WON = "betWon";
    void showMessage(std::string_view kind, uint32_t value = 0);

    // The daily claim. The server says at the login whether it's still open, and it is again when a day begins.
    bool canClaimKin() const;
    void setCanClaimKin(bool canClaim);
    uint32_t kinClaimBonus() const { return amount("claimBonus"); }
    void claimKin();

    // Backups, in a file that the player can take away.
    static bool isBackupAndRestoreSupported() { return true; }
    void backupAccount();
    void restoreAccount();
    void setAccountPassword(const std::string& passphrase);
    void createAccountPasswordCancelled();
    void validateRestoreAccountPassword(const std::string& passphrase);
    void restoreAccountCancelled();

    // The server has answered.
    void onKinClaimSuccess();
    void onKinClaimFailed();
    void onKinOnboardSuccess();
    void onKinOnboardFailed();
    void onKinWhitelistTransactionSuccess(const Value& transactionID);
    void onKinWhitelistTransactionFailed() { finishPayment(_onFail); }

private:
    bool isAllowed() const;
    const Value& kinData() const; ///< absent where the server's setting is none
    uint32_t amount(std::string_view name) const { return kinData()[name].toUint(); }

    // The account tells.
    void accountLoaded();
    void accountFailed();
    void onboardingRequired(const Value& message);
    void transactionSucceeded(const Value& message) { onKinWhitelistTransactionSuccess(message["transactionID"]); }
    void transactionFailed() { finishPayment(_onFail); }
    void transactionBuilt(const Value& message);

    void pay(std::string_view destinationSetting, uint32_t price, const std::string& memo, const Answer<>& paid, const Answer<>& failed);
    void finishPayment(Answer<>& outcome);
    bool mayUseStorage(const std::string& permission, void (KrKinManager::*flow)());
    void permissionChanged(const Event& event);
    void askForPassphrase(std::string_view type);
    void tell(const std::string& text);

    Ref<KrKinClient> _kinClient;
    bool _initialized = false, _accountLoaded = false;
    bool _bettingActive = false, _bettingActivatedThisSession = false;
    enum class Challenge { None, Active, Cancelled } _challenge = Challenge::None;
    DailyCount _challengesDone;
    bool _canClaimKin = false;
    std::optional<double> _dayOfClaim; // when that was known
    Value _shopPurchasesData;          // lastPurchaseTime, itemPurchasedToday
    Answer<> _onSuccess, _onFail;
    std::string _lastTransactionID, _lastWhitelistDestination;
    void (KrKinManager::*_lastBackupRestoreFunction)() = nullptr;
    mutable std::string _dataText; // that was read last
    mutable Value _data;
};
