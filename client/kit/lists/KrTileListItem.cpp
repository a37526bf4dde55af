/*
 * Builds one cell as a stack of layers and leaves the pointer to a button core that gets a
 * transparent area over them. initialize fixes the order from back to front: background, picture,
 * effect overlays, front colour, line frame, highlight and hit area. It has to run before the
 * methods that use these parts. Pointer events go from the core through relay to the given
 * handlers, with the cell's current place and ID, and the highlight runs on its own frame callback
 * until it is deactivated.
 */
#include "client/kit/lists/KrTileListItem.h"

#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/screens/KrScreensDirector.h"
#include "client/utils/ColourText.h"
#include "runtime/display/Graphics.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double INSET = 2, CORNER = 3, LINE = 2;
constexpr double FRONT_ALPHA = 0.3;

struct Overlay {
    Colour colour;
    double alpha;
};
constexpr Overlay DISABLED{0x000000, 0.7}, OVER{0xFFFFFF, 0.2}, PRESSED{0x7DE9EE, 0.2};

/// A box whose corners are cut.
std::array<Point, 8> chamfered(double width, double height, double inset, double corner) {
    // Runs clockwise from the left edge. A box of 100 by 80 with inset 2 and corner 3 starts at
    // (2, 5), (5, 2), (95, 2); a corner of 0 makes each pair of points one, which leaves a plain
    // rectangle.
    const double left = inset, top = inset, right = width - inset, bottom = height - inset;
    return {{{left, top + corner},
             {left + corner, top},
             {right - corner, top},
             {right, top + corner},
             {right, bottom - corner},
             {right - corner, bottom},
             {left + corner, bottom},
             {left, bottom - corner}}};
}
}

/// A green light that pulses over a cell.
class KrTileListItem::Highlight final : public Container {
public:
    Highlight(double width, double height) : _width(width), _height(height) {}

    void activate(std::string_view type, uint32_t delayFrames) {
        // A second call while the light is on changes nothing, neither type nor delay; deactivate
        // has to come first.
        if (std::exchange(_isActive, true)) return;
        _type = type;
        _delayFrames = delayFrames;
        everyFrame(this, &Highlight::step);
    }
    void deactivate() {
        stopEveryFrame(this, &Highlight::step);
        _isActive = false;
        _step = 0;
        graphics().clear();
    }

private:
    static constexpr double MAX_ALPHA = 0.3;
    static constexpr int STEPS = 30; // from dark to bright, and as many back

    void step() {
        if (_delayFrames > 0) {
            --_delayFrames;
            return;
        }
        _step = (_step + 1) % (2 * STEPS);
        // Rises and falls in a line over 60 frames: step 15 gives 0.15, step 30 the full 0.3, step
        // 45 again 0.15, and step 60 wraps to 0.
        draw(MAX_ALPHA * (STEPS - std::abs(_step - STEPS)) / STEPS);
    }
    void draw(double alpha) {
        graphics().clear();
        // Any other type draws nothing, though the steps go on.
        if (_type == "special")
            graphics().fill(GREEN, alpha).line(LINE, GREEN, 2 * alpha).polygon(chamfered(_width, _height, INSET, CORNER));
        else if (_type == "regular")
            graphics()
                .fill(GREEN, alpha)
                .rect(0, 0, _width, _height)
                .noFill()
                .line(0, GREEN, 2 * alpha)
                .rect(1, 1, _width - 2, _height - 2);
    }

    static constexpr Colour GREEN = 0x00FF00;
    double _width, _height;
    std::string _type;
    uint32_t _delayFrames = 0;
    int _step = 0;
    bool _isActive = false;
};

KrTileListItem::KrTileListItem() = default;
KrTileListItem::~KrTileListItem() = default;

void KrTileListItem::initialize(double width, double height, const Ref<KrItem>& item, const KrTileListItemLook& look,
                                const Handlers& handlers, bool runAsMobile) {
    _width = width;
    _height = height;
    _item = item;
    _runAsMobile = runAsMobile;
    _enabled = true;

    const auto addColour = [&](std::string_view colour, double alpha) {
        if (colourOf(colour) == 0) return;
        const auto shape = make<Container>();
        shape->graphics().fill(colourOf(colour), alpha).polygon(chamfered(width, height, INSET, CORNER));
        addChild(shape);
    };
    addColour(look.backgroundColor, 1);
    _itemHolder = make<Container>();
    if (item) _itemHolder->addChild(item);
    addChild(_itemHolder);

    // Made early because the button core needs it, but added last, so that no layer lies over it.
    mcMouseHitArea = make<Container>();
    mcMouseHitArea->graphics().fill(0, 0).rect(0, 0, width, height);
    buttonCore = make<KrButtonCore>();
    buttonCore->initialize(mcMouseHitArea,
                           {relay(handlers.click), relay(handlers.down), relay(handlers.up), relay(handlers.over), relay(handlers.out)},
                           runAsMobile);
    // Needs the button core, and comes before the front colour so that the overlays lie under it.
    createOverlays(look.cornerSize);

    addColour(look.frontColor, FRONT_ALPHA);
    _lineFrame = make<Container>();
    _lineFrame->setTakesInput(false);
    addChild(_lineFrame);
    addLineFrame(look.lineFrameColor, INSET, 1, true);
    _highlight = make<Highlight>(width, height);
    addChild(_highlight);
    addChild(mcMouseHitArea);
}

void KrTileListItem::createOverlays(double cornerSize) {
    // A cut longer than half a side would make the points cross. A cell of 90 by 40 with a
    // cornerSize of 30 gets min(30, 20) = 20, and a negative size becomes 0.
    const auto limit = [&](double side) { return cornerSize > side / 2 ? std::floor(side / 2) : cornerSize; };
    const double corner = std::max(0., std::min(limit(_width), limit(_height)));
    const auto create = [&](const Overlay& overlay) {
        auto shape = make<Container>();
        shape->graphics().fill(overlay.colour, overlay.alpha).polygon(chamfered(_width, _height, 0, corner));
        addChild(shape);
        return shape;
    };
    buttonCore->setDisabledEffect(create(DISABLED));
    // With runAsMobile only the disabled effect exists, and _mouseOverEffect stays null.
    if (_runAsMobile) return;
    _mouseOverEffect = create(OVER);
    buttonCore->setMouseOverEffect(_mouseOverEffect);
    buttonCore->setSelectedEffect(create(PRESSED));
}

Handler<> KrTileListItem::relay(const TileHandler& handler) {
    if (!handler) return {};
    // The tile ID is read when the event comes and not when the relay is made, since the list
    // renumbers its cells. While the director is busy the event is dropped, not put off.
    return {this, [this, handler] {
                if (!KrScreensDirector::isBusy()) handler(tileID, tileListItemID());
            }};
}

void KrTileListItem::removeMe() {
    if (_highlight) _highlight->deactivate();
    // This list and the two members below are emptied before their content is removed, so a second
    // call finds nothing left to do for them.
    for (const auto& clip : std::exchange(itemsThatNeedsAddingAndRemoving, {})) clip->removeFromParent();
    if (const auto core = std::exchange(buttonCore, nullptr)) core->removeMe();
    if (const auto item = std::exchange(_item, nullptr)) item->removeMe();
    removeFromParent();
}

// What it shows.

int64_t KrTileListItem::tileListItemID() const { return _item ? _item->ID() : _tileListItemID; }

void KrTileListItem::changeItem(const Ref<KrItem>& item) {
    if (_item) _item->removeMe();
    _item = item;
    // The holder keeps its layer, so the new picture comes in under the overlays, the frame and
    // the hit area.
    _itemHolder->addChild(item);
}

void KrTileListItem::setItemTint(double amount) {
    _item->changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(0, amount); });
}

void KrTileListItem::addLineFrame(std::string_view colour, double inset, double alpha, bool isChamfered) {
    // No colour wipes every frame drawn so far, while a colour adds a frame to those already
    // there.
    if (colourOf(colour) == 0) return _lineFrame->graphics().clear();
    _lineFrame->graphics()
        .noFill()
        .line(LINE, colourOf(colour), alpha)
        .polygon(chamfered(_width, _height, inset, isChamfered ? CORNER : 0));
}

void KrTileListItem::addMarker(const Ref<Clip>& marker) {
    _marker = marker;
    marker->setSize(width(), height());
    addChild(marker);
}

void KrTileListItem::removeMarker() {
    if (const auto marker = std::exchange(_marker, nullptr)) marker->removeFromParent();
}

void KrTileListItem::activateAnimatedMarker(std::string_view type, uint32_t delayFrames) { _highlight->activate(type, delayFrames); }
void KrTileListItem::deactivateAnimatedMarker() {
    if (_highlight) _highlight->deactivate();
}

// What the pointer may do.

void KrTileListItem::enableMe() {
    _enabled = true;
    setAlpha(1);
    buttonCore->enableMe();
}

void KrTileListItem::disableMe(bool showOverlay) {
    _enabled = false;
    buttonCore->disableMe(showOverlay);
}

void KrTileListItem::addDisabledEffect() { buttonCore->addDisabledEffect(); }
void KrTileListItem::removeDisabledEffect() { buttonCore->removeDisabledEffect(); }
void KrTileListItem::addAllListeners() { buttonCore->addAllListeners(); }
void KrTileListItem::removeAllListeners() { buttonCore->removeAllListeners(); }
void KrTileListItem::enableMouseUpWhileDisabled() { buttonCore->enableMouseUpWhileDisabled(); }
void KrTileListItem::enableMouseOverAndOutWhileDisabled() { buttonCore->enableMouseOverAndOutWhileDisabled(); }
void KrTileListItem::enableMouseOverEffect() { buttonCore->enableMouseOverEffect(); }
void KrTileListItem::disableMouseOverEffect() { buttonCore->disableMouseOverEffect(); }

void KrTileListItem::changeMouseOverEffect(const Ref<Container>& overlay) {
    if (_runAsMobile) return;
    _mouseOverEffect->removeFromParent();
    _mouseOverEffect = overlay;
    addChild(overlay);
    buttonCore->setMouseOverEffect(overlay);
    // Adding it again moves it back to the front, over the new overlay.
    addChild(mcMouseHitArea);
}
