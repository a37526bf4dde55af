#pragma once

#include "runtime/display/PaintedNode.h"
#include "runtime/display/Painter.h"

#include <optional>

/// Draws nodes with their effects into a part of a target. In a painter's hands it uses and makes kept pictures.
class Painter::Brush {
public:
    /// A paint of the stage that is going on.
    struct Session {
        uint32_t time; // counts paints
        PixelBox window;
        std::vector<PixelBox> unsettled; // where moving nodes are shown from pictures that don't fit exactly
    };
    struct Look {
        double alpha = 1;
        Blend blend = Blend::Normal;
        ColourChange colours;
    };

    /// `scale`: pixels in a unit of the stage, which filters count in.
    Brush(cairo_t* cairo, const PixelBox& area, double scale, Session* session = nullptr)
        : _cairo(cairo), _area(area), _scale(scale), _session(session) {}

    void drawShown(const Node& node, const Matrix& parent); ///< as its parent shows it
    void draw(const Node& node, const Matrix& matrix, const Look& look);

    // Where nodes leave pixels: in their own coordinates, and in those of their parent. Hidden ones and masks leave none.
    static bool isShown(const Node& node);
    static Ink inkOf(const Node& node);
    static Ink shownInk(const Node& node, const Ink& own);
    static PixelBox hiddenBy(const Rect& cover, const Matrix& toTarget); ///< what nothing shines through

private:
    void drawUnmasked(const Node& node, const Matrix& matrix, const Look& look);
    bool drawFaded(const Node& node, const Matrix& matrix, double alpha);
    void drawContent(const Node& node, const Matrix& matrix);
    void drawShapes(const Node& mask, const Matrix& matrix);
    void show(const Layer& layer, const Matrix& way, const Look& look);
    Layer render(const Node& node, const Matrix& matrix, const PixelBox& box, const ColourChange& colours) const;
    template<class Content> Layer drawLayer(const PixelBox& box, Content content) const;
    PixelBox pixelsOf(const Node& node, const Matrix& matrix) const;
    const Node* coverIn(const Node& node, const Matrix& matrix) const;
    const KeptPicture* keptPicture(const Node& node, const Matrix& matrix);
    void keep(const Node& node, const Matrix& matrix, bool isRough, const PixelBox& needed);
    bool isWorthKeeping(const Node& node, const Matrix& matrix, double area) const;

    cairo_t* _cairo;
    PixelBox _area;
    double _scale;
    Session* _session;
    bool _isKeeping = false; // draws a picture that will be kept
    bool _mayBeRough = true; // pictures of moving nodes needn't fit exactly
};
