#pragma once

#include "client/common/Singleton.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

/// The stores of a test, in a folder of their own that goes with it.
class TestStores {
public:
    TestStores() { restart(); }
    ~TestStores() { restart(); }
    /// As the next start of the program finds them.
    void restart() {
        forgetSingletons();
        Store::useFolder(_folder);
    }
    const std::filesystem::path& folder() const { return _folder; }

private:
    TemporaryFolder _folder;
};
