/*
 * Checks how pictures and sounds reach the client: from its own libraries, from a downloaded
 * extension of them, and from a zip of extra pictures kept in a local store. A small HTTPS server
 * inside the test plays the resource host and notes each request, so the tests can tell a download
 * from a kept copy. Assets that are still to be read come as placeholders, which are swapped for
 * the real clip once the loop has run. The later tests drive the loading screen through success,
 * failure, silence and logout, and ask after each whether another download is due.
 */
#include "client/account/session/KrDomainResolver.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/libraries/KrScreenLoadExternalLibrary.h"
#include "client/screens/ReturnToLogin.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/net/HttpServer.h"
#include "runtime/sound/Sound.h"
#include "runtime/store/SafeFile.h"
#include "runtime/value/ZipArchive.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <fstream>
#include <gmock/gmock.h>
#include <zip.h>

namespace {
using testing::ElementsAre;

Value::Bytes bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

// Builds the archive in memory with libzip: the files are added, closing the archive writes them
// into the buffer source, and the bytes are then read back from that source.
Value::Bytes makeZip(const std::vector<std::pair<std::string, std::string>>& files) {
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    // zip_close() gives up the archive's own reference to the source. Without this extra one the
    // buffer would be gone before it could be read.
    zip_source_keep(target);
    zip_t* zip = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
    // libzip doesn't copy the content here but reads it during zip_close(), so the strings in
    // files must live until then.
    for (const auto& [name, content] : files) zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
    zip_close(zip);
    zip_source_open(target);
    // The size is found by seeking to the end; the second seek goes back so that the read begins
    // at the first byte.
    zip_source_seek(target, 0, SEEK_END);
    Value::Bytes bytes(size_t(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    // Releases the reference that was kept above.
    zip_source_free(target);
    return bytes;
}

// Draws a white rectangle that fills its view box, so a test can recognise the picture by its
// width. The text in more goes behind the rectangle as further elements.
std::string square(double width, double height, std::string_view more = "") {
    const std::string w = std::to_string(width), h = std::to_string(height);
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 " + w + " " + h + "\"><rect width=\"" + w + "\" height=\"" + h +
           "\" fill=\"#FFFFFF\"/>" + std::string(more) + "</svg>";
}

/// A host that has the files that a test gives it.
class ResourceHost {
public:
    ResourceHost() {
        HttpRequest::trust(_authority.certificate());
        KrDomainResolver::webDomain = _server->address().substr(std::string_view("https://").size());
    }
    // The domain is static and would otherwise point later tests to a server that no longer
    // exists.
    ~ResourceHost() { KrDomainResolver::webDomain = "localhost"; }

    std::map<std::string, Value::Bytes> files;
    std::vector<std::string> asked;
    bool isSilent = false;

private:
    void answer(const Ref<IncomingRequest>& request) {
        // Noted before anything else, so that unanswered and failed requests count as well, and
        // with the query, which carries the version.
        asked.push_back(request->target);
        // The request stays open without an answer, so the client has to give up by itself.
        if (isSilent) return;
        // The query is cut off for the lookup. Without a '?' find() returns npos and substr()
        // keeps the whole target.
        const auto file = files.find(request->target.substr(0, request->target.find('?')));
        if (file == files.end()) return request->answer({.status = 404});
        request->answer({.body = file->second});
    }
    CertificateAuthority _authority;
    // Declared last: it needs the identity of _authority when it is built, and it is destroyed
    // before the members that its handler uses.
    Ref<HttpServer> _server = make<HttpServer>([this](const Ref<IncomingRequest>& request) { answer(request); }, 0, _authority.identity());
};

struct ExternalAssetsTest : testing::Test {
    // Puts a picture into the local store under its file name, as if the zip of extra assets had
    // brought it.
    static void add(std::string_view name, const std::string& svg) {
        KrDataManager::gi()->localStores->saveExternalLibraryLocalStoreData({{std::string(name) + ".svg", bytesOf(svg)}});
    }
    TestClient client;
    KrExternalAssetsManager& assets = *KrExternalAssetsManager::gi();
};

TEST_F(ExternalAssetsTest, comeFromTheLibraries) {
    EXPECT_EQ(assets.getAsset("items1", "torso1", 40, 30)->width(), 40);
    EXPECT_TRUE(assets.getAsset("items1", "torso1")->takesInput());
    EXPECT_FALSE(assets.getAsset("items1", "torso1", 0, 0, true)->takesInput());
    // An unknown library and an unknown clip in a known library fail with different exceptions.
    EXPECT_THROW(assets.getAsset("items4", "torso1"), std::out_of_range);
    EXPECT_THROW(assets.getAsset("items1", "torso99"), UnknownClip);
    EXPECT_GT(assets.getSound("buttonClick")->length(), 0);
    EXPECT_THROW(assets.getSound("silence"), std::out_of_range);
}

TEST(AssetLibraries, reportHowFarTheyAre) {
    Loop loop(Loop::Time::Virtual);
    TestStores stores;
    std::vector<double> progress;
    std::vector<std::string> texts;
    bool isComplete = false;
    // Calls initialize() directly, with a loop and stores of its own instead of a TestClient, to
    // hear the callbacks from the first one on.
    KrExternalAssetsManager::gi()->initialize([&](double part) { progress.push_back(part); }, [&] { isComplete = true; },
                                              [&](std::string_view text) { texts.emplace_back(text); }, "4");
    loop.settle();
    EXPECT_TRUE(isComplete);
    // Equal neighbours pass, so a value may be reported twice, but progress must never fall back.
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    // Five texts mean five stages of 20 percent each. A sixth of 100 rounds to 17, so there must
    // be reports from within the first stage too, not just at its end.
    EXPECT_EQ(std::set(progress.begin(), progress.end()).count(17), 1) << "a sixth of all, within the first fifth";
    EXPECT_EQ(progress.back(), 97);
    EXPECT_THAT(texts, ElementsAre("Loading general assets...", "Loading items (1/3)...", "Loading items (2/3)...",
                                   "Loading items (3/3)...", "Loading sounds..."));
}

/// A damaged copy would otherwise keep the player out for good.
TEST_F(ExternalAssetsTest, theExtensionIsKeptAndReplacedWhenDamaged) {
    const ScreenClass<NotingScreen> welcome("KrScreenWelcomeBackground");
    ResourceHost host;
    const std::filesystem::path kept = Store::cacheFolder() / "generalLibraryExtension7200.zip";
    std::filesystem::create_directories(kept.parent_path());
    // These bytes are no zip, so the kept copy can't be used and the host has to be asked.
    replaceFile(kept, bytesOf("damaged"));
    assets.loadGeneralLibraryExtension();
    client.loop.settle();
    EXPECT_TRUE(assets.generalLibraryExtensionLoading());
    host.isSilent = true;
    client.loop.advance(5000);
    // One request has gone out and the host had no file for it. Five seconds later there is still
    // no second one, so failures aren't repeated in a rush.
    EXPECT_THAT(host.asked, ElementsAre("/resources/general/generalLibraryExt.zip?version=4"));
    host.isSilent = false;

    const Value::Bytes extension = makeZip({{"torso1.svg", square(7, 7)}});
    host.files["/resources/general/generalLibraryExt.zip"] = extension;
    // Long enough for the next attempt, which now finds the file.
    client.loop.advance(35'000);
    EXPECT_TRUE(assets.generalLibraryExtensionLoaded());
    // The download has overwritten the damaged copy byte for byte.
    EXPECT_EQ(readFile(kept), extension);
    EXPECT_EQ(assets.getAsset("items1", "torso1")->width(), 7) << "newer than the program's";

    assets.loadGeneralLibraryExtension();
    client.loop.settle();
    EXPECT_TRUE(assets.generalLibraryExtensionLoaded());
    // Two requests in all: the failed one and the successful one. The second load was served from
    // the kept file.
    EXPECT_EQ(host.asked.size(), 2u);
}

TEST_F(ExternalAssetsTest, extraOnesTakeThePlaceOfTheirPlaceholders) {
    struct Case {
        double addon;
        bool ownSize;
        Rect place;
    };
    add("cannon1", square(100, 50));
    EXPECT_FALSE(KrExternalAssetsManager::isLoading(*assets.getAsset("general", "cannon1"))) << "screens use its parts now";
    for (const auto& [addon, ownSize, place] :
         {Case{0, false, {4, 16.5, 50, 25}}, {6, false, {1, 15, 56, 28}}, {0, true, {10, 4, 100, 50}}}) {
        const auto holder = make<Container>();
        const auto placeholder = assets.getAsset("items2", "cannon1");
        EXPECT_TRUE(KrExternalAssetsManager::isLoading(*placeholder));
        placeholder->setPosition(10, 4);
        holder->addChild(placeholder);
        Ref<Clip> real;
        assets.modifyExternalAssetDuplicationContainer(placeholder, ownSize, addon, [&](const Ref<Clip>& loaded) { real = loaded; });
        client.loop.settle();
        ASSERT_TRUE(real);
        // The real clip has replaced the placeholder instead of lying beside it.
        EXPECT_THAT(holder->children(), ElementsAre(real));
        const Rect box = real->bounds(holder.get());
        EXPECT_THAT((std::array{box.x, box.y, box.width, box.height}),
                    testing::Pointwise(testing::DoubleNear(1e-6), {place.x, place.y, place.width, place.height}));
    }
}

/// Whoever waits for a picture must get one; and pictures from outside can't be screens.
TEST_F(ExternalAssetsTest, damagedOrTrickyOnesGiveWayToTheLibraries) {
    // The first text is no complete SVG. The second can be read but asks for a program class by
    // name, which must be refused.
    for (const std::string& file : {std::string("<svg"), square(9, 9, "<g id=\"mcBar\" data-class=\"KrBar\"/>")}) {
        add("torso1", file);
        Ref<Clip> real;
        assets.modifyExternalAssetDuplicationContainer(assets.getAsset("items1", "torso1"), true, 0,
                                                       [&](const Ref<Clip>& loaded) { real = loaded; });
        client.loop.settle();
        ASSERT_TRUE(real);
        // The stored picture is only 9 wide, so a width above 100 shows that the library's own was
        // used. The callback came although the placeholder was in no container.
        EXPECT_GT(real->width(), 100);
    }
}

TEST_F(ExternalAssetsTest, movingPartsLieAboveTheDrawnItem) {
    // The parts are listed in the reverse of the order expected below, so passing the file's order
    // through would fail.
    add("drill", square(9, 9, "<g id=\"mcShutdown\"/><g id=\"mcBarrel\"/><g id=\"itemGfx\"/>"));
    const auto holder = make<Container>();
    holder->addChild(assets.getAsset("items2", "drill"));
    client.loop.settle();
    const auto& drill = dynamic_cast<const Clip&>(*holder->childAt(0));
    std::vector<std::string> names;
    for (const auto& part : drill.children()) names.push_back(part->name());
    EXPECT_THAT(names, ElementsAre("itemGfx", "mcBarrel", "mcShutdown"));
}

TEST_F(ExternalAssetsTest, theServerSaysWhichVersionItNeeds) {
    // NaN passes as up to date, since every ordered comparison with it is false. 7611 must stay
    // the last case, because the message checked after the loop is the one it leaves.
    for (const auto& [wanted, isEnough] : {std::pair(7610., true), {std::nan(""), true}, {7611., false}}) {
        assets.version_client_android = wanted;
        assets.checkVersions();
        EXPECT_EQ(assets.versionsUpToDate, isEnough) << wanted;
    }
    EXPECT_THAT(assets.clientNotUpToDateMessage, testing::EndsWith("SERVER version : 7611 | manager version : 7610"));
}

// The zip of extra assets and its screen.

struct AssetZipTest : ExternalAssetsTest {
    AssetZipTest() {
        KrDataManager::gi()->playersProfile.at(KrDataManager::gi()->player1PlayerID) = make<KrPlayerProfile>();
        // The tag in the name shows whether the greeting takes a player's name as plain text or as
        // markup.
        KrDataManager::gi()->myProfile()->playerName = "Iron<B>clad";
    }
    void want(int version) { KrDataManager::gi()->generalSettings.set("version_externalLibrary", version); }
    ResourceHost host;
};

TEST_F(AssetZipTest, isDownloadedWhenItIsDue) {
    want(12);
    EXPECT_TRUE(assets.shouldLoadExternalLibrary());
    host.files["/resources/external/external.zip"] = makeZip({{"version.txt", "12"}, {"cannon1.svg", square(3, 3)}});
    client.screens().addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    const auto& greeting = dynamic_cast<TextField&>(*client.screen(SCR_LOAD_EXTERNAL_LIBRARY).getMember("txtDesc"));
    // Read before the loop runs, because the screen and its text field go away once the loading is
    // done.
    EXPECT_THAT(greeting.text(), testing::HasSubstr("Iron<B>clad"));
    bool isThere = false;
    // Set before the loop gets a turn, so the end can't come before someone listens.
    client.screens().tell(SCR_LOAD_EXTERNAL_LIBRARY, "setCallback", Answer<>([&] { isThere = true; }));
    client.loop.settle();
    EXPECT_FALSE(client.screens().getScreen(SCR_LOAD_EXTERNAL_LIBRARY)->isVisible()) << "it would only flicker";
    client.loop.advance(100);
    EXPECT_TRUE(isThere);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOAD_EXTERNAL_LIBRARY));
    EXPECT_THAT(host.asked, ElementsAre("/resources/external/external.zip?version=12"));
    // The zip's cannon is now known, so the asset comes as a placeholder for it.
    EXPECT_TRUE(KrExternalAssetsManager::isLoading(*assets.getAsset("items2", "cannon1")));

    // The stored version.txt says 12, which is the version wanted; any mismatch such as 13 makes a
    // download due again.
    EXPECT_FALSE(assets.shouldLoadExternalLibrary());
    want(13);
    EXPECT_TRUE(assets.shouldLoadExternalLibrary());
    want(12);
    KrDataManager::gi()->generalSettings.set("externalLibraryURL", "https://elsewhere/external.zip");
    // Only the file's name in the address counts: external.zip elsewhere is the same, other.zip is
    // not.
    EXPECT_FALSE(assets.shouldLoadExternalLibrary()) << "the same file on another host";
    KrDataManager::gi()->generalSettings.set("externalLibraryURL", "https://elsewhere/other.zip");
    EXPECT_TRUE(assets.shouldLoadExternalLibrary());
}

TEST_F(AssetZipTest, nobodyIsHeldBackWhenItFailsOrIsntDue) {
    const ScreenClass<NotingScreen> lost("KrScreenLostConnection");
    // The host answers properly, but the content can't be opened as a zip. Nothing may be stored
    // from it.
    host.files["/resources/external/external.zip"] = bytesOf("no zip");
    client.screens().addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    client.loop.settle();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOAD_EXTERNAL_LIBRARY));
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_LOST_CONNECTION));
    EXPECT_FALSE(KrDataManager::gi()->localStores->externalLibraryLocalStoreExists());
    EXPECT_FALSE(assets.shouldLoadExternalLibrary()) << "the next login would end here, too";

    want(13);
    // The failure is held against the version that failed, so a new one gets its own attempt.
    EXPECT_TRUE(assets.shouldLoadExternalLibrary());
    host.isSilent = true;
    client.screens().addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    // A silent host is given up within 31 seconds, and the screen closes.
    client.loop.advance(31'000);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOAD_EXTERNAL_LIBRARY));

    KrDataManager::gi()->localStores->saveExternalLibraryLocalStoreData({{"version.txt", bytesOf("12")}});
    client.screens().addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    // The host is still silent, so a screen that closes this soon can't have waited for an answer.
    client.loop.advance(100);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOAD_EXTERNAL_LIBRARY));
}

/// The screen would lie over the login for ever.
TEST_F(AssetZipTest, aLogoutGivesItUp) {
    host.files["/resources/external/external.zip"] = makeZip({{"version.txt", "12"}});
    bool isHeard = false;
    client.screens().addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    client.screens().tell(SCR_LOAD_EXTERNAL_LIBRARY, "setCallback", Answer<>([&] { isHeard = true; }));
    // Comes before the loop has run, so the download is still under way.
    client.screens().returnToLogin->resetClient();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOAD_EXTERNAL_LIBRARY));
    client.loop.advance(1000);
    // The file was there to be fetched, yet the callback stays silent after the logout.
    EXPECT_FALSE(isHeard);
    // Unlike a failed download, one that was given up remains due for the next login.
    EXPECT_TRUE(assets.shouldLoadExternalLibrary());
}

} // namespace
