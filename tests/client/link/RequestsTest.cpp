/*
 * Pins down the command and fields that the request methods produce. Each row calls one method on
 * a ServerRequests whose sending is replaced, and compares the text that was kept with the
 * expected one. Nothing is sent and no client is needed. The texts are compared whole, so the
 * names, the order of the fields, their types and their defaults all count.
 */
#include "client/base/BaseRequests.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/clans/ClanRequests.h"
#include "client/link/ServerRequests.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/MissionRequests.h"
#include "client/shop/ShopRequests.h"
#include "client/workshop/InventoryRequests.h"
#include "runtime/value/Json.h"

#include <gtest/gtest.h>

namespace {

/// Sends nothing, but keeps the last request as JSON.
struct Requests final : ServerRequests {
    void sendObjectToSocket(std::string_view cmd, Fields fields) override {
        Value request = Value::object();
        // Fields are set in the order given, and the expected texts rely on it.
        for (const auto& [name, value] : fields) request.set(name, value);
        // Overwrites the previous request, so a method that sent two would show just the second.
        sent = std::string(cmd) + " " + writeJson(request);
    }
    std::string sent;
};

// Slot names are put together from a name and a number: "topWeapon" with 2 becomes "topWeapon2"
// and kit 3 becomes "kit3", while 0 adds nothing and leaves "leg".
TEST(Requests, saySlotsValuesAndDefaultsAsTheServerReadsThem) {
    const auto stats = make<KrMissionMechStats>();
    // One value differs from its default, to show that the mission's progress carries the real
    // numbers; the other stats go out as 0 or false.
    stats->hp = 5;
    // Method and command don't have to share a name: tokens_redeemPackage() goes out as
    // KRV_BUY_GACHA_MACHINE, and raid_create() uses the command of mission_create(). Look for the
    // command here before renaming either.
    const struct {
        // Takes the object to call as a parameter, because it is created anew for each row. The
        // row about mission progress also refers to `stats`, which has to live until the loop is
        // done.
        std::function<void(Requests&)> send;
        // Values that aren't given are treated in two ways. battle_surrender() still says
        // "computerBattleID":0, whereas tokens_buyPackageNew(15) leaves out itemID and costTokens
        // altogether. Turning one way into the other changes what the server reads.
        std::string expected;
    } cases[]{
        {[](Requests& r) { r.battle->battle_fireWeapon("topWeapon", 2); }, R"(KRV_BATTLE_FIRE_WEAPON {"slotName":"topWeapon2"})"},
        {[](Requests& r) { r.battle->battle_fireWeapon("leg", 0); }, R"(KRV_BATTLE_FIRE_WEAPON {"slotName":"leg"})"},
        {[](Requests& r) { r.battle->battle_useKit(3); }, R"(KRV_BATTLE_USE_KIT {"slotName":"kit3"})"},
        {[](Requests& r) { r.battle->battle_surrender(); }, R"(KRV_BATTLE_SURRENDER {"computerBattleID":0})"},
        {[](Requests& r) { r.battle->lobby_startedOnlineBattleVSComputer(12); },
         R"(KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER {"position":12,"isOnlineBattle":true,"missionCurrentMechID":1,"isClanBoss":false,)"
         R"("clanWarOpponentID":0})"},
        {[](Requests& r) {
             // Names three members and leaves the others to their defaults; the request
             // nevertheless spells out the whole report.
             r.battle->lobby_finishBattleVSComputer({.playerQuit = true, .computerBattleID = 7, .battleReport = Value::object()});
         },
         R"(KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER {"playerWon":false,"playerQuit":true,"battleType":"","battleSubType":"","battleReport":{},)"
         R"("enemyLevel":0,"position":0,"difficulty":0,"computerBattleID":7,"droneOnlyWin":false,"meleeOnlyWin":false,)"
         R"("opponentResistance1":0,"opponentResistance2":0,"opponentResistance3":0,"maxSingleShotDamage":0,"singleOverheats":0,)"
         R"("doubleOverheats":0})"},
        {[](Requests& r) {
             // The selected mechs go out as text, so the number 1 becomes "1". The empty list of
             // torsos is sent as [] and not left out.
             r.inventory->inventory_updateMechs(true, {}, {{"sideWeapon2", 1, 900}}, false, 1);
         },
         R"(KRV_INVENTORY_UPDATE_MECHS {"updateMechs":true,"torsoPlayerItemIDs":[],)"
         R"("items":[{"slotName":"sideWeapon2","equipped":1,"playerItemID":900}],"updateSelectedMechIDs":false,"selectedMechIDs":"1"})"},
        {[](Requests& r) {
             // The index is the mech and the value its new slot: index 1 holds 2, which gives
             // "mech1NewSlot":2. Index 0 belongs to no mech and isn't sent.
             r.inventory->inventory_changeMechsOrder({0, 2, 1, 3, 4, 5, 6});
         },
         R"(KRV_INVENTORY_CHANGE_MECHS_ORDER {"mech1NewSlot":2,"mech2NewSlot":1,"mech3NewSlot":3,"mech4NewSlot":4,"mech5NewSlot":5,)"
         R"("mech6NewSlot":6})"},
        {[](Requests& r) { r.missions->mission_create(1, 2, 3, 17, 0); },
         R"(KRV_MISSION_CREATE {"storyID":1,"difficulty":2,"themeID":3,"flag":"","missionSlot":17,"mode":0,"isRaid":false})"},
        {[](Requests& r) { r.missions->raid_create(); }, R"(KRV_MISSION_CREATE {"isRaid":true})"},
        {[&](Requests& r) { r.missions->mission_addProgress(4, {stats}); },
         R"(KRV_MISSION_ADD_PROGRESS {"position":4,"mechsStats":[{"hp":5,"hpMax":0,"energy":0,"energyRegeneration":0,"heat":0,)"
         R"("heatCooling":0,"bullets":0,"rockets":0,"missionOriginValuesCreated":false,"energyOrigin":0,"energyRegenerationOrigin":0,)"
         R"("heatOrigin":0,"heatCoolingOrigin":0,"bulletsOrigin":0,"rocketsOrigin":0}]})"},
        {[](Requests& r) { r.shop->tokens_buyPackageNew(15); }, R"(KRV_TOKENS_BUY_PACKAGE_NEW {"packageID":15})"},
        {[](Requests& r) { r.shop->tokens_buyPackageNew(15, 830, 120); },
         R"(KRV_TOKENS_BUY_PACKAGE_NEW {"packageID":15,"itemID":830,"costTokens":120})"},
        {[](Requests& r) { r.shop->tokens_redeemPackage(9, 44); }, R"(KRV_BUY_GACHA_MACHINE {"gachaMachineID":9,"fromNotification":44})"},
        {[](Requests& r) { r.shop->buySaleShopMech(31); }, R"(KRV_BUY_SHOP_MECH {"packageID":31,"fromSale":true})"},
        {[](Requests& r) { r.chat->friendship_requestFriend(77); }, R"(KRV_FRIENDSHIP_REQUEST_FRIEND {"playerID":77,"username":""})"},
        {[](Requests& r) { r.base->baseBuilding_skipBaseBuildingQueue(4, 35); },
         R"(KRV_BASE_SKIP_QUEUE_WITH_TOKENS {"position":4,"expectedCostTokens":35})"},
    };
    for (const auto& [send, expected] : cases) {
        // A fresh object per row, so that a method that sends nothing leaves an empty text and
        // can't pass with the request of the row before.
        Requests requests;
        send(requests);
        EXPECT_EQ(requests.sent, expected);
    }
}

} // namespace
