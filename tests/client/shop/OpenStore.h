#pragma once

#include "runtime/device/MoneyStore.h"

/// While it lives, the platform's store sells for money. Nobody has bought anything yet.
struct OpenStore {
    struct Store final : MoneyStore {
        bool isSupported() const override { return true; }
    };
    OpenStore() { MoneyStore::use(make<Store>()); }
    ~OpenStore() { MoneyStore::use(nullptr); }
};
