/*
 * Creates the request object of each feature and ties it to this sender. The work is done here and
 * not in the header because creating and destroying these objects needs their complete types,
 * which the includes above bring in.
 */
#include "client/link/ServerRequests.h"

#include "client/account/AccountRequests.h"
#include "client/arena/PlayerRequests.h"
#include "client/base/BaseRequests.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/clans/ClanRequests.h"
#include "client/missions/MissionRequests.h"
#include "client/quests/QuestRequests.h"
#include "client/services/WalletRequests.h"
#include "client/shop/ShopRequests.h"
#include "client/staff/AdminRequests.h"
#include "client/workshop/InventoryRequests.h"

ServerRequests::ServerRequests()
    : account(requests<AccountRequests>()), admin(requests<AdminRequests>()), base(requests<BaseRequests>()),
      battle(requests<BattleRequests>()), chat(requests<ChatRequests>()), clans(requests<ClanRequests>()),
      inventory(requests<InventoryRequests>()), missions(requests<MissionRequests>()), players(requests<PlayerRequests>()),
      quests(requests<QuestRequests>()), shop(requests<ShopRequests>()), wallet(requests<WalletRequests>()) {}
// Defined here, where the types behind the Ref members are complete.
ServerRequests::~ServerRequests() = default;
