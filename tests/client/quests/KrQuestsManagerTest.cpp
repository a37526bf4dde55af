/*
 * Feeds quest definitions and a player's own quests into a fresh quests manager and checks what
 * comes out: the display order, the visible step of a chain, shared titles and the mark for new
 * quests. Definitions are keyed by quest ID, while owned quests are keyed by a separate player
 * quest ID and point back through their questID field.
 */
#include "client/quests/KrQuestsManager.h"

#include "tests/client/TestGame.h"

namespace {
constexpr int DAILY = 1, ACHIEVEMENT = 2, SALE = 3;

struct Quests : testing::Test {
    // The game data and the fixture hold the same manager, so code that reaches it through the
    // game sees what a test has parsed.
    Quests() { quests = game.data.questsManager = make<KrQuestsManager>(); }

    static Value quest(int type, int order, int required, std::initializer_list<std::pair<std::string_view, Value>> more = {}) {
        Value entry = Value::object({{"type", type}, {"order", order}, {"requiredProgress", required}});
        for (const auto& [name, value] : more) entry.set(name, value);
        return entry;
    }
    static Value owned(int questID, bool completed, bool rewarded) {
        return Value::object({{"questID", questID}, {"completed", completed}, {"rewarded", rewarded}});
    }
    // Returns quest IDs in the manager's own order, so comparing vectors checks the sorting as
    // well as the selection.
    std::vector<uint32_t> shown(std::vector<uint32_t> types) const {
        std::vector<uint32_t> ids;
        for (const auto& quest : quests->getQuestsOfTypes(types)) ids.push_back(quest->questID);
        return ids;
    }

    TestGame game;
    Ref<KrQuestsManager> quests;
};

TEST_F(Quests, standInTheirOrder) {
    EXPECT_TRUE(shown({DAILY}).empty()) << "before anything has arrived";
    quests->parseQuestData(Value::object({{"1", quest(DAILY, 1, 10)},
                                          {"2", quest(DAILY, 2, 10)},
                                          {"3", quest(DAILY, 3, 0, {{"subType", "completeAllDailyQuests"}})},
                                          {"4", quest(DAILY, 0, 10)},
                                          {"5", quest(ACHIEVEMENT, 7, 10)},
                                          {"6", quest(ACHIEVEMENT, 3, 10)},
                                          {"7", quest(SALE, 9, 10)}}));
    // Player quest 12 belongs to quest 2, 14 to quest 4 and 15 to quest 5. Quest 1 has only
    // progress, 5 of 10.
    quests->parsePlayerQuestData(Value::object({{"1", 5}}), Value::object({{"12", owned(2, true, false)}, {"14", owned(4, true, true)}}),
                                 Value::object({{"15", owned(5, true, false)}}), Value::object({{"playerQuestID", 77}, {"questID", 7}}));
    // Completed but unrewarded quest 2 leads, and rewarded quest 4 comes last although its order
    // is 0.
    EXPECT_EQ(shown({DAILY}), (std::vector<uint32_t>{2, 1, 3, 4}));
    EXPECT_EQ(shown({ACHIEVEMENT, SALE}), (std::vector<uint32_t>{7, 5, 6}));
    // Lower keys come first. The order number sits in the last digits, 1 here and 3 below, so it
    // only decides between quests of equal standing.
    EXPECT_EQ(quests->getQuest(1)->getSortingKey(), 50'001u);
    EXPECT_EQ(quests->getQuest(3)->getSortingKey(), 1'100'003u);
    EXPECT_EQ(quests->getNumOfCompletedAll(), 2u);
    EXPECT_EQ(quests->getPlayerQuest(-1), quests->getPlayerQuest(77)) << "the sale's quest has two ids";
    EXPECT_FALSE(quests->getPlayerQuest(78));
}

TEST_F(Quests, ofAChainShowOneStep) {
    // A 0 on either side marks the end of the chain.
    const auto step = [](int before, int after) { return quest(ACHIEVEMENT, 0, 1, {{"previousQuestID", before}, {"nextQuestID", after}}); };
    quests->parseQuestData(Value::object({{"40", step(0, 41)}, {"41", step(40, 42)}, {"42", step(41, 0)}}));
    constexpr uint32_t SHOWN[]{40, 41, 42, 42}; // by how many are rewarded
    for (int rewarded = 0; rewarded <= 3; ++rewarded) {
        Value achievements = Value::object();
        for (int i = 0; i < rewarded; ++i) achievements.set(std::to_string(100 + i), owned(40 + i, true, true));
        quests->parsePlayerQuestData({}, {}, achievements, {});
        // With one step rewarded, 41 takes the place of 40. With all three rewarded there is no
        // next step, so 42 stays.
        EXPECT_EQ(shown({ACHIEVEMENT}), std::vector<uint32_t>{SHOWN[rewarded]}) << rewarded;
    }
    EXPECT_EQ(quests->getQuest(42)->getNumOfStars(), 3u);
}

TEST_F(Quests, shareTexts) {
    const struct {
        std::string title;
        // The quest ID to copy the title from, or -1 unless the whole title is "ID:" followed by a
        // number.
        int32_t copied;
    } cases[]{{"ID:1040", 1040}, {"ID:1040 ", -1}, {"xID:1040", -1}, {"ID:", -1}, {"", -1}};
    for (const auto& [title, copied] : cases)
        EXPECT_EQ(make<KrQuestData>(1, Value::object({{"title", title}}))->copyQuestIDTitle, copied) << title;
}

TEST_F(Quests, areNewUntilSeen) {
    quests->parsePlayerQuestData({}, Value::object({{"12", owned(2, false, false)}}), {}, {});
    EXPECT_TRUE(quests->hasNew());
    quests->resetNew();
    EXPECT_FALSE(quests->hasNew());
}
}
