#pragma once

#include "client/common/Singleton.h"
#include "client/common/Unbuilt.h"

#include <string_view>

/// Keeps the session alive while the player does something.
class KrvSessionManager final : public Object, public Singleton<KrvSessionManager> {
public:
    void pythonFunctionCalled(std::string_view) { unbuilt("KrvSessionManager.pythonFunctionCalled"); } ///< a request was sent
};
