#pragma once

#include "client/common/KrClip.h"

class PictureNode;

/// A small text on a picture, such as a level or a count, kept as a picture itself.
class TextHolder final : public KrClip {
public:
    TextHolder();
    ~TextHolder() override;
    void setText(std::string_view text);
    const std::string& text() const;
    Clip* mcIcon = optionalChild("mcIcon");

private:
    void draw();

    TextField& textField = child("textField");
    Ref<PictureNode> _picture;
};
