#include "client/arena/LadderRanks.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"

/// What the server says of the arena's lobby and of searches.

namespace {
KrScreensManager& screens() { return *KrScreensManager::gi(); }

void cancelled(const Value& message) {
    if (!message["status"].toBool()) return screens().tell(SCR_VS, "cancelSearchForBattleFailed");
    screens().tell(SCR_VS, "cancelSearchForBattleSuccess");
    screens().tell(SCR_MULTIPLAYER_LADDER, "cancelSearchForBattleSuccess");
}

/// A refused search takes the versus screen away at once.
void refuse() {
    constexpr bool CLOSE_VERSUS_SCREEN = true;
    screens().tell(SCR_MULTIPLAYER_LADDER, "cancelSearchForBattleSuccess", CLOSE_VERSUS_SCREEN);
}

void refusedFor(std::string_view notice) {
    refuse();
    screens().screenConfirmation()->displayQuestionOrNotification(notice);
}

void credit(const KrRewardData& reward) {
    KrDataManager& data = *KrDataManager::gi();
    KrPlayerProfile& user = *data.myProfile();
    user.gold += reward.gold;
    user.addBonusTokens(reward.tokens);
    user.shop->addFreePackages(reward.boxes);
    data.addMultiplePlayerItemDatasToInventory(data.myPlayerID(), reward.items);
}

/// Whoever was away when the season ended hears of it now. The prizes are there, whether the player sees all of them or goes elsewhere.
void entered(const Value& message) {
    const Value& season = message["seasonResult"];
    const bool isCounted = season["isCounted"].toBool(); // a login has brought the prizes
    // The server tells it again where the link ended soon afterwards, as it does on the way to the campaign.
    const bool isKnown = isCounted && KrDataManager::gi()->ladderRanks->isLastSeasonTold();
    if (season.isNothing() || isKnown) return screens().tell(SCR_MULTIPLAYER_LADDER, "enterMultiplayerLobbySuccess");
    if (!isCounted)
        for (const Value& reward : season["rewards"].items()) credit(*make<KrRewardData>(reward));
    KrPlayerProfile& user = *KrDataManager::gi()->myProfile();
    user.ladderProgress = user.lastLadderProgress = season["newLadderProgress"].toInt();
    KrDataManager::gi()->chatData->enterChatAgain(); // it lists who is near that
    screens().tell(SCR_MULTIPLAYER_LADDER, "getLadderSeasonEndRewards", season["rewards"], season["gachaMachineIDs"],
                   season["highestLadderProgress"], season["newLadderProgress"]);
}

const MessageArea LOBBY_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_ENTER_MULTIPLAYER_LOBBY", entered);
    on("KRV_LOBBY_SEARCH_FOR_BATTLE", [](const Value&) {}); // the search goes on
    on.answer("KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", cancelled);
    on("KRV_LOBBY_NO_BATTLES_AVAILABLE", cancelled);
    on({"KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE", "KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE_NOT_IN_CHAT"},
       [](const Value&) { screens().tell(SCR_MULTIPLAYER_LADDER, "handleSearchForBattleFailed"); });
    on("KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE_OVERWEIGHT", [](const Value&) { refusedFor("weightBlock"); });
    on("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY", [](const Value&) { refusedFor("mechIsNotReady"); });
    on("KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE_NEGATIVE_HP", [](const Value&) {
        refuse();
        screens().screenConfirmation()->displayCustomMessage("<BR>Cannot search for battle. One of mechs has negative HP");
    });
});
}
