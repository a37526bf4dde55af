/*
 * Measures and draws a box of text, and changes its text, formats and size by code. A change that
 * may move letters goes through reshape, which drops the kept layout; whatever needs a measure
 * next gets a new one from layout(). Changed colours of the box only report a new look. Callers
 * speak in the coordinates of the box, and textOrigin leads from there to those of the layout,
 * with the margin and the scrolling taken in.
 */
#include "runtime/text/TextField.h"

#include "runtime/display/Cairo.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextFieldState.h"

namespace {
constexpr double CARET_WIDTH = 2;
constexpr Colour CARET_COLOUR = 0xFFB23E;
constexpr Colour SELECTION_COLOUR = 0xB4510F;

void fill(cairo_t* cairo, const Rect& box, Colour colour) {
    cairo_set_source_rgb(cairo, channel(colour, 16), channel(colour, 8), channel(colour, 0));
    cairo_rectangle(cairo, box.x, box.y, box.width, box.height);
    cairo_fill(cairo);
}

void frame(cairo_t* cairo, const Rect& box, Colour colour) {
    cairo_rectangle(cairo, 1, 1, box.width - 2, box.height - 2); // the hole
    cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
    fill(cairo, box, colour);
}
} // namespace

TextField::TextField() : _state(std::make_unique<State>(*this)) { setFlag(IS_NO_SKIN, true); }

// Stands here because the unique_ptr can only delete a State whose definition is known.
TextField::~TextField() = default;

// Text and formats.

const std::string& TextField::text() const { return _state->text.text(); }

int TextField::length() const { return _state->text.length(); }

void TextField::setText(std::string_view text) {
    StyledText changed;
    changed.append(text, _state->defaultFormat);
    _state->replaceText(std::move(changed));
}

void TextField::setMarkup(std::string_view markup) {
    StyledText changed;
    ::appendMarkup(changed, markup, _state->defaultFormat);
    _state->replaceText(std::move(changed));
}

void TextField::appendText(std::string_view text) {
    StyledText changed = _state->text;
    changed.append(text, _state->defaultFormat);
    _state->replaceText(std::move(changed));
}

void TextField::appendMarkup(std::string_view markup) {
    StyledText changed = _state->text;
    ::appendMarkup(changed, markup, _state->defaultFormat);
    _state->replaceText(std::move(changed));
}

/// The game sets many texts again without a change; those shall cost neither layout nor painting.
void TextField::State::replaceText(StyledText changed) {
    // Runs are compared along with the letters, so the same words in another format do count as a
    // change.
    if (changed == text) return;
    text = std::move(changed);
    caret = anchor = text.length();
    givesWay = false;
    reshape();
}

const TextFormat& TextField::defaultFormat() const { return _state->defaultFormat; }

void TextField::setDefaultFormat(const TextFormat& format) {
    _state->defaultFormat.apply(format);
    // Text that is already there keeps its formats. Only an empty field is laid out by the default
    // one, which gives its single row a height.
    if (length() == 0) _state->reshape();
}

TextFormat TextField::format(int begin, int end) const {
    if (length() == 0) return _state->defaultFormat;
    begin = std::clamp(begin, 0, length() - 1);
    // The range is widened to at least one character, since a format can only be read from a run.
    return _state->text.format(begin, end < 0 ? length() : std::clamp(end, begin + 1, length()));
}

void TextField::setFormat(const TextFormat& format, int begin, int end) {
    begin = std::clamp(begin, 0, length());
    end = end < 0 ? length() : std::clamp(end, begin, length());
    if (_state->text.setFormat(format, begin, end)) _state->reshape();
}

// The order matters: fitting the box measures the text, so the old layout has to be gone by then,
// and how far the field can scroll depends on the fitted box.
void TextField::State::reshape() {
    keptLayout.reset();
    fitBox();
    scrollIntoBox();
}

void TextField::State::scrollIntoBox() {
    // A field that isn't scrolled skips lastFirstRow, which would force a layout that perhaps
    // nobody needs yet.
    if (firstRow > 0) firstRow = std::min(firstRow, field.lastFirstRow());
    if (hasFocus) showCaret();
    field.changed(Change::Look);
}

// The box.

void TextField::setWidth(double width) { _state->setBox(width / std::abs(scaleX()), _state->height); }

void TextField::setHeight(double height) { _state->setBox(_state->width, height / std::abs(scaleY())); }

void TextField::State::setBox(double newWidth, double newHeight) {
    // A scale of 0 makes setWidth and setHeight divide by zero. The sum is finite only if both
    // numbers are, so one test refuses infinity and NaN in either.
    if (!std::isfinite(newWidth + newHeight) || (newWidth == width && newHeight == height)) return;
    const bool breaksAnew = wraps && newWidth != width;
    width = std::max(newWidth, 0.0);
    height = std::max(newHeight, 0.0);
    if (breaksAnew) return reshape();
    // Where no row wraps, the breaks don't depend on the width. The layout stays and only learns
    // the new width, by which it aligns its rows.
    if (keptLayout) keptLayout->setBoxWidth(width - 2 * MARGIN);
    scrollIntoBox();
}

bool TextField::isMultiline() const { return _state->isMultiline; }

void TextField::setMultiline(bool multiline) { _state->isMultiline = multiline; }

bool TextField::wraps() const { return _state->wraps; }

void TextField::setWraps(bool wraps) {
    if (std::exchange(_state->wraps, wraps) != wraps) _state->reshape();
}

std::optional<Align> TextField::autoSize() const { return _state->autoSize; }

void TextField::setAutoSize(std::optional<Align> anchor) {
    _state->autoSize = anchor;
    _state->fitBox();
}

void TextField::State::fitBox() {
    if (!autoSize) return;
    const double oldWidth = width;
    setBox(wraps ? width : layout().width() + 2 * MARGIN, layout().height() + 2 * MARGIN);
    // The share of the lost width by which the box moves to the right. If it shrinks from 100 to
    // 60, Right moves it by 40, so that its right edge stays, Centre by 20, and the others not at
    // all. The matrix turns this into the parent's coordinates, also for a scaled or rotated
    // field.
    const double toTheLeft = *autoSize == Align::Right ? 1 : *autoSize == Align::Centre ? 0.5 : 0;
    field.setPosition(field.matrix().apply(Point{(oldWidth - width) * toTheLeft, 0}));
}

void TextField::setBackground(std::optional<Colour> colour) {
    _state->background = colour;
    changed(Change::Look);
}

void TextField::setBorder(std::optional<Colour> colour) {
    _state->border = colour;
    changed(Change::Look);
}

bool TextField::isEmbedded() const { return _state->isEmbedded; }

void TextField::setEmbedded(bool embedded) { _state->isEmbedded = embedded; }

// Measures.

const TextLayout& TextField::State::layout() const {
    if (keptLayout) return *keptLayout;
    StyledText points;
    if (isMasked) {
        std::string shown;
        // One point for each character keeps positions in the layout equal to those in the text,
        // so caret and selection work without conversion.
        for (int i = 0; i < text.length(); ++i) shown += "•";
        points.append(shown, field.format(0, 1));
    }
    keptLayout = std::make_unique<TextLayout>(isMasked ? points : text, defaultFormat, width - 2 * MARGIN, wraps);
    return *keptLayout;
}

Point TextField::State::textOrigin() const { return {MARGIN - scrolled, MARGIN - layout().rows()[size_t(firstRow)].top}; }

double TextField::textWidth() const { return _state->layout().width(); }

double TextField::textHeight() const { return length() == 0 ? 0 : _state->layout().height(); }

int TextField::rowCount() const { return int(_state->layout().rows().size()); }

double TextField::rowHeight(int row) const { return _state->layout().rows().at(size_t(row)).pitch; }

bool TextField::breaksWords() const { return _state->layout().breaksWords(); }

std::string TextField::rowText(int row) const {
    const TextLayout::Row& asked = _state->layout().rows().at(size_t(row));
    return _state->text.part(asked.begin, asked.end);
}

int TextField::rowOf(int position) const { return _state->layout().rowOf(position); }

Rect TextField::characterBounds(int position) const {
    const Rect box = _state->layout().characterBounds(std::clamp(position, 0, length()));
    return {box.x + _state->textOrigin().x, box.y + _state->textOrigin().y, box.width, box.height};
}

int TextField::positionAt(Point own) const {
    const Point origin = _state->textOrigin();
    return contentIsHitBy(own) ? _state->layout().characterAt({own.x - origin.x, own.y - origin.y}) : -1;
}

std::string TextField::linkAt(Point own) const {
    const int position = positionAt(own);
    // A position that was found means that the text isn't empty, as runAt requires.
    return position < 0 ? "" : _state->text.runAt(position).link;
}

int TextField::firstVisibleRow() const { return _state->firstRow; }

void TextField::setFirstVisibleRow(int row) {
    row = std::clamp(row, 0, lastFirstRow());
    if (std::exchange(_state->firstRow, row) != row) changed(Change::Look);
}

int TextField::lastFirstRow() const {
    const auto& rows = _state->layout().rows();
    constexpr double TOLERANCE = 0.5;
    const double shown = _state->height - State::MARGIN + TOLERANCE; // the last row may stand on the lower margin
    // What must be scrolled away above the first row. With a layout 120 high, rows of 12 and a box
    // of 44, 42.5 are shown and 77.5 hidden; the first row that begins at or below that is number
    // 7, at 84. If none does, the last row is the answer.
    const double hidden = _state->layout().height() - shown;
    const auto first = std::find_if(rows.begin(), rows.end() - 1, [&](const TextLayout::Row& row) { return row.top >= hidden; });
    return int(first - rows.begin());
}

double TextField::sizeForOneRow(double width, double smallest) const {
    const double own = *format(0, 1).size;
    if (wraps() || own <= smallest) return own;
    double natural = textWidth();
    // The sizes differ within the text, so a copy is measured with all of it in the size of its
    // first character.
    if (!format().size) {
        StyledText even = _state->text;
        even.setFormat({.size = own}, 0, length());
        natural = TextLayout(even, _state->defaultFormat, 0, false).width();
    }
    // Letters are measured without regard to pixels: their width follows their size exactly, and the result needs no second look.
    constexpr double TOLERANCE = 0.01;
    const double room = width - 2 * State::MARGIN + TOLERANCE;
    // At size 20 and 120 wide, a text for a box of 104 has room for 100.01. That asks for size
    // 16.67, so 3.33 is rounded up to 4 steps, and at 16 the text is 96 wide.
    const double steps = natural > room ? std::ceil(own - own * room / natural) : 0;
    return std::max(own - steps, smallest);
}

// The display.

Rect TextField::contentBounds(const Matrix& matrix, Outlines) const { return matrix.apply(Rect{0, 0, _state->width, _state->height}); }

bool TextField::contentIsHitBy(Point own) const { return Rect{0, 0, _state->width, _state->height}.contains(own); }

void TextField::drawContent(cairo_t* cairo) const {
    const Rect box{0, 0, _state->width, _state->height};
    const TextLayout& layout = _state->layout();
    const Point origin = _state->textOrigin();
    cairo_save(cairo);
    if (_state->background) fill(cairo, box, *_state->background);
    if (_state->border) frame(cairo, box, *_state->border);
    cairo_rectangle(cairo, 0, 0, box.width, box.height);
    cairo_clip(cairo);
    cairo_translate(cairo, origin.x, origin.y);
    if (_state->hasFocus)
        for (const Rect& selected : layout.boxes(_state->selectionBegin(), _state->selectionEnd())) fill(cairo, selected, SELECTION_COLOUR);
    // The last argument is the lower edge of the box in the layout's coordinates. With the first
    // shown row at 84 the origin is -82, so a box of 44 ends at 126, and rows from there on are
    // skipped.
    layout.draw(cairo, _state->firstRow, box.height - origin.y);
    if (_state->showsCaret) {
        const Rect caret = layout.caretBounds(_state->caret);
        fill(cairo, {caret.x - CARET_WIDTH / 2, caret.y, CARET_WIDTH, caret.height}, CARET_COLOUR);
    }
    cairo_restore(cairo);
}
