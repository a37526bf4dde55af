/*
 * Copies level, wins, skills and inventory from an account's stored state into the client's data
 * for the online player. The inventory is started anew before its items are added, and the mechs'
 * data is created once all of them are in.
 */
#include "robots/Seat.h"

#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/PlayerMechs.h"
#include "localserver/Accounts.h"

void sitDown(const Account& account, uint32_t firstMech) {
    constexpr uint32_t USER = KrDataManager::ONLINE_PLAYER_ID;
    KrDataManager& data = *KrDataManager::gi();
    const Value& state = account.state;
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
    KrPlayerProfile& profile = *data.playersProfile[USER];
    profile.level = state["playerProfile"]["level"].toInt();
    profile.battles->winsVSComputer = state["playerProfile"]["winsVSComputer"].toUint();
    // Skills of whoever sat here before must not remain; a skill's position in the stored list is
    // its number.
    profile.skills.clear();
    for (size_t skill = 0; skill < state["skillsData"].size(); ++skill)
        profile.skills.set(uint32_t(skill), state["skillsData"][skill].toUint());
    data.startInventory(USER);
    for (const Value& item : state["inventory"].items()) {
        uint32_t mech = item["equipped"].toUint();
        // Swaps two mechs: with firstMech 3, items of mech 3 go to 1 and those of 1 to 3. Others
        // keep their number, and so does 0, which means not mounted.
        if (mech == 1 || mech == firstMech) mech = mech == 1 ? firstMech : 1;
        KrPlayerItemDataTemplate mounted{.itemID = item["itemID"].toInt(), .equipped = mech};
        if (mech > 0) mounted.setSlotName(item["slotName"].text());
        const auto copy = make<KrPlayerItemData>(mounted, item["playerItemID"].toUint());
        data.playersInventory.at(USER).set(copy->playerItemID, copy);
    }
    data.playerMechs->createPlayerData(USER);
}
