#pragma once

#include "client/common/ManagerArea.h"

#include <map>
#include <vector>

class Container;
class Node;
class PictureNode;
class TextField;

/// Pictures in the place of texts and other things that rarely change. What was drawn leaves the display and stays its screen's.
/// The glow " " is none, any other text a black outline for texts whose design has no effect of its own.
class ScreenBitmaps final : public ManagerArea {
public:
    ScreenBitmaps();
    ~ScreenBitmaps() override;

    // Kept under a key, which a newer picture takes over.
    void createTextBitmap(std::string_view key, TextField& field, std::string_view glow, Container& holder);
    void createMultipleTextsBitmap(std::string_view key, const std::vector<TextField*>& fields, std::string_view glow, Container& holder);
    void removeMultipleTextsBitmap(std::string_view key);

    Ref<PictureNode> createAssetsBitmap(const std::vector<Node*>& front, const std::vector<Node*>& back, double marginX, double marginY);

private:
    std::map<std::string, Weak<PictureNode>, std::less<>> _texts; // their screens hold them
};
