/*
 * Builds a player's entry in the war from ids and texts. The plain values are copied, each attack
 * text is split into defender and score, and each item list becomes a mech while the power of the
 * team is added up. An item that the catalogue lacks ends the build with null, so callers have to
 * check the result.
 */
#include "client/clans/war/ClanWarPlayerData.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/utils/OvLogger.h"

namespace {
using Mech = KrMechStructure;

// "12-7" is 12 and 7, "12" is 12 and 0.
std::pair<uint32_t, uint32_t> numbersIn(std::string_view text, char separator) {
    // Without a separator, end is npos, and substr(0, npos) takes the whole text.
    const size_t end = text.find(separator);
    return {Value(text.substr(0, end)).toUint(), end == text.npos ? 0 : Value(text.substr(end + 1)).toUint()};
}
}

// Item lists carry no slot names, just places in this order, and they are both read and written by
// it. Moving an entry would put items into the wrong slots.
constinit const std::array<std::string_view, 22> ClanWarPlayerData::arrayStructure{
    Mech::TORSO,        Mech::LEG,          Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4,
    Mech::TOP_WEAPON_1, Mech::TOP_WEAPON_2, Mech::MODULE_1,      Mech::MODULE_2,      Mech::MODULE_3,      Mech::MODULE_4,
    Mech::MODULE_5,     Mech::MODULE_6,     Mech::MODULE_7,      Mech::MODULE_8,      Mech::DRONE,         Mech::TELEPORT,
    Mech::CHARGE,       Mech::HARPOON,      Mech::SHIELD,        Mech::PERK};

ClanWarPlayerData::ClanWarPlayerData() = default;
ClanWarPlayerData::~ClanWarPlayerData() = default;

Ref<ClanWarPlayerData> ClanWarPlayerData::create(uint32_t playerID, std::string_view playerName, uint32_t ladderProgress,
                                                 const std::vector<ItemList>& mechItemLists, const Value& skills, uint32_t attacksMax,
                                                 uint32_t attacksLeft, const std::vector<std::string>& attackTexts, bool isFake) {
    auto player = make<ClanWarPlayerData>();
    // Set before the attack texts are read, because addAttackData stamps this id on each attack as
    // the attacker.
    player->playerID = playerID;
    player->playerName = playerName;
    player->ladderProgress = ladderProgress;
    player->attacksMax = attacksMax;
    player->attacksLeft = attacksLeft;
    player->isFake = isFake;
    for (const std::string& text : attackTexts) {
        const auto [defenderPlayerID, score] = numbersIn(text, '_');
        player->addAttackData(defenderPlayerID, score);
    }
    for (const Value& level : skills.items()) player->skills.push_back(level.toUint());
    for (const ItemList& items : mechItemLists) {
        if (!player->addMech(items)) return nullptr;
    }
    return player;
}

void ClanWarPlayerData::addAttackData(uint32_t defenderPlayerID, uint32_t score) { attacks.push_back({playerID, defenderPlayerID, score}); }

bool ClanWarPlayerData::addMech(const ItemList& items) {
    auto mech = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
    // Mechs count from 1: the list is still empty for the first one, so 0 + 1 gives 1.
    mech->mechID = uint32_t(mechStructures.size()) + 1;
    // A shorter list leaves the remaining slots unset, and entries beyond the 22nd are ignored.
    for (size_t i = 0; i < std::min(items.size(), arrayStructure.size()); ++i) {
        const auto [itemID, colorID] = numbersIn(items[i], '-');
        // An empty slot is written as "0", and it still takes up its place in the list.
        if (itemID == 0) continue;
        const auto item = KrDataManager::gi()->itemsDB[int32_t(itemID)];
        if (!item) {
            OvLogger::log("ClanWarPlayerData :: item " + std::to_string(itemID) + " does not exist");
            return false;
        }
        // An unknown item further on leaves this sum half done, but create then gives up the whole
        // player.
        teamPowerRating += item->powerRating();
        mech->setSlot(arrayStructure[i], itemID);
        if (item->canBeColored()) mech->setColorID(arrayStructure[i], colorID);
    }
    mechStructures.push_back(std::move(mech));
    return true;
}
