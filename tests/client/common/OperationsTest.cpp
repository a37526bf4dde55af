#include "client/common/Operations.h"
#include "client/common/Handler.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"

#include <gtest/gtest.h>

namespace {
struct Record : Object {
    int number = 7;
};
struct SpecialRecord final : Record {};

struct Screen final : Object {
    void show(std::string_view text, uint32_t id, const Ref<Record>& record, const std::vector<int>& list) {
        shown = std::string(text) + " " + std::to_string(id) + " " + std::to_string(record ? record->number : 0) + " " +
                std::to_string(list.size());
    }
    int32_t count() const { return 3; }
    void touched(int32_t place) { lastTouch = place; }

    std::string shown;
    int32_t lastTouch = 0;
};
}

TEST(Operations, takeWhatCallersWhoDontKnowTheClassGiveThem) {
    const auto screen = make<Screen>();
    Operations operations;
    operations.add("show", screen.get(), &Screen::show, {5, nullptr, std::vector<int>{}});
    operations.add("count", screen.get(), &Screen::count);

    operations("show", std::array<Argument, 4>{"item", "12", make<SpecialRecord>(), std::vector<int>{1, 2}});
    EXPECT_EQ(screen->shown, "item 12 7 2");
    operations("show", std::array<Argument, 1>{"alone"}); // the defaults follow
    EXPECT_EQ(screen->shown, "alone 5 0 0");
    EXPECT_THROW(operations("show"), std::invalid_argument);
    EXPECT_EQ(operations("count").as<int32_t>(), 3);
    EXPECT_THROW(operations("unknown"), std::logic_error);
}

TEST(Handler, goesWithItsOwner) {
    auto screen = make<Screen>();
    const Handler<int32_t> handler(screen.get(), &Screen::touched);
    handler(5);
    EXPECT_EQ(screen->lastTouch, 5);
    screen = nullptr;
    EXPECT_FALSE(handler);
    handler(6);
}

TEST(Records, thatAreMissingAreAnErrorOnlyWhenFollowed) {
    RecordTable<Record> table;
    table.set(4, make<Record>());
    EXPECT_EQ(table[4]->number, 7);
    EXPECT_FALSE(table[5]);
    EXPECT_THROW(table[5]->number = 1, EmptyReference);
}

TEST(SparseList, readsNothingOutsideAndGrowsWhereItIsWritten) {
    SparseList<int> list;
    list.set(3, 9);
    EXPECT_EQ(list[3], 9);
    EXPECT_EQ(list[0] + list[-1] + list[100], 0);
    EXPECT_EQ(list.size(), 4u);
    EXPECT_THROW(list.set(-1, 1), std::out_of_range);
}
