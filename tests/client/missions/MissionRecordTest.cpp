/*
 * Checks how a mission's fields are read from the object the server sends, above all the mech
 * text. Mechs are split at "|", and the numbers of one mech at "_", in the order in which the
 * lambda lists them.
 */
#include "client/missions/KrMissionServerToClientStats.h"

#include <gmock/gmock.h>

namespace {
TEST(MissionRecord, readsTheValuesOfEveryMech) {
    const auto read = [](const char* text) {
        KrMissionServerToClientStats mission;
        mission.extractDataFromObject(Value::object({{"mechData", text}, {"playerPosition", 7}, {"upgrades", Value::list({"HP"})}}));
        EXPECT_EQ(mission.playerPosition, 7);
        EXPECT_THAT(mission.upgrades, testing::ElementsAre("HP"));
        std::vector<std::vector<double>> mechs;
        for (const auto& mech : mission.mechsStats)
            mechs.push_back(
                {mech->hp, mech->energy, mech->energyRegeneration, mech->heat, mech->heatCooling, mech->bullets, mech->rockets});
        return mechs;
    };
    using Mechs = std::vector<std::vector<double>>;
    EXPECT_EQ(read("620_180_45_160_40_30_8"), (Mechs{{620, 180, 45, 160, 40, 30, 8}}));
    // An eighth number is dropped; the gap in "540__50" and the numbers missing after it read as
    // 0.
    EXPECT_EQ(read("620_180_45_160_40_30_8_99|540__50"), (Mechs{{620, 180, 45, 160, 40, 30, 8}, {540, 0, 50, 0, 0, 0, 0}}));
    EXPECT_EQ(read("620_180_45_160_40_30_8|"), (Mechs{{620, 180, 45, 160, 40, 30, 8}}));
    // Text that is no number reads as 0, and 1.9 is cut to 1, not rounded.
    EXPECT_EQ(read("x_1.9"), (Mechs{{0, 1, 0, 0, 0, 0, 0}}));
    EXPECT_EQ(read(""), Mechs());
}
} // namespace
