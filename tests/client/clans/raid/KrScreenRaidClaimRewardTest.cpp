#include "client/clans/raid/KrRaidData.h"
#include "runtime/text/TextField.h"
#include "tests/client/TestClient.h"

/// From "TOP 3" to "СТУПЕНЬ 6".
TEST(KrScreenRaidClaimReward, writesThePlaceOnTheRosetteInAllLanguages) {
    constexpr double READABLE = 24;
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    data.raidData->lastRaidLevel = 6;
    for (uint32_t language = KrLanguageManager::LANGUAGE_ENGLISH; language <= KrLanguageManager::LANGUAGE_INDIA; ++language)
        for (const uint32_t rank : {1u, 1000u, 1001u}) {
            data.setLanguageID(language);
            data.raidData->lastRaidRank = rank;
            client.screens().addScreen(SCR_RAID_CLAIM_REWARD);
            const TextField& place = client.screen(SCR_RAID_CLAIM_REWARD).child("txtGroup");
            EXPECT_EQ(place.rowCount(), 2) << place.text();
            EXPECT_LE(place.textWidth(), place.width()) << place.text();
            EXPECT_GE(place.format().size.value_or(0), READABLE) << place.text();
            client.screens().removeScreen(SCR_RAID_CLAIM_REWARD);
        }
}
