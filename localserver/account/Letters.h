#pragma once

#include "localserver/ServerArea.h"

/// Letters to the support. Nobody answers them here; the last ones lie in the records under "letters".
class Letters final : public ServerArea {
public:
    using ServerArea::ServerArea;
    bool take(const Value::Bytes& letter); ///< false for something else
};
