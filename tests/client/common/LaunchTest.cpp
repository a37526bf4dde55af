#include "client/common/KrvClientLaunchVars.h"
#include "client/common/QueryString.h"
#include "client/common/URLParser.h"
#include "client/services/KrMarketingManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::Pair;

TEST(KrvClientLaunchVars, convertsWhatItKnows) {
    const char* const arguments[] = {"port=915", "authServicePort=70000", "disableFB=0", "resourceURL=a=b", "theme=dark", "--help"};
    const KrvClientLaunchVars vars(KrvClientLaunchVars::parseArguments(arguments));
    EXPECT_EQ(vars.port, 915u);
    EXPECT_EQ(vars.authServicePort, 944u) << "no such port";
    EXPECT_FALSE(vars.disableFB);
    EXPECT_EQ(vars.resourceURL, "a=b");
    EXPECT_EQ(vars.soName, "KrvSessionSO");
    EXPECT_THAT(vars.others, ElementsAre(Pair("theme", "dark")));

    EXPECT_TRUE(KrvClientLaunchVars(KrvClientLaunchVars::Parameters{{"disableFB", "TRUE"}}).disableFB);
    EXPECT_EQ(KrvClientLaunchVars(KrvClientLaunchVars::Parameters{{"port", "none"}}).port, 9010u);
}

TEST(QueryString, splitsLinks) {
    const QueryString link("app://x?a=1&b&=c&mcamp_id=77&d=x=y");
    EXPECT_EQ(link.location(), "app://x");
    EXPECT_EQ(link.getQueryString(), "a=1&b&=c&mcamp_id=77&d=x=y");
    EXPECT_THAT(link.parameters(), ElementsAre(Pair("a", "1"), Pair("b", ""), Pair("d", "x=y"), Pair("mcamp_id", "77")));

    EXPECT_EQ(QueryString("?a&&a=2").location(), "");
    EXPECT_THAT(QueryString("?a&&a=2").parameters(), ElementsAre(Pair("", ""), Pair("a", "2")));
    EXPECT_EQ(QueryString("app://x").location(), "app://x");
    EXPECT_THAT(QueryString("app://x?").parameters(), ElementsAre());
}

TEST(URLParser, findsTheFirstLink) {
    using Parameters = std::vector<std::pair<std::string, std::string>>;
    const struct {
        const char *text, *protocol, *host, *port, *path;
        std::optional<Parameters> parameters;
    } cases[]{
        {"https://play.test:9010/a/b?x=1&y&z=2=3", "https", "play.test", "9010", "/a/b", Parameters{{"x", "1"}, {"y", ""}, {"z", "2"}}},
        {"://no 1://see http://a/b\nc?d", "http", "a", "", "/b", {}},
        {"app://?mcamp_id=77", "app", "", "", "", Parameters{{"mcamp_id", "77"}}},
        {"app://x:y", "app", "x", "", ":y", {}},
        {"play.test/a?b=c", "", "", "", "", {}}};
    for (const auto& [text, protocol, host, port, path, parameters] : cases) {
        const URLParser link(text);
        EXPECT_THAT((std::vector{link.protocol, link.host, link.port, link.path}), ElementsAre(protocol, host, port, path)) << text;
        ASSERT_EQ(link.parameters.has_value(), parameters.has_value()) << text;
        if (!parameters) continue;
        EXPECT_EQ(Parameters(link.parameters->begin(), link.parameters->end()), *parameters) << text;
    }
}

TEST(KrMarketingManager, givesEverythingOnce) {
    KrMarketingManager::addGiftKey("a");
    KrMarketingManager::addGiftKey("b");
    EXPECT_THAT(KrMarketingManager::takeGiftKeys(), ElementsAre("a", "b"));
    EXPECT_THAT(KrMarketingManager::takeGiftKeys(), ElementsAre("a", "b")) << "nothing has answered the first try";
    EXPECT_THAT(KrMarketingManager::takeGiftKeys(), ElementsAre());
    KrMarketingManager::addGiftKey("c");
    KrMarketingManager::takeGiftKeys();
    KrMarketingManager::giftKeysAnswered();
    EXPECT_THAT(KrMarketingManager::takeGiftKeys(), ElementsAre());
    KrMarketingManager::setTargetScreen(3);
    EXPECT_EQ(KrMarketingManager::getTargetScreenAndClear(), 3);
    EXPECT_EQ(KrMarketingManager::getTargetScreenAndClear(), 0);
}
