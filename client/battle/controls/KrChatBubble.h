#pragma once

#include "client/common/KrBaseClass.h"

/// What a mech says, above its head. It closes by itself, later when there is more to read.
class KrChatBubble final : public KrBaseClass {
public:
    void initialize();
    void showNewMessage(std::string_view text); ///< markup counts: texts of others have to be escaped
    void onEnterFrameTrigger(Point anchor);     ///< every tick while it is active; it stands on that point
    void closeMessage(bool immediately = false);
    bool messageActive() const { return _isClosing || !txtMessage.text().empty(); }

private:
    void setBackground(double width, double height);

    Container& mcBackground = child("mcBackground");
    TextField& txtMessage = child("txtMessage");
    Clip& mcArrow = child("mcArrow");
    double _width = 0, _height = 0;
    bool _isClosing = false;
    int32_t _closesIn = 0; // ticks
};
