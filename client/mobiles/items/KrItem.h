#pragma once

#include "client/common/KrClip.h"

#include <vector>

class PictureNode;

/// How a picture stands in its box.
struct KrItemLook {
    double padding = 0;      ///< of picture and background in the box
    double innerPadding = 0; ///< of the picture alone
    bool centre = false;     ///< on the origin instead of in the box
    Ref<Clip> background;    ///< made square behind the picture
    bool runAsMobile = true;
};

/// A picture fitted into a box, with a background and overlays. Lists use it for items, players, replays and much else.
class KrItem final : public KrClip {
public:
    KrItem();
    ~KrItem() override;
    void initialize(int64_t ID, double width, double height, const Ref<Clip>& picture, const KrItemLook& look = {}); ///< width 0: no box
    void removeMe(); ///< and the pixels of its pictures

    int64_t ID() const { return _ID; } ///< whatever the caller chose; -1 or 0 when it has none
    Ref<Clip> itemGrp;                 ///< the picture
    Ref<Clip> overItemGrp1, overItemGrp2;
    Ref<Clip> backgroundMC;
    void addOverItemGrp1(const Ref<Clip>& clip);
    void addOverItemGrp2(const Ref<Clip>& clip);
    void addBg(const Ref<Clip>& clip); ///< behind everything

    /// Draws texts and other things into one picture on the target; they leave the display.
    void createAssetsBitmap(const std::vector<TextField*>& texts, const std::vector<Node*>& assets, Container& target,
                            bool enlarge = false);
    void convertMeIntoBitmap(bool enlarge = false);

private:
    int64_t _ID = 0;
    double _width = 0;
    double _height = 0;
    KrItemLook _look;
    Ref<Container> _imageHolder;
    Ref<PictureNode> _assetsBitmap, _itemGlobalBitmap;
};
