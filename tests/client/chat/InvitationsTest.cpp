#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "tests/client/LinkedClient.h"

namespace {
struct Invitations : LinkedClient, testing::Test {
    Invitations() {
        data.loginData->userID = 1001;
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ann", 30);
        data.setGameTypeAndPlayersToDefault();
    }
    void tell(std::string_view name, uint32_t playerID) {
        const Value message = Value::object({{"cmd", "KRV_LOBBY_BATTLE_INVITATION_" + std::string(name)},
                                             {"status", true},
                                             {"playerID", playerID},
                                             {"playerName", "Marla"},
                                             {"level", 30}});
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
    }
    bool isWaiting() { return client.screens().isScreenOpened(SCR_CONFIRMATION); }

    KrDataManager& data = *KrDataManager::gi();
    KrChatData& chat = *data.chatData;
};
}

TEST_F(Invitations, othersComeAndGoWhileOneIsWaitedFor) {
    constexpr uint32_t INVITED = 7, OTHER = 8;
    data.inspectionNotes->onlinePlayersInspect_playerID = INVITED;
    chat.acceptingBattleInvitation = true;
    tell("CREATE", 0);
    tell("RECEIVED", OTHER);
    EXPECT_EQ(chat.battleInvitations.at(OTHER).mechsPerPlayer, 1u);
    EXPECT_EQ(chat.playersData.at(OTHER).playerName, "Marla");
    tell("CANCELED", OTHER);
    EXPECT_FALSE(chat.battleInvitations.contains(OTHER));
    EXPECT_TRUE(isWaiting());
    EXPECT_TRUE(chat.acceptingBattleInvitation);
    tell("DECLINED", 1001);
    EXPECT_TRUE(chat.acceptingBattleInvitation) << "the player's own answer to somebody";
    tell("CANCELED", INVITED);
    EXPECT_FALSE(isWaiting());
    EXPECT_FALSE(chat.acceptingBattleInvitation);
}

TEST_F(Invitations, aNameIsShownAsWritten) {
    constexpr uint32_t PLAYER = 9;
    const std::string name = "<B>&amp;</B>";
    chat.addPlayerToChatPlayersData(PLAYER, name, 30, 0);
    client.screens().openRefreshed(SCR_MENU_MULTIPLAYER_INSPECT, PLAYER);
    EXPECT_EQ(client.screens().getScreen(SCR_MENU_MULTIPLAYER_INSPECT)->find<TextField>("txtName")->text(), name);
}
