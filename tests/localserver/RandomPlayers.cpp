/*
 * Plays a game server with random requests from seven accounts and throws as soon as something
 * comes out that the rules forbid. A table says which things a request may bring and what it must
 * cost; step() draws one action from it or from the other habits, and each request runs the event
 * loop until it settles and then checks what the players have. The server can be stopped and
 * started in between on the same folder, so state has to survive that. At the end checkBooks()
 * stops the server, reads its book entries back and holds them against the same table and against
 * the accounts.
 */
#include "tests/localserver/RandomPlayers.h"

#include "localserver/account/SessionMethods.h"
#include "localserver/missions/Mission.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/base/Words.h"
#include "runtime/device/OnlineWallet.h"
#include "runtime/net/Socket.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/Json.h"
#include "tests/localserver/Frame.h"

#include <algorithm>
#include <cstring>
#include <set>

namespace {
/// A request with its fields, and what the asking player may get by it, for what. Without a price it's a present of the game.
struct Deal {
    // The last three are lists of names with spaces between them, taken apart by words(). What
    // stands in brings is allowed, not promised: a request may be refused and give nothing.
    std::string_view request, fields = "", brings = "", costs = "";
};
// A request whose gain isn't listed here makes checkBooks() throw "from nowhere", so a new kind of
// reward has to be added to its row. Of several costs one is enough: KRV_BUY_GACHA_MACHINE may
// take tokens or gold. An empty cost also makes ask() demand that the same request, sent twice in
// a row, gives nothing the second time.
constexpr Deal DEALS[]{
    // The shop.
    {"KRV_BUY_GOLD", "goldPackageID", "gold", "tokens"},
    {"KRV_BUY_GACHA_MACHINE", "gachaMachineID amount clientCostTokens", "items boxes gold battleCredits nukes", "tokens gold"},
    {"KRV_BUY_PREMIUM_PACKAGE", "packageID isInBattleEnd", "gold XP tokens arenaCoins battleCredits items boxes", "tokens"},
    {"KRV_BUY_SHOP_MECH", "packageID fromSale", "tokens gold boxes battleCredits nukes arenaCoins clanCoins", "tokens gold"},
    {"KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", "itemID", "tokens gold items boxes battleCredits nukes arenaCoins", "clanCoins"},
    {"KRV_CLAIM_FRAGMENT_BOX", "gachaMachineID", "items boxes gold", "boxFragments"},
    {"KRV_CLAIM_FREE_BOOST", "boostID", "items boxes gold", "boxes"},
    {"KRV_GET_FREE_ITEM_BOX", "", "items gold"},
    {"KRV_ONBOARD_KIN_ACCOUNT", "publicAddress"},
    {"KRV_COLLECT_BONUS_KIN", "publicAddress", "kin"},
    {"KRV_WHITELIST_KIN_TRANSACTION", "whitelistableTransaction destinationPublicAddress"},
    {"KRV_BUY_KIN_SHOP_PACKAGE", "itemID transactionID", "tokens gold items boxes", "kin"},
    {"KRV_INVENTORY_BUY_EXPANSION"},
    {"KRV_INVENTORY_BUY_ITEM", "itemID amount", "items", "tokens gold"},
    {"KRV_GET_GACHA_MACHINES"},
    {"KRV_TOKENS_REFRESH"},
    {"KRV_TOKENS_UPDATE_TOKENS_BOUGHT", "tokensBought"},
    {"KRV_LOBBY_REDEEM_STARTER_PACK_MECH", "targetMechID", "items"},
    {"KRV_LOBBY_SET_STARTER_PACK_START_DATE"},
    {"KRV_LOBBY_SET_STARTER_PACK_TIME_OUT"},
    {"KRV_CONVERT_GOLD_TO_NEW_ECONOMY", "boxes", "gold boxes", "oldGold"},
    {"KRV_CONVERT_LEGACY_ITEMS_TO_POWER", "rarity", "items"},
    {"KRV_BATTLE_CREDITS_FILL", "", "battleCredits", "tokens"},
    {"KRV_UPGRADE_SKILL", "skillName"},
    // Items and mechs.
    {"KRV_LOBBY_FUSION_MULTIPLE_ITEMS", "targetPlayerItemID sourcePlayerItemIDs"},
    {"KRV_LOBBY_DELETE_ITEM", "playerItemID"},
    {"KRV_INVENTORY_UPDATE_MECH", "items"},
    {"KRV_INVENTORY_UPDATE_MECHS", "items updateMechs updateSelectedMechIDs selectedMechIDs"},
    {"KRV_INVENTORY_CHANGE_MECHS_ORDER", "mech1NewSlot mech2NewSlot mech3NewSlot"},
    {"KRV_INVENTORY_UPDATE_MECH_BUILDS", "mechBuilds"},
    {"KRV_LOBBY_SET_SELECTED_MECH_IDS", "selectedMechIDs"},
    // Missions.
    {"KRV_MISSION_CREATE", "storyID missionSlot mode isRaid"},
    {"KRV_MISSION_GET_DATA"},
    {"KRV_MISSION_ADD_PROGRESS", "position mechsStats"},
    {"KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS", "structuresToDestroy"},
    {"KRV_MISSION_USE_UPGRADE", "type mechID"},
    {"KRV_MISSION_PLAYER_LOST"},
    {"KRV_MISSION_REVIVE"},
    {"KRV_MISSION_COMPLETE", "missionSlot", "gold XP tokens battleCredits items boxes boxFragments"},
    {"KRV_MISSION_ABORT", "missionSlot", "gold XP tokens battleCredits items boxes"},
    {"KRV_MISSION_CLAIM_ITEM_BOX", "storyID missionSlot", "items"},
    {"KRV_MISSION_USE_NUKE", "story slot mode times", "gold XP tokens battleCredits boxFragments items boxes", "nukes"},
    {"KRV_HARVEST_MISSION", "missionSlot", "gold"},
    {"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", "position isOnlineBattle missionCurrentMechID isClanBoss"},
    {"KRV_CLAN_WAR_JOIN", "teams"},
    {"KRV_CLAN_WAR_COLLECT_REWARD", "", "clanCoins boxes"},
    {"KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", "computerBattleID playerWon playerQuit battleReport"},
    {"KRV_RAID_GET_DATA"},
    {"KRV_RAID_GET_LEADERBOARD", "currentLeaderboard"},
    {"KRV_RAID_CLAIM_REWARD", "", "gold tokens"},
    // The arena. A battle may end by any of them, and for both players.
    {"KRV_ENTER_MULTIPLAYER_LOBBY", "", "items boxes gold"},
    {"KRV_LOBBY_SEARCH_FOR_BATTLE", "mechsPerPlayer kinTransactionID"},
    {"KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE"},
    {"KRV_BATTLE_PICK_MECHS", "pickedMechs"},
    {"KRV_BATTLE_MOVE_MECH_TO_STEP", "targetStep motionType"},
    {"KRV_BATTLE_FIRE_WEAPON", "slotName"},
    {"KRV_BATTLE_STOMP"},
    {"KRV_BATTLE_TELEPORT", "targetStep"},
    {"KRV_BATTLE_CHARGE"},
    {"KRV_BATTLE_HARPOON"},
    {"KRV_BATTLE_SHUTDOWN"},
    {"KRV_BATTLE_USE_KIT", "slotName"},
    {"KRV_BATTLE_SHIELD_ACTIVATE"},
    {"KRV_BATTLE_SHIELD_DEACTIVATE"},
    {"KRV_BATTLE_DRONE_ACTIVATE"},
    {"KRV_BATTLE_DRONE_DEACTIVATE"},
    {"KRV_BATTLE_SWITCH_MECH", "mechID"},
    {"KRV_BATTLE_TAUNT_NEW", "tauntID"},
    {"KRV_BATTLE_SEND_MESSAGE", "message"},
    {"KRV_BATTLE_SURRENDER"},
    {"KRV_LOBBY_BATTLE_INVITATION_CREATE", "playerID mechsPerPlayer"},
    {"KRV_LOBBY_BATTLE_INVITATION_ACCEPTED", "playerID mechsPerPlayer"},
    {"KRV_LOBBY_BATTLE_INVITATION_DECLINED", "playerID"},
    {"KRV_LOBBY_BATTLE_INVITATION_CANCELED"},
    // The base.
    {"KRV_BASE_OPT_IN"},
    {"KRV_BASE_BUILD_STRUCTURE", "place type"},
    {"KRV_BASE_UPGRADE_STRUCTURE", "place"},
    {"KRV_BASE_COLLECT_RESOURCES", "place", "gold items"},
    {"KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", "place itemType amount", "orders", "gold"},
    {"KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", "place amount", "gold", "orders"},
    {"KRV_BASE_SKIP_QUEUE_WITH_TOKENS", "place expectedCostTokens", "items", "orders tokens"},
    {"KRV_BASE_SWAP_STRUCTURE_POSITIONS", "srcPosition dstPosition"},
    // Players.
    {"KRV_QUEST_GET_DATA"},
    {"KRV_QUEST_CLAIM_REWARD", "playerQuestID", "gold XP tokens battleCredits arenaCoins clanCoins nukes boxes boxFragments items"},
    {"KRV_REWARD_VIDEO_WATCHED", "placement", "gold XP tokens items battleCredits boxes"},
    {"KRV_CLAIM_MARKETING_GIFT", "marketingGiftKeys", "gold tokens"},
    {"KRV_LOBBY_USERS_STATISTICS"},
    {"KRV_LOBBY_SET_SETTINGS", "settings"},
    {"KRV_LOBBY_SET_TUTORIAL_LEVEL", "tutorialLevel"},
    {"KRV_TEMP_SKIP_TUTORIAL"},
    {"KRV_LOBBY_SET_RATE_STATUS", "rateStatus"},
    {"KRV_LOBBY_SET_LAST_DEVICE", "lastDevice"},
    {"KRV_LOBBY_SET_AGE_VERIFICATION"},
    {"KRV_LOBBY_SET_LAST_NEWS_ID"},
    {"KRV_BETA_OPT_IN"},
    {"KRV_LOBBY_CHANGE_NAME", "name"},
    {"KRV_LOBBY_BUY_CHANGE_NAME", "newName"},
    {"KRV_LOBBY_DELETE_NOTIFICATION", "notificationID"},
    {"KRV_LOBBY_RANKING_LIST"},
    {"KRV_LOBBY_SEARCH_FOR_PLAYER", "playerID playerName"},
    {"KRV_LOBBY_GET_PLAYER_GENERAL_DATA", "playerID"},
    {"KRV_LOBBY_GET_PLAYER_MECHS", "playerID"},
    {"KRV_LOBBY_GET_PLAYER_STATISTICS", "playerID"},
    {"KRV_LOBBY_GET_PLAYER_REPLAYS", "playerID"},
    {"KRV_LOBBY_GET_REPLAY_BY_CODE", "code"},
    // Clans.
    {"KRV_CLAN_CREATE", "name", "", "gold"},
    {"KRV_CLAN_LEAVE"},
    {"KRV_CLAN_UPDATE_FLAG", "flag minRank joiningStatus"},
    {"KRV_CLAN_GET_CLAN_DATA", "clanID"},
    {"KRV_CLAN_SEARCH_CLAN", "searchString"},
    {"KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS"},
    {"KRV_CLAN_REQUEST_TO_JOIN", "clanID"},
    {"KRV_CLAN_ACCEPT_NEW_MEMBER", "playerID"},
    {"KRV_CLAN_DECLINE_REQUEST", "playerID"},
    {"KRV_CLAN_KICK", "playerID"},
    {"KRV_CLAN_SEND_INVITATION", "playerID"},
    {"KRV_CLAN_CANCEL_INVITATION"},
    {"KRV_CLAN_ACCEPT_INVITATION", "clanID"},
    {"KRV_CLAN_DECLINE_INVITATION", "clanID"},
    {"KRV_CLAN_COLLECT_CLAN_BOSS_COINS", "", "clanCoins gold"},
    // The chat.
    {"KRV_CHAT_ENTER", "channelID"},
    {"KRV_CHAT_EXIT"},
    {"KRV_CHAT_TO_ALL", "toPlayerID text"},
    {"KRV_CHAT_BLOCK_PLAYER", "playerID"},
    // What only administrators may do.
    {"KRV_ADMIN_GET_GENERAL_INFO"},
    {"KRV_ADMIN_SEND_FREE_BOOSTS", "playerID boostID amount"},
    {"KRV_ADMIN_SEND_ITEM", "playerID itemID power"},
    {"KRV_ADMIN_UPDATE_BOOST_DATA", "boostID costTokens"},
    {"KRV_ADMIN_SET_BOOSTS_RESET_TIME", "resetTimeAddon"},
    {"KRV_ADMIN_ALERT_SERVER_RESTART", "restartTime"},
    {"KRV_ADMIN_UPDATE_ITEMS_TABLE"},
    {"KRV_ADMIN_GIVE_SPECIAL_ITEMS"},
    // The way in.
    {"KRV_GET_INITIAL_DATA", "sessionID guestData", "gold tokens XP items kin boxes"},
    {"KRV_GET_INITIAL_DATA_SETUP_PHASE_2"},
    {"KRV_GET_INITIAL_DATA_SETUP_PHASE_3", "notificationID"},
    {"KRV_GET_INITIAL_DATA_SETUP_PHASE_4", "", "gold tokens XP battleCredits arenaCoins clanCoins nukes boxes boxFragments kin items"},
    {"KRV_GET_INITIAL_DATA_AFTER_TUTORIAL", "sessionID guestData", "gold tokens XP items boxes"},
    {"KRV_RESET_PROGRESS", "", "gold tokens XP items boxes battleCredits nukes"},
    {"KRV_GUEST_GET_AB_TEST_DEFINITION"},
    {"KRV_GAME_OF_WHALES_DATA"},
    {"KRV_LOBBY_CLIENT_IS_ALIVE"},
    {"KRV_GOODBYE"},
    {"HELLO", "sessionID"},
    {"KRV_NEVER_HEARD_OF", "playerID"},
};
/// A battle of the arena pays whoever hasn't left, and the winner's clan.
constexpr std::string_view PAY_OF_A_BATTLE = "gold XP tokens battleCredits arenaCoins nukes items boxes kin";

// Compares whole words, so a name that is only part of a longer one doesn't count. An empty list
// has room for no name, which is how a row without brings forbids gains.
bool isAmong(std::string_view names, std::string_view name) {
    const auto all = words(names);
    return std::ranges::count(all, name) > 0;
}

/// Tokens are one thing, wherever they come from.
std::string_view thing(std::string_view possession) {
    // Without this, a payment from one kind of tokens wouldn't be found under the "tokens" of a
    // row's costs, and a shift from one kind to another would look like a gain.
    return possession == "bonusTokens" || possession == "supporterTokens" ? "tokens" : possession;
}
}

// The id, session and wallet stay the same over a restart of the server, while the account belongs
// to one running server and is fetched again by the id. The link is null while the player is away.
struct RandomPlayers::Player {
    std::string name, session;
    uint32_t id = 0;
    Ref<Account> account;
    Ref<Socket> link;
    KeyPair wallet = KeyPair::create();
};

// The hook keeps the text of an error in _error instead of throwing where it happens; the next
// checkPossessions() throws it, together with the request that came before.
RandomPlayers::RandomPlayers(Dice dice) : _dice(std::move(dice)) {
    // Seeded before the server starts, so that its first draws already come from the fixed seed.
    seedChance(1);
    setErrorHook([this](std::exception_ptr error) { _error = describeError(error); });
    // There are no players yet, so this first start has nothing to compare or to fetch again.
    startServer();
    for (const char* name : {"ranger", "scout", "patron", "hoarder", "bidder", "oldtimer", "newcomer"}) {
        auto& player = *_players.emplace_back(std::make_unique<Player>());
        player.name = name;
        player.account = _server->accounts().named(name);
        // An account that is already in the folder is used as it is, and only a missing name is
        // registered. Either way the account is set before its id and session are taken below.
        if (!player.account) _server->act("register", [&] { player.account = _server->accounts().add(name, _server->newPlayer()); });
        player.id = player.account->id;
        player.session = _server->accounts().startSession(*player.account);
    }
}

// Players go first because they hold accounts and links of the server. The hook goes last: it
// refers to this object, and errors while the server shuts down still have somewhere to go.
RandomPlayers::~RandomPlayers() {
    _players.clear();
    _server = nullptr;
    setErrorHook({});
}

// Looks from the server's handlers to the table, not the other way round. Names without the KRV_
// prefix aren't reported, and rows without a handler, which are there to be asked all the same,
// aren't either.
std::vector<std::string_view> RandomPlayers::neverAsked() {
    std::vector<std::string_view> missing;
    for (const auto& [name, handler] : RequestArea::all())
        if (name.starts_with("KRV_") && std::ranges::find(DEALS, name, &Deal::request) == std::end(DEALS)) missing.push_back(name);
    return missing;
}

void RandomPlayers::startServer() {
    std::map<std::string, Value> before;
    // Taken from the accounts of the old server while it still runs, to be compared with what the
    // new one reads from the folder.
    for (const auto& player : _players) before[player->name] = possessionsOf(*player->account);
    // Assigning the new server directly would build it while the old one still had the same folder
    // open. The old one has to be gone first.
    _server = nullptr;
    _server = make<LocalServer>(_folder / "server");
    for (const auto& player : _players) {
        // Links led to the old server. A null link makes step() let the player enter again before
        // asking anything.
        player->link = nullptr;
        player->account = _server->accounts().withID(player->id);
        // Compares everything possessionsOf() tells, so a thing that is lost on the way to the
        // folder is found as well as one that is gained.
        if (possessionsOf(*player->account) != before[player->name]) throw std::runtime_error("a new start has changed what players have");
    }
}

void RandomPlayers::enter(Player& player) {
    player.link = make<Socket>();
    player.link->connect("127.0.0.1", _server->gamePort());
    // Lets the connection come about first, since ask() silently returns when the link isn't
    // connected.
    _loop.settle();
    ask(player, "KRV_GET_INITIAL_DATA", Value::object({{"sessionID", player.session}}));
    if (pick(8) == 0) ask(player, "KRV_GET_INITIAL_DATA_SETUP_PHASE_4", Value::object()); // a long answer
}

// Sends one request, lets the server finish with it and checks the outcome. Does nothing when the
// link is closed, so the second of two equal requests is dropped if the first one cost the player
// the connection.
void RandomPlayers::ask(Player& player, const std::string& name, Value request) {
    if (!player.link->isConnected()) return;
    request.set("cmd", name);
    // The text holds the player's name, the command and the fields, so two texts are equal only
    // for the same request of the same player with nothing recorded in between. It is also what
    // error messages name as the cause.
    const std::string last = std::exchange(_lastRequest, player.name + ": " + writeJson(request));
    const Value before = possessionsOf(*player.account);
    player.link->write(frameOf(request));
    _loop.settle();
    // Others get messages too, not just the one who asked, so all links are emptied. What was read
    // is thrown away, as the checks look at the accounts and not at the answers.
    for (const auto& each : _players)
        if (each->link) each->link->read();
    checkPossessions();
    const auto deal = std::ranges::find(DEALS, name, &Deal::request);
    // Only a direct repeat of a free request goes on to the check below. A paid one may give again
    // because it is paid again, and one without a row has no rule to check.
    if (_lastRequest != last || deal == std::end(DEALS) || !deal->costs.empty() || name == "KRV_GET_FREE_ITEM_BOX") return; // two can wait
    // Measured against the state just before the repeat: if the first claim took gold from 100 to
    // 150, the second may leave 150 or less, but 200 throws.
    for (const auto& [thing, amount] : possessionsOf(*player.account).fields())
        if (amount.toInt() > before[thing].toInt()) throw std::runtime_error("given twice: " + std::string(thing) + " for " + _lastRequest);
}

// Nothing may fall below zero except kin. A debt found here replaces an error that the hook has
// left in _error, and with several debts the last one is told.
void RandomPlayers::checkPossessions() {
    for (const auto& player : _players)
        for (const auto& [name, amount] : possessionsOf(*player->account).fields())
            if (amount.toInt() < 0 && name != "kin") // a wallet can pay what others have earned
                _error = player->name + " has " + amount.toText() + " " + std::string(name);
    // _error isn't cleared, so after the first failure each later check throws as well.
    if (!_error.empty()) throw std::runtime_error(_error + "\nafter " + _lastRequest);
}

// Makes up a value from the field's name, and often one that fits the player's state, as pure
// noise would be refused before it got far. The tests run from top to bottom and the first match
// counts, so exact names have to stand above the prefixes near the end.
Value RandomPlayers::valueFor(std::string_view field, Player& player) {
    const Account& account = *player.account;
    // Both ends are included: number(-1, 6) draws 0 to 7 and adds it to -1.
    const auto number = [this](int least, int most) { return Value(least + int(pick(size_t(most - least + 1)))); };
    const auto ownItem = [&] {
        // With an empty inventory the answer is item 1, because there is nothing to draw from.
        const Value& inventory = account.state["inventory"];
        return inventory.size() ? inventory[pick(inventory.size())]["playerItemID"] : Value(1);
    };
    // Gives one to five entries, never an empty list. Each entry is drawn anew, so the same item
    // can come twice, which is a case of its own for sourcePlayerItemIDs.
    const auto listOf = [&](const std::function<Value()>& make) {
        Value list = Value::list();
        for (uint32_t left = 1 + pick(5); left > 0; --left) list.add(make());
        return list;
    };
    // One value in thirty ignores the field and comes out of spoiled() instead. It is wrapped in a
    // list and taken out again as the first entry.
    if (pick(30) == 0) return spoiled(Value::list({Value()}), 1 + pick(1000))[0]; // anything
    if (field == "sessionID") return _players[pick(_players.size())]->session;
    if (field == "playerID") return _players[pick(_players.size())]->account->id;
    if (field == "toPlayerID") return pick(2) ? number(0, 11) : Value(_players[pick(_players.size())]->account->id);
    if (field == "text" || field == "name" || field == "searchString") return Value(std::array{"Hello", "<b>", "Iron", ""}[pick(4)]);
    if (field == "flag") return Value(std::array{"1_1_1_1_1", "28_1_1_1_1", "x", ""}[pick(4)]);
    if (field == "playerItemID" || field == "targetPlayerItemID") return ownItem();
    if (field == "sourcePlayerItemIDs") return listOf(ownItem);
    if (field == "items")
        return listOf([&] {
            const char* slots[]{"torso", "leg", "sideWeapon1", "sideWeapon2", "topWeapon1", "drone", "module1"};
            return Value::object({{"playerItemID", ownItem()}, {"equipped", number(0, 3)}, {"slotName", slots[pick(7)]}});
        });
    if (field == "teams") return listOf([&] { return listOf(ownItem); });
    if (field == "publicAddress") return player.wallet.address;
    if (field == "destinationPublicAddress") return pick(2) ? "torvane-shop" : "torvane-challenge";
    // Signed with the player's own wallet, mostly over 100 and one time in four over 60. The
    // recipient goes through valueFor() again, so it can be a spoiled value turned into text.
    if (field == "whitelistableTransaction")
        return signPayment(player.wallet, {valueFor("destinationPublicAddress", player).toText(), pick(3) ? 100u : 60u, 0, "for a test"});
    // Takes the payment number that stands in the account, since a made-up one would hardly ever
    // match.
    if (field == "transactionID" || field == "kinTransactionID") return account.state["kin"]["payment"]["number"];
    if (field == "clientCostTokens") return Value(std::array{0, 150, 450, 900, 120, 75}[pick(6)]);
    if (field == "itemID") return Value(std::array{1, 2, 3, 4, 5, 301, 302, 304, 15245, 22535}[pick(10)]);
    if (field == "gachaMachineID" || field == "boostID" || field == "boxID") return Value(std::array{1, 2, 3, 4, 5, 9, 19, 26}[pick(8)]);
    if (field == "fromNotification" || field == "notificationID") return Value(std::array{0, 0, 0, 0, 1030, 1072, 2010}[pick(7)]);
    if (field == "placement")
        return Value(std::array{"Mission_Abort_Token", "Rewarded_Shop_Tokens", "PVP_Double_Reward_Screen", "Pre_Campaign_Mission_Bonus",
                                "Open_Box_Extra_Card", "x"}[pick(6)]);
    // Goes two beyond the last quest: with last at 5 it draws 1 to 7, and 6 and 7 are past the end
    // of the book.
    if (field == "playerQuestID") return number(1, account.state["questBook"]["last"].toInt() + 2);
    // Half of the draws stay within 0 to 8, so that low slots come up often; the others go up to
    // 83.
    if (field == "missionSlot" || field == "slot") return number(0, pick(2) ? 8 : 83);
    if (field == "storyID" || field == "story" || field == "mode") return pick(3) ? Value(0) : number(0, 4);
    if (field == "computerBattleID") return account.mission["battle"]["battleID"];
    if (field == "marketingGiftKeys") return listOf([&] { return Value(pick(2) ? "WELCOME" : "SPARKS"); });
    if (field == "position") return number(0, 40);
    if (field == "expectedCostTokens") return Value(std::array{0, 1, 15, 20, 30, 40}[pick(6)]);
    if (field == "structuresToDestroy") return listOf([&] { return number(0, 40); });
    if (field == "pickedMechs") return Value::list({number(1, 3), number(1, 3)});
    if (field == "targetStep") return number(-1, 12);
    if (field == "skillName") return Value(std::array{"energyBase", "baseCraftingTime", "fortuneBox", "battleCreditsMax", "x"}[pick(5)]);
    if (field == "slotName") return Value(std::array{"sideWeapon1", "sideWeapon2", "topWeapon1", "drone", "leg"}[pick(5)]);
    if (field == "battleReport") {
        // Damage starts at -5, so a report can also claim negative hits.
        const auto hits = [&] { return listOf([&] { return Value::object({{"playerItemID", ownItem()}, {"damage", number(-5, 90)}}); }); };
        const char* replays[]{"", "_", "1-FW-S-1_2-MV-W", "1-KI-1_1-FW-D__2-SH"};
        Value met = Value::list(); // or nothing of it would be looked at
        // Looks up the enemies at the square of the current battle, so the report names the
        // equipment that was really there. Mechs count from 1 in the report and from 0 in the
        // list, hence mech + 1.
        const Value& mechs = account.mission["enemysMechs"][account.mission["battle"]["position"].toText()];
        for (uint32_t mech = 0; mech < mechs.size(); ++mech)
            for (const Value& item : mechs[mech]["items"].items())
                met.add(Value::object({{"equipped", mech + 1}, {"itemID", item["itemID"]}}));
        return Value::object(
            {{"computerEquipment", met}, {"playerDamage", hits()}, {"opponentDamage", hits()}, {"replay", replays[pick(4)]}});
    }
    if (field == "guestData") return Value::object({{"gold", number(0, 3000)}, {"xp", number(0, 300)}, {"items", Value::list()}});
    // Catches playerWon, playerQuit and the like. The names playerID, playerItemID and
    // playerQuestID begin the same way and get their values only because they are tested further
    // up.
    if (field.starts_with("is") || field.starts_with("player") || field.starts_with("update") || field == "fromSale") return bool(pick(2));
    // Whatever has no rule of its own gets a small number, with -1 and 0 as edges. The field
    // "place" of the base ends up here too.
    return number(-1, 6);
}

/// As a client would that plays on: one enemy after the other, then the loot, then the end.
void RandomPlayers::goOnWithMission(Player& player) {
    // Does one thing per call and returns, so other players' steps fall between the moves of a
    // mission. Enemies, the squares with a code in "JTMB", are all looked through before the first
    // "LC" square.
    const Value mission = player.account->mission;
    const auto at = [](int32_t position) { return Value::object({{"position", position}}); };
    for (const char* kinds : {"JTMB", "LC"})
        for (int32_t position = 1; std::cmp_less_equal(position, mission["squares"].size()); ++position) {
            // Positions count from 1, the list of squares from 0: position 1 is squares[0].
            const std::string_view code = mission["squares"][position - 1].text();
            // Passes over empty squares, those of the other kinds and those already in the
            // progress. The test for an empty code has to come first, as code[0] is read right
            // after it.
            if (code.empty() || !std::strchr(kinds, code[0]) || std::ranges::count(mission["progress"].items(), Value(position))) continue;
            // Loot can be asked for at once, but an enemy only when the mission notes that very
            // position as beaten.
            if (kinds[0] == 'L' || mission["beaten"] == position) return ask(player, "KRV_MISSION_ADD_PROGRESS", at(position));
            // Marks the win directly on the account, without a request; asking for the progress is
            // left to a later call.
            return Mission(*player.account).battleWon(position); // how battles are won is another story
        }
    // Reached only when neither round has found a square that is still open.
    ask(player, "KRV_MISSION_COMPLETE", Value::object());
}

void RandomPlayers::askAnything(Player& player) {
    const Deal& deal = DEALS[pick(std::size(DEALS))];
    Value request = Value::object();
    // Each field is left out one time in twenty, so handlers also meet incomplete requests.
    // "place" is sent as "position" but drawn under its own name: that gives -1 to 6, while a real
    // "position" gives 0 to 40.
    for (const std::string_view field : words(deal.fields))
        if (pick(20)) request.set(field == "place" ? "position" : field, valueFor(field, player));
    // One request in four is sent twice with the same values, which is what sets off the check for
    // double gifts in ask().
    for (uint32_t times = pick(4) ? 1 : 2; times > 0; --times) ask(player, std::string(deal.request), request);
}

/// Logins and their links change hands, and nothing else does.
void RandomPlayers::callSessionService(const Player& player) {
    constexpr std::array METHODS{"authenticate",  "logout",         "sessionPing",   "register",
                                 "externalLogin", "externalLogout", "mergeAccounts", "x"};
    constexpr std::array WORDS{"gplay", "phpbb", "generated", "ranger", "torvane", "token", "", "a@b"};
    Value arguments = Value::list();
    // Up to four words, whatever the method expects, so calls with too few, too many or misplaced
    // arguments are common.
    for (uint32_t left = pick(5); left > 0; --left) arguments.add(WORDS[pick(WORDS.size())]);
    _lastRequest = METHODS[pick(METHODS.size())] + (" of " + player.name + ": ") + writeJson(arguments);
    // No method name has a space in it, so the text before the first space is the method that was
    // drawn.
    const std::string method(upTo(' ', _lastRequest));
    _server->act(method, [&] {
        // One call in four comes without a session. Most arguments don't fit the method either, so
        // a Fault is an expected refusal and ends here, while other exceptions go on.
        SessionCall call{_server->accounts(), _server->newPlayer(), arguments, {}, pick(4) ? player.session : ""};
        if (method == "register") call.provenHash = "of that password";
        try {
            call.carryOut(method);
        } catch (const Fault&) {
        }
    });
    checkPossessions();
}

// Four of the nine entries last an hour or more and cut all links first. The 30 seconds stand
// there twice and so come up twice as often as the others.
void RandomPlayers::waitSomeTime() {
    constexpr double SECONDS[]{1, 5, 30, 30, 600, 3600, 4 * 3600, 86'400, 7 * 86'400};
    const double seconds = SECONDS[pick(std::size(SECONDS))];
    // Also keeps a request sent before the wait from counting as repeated when it is sent again
    // afterwards, as time may have brought something new to claim.
    _lastRequest = "waiting";
    if (seconds >= 3600) // nobody stays that long
        for (const auto& player : _players) player->link = nullptr;
    // The loop counts in milliseconds: 30 seconds become 30,000.
    _loop.advance(seconds * 1000);
    checkPossessions();
}

// Out of a hundred draws, 0 restarts, 1 waits and 3 calls the session service. For a connected
// player in a mission, 4 to 39 go on with it and the rest ask anything.
void RandomPlayers::step() {
    Player& player = *_players[pick(_players.size())];
    const uint32_t habit = pick(100);
    if (habit == 0) return startServer();
    if (habit == 1) return waitSomeTime();
    // Doesn't return: the check for a link below then lets the same player enter again in this
    // very step.
    if (habit == 2 && player.link) player.link = nullptr;
    if (habit == 3) return callSessionService(player);
    if (!player.link || !player.link->isConnected()) return enter(player);
    if (habit < 40 && player.account->mission.isObject()) return goOnWithMission(player);
    askAnything(player);
}

// Leaves the server stopped, so it belongs after the last step. The players' accounts are still
// held and can be compared at the end.
void RandomPlayers::checkBooks() {
    _server = nullptr;
    const Records records(_folder / "server" / "server.db");
    // Kept by player and by the exact name, with bonusTokens apart from tokens, because the
    // accounts are compared name by name below.
    std::map<uint32_t, std::map<std::string, int64_t, std::less<>>> sums;
    for (const Value& entry : records.bookEntries()) {
        const std::string reason = entry["reason"].toText();
        std::map<std::string_view, int64_t> changes;
        for (const auto& [name, amount] : entry["changes"].fields()) {
            // Adds up one entry by thing: tokens -30 with bonusTokens +30 makes 0, which is
            // neither a price nor a gain.
            changes[thing(name)] += int64_t(amount.toReal());
            sums[entry["player"].toUint()][std::string(name)] += int64_t(amount.toReal());
        }
        // Entries for a new or prepared account may bring anything, but they are skipped only
        // after their amounts went into the sums, or the final comparison would fail.
        if (reason == "prepared" || reason == "register" || reason == "externalLogin") continue;
        const auto deal = std::ranges::find(DEALS, reason, &Deal::request);
        // A reason without a row may bring nothing and costs nothing, apart from the exceptions
        // for battles and battleCredits.
        const std::string_view brings = deal == std::end(DEALS) ? "" : deal->brings, costs = deal == std::end(DEALS) ? "" : deal->costs;
        const bool isBattle = reason == Books::TIME || reason.starts_with("KRV_BATTLE_") || reason == "KRV_GOODBYE";
        // Without costs an entry counts as paid from the start. With them, one loss of a listed
        // thing is enough: KRV_BUY_GOLD with gold +500 passes if tokens went down, and throws "for
        // nothing" if they didn't.
        bool isPaid = costs.empty(), hasGain = false;
        for (const auto& [name, amount] : changes) {
            // The map goes by name, so the price may come after the gain. That is why payment is
            // judged only after the loop.
            if (amount < 0) isPaid |= isAmong(costs, name);
            if (amount <= 0) continue;
            hasGain = true;
            const bool isFuel = name == "battleCredits"; // comes back with time, whoever looks
            if (!isAmong(brings, name) && !isFuel && !(isBattle && isAmong(PAY_OF_A_BATTLE, name)))
                throw std::runtime_error("from nowhere: " + writeJson(entry));
        }
        if (hasGain && !isPaid) throw std::runtime_error("for nothing: " + writeJson(entry));
        // Counts entries with a gain, not amounts, and thereby tells which requests have really
        // brought something.
        if (hasGain) ++brought[reason];
    }
    // The books have to explain what each player has now. A name that was never booked sums up to
    // 0, so having any of it throws.
    for (const auto& player : _players)
        for (const auto& [name, amount] : possessionsOf(*player->account).fields())
            if (sums[player->account->id][std::string(name)] != amount.toInt())
                throw std::runtime_error(player->name + " has " + amount.toText() + " " + std::string(name) +
                                         ", which the books don't know");
}
