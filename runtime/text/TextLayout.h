#pragma once

#include "runtime/display/Geometry.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/StyledText.h"

typedef struct _cairo cairo_t;
typedef struct _PangoLayout PangoLayout;
typedef struct _PangoLayoutLine PangoLayoutLine;

/// A text set into rows. It measures in stage units, without regard to pixels: rows break alike in every window.
///
/// Coordinates begin at the upper left corner of the box that the rows stand in. Positions count characters.
class TextLayout {
public:
    struct Row {
        PangoLayout* paragraph;
        PangoLayoutLine* line;
        int begin;
        int end; ///< without the new line that ends it
        double width = 0;
        double top = 0;
        double pitch = 0; ///< from its top to that of the next row
        RowRoom room;
        Align align = Align::Left;

        bool runsToTheLeft() const;
    };

    TextLayout(const StyledText& text, const TextFormat& whenEmpty, double boxWidth, bool wraps);
    ~TextLayout();
    TextLayout(const TextLayout&) = delete;
    TextLayout& operator=(const TextLayout&) = delete;

    const std::vector<Row>& rows() const { return _rows; } ///< at least one
    double width() const;                                  ///< of the widest row
    bool breaksWords() const;                              ///< that are wider than the box
    double height() const { return _rows.back().top + _rows.back().room.height(); }
    void setBoxWidth(double width) { _boxWidth = width; } ///< moves the rows of a text that doesn't wrap

    int rowOf(int position) const;
    Rect characterBounds(int position) const;          ///< behind the last character: a place without width
    Rect caretBounds(int position) const;              ///< in front of that character, as it is read; a place without width
    std::vector<Rect> boxes(int begin, int end) const; ///< around a part of the text
    int characterAt(Point point) const;                ///< -1 where there is none
    int caretAt(Point point) const;                    ///< the place between two characters that lies nearest
    int caretBeside(int position, int step) const;     ///< one place to the left (-1) or to the right (1), as the eye sees it

    int lastCaretIn(const Row& row) const;

    void draw(cairo_t* cairo, int firstRow, double end) const; ///< those rows that begin above `end`

private:
    struct Bytes {
        size_t begin, end;
    };
    PangoLayout* addParagraph(const StyledText& text, size_t run, Bytes bytes, const TextFormat& format, bool wraps);
    void addInPieces(const StyledText& text, size_t run, Bytes bytes, const TextFormat& format, int begin);
    void addRows(PangoLayout* paragraph, const TextFormat& format, int begin, bool wraps, bool withoutLast = false);
    double left(const Row& row) const;
    const Row& rowAt(double y) const;

    std::vector<PangoLayout*> _paragraphs;
    std::vector<Row> _rows;
    double _boxWidth;
};
