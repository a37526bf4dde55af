#pragma once

#include "client/common/KrBaseClass.h"

class Picture;
class PictureNode;

/// A player's picture from the web, empty until it has arrived.
class KrAvatarImage final : public KrBaseClass {
public:
    KrAvatarImage();
    ~KrAvatarImage() override;
    void initialize(uint32_t avatarID, std::string_view url, double width, double height);
    void setAvatarImage(const Ref<Picture>& picture); ///< it has arrived
    void removeMe();

private:
    Ref<PictureNode> _picture;
    Ref<Container> _sizer;
    bool _removed = false;
};
