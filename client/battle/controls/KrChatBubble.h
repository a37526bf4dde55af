#pragma once

#include "client/common/KrBaseClass.h"

/// What a mech says, above its head.
class KrChatBubble final : public KrBaseClass {
public:
    void initialize();
    void showNewMessage(std::string_view text); ///< markup counts: texts of others have to be escaped
    void onEnterFrameTrigger(Point anchor);
    void closeMessage(bool immediately = false);
    bool messageActive() const;
};
