/*
 * Checks how events reach their listeners when the audience changes or fails in the middle of a
 * dispatch. Listeners append their names to one shared text, so its letters show who heard an
 * event and in which order. An audience of three is subscribed and a fourth stands by, and a
 * listener can run a function when it hears something, which is how a test interferes during the
 * dispatch.
 */
#include "runtime/base/Event.h"

#include "runtime/base/Turn.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

std::string heard;

struct Source final : EventSource {};

// A kind of its own, for listeners that take nothing else.
struct Special final : Event {
    using Event::Event;
};

struct Listener final : Object {
    explicit Listener(std::string name) : name(std::move(name)) {}
    void hear() {
        // Noted before `next` runs, so the name is there even if that function throws.
        heard += name;
        if (next) next();
    }
    void hearSpecial(const Special&) { heard += name; }
    const std::string name;
    std::function<void()> next;
};

struct Audience {
    Audience() {
        for (const auto& listener : {a, b, c}) source->on("news", listener.get(), &Listener::hear);
    }
    std::string tell() {
        heard.clear();
        // A case may have dropped the source during the previous dispatch. Nobody can be told
        // then, and the text stays empty.
        if (source) source->dispatch("news");
        return heard;
    }
    Ref<Source> source = make<Source>();
    Ref<Listener> a = make<Listener>("a"), b = make<Listener>("b"), c = make<Listener>("c"), d = make<Listener>("d");
};

TEST(Events, reachWhoStillListens) {
    // `now` is heard in the dispatch in which b acts, `later` in the one after. Who leaves has
    // still heard the current event, "abc" and then "ac", and who is added waits for the next,
    // "abc" and then "abcd". Subscribing twice counts once.
    struct {
        const char* about;
        std::function<void(Audience&)> whenBHears;
        const char *now, *later;
    } cases[] = {
        {"asks again", [](Audience& all) { all.source->on("news", all.a.get(), &Listener::hear); }, "abc", "abc"},
        {"leaves", [](Audience& all) { all.source->off("news", all.b.get(), &Listener::hear); }, "abc", "ac"},
        {"removes the next", [](Audience& all) { all.source->removeListenersOf(all.c.get()); }, "ab", "ab"},
        {"drops the next", [](Audience& all) { all.c = nullptr; }, "ab", "ab"},
        {"adds one", [](Audience& all) { all.source->on("news", all.d.get(), &Listener::hear); }, "abc", "abcd"},
        {"drops the source", [](Audience& all) { all.source = nullptr; }, "abc", ""},
        {"fails", [](Audience&) { throw 5; }, "abc", "abc"},
    };
    // The case that throws reports here instead of ending the dispatch, so c still hears the
    // event.
    setErrorHook([](std::exception_ptr) {});
    for (const auto& wanted : cases) {
        Audience all;
        all.b->next = [&] { wanted.whenBHears(all); };
        EXPECT_EQ(all.tell(), wanted.now) << wanted.about;
        EXPECT_EQ(all.tell(), wanted.later) << wanted.about;
    }
    setErrorHook(nullptr);
}

/// Areas of one object whose first virtual methods look the same.
struct Sound {
    virtual ~Sound() = default;
    virtual void changed() { heard += "sound "; }
};
struct Light {
    virtual ~Light() = default;
    virtual void changed() { heard += "light "; }
};
// One object with two bases, each at an address of its own.
struct Settings final : Object, Sound, Light {};

TEST(Events, tellAreasApart) {
    const auto source = make<Source>();
    const auto settings = make<Settings>();
    // Both callbacks share the owner, so the area has to tell them apart. If they counted as the
    // same, the second would be taken for a repeated subscription and "light" would be missing.
    source->addListener("news", Callback(settings.get(), static_cast<Sound*>(settings.get()), &Sound::changed));
    source->addListener("news", Callback(settings.get(), static_cast<Light*>(settings.get()), &Light::changed));
    heard.clear();
    source->dispatch("news");
    EXPECT_EQ(heard, "sound light ");
}

TEST(Events, failWithTheOriginalValue) {
    std::vector<std::string> errors;
    setErrorHook([&](std::exception_ptr error) {
        errors.push_back(describeError(error));
        // An error inside the hook must not come back to the hook: three errors are expected
        // below, and this isn't one of them.
        guarded([] { throw "one from the hook itself"; }); // is only logged
    });
    Audience all;
    all.a->next = [] { throw std::string("text"); };
    all.b->next = [] { throw std::range_error("range"); };
    // `tell` sends a plain event, which can't be cast to Special. So d's name is missing from
    // "abc", and a bad_cast joins the errors.
    all.source->on("news", all.d.get(), &Listener::hearSpecial); // this event is of another kind
    EXPECT_EQ(all.tell(), "abc");
    // The hook refers to the local `errors` and has to go before that list does.
    setErrorHook(nullptr);
    EXPECT_THAT(errors, ElementsAre("text", "std::range_error: range", "std::bad_cast: std::bad_cast"));
}

TEST(Events, nameTheirTarget) {
    Audience all;
    Special event("news");
    // The target is set before the dispatch and differs from the source that dispatches. It has to
    // be kept and not replaced by that source.
    event.target = make<Source>();
    const Ref<EventSource> target = event.target;
    all.source->on("news", all.d.get(), &Listener::hearSpecial);
    heard.clear();
    all.source->dispatch(event);
    EXPECT_EQ(heard, "abcd");
    EXPECT_EQ(event.target, target);
}

} // namespace
