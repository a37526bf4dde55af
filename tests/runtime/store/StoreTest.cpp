/*
 * Keeps stores in a temporary folder and checks what is on the disk after they were changed,
 * flushed, damaged, encrypted or written by someone else. The tests play a new start of the
 * program with restart(), which writes the open stores that have changed and forgets them, so that
 * the next open() reads the file. Errors go through a hook into a string. A store that was opened
 * before a restart is no longer the one that open() gives out.
 */
#include "runtime/store/Store.h"
#include "runtime/base/Turn.h"
#include "runtime/store/SafeFile.h"
#include "runtime/store/TemporaryFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

namespace {

class StoreTest : public testing::Test {
protected:
    StoreTest() {
        restart();
        setErrorHook([this](std::exception_ptr error) { errors += describeError(error) + "\n"; });
    }
    // The hook stays until the last stores are written, as that can still fail. Then it has to go,
    // because it holds a pointer to this object.
    ~StoreTest() override {
        restart();
        setErrorHook({});
    }

    void restart() { Store::useFolder(folder); }

    // The order of the names is up to the file system.
    std::vector<std::string> files() {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().filename());
        return names;
    }
    // A file that can't be read makes value() throw, which fails the test.
    std::string contentOf(const std::string& file) {
        auto bytes = readFile(folder / file).value();
        return {bytes.begin(), bytes.end()};
    }

    TemporaryFolder folder;
    std::string errors;
};

TEST_F(StoreTest, remembersWhatWasNeverFlushed) {
    Value content = Value::object({{"zip", Value::bytes({1, 2})}, {"users", Value::object({{"7", Value::list({1, "two", nullptr})}})}});
    Ref<Store> store = Store::open("../net/some where");
    EXPECT_EQ(Store::open("../net/some where"), store);
    store->data = content;
    // A store that gets no data leaves no file, so the list below has one name only.
    Store::open("untouched");

    restart();
    // Dots, slashes and blanks are written as %2E, %2F and %20, so a name with "../" can't lead
    // out of the folder.
    EXPECT_THAT(files(), testing::ElementsAre("%2E%2E%2Fnet%2Fsome%20where.store"));
    Ref<Store> again = Store::open("../net/some where");
    EXPECT_FALSE(again == store);
    EXPECT_TRUE(again->data.isSame(content));
}

TEST_F(StoreTest, canFailAtTheProgramsEnd) {
    // Runs in a process of its own. A plain file takes the folder's place, so the store that is
    // still open can't be written at exit. The failure must go to the error output, where "store
    // session" is looked for, and not to the hook, whose abort() would spoil the exit code 0.
    const auto end = [this] {
        Store::open("session")->data.set("name", "ours");
        std::filesystem::remove_all(folder.path());
        std::ofstream(folder.path()) << "no folder any more";
        setErrorHook([](std::exception_ptr) { std::abort(); });
        std::exit(0);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "store session");
}

TEST_F(StoreTest, leavesWhatAnotherProgramHasWritten) {
    Ref<Store> store = Store::open("session");
    EXPECT_FALSE(store->isOthers());
    store->data.set("name", "ours");
    store->flush();
    EXPECT_FALSE(store->isOthers());

    const std::filesystem::path file = folder / "session.store";
    // A file time one second later looks as if another program had written the file.
    std::filesystem::last_write_time(file, std::filesystem::last_write_time(file) + std::chrono::seconds(1));
    EXPECT_TRUE(store->isOthers());
    // Leaving empties the store in memory and keeps it from being written, so the restart finds
    // "ours" still in the file.
    store->leave();
    EXPECT_EQ(store->data.size(), 0);

    restart();
    EXPECT_EQ(Store::open("session")->data["name"], "ours");
}

TEST_F(StoreTest, leavesWhatAnotherProgramHasBegunMeanwhile) {
    Store::open("others")->data.set("name", "theirs");
    Store::open("others")->flush();
    for (const auto open : {Store::open, Store::openProtected}) {
        // The store is opened while it has no file; the file comes from elsewhere afterwards. The
        // restart must not write the empty store over it.
        open("session");
        std::filesystem::copy_file(folder / "others.store", folder / "session.store");
        restart();
        EXPECT_EQ(Store::open("session")->data["name"], "theirs");
        std::filesystem::remove(folder / "session.store");
        // The store that was read has not changed, so this writes nothing. Otherwise copy_file
        // would throw in the second round, as it doesn't replace a file.
        restart();
    }
}

TEST_F(StoreTest, withoutAFolderOfTheUsersItHasAPrivateOneForThisRun) {
    const char* before = std::getenv("XDG_DATA_HOME");
    // The text is copied because setenv may make the pointer invalid. Later the pointer is only
    // compared with null.
    const std::string home = before ? before : "";
    // No folder can be made below /dev/null, so the store has to find another place. Only the
    // owner may enter that one, and it is gone once a lasting folder is in use.
    setenv("XDG_DATA_HOME", "/dev/null", true);
    Store::useFolder({});
    EXPECT_FALSE(Store::isLasting());
    const std::filesystem::path place = Store::folder();
    EXPECT_EQ(std::filesystem::status(place).permissions(), std::filesystem::perms::owner_all);
    Store::open("a")->data.set("key", "value");
    EXPECT_EQ(Store::open("a")->flush(), std::nullopt);
    restart();
    EXPECT_TRUE(Store::isLasting());
    EXPECT_FALSE(std::filesystem::exists(place));
    before ? setenv("XDG_DATA_HOME", home.c_str(), true) : unsetenv("XDG_DATA_HOME");
}

TEST_F(StoreTest, keepsItsDataWhenWritingFails) {
    Ref<Store> store = Store::open("a");
    store->data.set("key", "old");
    EXPECT_EQ(store->flush(), std::nullopt);
    // New content goes into "a.store.new" first, and a folder of that name blocks it. The old file
    // stays whole and the new value stays in memory, until the restart can write it.
    std::filesystem::create_directory(folder / "a.store.new"); // nothing can be written in its place
    store->data.set("key", "new");
    EXPECT_NE(store->flush(), std::nullopt);
    EXPECT_EQ(store->data["key"], "new");
    EXPECT_THAT(contentOf("a.store"), testing::HasSubstr("old"));

    std::filesystem::remove(folder / "a.store.new");
    restart();
    EXPECT_EQ(Store::open("a")->data["key"], "new");
}

TEST_F(StoreTest, setsDamagedFilesAside) {
    Store::open("a")->data.set("key", "value");
    restart();
    std::string whole = contentOf("a.store"), aside = "a.store.damaged";
    int number = 1;
    // An empty file, one that lacks its last byte, one with a byte too many, and one of another
    // kind.
    for (std::string damaged : {std::string(), whole.substr(0, whole.size() - 1), whole + "x", std::string("{}")}) {
        errors.clear();
        std::ofstream(folder / "a.store") << damaged;
        EXPECT_EQ(Store::open("a")->data.size(), 0u);
        EXPECT_NE(errors, "");
        // The list holds what was set aside since the last restart: one file, though the copies of
        // earlier rounds are still in the folder.
        EXPECT_EQ(Store::putAside(), std::vector{folder / aside});
        restart();
        EXPECT_EQ(contentOf(aside), damaged) << "an earlier copy stays";
        // The names go on with "a.store.damaged2", then 3 and 4.
        aside = "a.store.damaged" + std::to_string(++number);
    }
}

TEST_F(StoreTest, encryptsWhatIsProtected) {
    Store::open("a")->data.set("id", "secret");
    restart();
    EXPECT_EQ(Store::openProtected("a")->data["id"], "secret"); // from a time when it was not protected
    restart();
    EXPECT_THAT(contentOf("a.store"), testing::Not(testing::HasSubstr("secret")));
    for (const char* file : {"a.store", "installation.key"}) {
        EXPECT_EQ(std::filesystem::status(folder / file).permissions(), std::filesystem::perms(0600)) << file;
    }

    Store::open("a")->data.set("more", 1); // stays protected
    restart();
    EXPECT_THAT(contentOf("a.store"), testing::Not(testing::HasSubstr("secret")));
    EXPECT_EQ(Store::openProtected("a")->data["id"], "secret");

    // The store is written and forgotten before its key goes, so the next open() meets an
    // encrypted file that it can't read. It starts empty and the file is set aside like a damaged
    // one.
    restart();
    std::filesystem::remove(folder / "installation.key");
    EXPECT_EQ(Store::openProtected("a")->data.size(), 0u);
    EXPECT_THAT(files(), testing::Contains("a.store.damaged"));
}

} // namespace
