/*
 * Breaks a StyledText into rows with Pango, then measures and draws them. Each stretch between two
 * new lines becomes a paragraph of its own, or several pieces if it wraps and has a very long
 * word, and addRows stacks the lines of these below each other. Rows count positions in characters
 * of the whole text, while Pango counts bytes within one paragraph; indexIn and positionIn convert
 * between the two. That works only because the bytes given to Pango may differ from the text's,
 * but never the number of characters.
 */
#include "runtime/text/TextLayout.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/Capitals.h"

#include <pango/pangocairo.h>

namespace {
constexpr double SMALLEST = 1; // sizes come from outside, too
constexpr double LARGEST = 400;
constexpr size_t LONGEST_WORD = 1000, PIECE = 400;       // in bytes
constexpr std::string_view CAPITALS_ONLY = "Bebas Neue"; // the family whose small letters look like capitals
constexpr const char* FAMILY_OF_HINDI = "Noto Sans Devanagari";

double inUnits(int pango) { return double(pango) / PANGO_SCALE; }
// A million units times Pango's scale of 1024 still fits an int. Negative values become 0, which
// matters for a box narrower than its margins: Pango takes a width of -1 as "don't wrap".
int inPango(double units) { return int(std::lround(std::clamp(units, 0.0, 1e6) * PANGO_SCALE)); }

double sizeOf(const TextFormat& format) {
    const double size = format.size.value_or(SMALLEST);
    // Written so that NaN, which is never greater than anything, ends up as the smallest size.
    return size > SMALLEST ? std::min(size, LARGEST) : SMALLEST;
}

// The range is in bytes of the paragraph. The list takes over the attribute, so callers must not
// free it.
void addAttribute(PangoAttrList* attributes, PangoAttribute* attribute, size_t begin, size_t end) {
    attribute->start_index = guint(begin);
    attribute->end_index = guint(end);
    pango_attr_list_insert(attributes, attribute);
}

/// Thickened letters need more room between them. Those of Hindi and Bengali hang on a line that runs through the word, and room would
/// break it. Their blanks and marks are of their font, too: a narrow font has small ones, and a "!" that looks like one of their letters.
void addSpacingAndFamily(PangoAttrList* attributes, double spacing, const std::string& families, std::string_view text, size_t begin) {
    // UTF-8 sorts like the code points, so comparing three bytes finds U+0900 to U+09FF. A byte
    // from the middle of a character is below that range, which is why the loop may advance byte
    // by byte.
    const auto hangsOnLine = [&](size_t at) { return text.substr(at, 3) >= "\u0900" && text.substr(at, 3) < "\u0A00"; };
    const auto isBetween = [&](size_t at) { return text[at] == ' ' || text[at] == '!' || text[at] == '?'; };
    for (size_t at = begin; at < text.size();) {
        size_t until = at;
        while (until < text.size() && !hangsOnLine(until)) ++until;
        // One blank before such letters goes with them into their font. In "ab " followed by
        // Hindi, the spacing covers bytes 0 to 2, and the other family begins at the blank.
        if (until > at && until < text.size() && text[until - 1] == ' ') --until;
        if (until > at && spacing > 0) addAttribute(attributes, pango_attr_letter_spacing_new(inPango(spacing)), at, until);
        for (at = until; at < text.size() && (hangsOnLine(at) || isBetween(at));) at += hangsOnLine(at) ? 3 : 1;
        if (at > until) addAttribute(attributes, pango_attr_family_new((FAMILY_OF_HINDI + ("," + families)).c_str()), until, at);
    }
}

/// For the text from `begin` on.
void addFormat(PangoAttrList* attributes, const TextFormat& format, std::string_view text, size_t begin) {
    const size_t end = text.size();
    const Fonts::Font& font = Fonts::ours().named(*format.font);
    const double size = sizeOf(format);
    PangoFontDescription* description = pango_font_description_new();
    pango_font_description_set_family_static(description, font.families.c_str());
    // Absolute, because a size in points would also depend on the resolution of the context.
    pango_font_description_set_absolute_size(description, inPango(size));
    pango_font_description_set_weight(description, PangoWeight(font.weightFor(*format.bold)));
    addAttribute(attributes, pango_attr_font_desc_new(description), begin, end);
    pango_font_description_free(description);
    // Comes after the font description, since the family set here has to win over the one in it.
    if (font.isBoldMade) addSpacingAndFamily(attributes, *format.bold ? size * 0.04 : 0, font.families, text, begin);

    // Spreads 8 bits over Pango's 16, so that full stays full: 0xFF becomes 0xFFFF, 0xB4 becomes
    // 0xB4B4.
    const auto channel = [&](int shift) { return guint16((*format.colour >> shift & 0xFF) * 0x101); };
    addAttribute(attributes, pango_attr_foreground_new(channel(16), channel(8), channel(0)), begin, end);
    if (*format.underline) addAttribute(attributes, pango_attr_underline_new(PANGO_UNDERLINE_SINGLE), begin, end);
}

/// The same characters, as the font has to show them.
std::string spelled(std::string_view text, const TextFormat& format) {
    if (Fonts::ours().named(*format.font).family != CAPITALS_ONLY) return std::string(text);
    return withForeignCapitals(capitalOfIHasDot ? withTurkishCapitals(text) : text);
}

/// The bytes from `begin` to `end`. "3 / 10" and "1 - 2" would turn round behind Arabic letters, and mean 10 of 3. As many characters keep
/// them in order, also where the figures have colours of their own.
std::string withFiguresInOrder(std::string_view text, size_t begin, size_t end) {
    constexpr std::string_view MARK = "\u200E"; // isn't seen, and leads to the right
    const auto is = [&](size_t at, std::string_view characters) {
        return at < text.size() && characters.find(text[at]) != characters.npos;
    };
    const auto isDigit = [&](size_t at) { return is(at, "0123456789"); };
    const auto isBetweenFigures = [&](size_t at) {
        // Before the first byte, `at - 1` and `at - 2` wrap round to huge numbers, which `is`
        // turns down as beyond the text.
        return is(at, "/-") && is(at - 1, " ") && is(at + 1, " ") && isDigit(at - 2) && isDigit(at + 2);
    };
    std::string ordered;
    // It is the two blanks beside the "/" or "-" that are replaced, each by one mark. The whole
    // text is looked at, not just this part, because the figures may lie in neighbouring runs.
    for (size_t at = begin; at < end; ++at) ordered += isBetweenFigures(at - 1) || isBetweenFigures(at + 1) ? MARK : text.substr(at, 1);
    return ordered;
}

/// The bytes from `begin` to `end`; `run` is the first that has some of them.
PangoLayout* makeParagraph(const StyledText& text, size_t run, size_t begin, size_t end, bool wraps) {
    std::string bytes;
    const bool runsToTheLeft = hasArabic(std::string_view(text.text()).substr(begin, end - begin));
    PangoAttrList* attributes = pango_attr_list_new();
    // An empty paragraph never enters the loop, so it needs no run at all.
    for (size_t from = begin; from < end; from = text.runs()[run++].end) {
        const TextFormat& format = text.runs()[run].format;
        const size_t until = std::min(text.runs()[run].end, end);
        // Attributes count the bytes handed to Pango, not those of the text: a blank that became a
        // mark has three bytes instead of one.
        const size_t at = bytes.size();
        const std::string_view part = std::string_view(text.text()).substr(from, until - from);
        bytes += spelled(runsToTheLeft ? withFiguresInOrder(text.text(), from, until) : part, format);
        addFormat(attributes, format, bytes, at);
    }
    PangoLayout* paragraph = pango_layout_new(Fonts::ours().context());
    pango_layout_set_text(paragraph, bytes.data(), int(bytes.size()));
    // Blanks in front keep room for an icon at the left, in every language.
    if (bytes.starts_with("  ")) pango_layout_set_auto_dir(paragraph, FALSE);

    // Keeps Pango from showing a hyphen where it breaks a word, which would be a character the
    // text doesn't have.
    if (wraps) addAttribute(attributes, pango_attr_insert_hyphens_new(FALSE), 0, bytes.size());
    pango_layout_set_attributes(paragraph, attributes);
    pango_attr_list_unref(attributes);
    return paragraph;
}

// Pango lists the runs of a line from left to right as they are seen, whatever direction they are
// read in, so adding up the widths gives each its place.
template<class Visit> void forEachRun(PangoLayoutLine* line, Visit visit) {
    double x = 0;
    for (GSList* entry = line->runs; entry; entry = entry->next) {
        const auto* run = static_cast<const PangoGlyphItem*>(entry->data);
        const double width = inUnits(pango_glyph_string_get_width(run->glyphs));
        visit(*run, x, width);
        x += width;
    }
}

void drawRun(cairo_t* cairo, const PangoGlyphItem& run, double x, double baseline, double width) {
    const PangoAnalysis& analysis = run.item->analysis;
    bool isUnderlined = false;
    for (GSList* entry = analysis.extra_attrs; entry; entry = entry->next) {
        const auto* attribute = static_cast<const PangoAttribute*>(entry->data);
        if (attribute->klass->type == PANGO_ATTR_UNDERLINE) isUnderlined = true;
        if (attribute->klass->type != PANGO_ATTR_FOREGROUND) continue;
        const PangoColor& colour = reinterpret_cast<const PangoAttrColor*>(attribute)->color;
        cairo_set_source_rgb(cairo, colour.red / 65535.0, colour.green / 65535.0, colour.blue / 65535.0);
    }
    // As outlines: cairo would move glyphs to whole pixels, which spoils the spacing of small text.
    cairo_new_path(cairo);
    cairo_move_to(cairo, x, baseline);
    pango_cairo_glyph_string_path(cairo, analysis.font, run.glyphs);
    // Thickening makes the bow over "Й" thinner, since its outline runs the other way round: small letters would lose it, and be an "И".
    // The plain letters lie within the thick ones, and have the whole bow.
    if (PangoFont* plain = Fonts::ours().plain(analysis.font)) {
        const double inside = Fonts::ours().room(analysis.font).above / 45;
        // The first path has moved the current point, so the plain letters need a start of their
        // own.
        cairo_move_to(cairo, x + inside, baseline - inside);
        pango_cairo_glyph_string_path(cairo, plain, run.glyphs);
    }
    if (isUnderlined) {
        const double thickness = Fonts::ours().room(analysis.font).above * 0.07;
        cairo_rectangle(cairo, x, baseline + 1.5 * thickness, width, thickness);
    }
    cairo_fill(cairo);
}

// Looks for the last blank within 1001 bytes and goes on behind it. If there is none, a word is
// longer than 1000 bytes. Text written without blanks, as Chinese is, counts as one long word.
bool hasLongWord(std::string_view paragraph) {
    for (size_t at = 0; paragraph.size() - at > LONGEST_WORD;) {
        const size_t blank = paragraph.substr(0, at + LONGEST_WORD + 1).rfind(' ');
        if (blank == std::string_view::npos || blank < at) return true;
        at = blank + 1;
    }
    return false;
}

/// Where a piece from `begin` on ends, between two characters.
size_t endOfPiece(std::string_view text, size_t begin, size_t size, size_t end) {
    size_t until = std::min(begin + size, end);
    while (until < end && (uint8_t(text[until]) & 0xC0) == 0x80) ++until;
    return until;
}

// The position must lie within the row or right behind it.
int indexIn(const TextLayout::Row& row, int position) {
    const char* begin = pango_layout_get_text(row.paragraph) + row.line->start_index;
    return row.line->start_index + int(characterOffset({begin, size_t(row.line->length)}, position - row.begin));
}

int positionIn(const TextLayout::Row& row, int index) {
    // The index may lie before the row, in an earlier line of the paragraph; the offset is
    // negative then, and the position still right.
    const char* text = pango_layout_get_text(row.paragraph);
    return row.begin + int(g_utf8_pointer_to_offset(text + row.line->start_index, text + index));
}
} // namespace

bool TextLayout::Row::runsToTheLeft() const { return line->resolved_dir == PANGO_DIRECTION_RTL; }

TextLayout::TextLayout(const StyledText& text, const TextFormat& whenEmpty, double boxWidth, bool wraps) : _boxWidth(boxWidth) {
    const auto& runs = text.runs();
    int begin = 0;
    size_t run = 0;
    // Runs once more when `at` equals the size, so an empty text, or one that ends in a new line,
    // gets an empty row there. Hence there is always at least one row, which the searches below
    // rely on.
    for (size_t at = 0, end; at <= text.text().size(); at = end + 1) {
        end = std::min(text.text().find('\n', at), text.text().size());
        while (run + 1 < runs.size() && runs[run].end <= at) ++run;
        const TextFormat& format = runs.empty() ? whenEmpty : runs[run].format;
        if (wraps && hasLongWord(std::string_view(text.text()).substr(at, end - at)))
            addInPieces(text, run, {at, end}, format, begin);
        else
            addRows(addParagraph(text, run, {at, end}, format, wraps), format, begin, wraps);
        // The new line takes up one position. This gap between the rows tells the end of a
        // paragraph from a mere break within it.
        begin = _rows.back().end + 1;
    }
}

PangoLayout* TextLayout::addParagraph(const StyledText& text, size_t run, Bytes bytes, const TextFormat& format, bool wraps) {
    PangoLayout* paragraph = makeParagraph(text, run, bytes.begin, bytes.end, wraps);
    _paragraphs.push_back(paragraph);
    if (wraps) {
        pango_layout_set_width(paragraph, inPango(_boxWidth));
        // Breaks between words, and within one only where it doesn't fit into a row by itself.
        pango_layout_set_wrap(paragraph, PANGO_WRAP_WORD_CHAR);
        pango_layout_set_justify(paragraph, format.align == Align::Justify);
    }
    return paragraph;
}

/// Breaking a word takes Pango time by the square of its length. So a paragraph with a very long one is set piece by piece, each from where
/// the last whole row of the one before has ended.
void TextLayout::addInPieces(const StyledText& text, size_t run, Bytes bytes, const TextFormat& format, int begin) {
    for (size_t size = PIECE; bytes.begin < bytes.end;) {
        while (text.runs()[run].end <= bytes.begin) ++run;
        const size_t until = endOfPiece(text.text(), bytes.begin, size, bytes.end);
        PangoLayout* piece = addParagraph(text, run, {bytes.begin, until}, format, true);
        const bool isLast = until == bytes.end;
        // The last row of a piece may have been cut short and is left to the next piece, so at
        // least two others must remain to make this worthwhile. Otherwise the piece is thrown away
        // and tried again at twice the size, which later pieces keep.
        if (!isLast && pango_layout_get_line_count(piece) < 3) {
            size *= 2; // rows are long
            g_object_unref(piece);
            _paragraphs.pop_back();
            continue;
        }
        addRows(piece, format, begin, true, !isLast);
        const int characters = _rows.back().end - begin;
        begin = _rows.back().end;
        // Counted in characters and turned back into bytes of the text, since the paragraph may
        // spell the same characters with other bytes.
        bytes.begin = isLast ? until : bytes.begin + characterOffset(std::string_view(text.text()).substr(bytes.begin), characters);
    }
}

TextLayout::~TextLayout() {
    for (PangoLayout* paragraph : _paragraphs) g_object_unref(paragraph);
}

void TextLayout::addRows(PangoLayout* paragraph, const TextFormat& format, int begin, bool wraps, bool withoutLast) {
    // The lines belong to the paragraph and are made anew if its text, width or attributes change.
    // So all of these have to be set before, and the paragraph must live as long as the rows.
    for (GSList* entry = pango_layout_get_lines_readonly(paragraph); entry && (entry->next || !withoutLast); entry = entry->next) {
        auto* line = static_cast<PangoLayoutLine*>(entry->data);
        Row row{paragraph, line, begin, begin};
        row.end += characterCount({pango_layout_get_text(paragraph) + line->start_index, size_t(line->length)});
        forEachRun(line, [&](const PangoGlyphItem& run, double, double width) {
            row.width += width;
            row.room.include(Fonts::ours().room(run.item->analysis.font));
        });
        // An empty line has no glyphs to take a font from, so the format that applies there gives
        // the height.
        if (!line->runs) row.room = Fonts::ours().named(*format.font).room.scaled(sizeOf(format));
        // A negative leading may pull rows together, but each still begins at least 1 below the
        // last: a room of 14 with a leading of -20 gives 1. The search in rowAt needs tops that
        // increase.
        row.pitch = std::max(1.0, row.room.height() + *format.leading);
        row.align = *format.align;
        // Running text begins where its readers begin; labels stay where the design has them.
        if (wraps && row.align == Align::Left && row.runsToTheLeft()) row.align = Align::Right;
        if (!_rows.empty()) row.top = _rows.back().top + _rows.back().pitch;
        _rows.push_back(row);
        begin = row.end;
    }
}

double TextLayout::width() const {
    double width = 0;
    for (const Row& row : _rows) width = std::max(width, row.width);
    return width;
}

bool TextLayout::breaksWords() const {
    return std::ranges::any_of(_rows, [](const Row& row) {
        const char* text = pango_layout_get_text(row.paragraph);
        const char* end = text + row.line->start_index + row.line->length;
        int count = 0;
        const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(row.paragraph, &count);
        // The row ends before its paragraph does, at a place where Pango wouldn't allow a break
        // between words. The places are listed by character, hence the offset.
        return *end != 0 && !places[g_utf8_pointer_to_offset(text, end)].is_line_break;
    });
}

// Aligns without Pango, so a new box width needs no new layout if nothing wraps. In a box of 100,
// a row of 60 begins at 40 for Right and at 20 for Centre; one wider than the box begins at 0.
double TextLayout::left(const Row& row) const {
    const double free = std::max(0.0, _boxWidth - row.width);
    return row.align == Align::Right ? free : row.align == Align::Centre ? free / 2 : 0;
}

// The first row is left out of the search and is the answer for whatever lies before the second.
// In "ab\ncd", position 2 belongs to row 0 and 3 to row 1. Where a row wraps, its end is the
// beginning of the next and belongs to that one.
int TextLayout::rowOf(int position) const {
    const auto next = std::upper_bound(_rows.begin() + 1, _rows.end(), position, [](int at, const Row& row) { return at < row.begin; });
    return int(next - _rows.begin()) - 1;
}

const TextLayout::Row& TextLayout::rowAt(double y) const {
    const auto next = std::upper_bound(_rows.begin() + 1, _rows.end(), y, [](double at, const Row& row) { return at < row.top; });
    return next[-1];
}

Rect TextLayout::characterBounds(int position) const {
    const Row& row = _rows[size_t(rowOf(position))];
    if (position == row.end) return caretBounds(position);
    const int index = indexIn(row, position);
    int begin = 0;
    int end = 0;
    pango_layout_line_index_to_x(row.line, index, FALSE, &begin);
    pango_layout_line_index_to_x(row.line, index, TRUE, &end);
    // In text that runs to the left, a character begins at its right edge, so the two may come in
    // either order.
    return {left(row) + inUnits(std::min(begin, end)), row.top, inUnits(std::abs(end - begin)), row.room.height()};
}

Rect TextLayout::caretBounds(int position) const {
    const Row& row = _rows[size_t(rowOf(position))];
    // Behind the last character, the caret takes that character's trailing edge, which is on its
    // left in text that runs to the left.
    const bool isBehindLast = position == row.end && position > row.begin;
    int x = 0;
    pango_layout_line_index_to_x(row.line, indexIn(row, position - isBehindLast), isBehindLast, &x);
    return {left(row) + inUnits(x), row.top, 0, row.room.height()};
}

std::vector<Rect> TextLayout::boxes(int begin, int end) const {
    std::vector<Rect> boxes;
    for (int position = begin; position < end; ++position) {
        const Rect box = characterBounds(position);
        // Neighbours in a row grow into one box, with a little tolerance for rounding. A selection
        // across both directions of writing may still fall into several boxes in one row.
        const bool touchesLast = !boxes.empty() && boxes.back().y == box.y && boxes.back().grownBy(0.01).touches(box);
        if (touchesLast)
            boxes.back() = boxes.back().united(box);
        else
            boxes.push_back(box);
    }
    return boxes;
}

int TextLayout::characterAt(Point point) const {
    const Row& row = rowAt(point.y);
    const double x = point.x - left(row);
    // Unlike caretAt, which finds a place for every point, this answers -1 beside a row and in the
    // leading below it.
    if (point.y < row.top || point.y >= row.top + row.room.height() || x < 0 || x >= row.width) return -1;
    int index = 0;
    pango_layout_line_x_to_index(row.line, inPango(x), &index, nullptr);
    return positionIn(row, index);
}

int TextLayout::caretAt(Point point) const {
    const Row& row = rowAt(point.y);
    int index = 0;
    int behind = 0;
    pango_layout_line_x_to_index(row.line, inPango(point.x - left(row)), &index, &behind);
    // `behind` counts the characters to step over when the point is nearer to the trailing edge:
    // on the right half of the "b" in "ab" the index is 1 and the caret goes to 2.
    return std::min(positionIn(row, index) + behind, lastCaretIn(row));
}

/// Behind the last character of a row that goes on is the next row's beginning.
int TextLayout::lastCaretIn(const Row& row) const {
    // Reads the next row from memory, so `row` has to be the element of _rows itself and not a
    // copy.
    const bool goesOn = &row != &_rows.back() && (&row)[1].begin == row.end;
    return goesOn ? row.end - 1 : row.end;
}

int TextLayout::caretBeside(int position, int step) const {
    const Row& row = _rows[size_t(rowOf(position))];
    int index = 0;
    int behind = 0;
    pango_layout_move_cursor_visually(row.paragraph, TRUE, indexIn(row, position), 0, step, &index, &behind);
    // Pango answers -1 before the paragraph and a huge index behind it. The step then crosses the
    // new line: in "ab\ncd" it leads from 3 back to 2, or from 2 on to 3, and it stops at both
    // ends of the text.
    if (index < 0) return std::max(0, positionIn(row, 0) - 1);
    const int length = int(std::strlen(pango_layout_get_text(row.paragraph)));
    if (index > length) return std::min(_rows.back().end, positionIn(row, length) + 1);
    return positionIn(row, index) + behind;
}

void TextLayout::draw(cairo_t* cairo, int firstRow, double end) const {
    // `end` is in the same coordinates as the tops of the rows, so the caller must have moved the
    // origin already. A row that begins above `end` is drawn in full, even if it reaches beyond.
    for (size_t i = size_t(firstRow); i < _rows.size() && _rows[i].top < end; ++i) {
        const Row& row = _rows[i];
        forEachRun(row.line, [&](const PangoGlyphItem& run, double x, double width) {
            drawRun(cairo, run, left(row) + x, row.top + row.room.above, width);
        });
    }
}
