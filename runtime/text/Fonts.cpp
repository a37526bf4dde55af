/*
 * Builds a Pango font map that knows only the fonts of a list file, and answers questions about
 * them. The constructor reads the list into a Fontconfig configuration of its own, joins the
 * families that help each other out, and then makes the map and the context for measuring. named()
 * finds an entry for a text's font name, while room() and plain() start from a font that Pango has
 * loaded and keep their answers attached to it.
 */
#include "runtime/text/Fonts.h"

#include "runtime/base/Turn.h"
#include "runtime/base/Words.h"
#include "runtime/time/Loop.h"

#include <fontconfig/fontconfig.h>
#include <fstream>
#include <pango/pangocairo.h>
#include <pango/pangofc-font.h>
#include <pango/pangofc-fontmap.h>
#include <sstream>

namespace {
constexpr const char* OTHERS = "_sans"; // stands in for names that we lack

/// Thickens the letters of a family that has no bolder cut.
void makeBolder(FcConfig* config, const std::string& family) {
    // Both tests must hold: the family, and a requested weight of at least black.
    // Font::weightFor() asks for 900 in such a family, which sets this off, while plain() asks for
    // 700 and gets the letters as they are.
    const std::string rule = "<fontconfig><match target='font'><test name='family'><string>" + family +
                             "</string></test><test target='pattern' name='weight' compare='more_eq'><const>black</const></test>"
                             "<edit name='embolden'><bool>true</bool></edit></match></fontconfig>";
    FcConfigParseAndLoadFromMemory(config, reinterpret_cast<const FcChar8*>(rule.c_str()), FcTrue);
}

void switchOffPixels(PangoContext* context) {
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    // Hinting would round widths to whole pixels, and rows could then break differently from one
    // size to another.
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(context, FALSE);
}
} // namespace

const Fonts& Fonts::ours() {
    static const Fonts& fonts = *new Fonts("assets/fonts/fonts.txt"); // never destroyed: texts live until the very end
    return fonts;
}

Fonts::Fonts(const std::filesystem::path& list) {
    FcConfig* config = FcConfigCreate();
    readList(list, config);
    std::string others;
    // Goes backwards, so that each font is helped out by the nameless and "_sans" entries below
    // it. With "Title", "_sans" and a nameless one of families A, B and C, the results are "C",
    // then "B,C", then "A,B,C".
    for (auto font = _fonts.rbegin(); font != _fonts.rend(); ++font) {
        font->families = font->family + others;
        if (font->name.empty() || font->name == OTHERS) others = ',' + font->families;
    }
    _map = pango_cairo_font_map_new();
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(_map), config);
    FcConfigDestroy(config); // the map keeps it
    _context = pango_font_map_create_context(_map);
    pango_context_set_base_dir(_context, PANGO_DIRECTION_LTR);
    switchOffPixels(_context);
}

void Fonts::readList(const std::filesystem::path& list, FcConfig* config) {
    std::string missing;
    std::ifstream lines(list);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with('#')) continue;
        std::istringstream fields(line);
        Font font;
        std::string package;
        // A line reads "name | family | above below weight package file file …". The first two may
        // contain blanks, the others are separated by them.
        std::getline(fields, font.name, '|');
        std::getline(fields, font.family, '|');
        fields >> font.room.above >> font.room.below >> font.weight >> package;
        font.name = trimmed(font.name);
        font.family = trimmed(font.family);
        int files = 0;
        // Each file that Fontconfig accepts adds 1, so missing ones simply don't count.
        for (std::string file; fields >> file;) files += FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.c_str()));
        if (files == 0 && missing.find(package) == std::string::npos) missing += ' ' + package;
        // With a single file there is no bolder cut to choose, also when a second one is listed
        // but couldn't be added.
        font.isBoldMade = files == 1;
        if (font.isBoldMade) makeBolder(config, font.family);
        if (files > 0) _fonts.push_back(std::move(font));
    }
    const MissingFonts error(missing.empty() ? "there is no list of fonts in " + list.string()
                                             : "fonts are missing; install the packages" + missing);
    // From here on there is at least one font, which named() and room() rely on.
    if (_fonts.empty()) throw error;
    // Holds a copy of the error, because a posted report runs after this method has returned.
    const auto report = [error] { reportError(std::make_exception_ptr(error)); };
    if (!missing.empty()) Loop::exists() ? Loop::current().post(report) : report(); // this may be the background
}

Fonts::~Fonts() {
    g_object_unref(_context);
    g_object_unref(_map);
}

const Fonts::Font& Fonts::named(std::string_view name) const {
    const Font* other = &_fonts.front();
    for (const Font& font : _fonts) {
        // Nameless entries only help others out and can't be asked for.
        if (font.name.empty()) continue;
        if (font.name == name || font.family == name) return font;
        if (font.name == OTHERS) other = &font;
    }
    return *other;
}

const RowRoom& Fonts::room(PangoFont* font) const {
    static const GQuark KEPT = g_quark_from_static_string("row room");
    // Computed once per font object; the value is deleted together with the font.
    if (const void* kept = g_object_get_qdata(G_OBJECT(font), KEPT)) return *static_cast<const RowRoom*>(kept);
    FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
    FcChar8* family = nullptr;
    double size = 0;
    FcPatternGetString(pattern, FC_FAMILY, 0, &family);
    FcPatternGetDouble(pattern, FC_PIXEL_SIZE, 0, &size);
    // The search stops before the last entry, so it always points to a font: an unknown family
    // gets the last one's room. At size 20, a room of 0.9 above becomes 18.
    const auto ours = std::find_if(_fonts.begin(), _fonts.end() - 1,
                                   [&](const Font& known) { return family && known.family == reinterpret_cast<const char*>(family); });
    auto* room = new RowRoom(ours->room.scaled(size));
    g_object_set_qdata_full(G_OBJECT(font), KEPT, room, [](void* kept) { delete static_cast<RowRoom*>(kept); });
    return *room;
}

PangoFont* Fonts::plain(PangoFont* font) const {
    static const GQuark KEPT = g_quark_from_static_string("plain font");
    FcBool isThickened = FcFalse;
    FcPatternGetBool(pango_fc_font_get_pattern(PANGO_FC_FONT(font)), FC_EMBOLDEN, 0, &isThickened);
    if (!isThickened) return nullptr;
    if (void* kept = g_object_get_qdata(G_OBJECT(font), KEPT)) return static_cast<PangoFont*>(kept);
    PangoFontDescription* description = pango_font_describe_with_absolute_size(font);
    // Bold lies below the black that the rule in makeBolder() asks for, so this font isn't
    // thickened.
    pango_font_description_set_weight(description, PANGO_WEIGHT_BOLD);
    PangoFont* plain = pango_font_map_load_font(_map, _context, description);
    pango_font_description_free(description);
    // The thickened font takes over the reference. Callers get a borrowed pointer that is valid as
    // long as that font.
    g_object_set_qdata_full(G_OBJECT(font), KEPT, plain, g_object_unref);
    return plain;
}
