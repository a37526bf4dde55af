/*
 * Bundles the request objects of all features behind one sender. Each feature object passes its
 * messages to sendObjectToSocket of the class derived from this one, which has to implement it.
 */
#pragma once

#include "client/link/RequestSender.h"

class AccountRequests;
class AdminRequests;
class BaseRequests;
class BattleRequests;
class ChatRequests;
class ClanRequests;
class InventoryRequests;
class MissionRequests;
class PlayerRequests;
class QuestRequests;
class ShopRequests;
class WalletRequests;

/// What the server can be asked for, by feature: `remoteM->chat->chat_enter(…)`. The pointers are never empty, and whoever uses one
/// includes it.
class ServerRequests : public RequestSender, protected ManagerOfAreas {
public:
    const Ref<AccountRequests> account;
    const Ref<AdminRequests> admin;
    const Ref<BaseRequests> base;
    const Ref<BattleRequests> battle;
    const Ref<ChatRequests> chat;
    const Ref<ClanRequests> clans;
    const Ref<InventoryRequests> inventory;
    const Ref<MissionRequests> missions;
    const Ref<PlayerRequests> players;
    const Ref<QuestRequests> quests;
    const Ref<ShopRequests> shop;
    const Ref<WalletRequests> wallet;

protected:
    ServerRequests();
    ~ServerRequests();
    // The sender is set only after the object has been made, so a feature's constructor must not
    // send anything or call useSocket. Storing this is possible during construction because
    // nothing is called through it yet.
    template<class Requests> Ref<Requests> requests() {
        const auto requests = area<Requests>();
        requests->_sender = this;
        return requests;
    }
};
