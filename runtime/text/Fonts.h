#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

struct _FcConfig;
typedef struct _PangoContext PangoContext;
typedef struct _PangoFont PangoFont;
typedef struct _PangoFontMap PangoFontMap;

/// Says which packages to install.
struct MissingFonts : std::runtime_error {
    using runtime_error::runtime_error;
};

/// What a row needs above and below its baseline.
struct RowRoom {
    double above = 0;
    double below = 0;

    double height() const { return above + below; }
    RowRoom scaled(double size) const { return {above * size, below * size}; }
    void include(const RowRoom& other) {
        above = std::max(above, other.above);
        below = std::max(below, other.below);
    }
};

/// The game's own fonts, whatever the system has installed or configured: every machine shows the same letters and breaks the same rows.
class Fonts {
public:
    struct Font {
        std::string name;
        std::string family;
        std::string families; ///< with all that help it out, as Pango takes them
        RowRoom room;         ///< at size 1
        int weight = 0;
        bool isBoldMade = false; ///< there is no bolder cut: letters are thickened and need more room between them
        int weightFor(bool bold) const { return !bold ? weight : isBoldMade ? 900 : 700; }
    };

    explicit Fonts(const std::filesystem::path& list); ///< missing files are reported; none at all is an error
    ~Fonts();
    Fonts(const Fonts&) = delete;
    static const Fonts& ours(); ///< those of assets/fonts/fonts.txt

    PangoContext* context() const { return _context; } ///< measures in stage units, without regard to pixels
    const Font& named(std::string_view name) const;    ///< or of that family; "_sans" for what we lack
    const RowRoom& room(PangoFont* font) const;        ///< at the font's size
    PangoFont* plain(PangoFont* font) const;           ///< whose letters this one shows thickened; null if it doesn't

private:
    void readList(const std::filesystem::path& list, _FcConfig* config);

    std::vector<Font> _fonts;
    PangoFontMap* _map = nullptr;
    PangoContext* _context = nullptr;
};
