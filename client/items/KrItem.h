#pragma once

#include "client/common/KrClip.h"

class PictureNode;

/// How a picture stands in its box.
struct KrItemLook {
    double padding = 0;      ///< of picture and background in the box; they grow by a negative one
    double innerPadding = 0; ///< of the picture alone, in its own units
    bool centre = false;     ///< on the origin instead of in the box
    Ref<Clip> background;    ///< made square behind the picture
};

/// A picture fitted into a box, with a background and overlays. Lists use it for items, players, replays and much else.
class KrItem final : public KrClip {
public:
    KrItem();
    ~KrItem() override;
    /// Without a box, of width 0, the picture keeps its size, and its origin lies half its size left of and above this one's.
    void initialize(int64_t ID, double width, double height, const Ref<Clip>& picture, const KrItemLook& look = {});
    void removeMe(); ///< with all it shows

    int64_t ID() const { return _ID; } ///< whatever the caller chose; -1 or 0 when it has none
    Ref<Clip> itemGrp;                 ///< the picture
    Ref<Clip> overItemGrp1, overItemGrp2;
    Ref<Clip> backgroundMC;
    // These are stretched over the box.
    void addOverItemGrp1(const Ref<Clip>& clip);
    void addOverItemGrp2(const Ref<Clip>& clip);
    void addBg(const Ref<Clip>& clip); ///< behind everything

    /// Draws texts and other things into one picture on the target; they leave the display.
    void createAssetsBitmap(const std::vector<TextField*>& texts, const std::vector<Node*>& assets, Container& target,
                            bool enlarge = false);
    void convertMeIntoBitmap(bool enlarge = false); ///< shows a picture of itself instead of the live one

private:
    void placeHolder();
    void stretch(Clip& clip) const;
    Point corner() const { return _isCentred ? Point{-_width / 2, -_height / 2} : Point{}; } // of the box

    int64_t _ID = 0;
    double _width = 0;
    double _height = 0;
    bool _isCentred = false;
    const Ref<Container> _imageHolder;
    Ref<PictureNode> _assetsBitmap, _itemGlobalBitmap;
};
