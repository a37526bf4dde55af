#pragma once

#include "client/common/KrBaseClass.h"

class KrTileListItem;

/// A designed row of a list. Its texts, and pictures that don't change, are drawn once, so that scrolling moves pictures.
///
///     const auto row = TextRow::make("mcReplayListRow_mobile");
///     row->write("txtTurns", "12");
///     cells.push_back(row->makeCell(replayID, 425, 32));
class TextRow : public KrBaseClass {
public:
    static Ref<TextRow> make(std::string_view design); ///< whose `data-class` is "TextRow"
    void write(std::string_view field, std::string_view text, double fontSize = SIZE_KEEP_CURRENT);
    /// One that players have chosen, however long and whatever is in it.
    void writeName(std::string_view field, std::string_view name, std::string_view colour = "");
    /// In the place and size that the design has for them.
    void addPicture(std::string_view sizer, const Ref<Clip>& picture);
    void addLoaded(std::string_view sizer, const Ref<Clip>& picture);      ///< it may still be empty; shown while the cell is in view
    Ref<KrTileListItem> makeCell(int64_t id, double width, double height); ///< when the row is complete
    static TextRow& of(const KrTileListItem& cell);                        ///< the row that it was made of
    void drawTexts(std::string_view key);                                  ///< for a header, which is no cell

private:
    std::vector<TextField*> texts() const;

    std::vector<Node*> _pictures;
    std::vector<Ref<Clip>> _loaded;
};
