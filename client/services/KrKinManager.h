#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"
#include "runtime/base/Answer.h"

#include <cstdint>
#include <string>

class Value;

/// The player's wallet.
class KrKinManager final : public ManagerArea {
public:
    void forgetPlayer() override {
        canClaimKin = bettingActive = false;
        lastTransactionID.clear();
    }
    void newPlayerData() override { initialize(); }
    void initialize() { unbuilt("KrKinManager.initialize"); }
    bool isEnabled() const { return unbuilt("KrKinManager.isEnabled"); }
    uint32_t kin() const { return unbuilt("KrKinManager.kin"); } ///< 0 while it isn't enabled
    bool canClaimKin = false;
    bool bettingActive = false;
    std::string lastTransactionID;
    void setChallengesDoneToday(uint32_t) { unbuilt("KrKinManager.setChallengesDoneToday"); }
    void setShopPurchasesData(const Value&) { unbuilt("KrKinManager.setShopPurchasesData"); }
    /// Asks the wallet for the price of an entry of its shop, and says whether it was paid.
    void buyUsingKin(uint32_t, uint32_t, const Answer<>&, Answer<> failed) {
        unbuilt("KrKinManager.buyUsingKin");
        failed();
    }
    bool isKinShopItemAvailableForPurchase(uint32_t) const { return !unbuilt("KrKinManager.isKinShopItemAvailableForPurchase"); }
    void kinShopItemBought(uint32_t) { unbuilt("KrKinManager.kinShopItemBought"); }
    void onBattleStarted(bool) { unbuilt("KrKinManager.onBattleStarted"); }
    void onBattleEnded(bool) { unbuilt("KrKinManager.onBattleEnded"); }                   ///< of the ladder, won or not
    void placeBet(const Answer<>&, const Answer<>&) { unbuilt("KrKinManager.placeBet"); } ///< which is called when it is placed, or not
    void activateBetting(bool) { unbuilt("KrKinManager.activateBetting"); }               ///< when the balance covers it
    void deactivateBetting(bool) { unbuilt("KrKinManager.deactivateBetting"); }
    void showNotEnoughKinToBetMessage(const Answer<>&) { unbuilt("KrKinManager.showNotEnoughKinToBetMessage"); }

    void setAccountPassword(std::string_view) { unbuilt("KrKinManager.setAccountPassword"); }
    void createAccountPasswordCancelled() { unbuilt("KrKinManager.createAccountPasswordCancelled"); }
    void validateRestoreAccountPassword(std::string_view) { unbuilt("KrKinManager.validateRestoreAccountPassword"); }
    void restoreAccountCancelled() { unbuilt("KrKinManager.restoreAccountCancelled"); }

    // The server has answered.
    void onKinClaimSuccess() { unbuilt("KrKinManager.onKinClaimSuccess"); }
    void onKinClaimFailed() { unbuilt("KrKinManager.onKinClaimFailed"); }
    void onKinOnboardSuccess() { unbuilt("KrKinManager.onKinOnboardSuccess"); }
    void onKinOnboardFailed() { unbuilt("KrKinManager.onKinOnboardFailed"); }
    void onKinWhitelistTransactionSuccess(const Value&) { unbuilt("KrKinManager.onKinWhitelistTransactionSuccess"); }
    void onKinWhitelistTransactionFailed() { unbuilt("KrKinManager.onKinWhitelistTransactionFailed"); }
};
