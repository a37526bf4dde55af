#pragma once

#include "client/common/KrClip.h"
#include "client/kit/lists/TileHandler.h"

#include <vector>

class KrButtonCore;
class KrItem;

/// Colours are hexadecimal texts such as "0099FF"; "" is none, and black can't be had.
struct KrTileListItemLook {
    std::string_view backgroundColor = {};
    std::string_view frontColor = {}; ///< over the picture
    std::string_view lineFrameColor = {};
    double cornerSize = 0;
};

/// A cell of a tile list: a picture in a box with colours, frame, marker and highlight.
class KrTileListItem : public KrClip {
public:
    struct Handlers {
        TileHandler click, down, up, over, out;
    };

    KrTileListItem();
    ~KrTileListItem() override;
    void initialize(double width, double height, const Ref<KrItem>& item, const KrTileListItemLook& look = {},
                    const Handlers& handlers = {}, bool runAsMobile = true);
    virtual void removeMe();

    int32_t tileID = -1;            ///< its place in the list, kept by the list
    int64_t tileListItemID() const; ///< of the picture, else the one that was set
    void setTileListItemID(int64_t id) { _tileListItemID = id; }
    const Ref<KrItem>& item() const { return _item; }
    void changeItem(const Ref<KrItem>& item);
    void setItemTint(double amount);                                        ///< darkens the picture
    const Ref<KrButtonCore>& clickableObject() const { return buttonCore; } ///< for the tutorial
    Ref<KrButtonCore> buttonCore;
    Ref<Container> mcMouseHitArea;
    std::vector<Ref<Clip>> itemsThatNeedsAddingAndRemoving; ///< shown while the cell is in view

    void enableMe();
    void disableMe(bool showOverlay);
    bool isEnabled() const { return _enabled; }
    void addDisabledEffect();
    void removeDisabledEffect();
    void addAllListeners();
    void removeAllListeners();
    void enableMouseUpWhileDisabled();
    void enableMouseOverAndOutWhileDisabled();
    void enableMouseOverEffect();
    void disableMouseOverEffect();
    void changeMouseOverEffect(const Ref<Container>& overlay);
    void showMe() { setVisible(true); }
    void hideMe() { setVisible(false); }

    void addLineFrame(std::string_view colour, double inset, double alpha, bool chamfered);
    void addMarker(const Ref<Clip>& marker);
    void removeMarker();
    void activateAnimatedMarker(std::string_view type, uint32_t delayFrames = 0); ///< "special" or "regular"
    void deactivateAnimatedMarker();

private:
    class Highlight;

    Handler<> relay(const TileHandler& handler);
    void createOverlays(double cornerSize);

    int64_t _tileListItemID = -1;
    double _width = 0;
    double _height = 0;
    Ref<KrItem> _item;
    Ref<Container> _itemHolder, _mouseOverEffect, _lineFrame;
    Ref<Clip> _marker;
    Ref<Highlight> _highlight;
    bool _enabled = true;
    bool _runAsMobile = true;
};
