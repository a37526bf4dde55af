#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"

class Value;

/// The news that the server sends.
class KrNewsHandler final : public ManagerArea {
public:
    void forgetPlayer() override { unbuilt("KrNewsHandler.forgetPlayer"); }
    void setNews(const Value&, const Value&) { unbuilt("KrNewsHandler.setNews"); }
    bool hasNewNews() const { return unbuilt("KrNewsHandler.hasNewNews"); }
    void newsDisplayed() { unbuilt("KrNewsHandler.newsDisplayed"); }
};
