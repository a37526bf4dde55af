/*
 * Follows news from the list that arrives to the page that a tap opens, and then checks the
 * winners' text and pictures from the web. The news tests share a logged-in style fixture with a
 * fixed clock and a last-read mark, and drive the screen by telling it operations. Opening a page
 * goes through replaceable web view and browser objects. Pictures come from a small server inside
 * the test, so requests can be counted and answers changed.
 */
#include "client/account/PlayerAccount.h"
#include "client/menu/KrNewsHandler.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/services/KrExternalImagesManager.h"
#include "client/shop/offers/KrSalesManager.h"
#include "runtime/device/Browser.h"
#include "runtime/device/WebView.h"
#include "runtime/display/Picture.h"
#include "runtime/net/HttpServer.h"
#include "tests/client/account/session/TestLogin.h"

#include <cstdio>
#include <gmock/gmock.h>
#include <jpeglib.h>

namespace {
using testing::ElementsAre;
constexpr double NOW = 1'800'000'000;

// Every piece lasts 1000 seconds from its start; the further fields are set last and can therefore
// replace the first three.
Value piece(const char* title, double startDate, std::initializer_list<std::pair<std::string_view, Value>> more = {}) {
    Value item = Value::object({{"newsTitle", title}, {"startDate", startDate}, {"duration", 1000}});
    for (const auto& [name, value] : more) item.set(name, value);
    return item;
}

struct News : testing::Test, TestLogin {
    News() {
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        data.setCurrentTime(NOW);
        // What began after this moment counts as new: NOW - 10 does, NOW - 600 does not.
        data.myProfile()->account->lastNewsID = NOW - 500;
    }
    static std::vector<std::string> titles(const KrNewsHandler::List& list) {
        std::vector<std::string> titles;
        for (const auto& item : list) titles.push_back(item.newsTitle);
        return titles;
    }
    std::string text(std::string_view field) { return dynamic_cast<TextField&>(*client.screen(SCR_NEWS).getMember(field)).text(); }
    bool isShown(std::string_view part) { return client.screen(SCR_NEWS).getMember(part)->isVisible(); }
    KrNewsHandler& news = *data.newsHandler;
};
}

TEST_F(News, areForThisPlatformAndThisTime) {
    // A piece that began exactly 1000 seconds ago is still shown, and one second more ends it.
    // Pieces without a platform are for everyone, and the regular ones keep the order in which
    // they came, not that of their dates.
    news.setNews(Value::list({piece("sticky", NOW - 9, {{"sticky", "1"}}), piece("new", NOW - 10), piece("old", NOW - 600),
                              piece("later", NOW + 1), piece("over", NOW - 1001), piece("just over", NOW - 1000),
                              piece("elsewhere", NOW - 10, {{"platform", 1}}), piece("here", NOW - 700, {{"platform", 3}})}),
                 {});
    EXPECT_TRUE(news.hasNewNews());
    const auto shown = news.getNews();
    EXPECT_THAT(titles(shown.sticky), ElementsAre("sticky"));
    EXPECT_THAT(titles(shown.regular), ElementsAre("new", "old", "just over", "here"));
    // The index counts regular news only, so 0 is "new" and 1 is "old".
    EXPECT_TRUE(news.isNewsItemNew(0));
    EXPECT_FALSE(news.isNewsItemNew(1));

    news.newsDisplayed();
    EXPECT_FALSE(news.hasNewNews());
    EXPECT_THAT(titles(news.getNews().regular), ElementsAre()) << "nothing new";
    // Passing true brings back those that have been read as well.
    EXPECT_EQ(news.getNews(true).regular.size(), 4u);
}

TEST_F(News, leaveWithThePlayer) {
    news.setNews(Value::list({piece("new", NOW - 10)}), {});
    news.forgetPlayer();
    EXPECT_FALSE(news.hasNewNews()) << "the next player has other news";
}

TEST_F(News, areReadOneByOne) {
    logIn();
    news.setNews(Value::list({piece("A", NOW - 9, {{"sticky", 1}}), piece("B", NOW - 9, {{"sticky", 1}}), piece("1", NOW - 9),
                              piece("2", NOW - 10), piece("3", NOW - 600)}),
                 {});
    client.open(SCR_NEWS);
    EXPECT_EQ(text("txtHeadline"), "A");
    EXPECT_FALSE(isShown("btnPrevious"));
    const auto tell = [&](std::string_view operation) { screens.tell(SCR_NEWS, operation); };
    // Going back leads through the sticky pieces first and then to the newest regular one. From a
    // regular piece it leaves the screen.
    tell("backClicked");
    EXPECT_EQ(text("txtHeadline"), "B");
    tell("backClicked");
    EXPECT_EQ(text("txtHeadline"), "1");
    EXPECT_TRUE(isShown("mcNew") && isShown("btnPrevious"));
    EXPECT_FALSE(isShown("btnNext"));
    // The regular news run from newest to oldest, so "previous" goes on to 2 and 3 and is hidden
    // at the end of the list.
    tell("previousClicked");
    tell("previousClicked");
    EXPECT_EQ(text("txtHeadline"), "3");
    EXPECT_FALSE(isShown("mcNew") || isShown("btnPrevious"));
    tell("backClicked");
    EXPECT_TRUE(screens.isScreenOpened(SCR_NEWS)) << "until the display is black";
    client.waitForBlackScreen();
    EXPECT_FALSE(screens.isScreenOpened(SCR_NEWS));
}

TEST_F(News, thereAreNoneAreLeftAtOnce) {
    logIn();
    news.setNews(Value::list(), {});
    client.open(SCR_NEWS);
    // With nothing to read the screen stays invisible and leaves by itself, without a click.
    EXPECT_FALSE(client.screen(SCR_NEWS).isVisible());
    client.tick(45);
    client.waitForBlackScreen();
    EXPECT_FALSE(screens.isScreenOpened(SCR_NEWS));
}

TEST_F(News, areAllThereForWhoAsksForThem) {
    logIn(); // which has led to an offer or a running mission instead
    news.setNews(Value::list({piece("1", NOW - 600), piece("2", NOW - 700)}), {});
    // Both pieces are older than the last-read mark. Coming from the extra options shows them all
    // the same.
    screens.screenTransitionsManager()->prevScreen = SCR_EXTRA_OPTIONS;
    client.open(SCR_NEWS);
    EXPECT_EQ(text("txtHeadline"), "1");
    EXPECT_TRUE(isShown("btnPrevious"));
}

TEST_F(News, openPagesInTheGameOrOutside) {
    // Stands in for the built-in web view, remembers the address and can be switched off by
    // isThere.
    struct Page final : WebView {
        bool isSupported() const override { return isThere; }
        void show(const std::string& address, const Rect&) override { shown = address; }
        void hide() override { shown.clear(); }
        bool isThere = true;
        std::string shown;
    };
    struct Outside final : Browser {
        // The comma stores the link first and then returns true, which reports the page as opened.
        bool open(const std::string& link) override { return opened = link, true; }
        std::string opened;
    };
    const auto page = make<Page>();
    const auto outside = make<Outside>();
    WebView::use(page);
    Browser::use(outside);
    // In this category the title itself is the address that is opened.
    news.setNews(Value::list({piece("https://a.example", NOW - 9, {{"category", 2}})}), {});
    client.open(SCR_NEWS);
    const auto tap = [&] { screens.tell(SCR_NEWS, "mouseHitAreaClickedSub"); };
    tap();
    EXPECT_EQ(page->shown, "https://a.example");
    screens.removeScreen(SCR_WEB_VIEW);
    EXPECT_EQ(page->shown, "") << "it would stay over the game";
    page->isThere = false;
    tap();
    EXPECT_EQ(outside->opened, "https://a.example");
    WebView::use(nullptr);
    Browser::use(nullptr);
}

TEST(SeasonWinnersText, isReadTagByTag) {
    const auto winners =
        SeasonWinners::read("[WEEKLY]before[CFLAG]1_2[PGOLD]5[CNAME]The [B] Team[CFLAG]2_3_4_5_6[PNAME]Rok[PGOLD]12500[PNAME]Ada"
                            "[ITEMS]17,42[CNAME]");
    ASSERT_TRUE(winners);
    ASSERT_EQ(winners->clans.size(), 1u);
    EXPECT_EQ(winners->clans[0].name, "The [B] Team");
    EXPECT_EQ(winners->clans[0].flag, "2_3_4_5_6");
    ASSERT_EQ(winners->players.size(), 2u);
    EXPECT_EQ(winners->players[0].gold, "12,500");
    EXPECT_EQ(winners->players[1].gold, "");
    EXPECT_THAT(winners->itemIDs, ElementsAre(17, 42));
    EXPECT_TRUE(SeasonWinners::read("[WEEKLY]")->players.empty());
    // The text has to begin with the tag; elsewhere in a sentence it doesn't make a list of
    // winners.
    EXPECT_FALSE(SeasonWinners::read("The [WEEKLY] report"));
}

TEST(WebPictures, areLoadedOnceAndNotTooLarge) {
    TestClient client;
    int requests = 0;
    Value::Bytes file = Picture(30, 20).png();
    // The file is captured by reference, so changing it below changes what the server sends next.
    const auto host = make<HttpServer>([&](const Ref<IncomingRequest>& request) {
        ++requests;
        request->answer({.type = "image/png", .body = file});
    });
    KrExternalImagesManager& images = *KrExternalImagesManager::gi();
    int told = 0;
    const auto owner = make<Clip>();
    const Handler<> loaded(owner.get(), [&] { ++told; });
    const auto picture = images.createExternalImage(host->address() + "/a.png", 60, 60, loaded);
    EXPECT_EQ(told, 0);
    client.loop.settle();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(picture->width(), 60);
    // The same address gives the same clip, resized for all who hold it, and the handler is called
    // at once without a request. The 30 by 20 picture is stretched to the size asked for: keeping
    // its shape within 90 by 30 would make it only 45 wide.
    EXPECT_EQ(images.createExternalImage(host->address() + "/a.png", 90, 30, loaded), picture);
    EXPECT_EQ(picture->width(), 90);
    EXPECT_EQ(told, 2);
    EXPECT_EQ(requests, 1);

    const Value::Bytes whole = file;
    // A PNG keeps its width in bytes 16 to 19, highest byte first, so 30 becomes 0x7F00001E.
    file[16] = 0x7F; // says that it is two thousand million pixels wide
    const auto huge = images.createExternalImage(host->address() + "/b.png");
    client.loop.settle();
    EXPECT_EQ(requests, 2);
    EXPECT_EQ(huge->childCount(), 0);

    file = whole;
    EXPECT_EQ(images.createExternalImage(host->address() + "/b.png", 60, 60, loaded), huge);
    client.loop.settle();
    EXPECT_EQ(huge->width(), 60) << "what has failed is tried again";
    EXPECT_EQ(told, 3);
}

TEST(WebPictures, mayBeJpegs) {
    jpeg_compress_struct encoder{};
    jpeg_error_mgr errors{};
    // The library needs its error handler before the encoder is created.
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &bytes, &size);
    encoder.image_width = encoder.image_height = 8;
    encoder.input_components = 3;
    encoder.in_color_space = JCS_RGB;
    jpeg_set_defaults(&encoder);
    jpeg_start_compress(&encoder, TRUE);
    std::vector<uint8_t> red;
    for (int pixel = 0; pixel < 8; ++pixel) red.insert(red.end(), {250, 0, 0});
    // Writes the same red row eight times; the library moves next_scanline on with each call.
    for (JSAMPROW row = red.data(); encoder.next_scanline < 8;) jpeg_write_scanlines(&encoder, &row, 1);
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    std::vector<uint8_t> file(bytes, bytes + size);
    // The buffer made by jpeg_mem_dest belongs to the caller and is not freed with the encoder, so
    // it is released here after the copy.
    free(bytes);

    const Picture picture(file);
    EXPECT_EQ(picture.width(), 8);
    // JPEG doesn't keep colours exactly, so the red of 250 only has to be 0xF0 or more.
    EXPECT_GT(picture.pixel(4, 4), 0xFFF00000) << "red, and nothing of it transparent";
    // The picture has 8 * 8 = 64 pixels, one more than this limit allows.
    EXPECT_THROW(Picture(file, 63), std::runtime_error);
    file.resize(30);
    EXPECT_THROW(Picture{file}, std::runtime_error);
}
