/*
 * Fills the one ClanSettings object of KrDataManager from the initial data, in two steps. The
 * first reads the boss calendar and the clan rewards, the second what has to wait for the item
 * catalogue. Both look mainly into the message's "general" part.
 */
#include "client/clans/ClanSettings.h"

#include "client/clans/ClanMarks.h"
#include "client/clans/KrClanRewardData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/rewards/KrRewardData.h"

namespace {
// Pairs the server's name for a value with the member that takes it; a new plain setting needs
// just a line here.
constexpr ServerField<ClanSettings> FIELDS[]{
    {"clanBossMaxDailyBattles", &ClanSettings::clanBossBattlesMax}, {"clanBossCurrentDay", &ClanSettings::clanBossCurrentDay},
    {"clanBossStartDay", &ClanSettings::clanBossStartDay},          {"clanBossActiveDays", &ClanSettings::clanBossActiveDays},
    {"clanBossInactiveDays", &ClanSettings::clanBossInactiveDays},
};

void readSettings(const Value& message) {
    const Value& general = message["general"];
    ClanSettings& settings = *KrDataManager::gi()->clanSettings;
    copyFields(general, settings, FIELDS);
    settings.clanBossDayToldAt = general["currentTime"].toReal(0);
    // Emptied first, as a later login reads the list again and would otherwise append to the old
    // rewards.
    settings.clanRewards.clear();
    for (const Value& entry : general["clanRewards"].items()) {
        const auto reward = make<KrClanRewardData>();
        reward->winsRequired = entry["winsRequired"].toUint();
        reward->reward = make<KrRewardData>(entry["reward"]);
        settings.clanRewards.push_back(reward);
    }
    if (message.has("weeklyResetEras")) KrDataManager::gi()->clanMarks->createWeeklyWinnersData(message["weeklyResetEras"]);
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue.
constexpr ServerField<ClanSettings> MORE_FIELDS[]{
    {"clanMaxMembers", &ClanSettings::clanMaxMembers},
    {"createClanCost", &ClanSettings::createClanCost},
};

void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    ClanSettings& settings = *KrDataManager::gi()->clanSettings;
    copyFields(general, settings, MORE_FIELDS);
    // The four values belong together: without the first of them in the message, all keep what
    // they had.
    if (general.has("clanWinsGiveReward")) {
        settings.clanWinsGiveReward = isOne(general["clanWinsGiveReward"]);
        settings.clanWinsRewardType = general["clanWinsRewardType"].toText();
        settings.clanWinsRewardValue = general["clanWinsRewardValue"].toUint();
        settings.clanWinsWinsRequired = general["clanWinsWinsRequired"].toUint();
    }
    settings.weeklyTopClanRewards = splitIntegers<int32_t>(general["weeklyTopClanRewards"]);
    // Drops rewards that the catalogue doesn't know, so the catalogue must be filled before this
    // step. If it has item 12 but not 99, the list 12, 99 becomes 12.
    std::erase_if(settings.weeklyTopClanRewards,
                  [](int32_t itemID) { return !KrDataManager::gi()->itemCatalogues->itemsDB_online.has(itemID); });
}
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}

// Defined here because the header only declares KrClanRewardData, while destroying the references
// needs the whole type.
ClanSettings::ClanSettings() = default;
ClanSettings::~ClanSettings() = default;
