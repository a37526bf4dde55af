/*
 * Checks how long objects live and what goes with them: references, weak references, listeners,
 * map entries and answers. Objects write into a shared list when they are called and when they are
 * destroyed, so its order shows the moment of their end. Within a turn a dropped object is kept
 * until the turn is over, and outside of one it goes at once.
 */
#include "runtime/base/Answer.h"
#include "runtime/base/Event.h"
#include "runtime/base/Turn.h"
#include "runtime/base/WeakMap.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> notes;

struct Thing : EventSource {
    ~Thing() override {
        // Being held again at this point must not lead to a second destruction, so the tests count
        // on a single note.
        dispatch("gone"); // holds the source for a moment
        notes.push_back("destroyed");
    }
    void hear() { notes.push_back("heard"); }
    void say(std::string text) { notes.push_back(std::move(text)); }
};

struct Objects : testing::Test {
    Objects() { notes.clear(); }
};

TEST_F(Objects, goAfterTheTurnInWhichTheyWereDropped) {
    auto thing = make<Thing>();
    const Weak<Thing> weak = thing;
    // The object listens to its own last event but doesn't hear it, as it has been dropped by
    // then. That is why "heard" is missing below.
    thing->on("gone", thing.get(), &Thing::hear);
    {
        const Turn turn;
        // Stays usable until the turn ends, although no reference holds the object and the weak
        // one is already empty.
        Thing* raw = thing.get();
        thing = nullptr;
        EXPECT_FALSE(weak);
        raw->say("last lines");
    }
    EXPECT_THAT(notes, ElementsAre("last lines", "destroyed"));

    make<Thing>(); // outside of a turn at once
    EXPECT_EQ(notes.size(), 3u);
}

TEST_F(Objects, stayWhenTheyAreHeldAgain) {
    auto source = make<Thing>();
    auto thing = make<Thing>();
    source->on("news", thing.get(), &Thing::hear);
    {
        const Turn turn;
        Thing* raw = thing.get();
        thing = nullptr;
        // A new subscription in between must not sweep out that of the dropped listener, which is
        // needed again after the turn.
        source->on("other", source.get(), &Thing::hear);
        source->dispatch("news");
        // Holding it again cancels its end. Of the two "news" just the second is heard, as it was
        // dropped during the first.
        thing = raw;
    }
    source->dispatch("news");
    EXPECT_THAT(notes, ElementsAre("heard"));
}

TEST_F(Objects, cantBeFollowedWhenMissing) {
    try {
        Ref<Thing>()->hear();
        FAIL();
    } catch (const EmptyReference& error) {
        EXPECT_THAT(error.what(), HasSubstr("Thing"));
    }
    EXPECT_THROW(Weak<Thing>()->hear(), EmptyReference);
}

TEST_F(Objects, takeTheirEntryInAWeakMapAlong) {
    WeakMap<Thing, int> map;
    auto thing = make<Thing>(), other = make<Thing>();
    map[thing.get()] = 5;
    map[other.get()] = 6;
    thing = nullptr;
    EXPECT_EQ(map.size(), 1u);
    EXPECT_EQ(*map.find(other.get()), 6);
    // `thing` is empty by now, so this looks up a null pointer, which is simply not found.
    EXPECT_EQ(map.find(thing.get()), nullptr);
}

TEST_F(Objects, areKeptByAnswersUntilTheyAreCalled) {
    auto thing = make<Thing>();
    Answer<std::string> answer(thing.get(), &Thing::say);
    thing = nullptr;
    // Replaces itself while it runs, so "first" isn't said and the next call would go to `answer`.
    Answer<std::string> chain = [&](const std::string&) { chain = answer; };
    chain("first");
    EXPECT_TRUE(chain) << "an answer may hand over the next one";
    chain = nullptr;
    // The call uses up the answer, which lets go of its object: "second" is followed by
    // "destroyed", and "third" reaches nobody.
    answer("second");
    answer("third");
    EXPECT_THAT(notes, ElementsAre("second", "destroyed"));
}

} // namespace
