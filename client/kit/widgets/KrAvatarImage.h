#pragma once

#include "runtime/display/Clip.h"

class Picture;

/// A player's picture from the web, empty until it has arrived.
class KrAvatarImage final : public Clip {
public:
    void initialize(uint32_t avatarID, std::string_view url, double width, double height);
    void setAvatarImage(const Ref<Picture>& picture); ///< it has arrived
    void removeMe();

private:
    double _width = 0, _height = 0;
    bool _removed = false;
};
