/*
 * Ties the server's base building messages to the manager. An answer arrives with the request it
 * belongs to; apart from the opt-in, answers go through one check of their status, so a notify
 * method runs on success and a refusal ends in handleGenericError. KRV_BASE_UPDATE_STATE is no
 * answer: it has no status to check and replaces the state directly.
 */
#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"

namespace {
// Looked up at the moment a message is handled, so registering the handlers needs no manager yet.
KrBaseBuildingManager& base() { return *KrDataManager::gi()->baseBuildingManager; }

using Done = std::function<void(const Value& message, const Value& request)>;

/// Every answer says whether it worked, and if not, why.
MessageHandlers::AnswerHandler answered(Done done) {
    return [done = std::move(done)](const Value& message, const Value& request) {
        message["status"].toBool() ? done(message, request) : base().handleGenericError(message["error"].toText());
    };
}

/// For answers that take the price of their request.
Done paid(void (KrBaseBuildingManager::*notify)(const Value&, const Value&)) {
    // Takes a pointer to the notify method, so that answers of the same shape differ by that
    // method alone.
    return [notify](const Value& message, const Value& request) { (base().*notify)(message["baseState"], request); };
}

void addBaseMessages(MessageHandlers& on) {
    using Base = KrBaseBuildingManager;
    on.answer("KRV_BASE_BUILD_STRUCTURE", answered(paid(&Base::notifyBuildStructureSucceeded)));
    on.answer("KRV_BASE_UPGRADE_STRUCTURE", answered(paid(&Base::notifyUpgradeStructureSucceeded)));
    on.answer("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", answered(paid(&Base::notifyAddToItemFactoryQueueSucceeded)));
    on.answer("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", answered(paid(&Base::notifyRemoveFromItemFactoryQueueSucceeded)));
    on.answer("KRV_BASE_COLLECT_RESOURCES", answered([](const Value& message, const Value&) {
                  base().notifyCollectResourcesSucceeded(message["baseState"], make<KrRewardData>(message["reward"]));
              }));
    on.answer("KRV_BASE_SKIP_QUEUE_WITH_TOKENS", answered([](const Value& message, const Value& request) {
                  const Value& reward = message["reward"];
                  // An answer without a reward passes nullptr. The price is read back from the
                  // request, so it is the one that was sent, not one worked out now.
                  base().notifySkipQueueWithTokensSucceeded(message["baseState"], reward.isNothing() ? nullptr : make<KrRewardData>(reward),
                                                            request["expectedCostTokens"].toUint());
              }));
    on.answer("KRV_BASE_SWAP_STRUCTURE_POSITIONS",
              answered([](const Value& message, const Value&) { base().notifySwapStructurePositionsSucceeded(message["baseState"]); }));
    // This one tests the status itself, because a refusal has a method of its own here and no
    // error text is read.
    on.answer("KRV_BASE_OPT_IN",
              [](const Value& message) { message["status"].toBool() ? base().notifyOptInSucceeded() : base().notifyOptInFailed(); });
    on("KRV_BASE_UPDATE_STATE", [](const Value& message) { base().updateState(message["baseState"]); });
}
const MessageArea BASE_MESSAGES(addBaseMessages);
}
