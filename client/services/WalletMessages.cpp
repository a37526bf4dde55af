/*
 * Routes the server's answers to wallet requests into KrKinManager. In each of the three, "status"
 * read as a boolean chooses between the success and the failure method.
 */
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/services/KrKinManager.h"

namespace {
KrKinManager& wallet() { return *KrDataManager::gi()->kinM; }

void addWalletMessages(MessageHandlers& on) {
    on.answer("KRV_COLLECT_BONUS_KIN",
              [](const Value& message) { message["status"].toBool() ? wallet().onKinClaimSuccess() : wallet().onKinClaimFailed(); });
    on.answer("KRV_ONBOARD_KIN_ACCOUNT",
              [](const Value& message) { message["status"].toBool() ? wallet().onKinOnboardSuccess() : wallet().onKinOnboardFailed(); });
    // The answer's field is "whitelistTransaction", whereas the request sends
    // "whitelistableTransaction". It is passed on only on success.
    on.answer("KRV_WHITELIST_KIN_TRANSACTION", [](const Value& message) {
        message["status"].toBool() ? wallet().onKinWhitelistTransactionSuccess(message["whitelistTransaction"])
                                   : wallet().onKinWhitelistTransactionFailed();
    });
}
const MessageArea WALLET_MESSAGES(addWalletMessages);
}
