// Setting and fitting 1,000 labels, half of them too wide, may take twice as long as Pango needs to lay each out once.
#include "runtime/text/Fonts.h"
#include "runtime/text/TextField.h"

#include <benchmark/benchmark.h>
#include <pango/pango.h>

namespace {
constexpr double SIZE = 20;

// Makes the texts anew at each call. Both benchmarks call it within their measured loop, so its
// cost is the same on both sides.
std::vector<std::string> labels() {
    std::vector<std::string> labels;
    for (int i = 0; i < 1000; ++i) labels.push_back("Upgrade the weapon " + std::to_string(i));
    return labels;
}

void pangoAlone(benchmark::State& state) {
    const Fonts::Font& font = Fonts::ours().named("American Captain Eternal");
    PangoFontDescription* description = pango_font_description_from_string(font.families.c_str());
    pango_font_description_set_weight(description, PangoWeight(font.weight));
    // Pango counts in units of 1/1024, so 20 becomes 20480. An absolute size doesn't depend on the
    // screen's resolution.
    pango_font_description_set_absolute_size(description, SIZE * PANGO_SCALE);
    for (auto _ : state) {
        for (const std::string& label : labels()) {
            PangoLayout* layout = pango_layout_new(Fonts::ours().context());
            pango_layout_set_font_description(layout, description);
            pango_layout_set_text(layout, label.data(), int(label.size()));
            int width = 0;
            // Pango lays a text out when something about the result is asked, so without this call
            // there would be little to measure.
            pango_layout_get_size(layout, &width, nullptr);
            benchmark::DoNotOptimize(width);
            g_object_unref(layout);
        }
    }
    pango_font_description_free(description);
}
BENCHMARK(pangoAlone)->Unit(benchmark::kMillisecond);

void setAndFit(benchmark::State& state) {
    TextField wide;
    TextField narrow;
    wide.setWidth(400);
    narrow.setWidth(100);
    for (TextField* field : {&wide, &narrow}) field->setDefaultFormat({.font = "American Captain Eternal", .size = SIZE});
    for (auto _ : state) {
        bool isWide = false;
        for (const std::string& label : labels()) {
            // Flips before choosing: label 0 goes to the wide field, label 1 to the narrow one,
            // 500 to each.
            TextField& field = (isWide = !isWide) ? wide : narrow;
            field.setText(label);
            // The text has to be set before, because the fitting size is asked for the text that
            // the field holds.
            field.setFormat({.size = field.sizeForOneRow(field.width(), 7)});
            benchmark::DoNotOptimize(field.textWidth());
        }
    }
}
BENCHMARK(setAndFit)->Unit(benchmark::kMillisecond);
} // namespace
