#pragma once

#include "runtime/display/Node.h"
#include "runtime/text/TextFormat.h"

constexpr const char* TEXT_CHANGED = "textChanged"; ///< once per typed change, never for changes by code
constexpr const char* FOCUS_GAINED = "focusGained";
constexpr const char* FOCUS_LOST = "focusLost";

/// A box with text in it, to read or to type into. Width and height are those of the box; setting them never scales the text.
///
/// Positions in the text count characters from 0. All measures are exact off the display, too, and the same in every window.
class TextField final : public Node {
public:
    TextField();
    ~TextField() override;

    const std::string& text() const;
    void setText(std::string_view text); ///< in the default format
    void appendText(std::string_view text);
    void setMarkup(std::string_view markup); ///< see runtime/text/Markup.h: however badly written, it never fails, loads or opens anything
    void appendMarkup(std::string_view markup);
    int length() const;

    const TextFormat& defaultFormat() const; ///< for text that is set later
    void setDefaultFormat(const TextFormat& format);
    TextFormat format(int begin = 0, int end = -1) const;
    void setFormat(const TextFormat& format, int begin = 0, int end = -1); ///< end -1 is the end of the text

    // The box.
    void setWidth(double width) override;
    void setHeight(double height) override;
    bool isMultiline() const;
    void setMultiline(bool multiline); ///< lets the player begin new rows; a text that is set has as many as it wants
    bool wraps() const;
    void setWraps(bool wraps);
    /// The box follows the text: to the right, to both sides, or to the left of where it is; none leaves it alone. One that wraps keeps its
    /// width.
    std::optional<Align> autoSize() const;
    void setAutoSize(std::optional<Align> anchor);
    void setBackground(std::optional<Colour> colour);
    void setBorder(std::optional<Colour> colour);
    /// Whether the design asks for embedded fonts or for the device's. All are ours and have every character, so it changes nothing here.
    bool isEmbedded() const;
    void setEmbedded(bool embedded);

    // Measures.
    double textWidth() const; ///< a box needs 4 more, and 4 more than the height
    double textHeight() const;
    int rowCount() const;            ///< also counts an empty row
    bool breaksWords() const;        ///< because the box is narrower than one of them
    double rowHeight(int row) const; ///< from its top to that of the next
    std::string rowText(int row) const;
    int rowOf(int position) const;
    Rect characterBounds(int position) const;
    int positionAt(Point own) const;     ///< -1 where there is no text
    std::string linkAt(Point own) const; ///< the address of the A under a point; opening it is up to the listener
    int firstVisibleRow() const;         ///< from 0
    void setFirstVisibleRow(int row);
    int lastFirstRow() const; ///< as far as it can be scrolled
    /// The largest size, from the text's own down to `smallest` by steps of 1, at which a box of that width holds every row. Texts that
    /// wrap fit as they are.
    double sizeForOneRow(double width, double smallest) const;

    // Typing.
    bool isInput() const;
    void setInput(bool input);
    bool isSelectable() const; ///< lets the player select and copy what can't be changed; not so at first
    void setSelectable(bool selectable);
    void setMaximumLength(int characters);                  ///< 0 is without end
    void setAllowedCharacters(std::string_view characters); ///< also for what is pasted; "a-z 0-9", "" allows all
    void setForbiddenCharacters(std::string_view characters);
    void setMasked(bool masked); ///< shows a point for each character
    void setTabOrder(int order);
    int tabOrder() const;
    void setCaret(int position);
    int caret() const;
    void select(int begin, int end);
    std::string selectedText() const;
    void type(std::string_view text);                     ///< as if typed or pasted at the caret
    bool keyDown(uint32_t key, bool shift, bool control); ///< answers whether the key was for the field
    void focusChanged(bool focused);                      ///< told by the stage

    Rect contentBounds(const Matrix& matrix, Outlines outlines) const override;
    bool contentIsHitBy(Point own) const override; ///< its whole box
    void drawContent(cairo_t* cairo) const override;

private:
    struct State;
    std::unique_ptr<State> _state;
};
