/*
 * Checks the device's services on a desktop system: calls that can't be served fail by way of the
 * loop and not inside the call, a service can be exchanged for another, links reach the system's
 * opener unchanged, and facts about the machine can be read. Services and environment variables
 * belong to the whole process, so what a test replaces there outlives it unless it is put back.
 */
#include "runtime/device/AdNetwork.h"
#include "runtime/device/Browser.h"
#include "runtime/device/DeviceFacts.h"
#include "runtime/device/PlatformSignIn.h"
#include "runtime/device/SocialLogin.h"
#include "runtime/device/Wallet.h"
#include "runtime/store/TemporaryFolder.h"
#include "tests/runtime/Witness.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <thread>

namespace {
struct Device : testing::Test {
    Loop loop{Loop::Time::Virtual};
    Ref<Witness> witness = make<Witness>();
};

TEST_F(Device, answersLaterThatAServiceIsMissing) {
    auto& signIn = PlatformSignIn::current();
    auto& ads = AdNetwork::current();
    witness->listenTo(signIn, PLATFORM_SIGN_IN_FAILED);
    witness->listenTo(ads, VIDEO_SHOW_FAILED);
    std::string problem;
    signIn.signIn();
    ads.showVideo("Shop");
    Wallet::current().requestMinimumFee([&](const WalletResult& result) { problem = result.problem; });
    EXPECT_FALSE(signIn.isSupported());
    // Nothing may have been told yet: a failure comes by way of the loop, after the call has
    // returned to its caller.
    EXPECT_EQ(witness->heard() + problem, "");
    loop.settle();
    EXPECT_EQ(witness->heard(), "platformSignInFailed videoShowFailed");
    EXPECT_EQ(problem, "not supported");
}

TEST_F(Device, takesAnotherServiceInPlace) {
    struct SignIn final : PlatformSignIn {
        bool isSupported() const override { return true; }
        void signIn() override { tell(PLATFORM_SIGNED_IN); }
    };
    PlatformSignIn::use(make<SignIn>());
    // Has to follow use(), since the listener belongs on the service that is current from then on.
    witness->listenTo(PlatformSignIn::current(), PLATFORM_SIGNED_IN);
    PlatformSignIn::current().signIn();
    loop.settle();
    EXPECT_EQ(witness->heard(), "platformSignedIn");
    // With nullptr an unsupported service is current again, so later tests don't meet the class
    // above.
    PlatformSignIn::use(nullptr);
    EXPECT_FALSE(PlatformSignIn::current().isSupported());
}

TEST(Browser, getsLinksAsTheyAreAndNothingElse) {
    const TemporaryFolder folder;
    const std::filesystem::path& path = folder;
    const std::filesystem::path opened = path / "opened";
    // Acts as the system's opener and notes the count of its arguments and the first of them. It
    // writes under another name and then moves the file, so the wait below can't find a
    // half-written one.
    std::ofstream(path / "xdg-open") << "#!/bin/sh\nprintf '%s|%s\\n' \"$#\" \"$1\" >" << opened << ".new\nmv " << opened << ".new "
                                     << opened << "\n";
    std::filesystem::permissions(path / "xdg-open", std::filesystem::perms::owner_all);
    const std::string oldPath = getenv("PATH");
    setenv("PATH", (path.string() + ":" + oldPath).c_str(), 1);

    for (const char* refused : {"file:///etc/hosts", "javascript:alert(1)", "--help", "http://a b", "https://a\n", "HTTPS", ""})
        EXPECT_FALSE(Browser::current().open(refused)) << refused;
    // A shell would act on $( ), &, ; and #. The 1 expected before the link shows that it came as
    // a single argument.
    const std::string link = "https://example.org/?a=$(id)&b=1;ls#c";
    EXPECT_TRUE(Browser::current().open(link));
    // The opener may still be running when open() returns, so this waits for its file, 6000 times
    // 10 ms or one minute at most.
    for (int i = 0; i < 6000 && !std::filesystem::exists(opened); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::string line;
    std::getline(std::ifstream(opened), line);
    EXPECT_EQ(line, "1|" + link);

    setenv("PATH", oldPath.c_str(), 1);
}

TEST(DeviceFacts, areThoseOfThisMachine) {
    // LANGUAGE is emptied so that LANG decides. Its de_DE.UTF-8 is told as de-DE, without the
    // encoding.
    setenv("LANGUAGE", "", 1);
    setenv("LANG", "de_DE.UTF-8", 1);
    EXPECT_THAT(DeviceFacts::current().languages(), testing::ElementsAre("de-DE"));
    EXPECT_GT(DeviceFacts::current().memoryInUse(), 1e6);
    EXPECT_GT(DeviceFacts::current().model()["manufacturer"].toText().size(), 0u);
}
} // namespace
