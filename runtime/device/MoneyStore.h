#pragma once

#include "runtime/device/DeviceService.h"

/// The platform's store, which sells for money. It tells the game's server what was bought and by whom; the server delivers.
class MoneyStore : public DeviceService<MoneyStore> {
public:
    enum class Outcome { Bought, Canceled, Failed, NotAvailable };
    /// `buyer` is the account on the game's server that gets the product.
    virtual void buy(const std::string& /*product*/, uint32_t /*buyer*/, Answer<Outcome> outcome) {
        reply(std::move(outcome), Outcome::NotAvailable);
    }
};
