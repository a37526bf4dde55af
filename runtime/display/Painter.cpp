#include "runtime/display/Painter.h"

#include "runtime/display/Cairo.h"
#include "runtime/display/Drawing.h"
#include "runtime/display/Stage.h"

/// Draws nodes one after another, without keeping anything.
struct Painter::Brush {
    cairo_t* cairo;

    void drawShown(const Node& node) {
        if (!node.isVisible() || node.hasFlag(Node::IS_MASK) || node.alpha() <= 0) return;
        const cairo_matrix_t matrix = toCairo(node.matrix());
        const bool isOverlay = node.effects().blend == Blend::Overlay;
        cairo_save(cairo);
        cairo_transform(cairo, &matrix);
        if (node.alpha() < 1 || isOverlay) {
            cairo_push_group(cairo);
            draw(node);
            cairo_pop_group_to_source(cairo);
            cairo_set_operator(cairo, isOverlay ? CAIRO_OPERATOR_OVERLAY : CAIRO_OPERATOR_OVER);
            cairo_paint_with_alpha(cairo, node.alpha());
        } else {
            draw(node);
        }
        cairo_restore(cairo);
    }

    void draw(const Node& node) {
        if (!node.mask()) return drawInside(node);
        cairo_push_group(cairo);
        drawInside(node);
        const Pattern content(cairo_pop_group(cairo));
        cairo_push_group_with_content(cairo, CAIRO_CONTENT_ALPHA);
        const cairo_matrix_t matrix = toCairo(node.mask()->matrixTo(&node));
        cairo_transform(cairo, &matrix);
        node.maskKind() == MaskKind::Shape ? drawMask(*node.mask()) : drawInside(*node.mask());
        const Pattern mask(cairo_pop_group(cairo));
        cairo_set_source(cairo, content.get());
        cairo_mask(cairo, mask.get());
    }

    void drawInside(const Node& node) {
        node.drawContent(cairo);
        if (const auto* container = dynamic_cast<const Container*>(&node))
            for (const auto& child : container->children()) drawShown(*child);
    }

    void drawMask(const Node& node) {
        if (const Drawing* shapes = node.shapes())
            shapes->drawMask(cairo);
        else
            node.drawContent(cairo);
        const auto* container = dynamic_cast<const Container*>(&node);
        if (!container) return;
        for (const auto& child : container->children()) {
            const cairo_matrix_t matrix = toCairo(child->matrix());
            cairo_save(cairo);
            cairo_transform(cairo, &matrix);
            drawMask(*child);
            cairo_restore(cairo);
        }
    }
};

void Painter::drawNode(const Node& node, cairo_surface_t* target, const Matrix& matrix, bool smooth) {
    const Context cairo(cairo_create(target));
    const cairo_matrix_t start = toCairo(matrix);
    cairo_set_matrix(cairo.get(), &start);
    cairo_set_antialias(cairo.get(), smooth ? CAIRO_ANTIALIAS_DEFAULT : CAIRO_ANTIALIAS_NONE);
    Brush{cairo.get()}.draw(node);
}

struct Painter::State {
    Stage& stage;
    Surface surface;
    Figures figures;
};

Painter::Painter(Stage& stage, int width, int height) : _state(new State{stage}) { resize(width, height); }

Painter::~Painter() = default;

void Painter::resize(int width, int height) {
    _state->surface.reset(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width, 1), std::max(height, 1)));
}

std::vector<Rect> Painter::paint() {
    const Context cairo(cairo_create(surface()));
    cairo_paint(cairo.get());
    drawNode(_state->stage, surface(), stageToWindow());
    const Rect whole{0, 0, double(cairo_image_surface_get_width(surface())), double(cairo_image_surface_get_height(surface()))};
    _state->figures.paintedPixels += uint64_t(whole.width * whole.height);
    return {whole};
}

cairo_surface_t* Painter::surface() const { return _state->surface.get(); }

Matrix Painter::stageToWindow() const {
    const double width = cairo_image_surface_get_width(surface());
    const double height = cairo_image_surface_get_height(surface());
    const double scale = std::min(width / STAGE_WIDTH, height / STAGE_HEIGHT);
    return {scale, 0, 0, scale, (width - scale * STAGE_WIDTH) / 2, (height - scale * STAGE_HEIGHT) / 2};
}

const Painter::Figures& Painter::figures() const { return _state->figures; }
