#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

class Value;

/// The news that the server sends.
class KrNewsHandler final : public Object {
public:
    void setNews(const Value&, const Value&) { unbuilt("KrNewsHandler.setNews"); }
    bool hasNewNews() const { return unbuilt("KrNewsHandler.hasNewNews"); }
    void newsDisplayed() { unbuilt("KrNewsHandler.newsDisplayed"); }
    void resetNewsDisplayedThisSession() { unbuilt("KrNewsHandler.resetNewsDisplayedThisSession"); }
};
