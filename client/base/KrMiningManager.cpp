/*
 * Passes mining requests on to the web page or to the server's wallet, and spreads the server's
 * answers over the bus. Requests return no result; whoever wants one subscribes to the matching
 * message, of which there is one for success and one for failure.
 */
#include "client/base/KrMiningManager.h"

#include "client/common/ExternalInterfaceWrapper.h"
#include "client/events/KrPubSub.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/services/WalletRequests.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

// Speed and throttle fall back to 0 when they cannot be read as numbers.
KrMinerData::KrMinerData(const Value& data)
    : isRunning(data["isRunning"].toBool()), hashesPerSecond(data["hashesPerSecond"].toReal(0)),
      currentMinerTotalHashes(data["currentMinerTotalHashes"].toUint()), lifetimeAcceptedHashes(data["lifetimeAcceptedHashes"].toUint()),
      throttle(data["throttle"].toReal(0)), numThreads(data["numThreads"].toUint()) {}

KrMineUserData::KrMineUserData(const Value& data)
    : tokens(data["tokens"].toUint()), balance(data["balance"].toUint()), total(data["total"].toUint()),
      withdrawn(data["withdrawn"].toUint()) {}

KrMineWithdrawData::KrMineWithdrawData(const Value& data) : tokens(data["tokens"].toUint()), hashes(data["hashes"].toUint()) {}

// The arguments go to the page's function unchanged and in this order, which the page relies on.
void KrMiningManager::initialize(uint32_t userID, double number, std::string_view text) {
    ExternalInterfaceWrapper::call("initializeMining", userID, number, text);
}
void KrMiningManager::openMiningPopup() { ExternalInterfaceWrapper::call("openMinerPopup"); }

/// An installed program has no page that could answer.
std::optional<KrMinerData> KrMiningManager::getCurrentMinerData() {
    // The call's result is not used, so a caller must be ready for an empty optional.
    ExternalInterfaceWrapper::call("getMinerData");
    return {};
}

void KrMiningManager::getAvailableToClaimTokensCount() { KrRemoteManager::gi()->wallet->mining_getAvailableToClaimTokensCount(); }
void KrMiningManager::claimTokens() { KrRemoteManager::gi()->wallet->mining_claimTokens(); }

namespace {
/// The bus hears of the data or of the error.
template<class Data> MessageHandlers::Handler tells(std::string_view done, std::string_view failed) {
    // The two names are captured as views and not as copies of the text, so they must live as long
    // as the handler. Constants do.
    return [=](const Value& message) {
        // A true status publishes the data, turned into its type; anything else logs the whole
        // message and publishes only the error's text.
        if (message["status"].toBool()) return KrPubSub::pub(done, Data(message["data"]));
        OvLogger::log(writeJson(message));
        KrPubSub::pub(failed, message["error"].toText());
    };
}

void addMiningMessages(MessageHandlers& on) {
    on.answer("KRV_COIN_HIVE_GET_DATA", tells<KrMineUserData>(MINING_GOT_USER_DATA, MINING_GOT_USER_DATA_ERROR));
    on.answer("KRV_COIN_HIVE_CLAIM_TOKENS", tells<KrMineWithdrawData>(MINING_WITHDRAWN_TOKENS, MINING_WITHDRAWN_TOKENS_ERROR));
}
// A static object, so the handlers are handed over during start-up without anyone calling for it.
const MessageArea MINING_MESSAGES(addMiningMessages);
}
