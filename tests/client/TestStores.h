#pragma once

#include "client/common/Singleton.h"
#include "runtime/store/Store.h"

/// The stores of a test, in a folder of their own that goes with it.
class TestStores {
public:
    TestStores() {
        char name[] = "/tmp/stores-XXXXXX";
        _folder = mkdtemp(name);
        restart();
    }
    ~TestStores() {
        restart();
        std::filesystem::remove_all(_folder);
    }
    /// As the next start of the program finds them.
    void restart() {
        forgetSingletons();
        Store::useFolder(_folder);
    }
    const std::filesystem::path& folder() const { return _folder; }

private:
    std::filesystem::path _folder;
};
