#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Picture.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

#include <cmath>
#include <iostream>

namespace {
constexpr const char* USAGE = R"(Draws designed clips into a picture: tools/look [OPTIONS] CLIP... OUT.png

A CLIP is a name or a file. Several are laid out on one sheet.
  --frame N      a frame or a label; 1 when it is left out
  --scale S      pixels for each unit; 1 when it is left out
  --size W H     a template in that size
  --names        marks the children and names them
)";
constexpr Colour GROUND = 0xC9AE8C;
constexpr Colour MARK = 0xD0006F;
constexpr double MARGIN = 8;
constexpr double SHEET_WIDTH = 1600; // in pixels

struct Wishes {
    std::vector<std::string> clips;
    std::string output;
    std::string frame = "1";
    double scale = 1;
    std::optional<Size> size;
    bool showsNames = false;
};

double numberOf(const std::string& text) {
    if (const auto number = parseNumber(text); number && *number > 0) return *number;
    throw std::runtime_error("\"" + text + "\" is no size");
}

Wishes read(std::vector<std::string> arguments) {
    Wishes wishes;
    auto next = arguments.begin();
    const auto take = [&] {
        if (next == arguments.end()) throw std::runtime_error(USAGE);
        return *next++;
    };
    while (next != arguments.end()) {
        const std::string word = take();
        if (word == "--frame") wishes.frame = take();
        else if (word == "--scale") wishes.scale = numberOf(take());
        else if (word == "--size") wishes.size = {numberOf(take()), numberOf(take())};
        else if (word == "--names") wishes.showsNames = true;
        else if (word.starts_with("--")) throw std::runtime_error(USAGE);
        else wishes.clips.push_back(word);
    }
    if (wishes.clips.size() < 2) throw std::runtime_error(USAGE);
    wishes.output = wishes.clips.back();
    wishes.clips.pop_back();
    return wishes;
}

Ref<Clip> makeWished(const std::string& clip, const Wishes& wishes) {
    const std::string name = std::filesystem::path(clip).stem();
    const auto made = wishes.size ? makeClip(name, wishes.size->width, wishes.size->height) : makeClip(name);
    const auto number = parseNumber(wishes.frame);
    if (number) made->stopAt(toInt32(*number));
    else made->stopAt(std::string_view(wishes.frame));
    return made;
}

Ref<TextField> label(const std::string& text, Point at, double size, Colour colour) {
    auto field = make<TextField>();
    field->setDefaultFormat({"Open Sans Semibold", size, colour});
    field->setAutoSize(Align::Left);
    field->setText(text);
    field->setPosition(at);
    return field;
}

/// A box around each named child, or a cross where one is empty, with its name.
void markNames(const Container& clip, Container& marks, double pixel) {
    for (const auto& child : clip.children()) {
        const auto* container = dynamic_cast<const Container*>(child.get());
        const bool isNamed = !child->name().starts_with("node");
        if (isNamed) {
            const Rect box = child->bounds(nullptr);
            const Point origin = child->toGlobal({});
            auto& lines = marks.graphics().line(pixel, MARK).noFill();
            if (!box.isEmpty()) lines.rect(box);
            lines.moveTo(origin.x - 4 * pixel, origin.y).lineTo(origin.x + 4 * pixel, origin.y);
            lines.moveTo(origin.x, origin.y - 4 * pixel).lineTo(origin.x, origin.y + 4 * pixel);
            const Point corner = box.isEmpty() ? origin : Point{box.x, box.y};
            marks.addChild(label(child->name(), {corner.x - pixel, corner.y - 2 * pixel}, 9 * pixel, MARK));
        }
        if (container) markNames(*container, marks, pixel);
    }
}

void draw(const Wishes& wishes) {
    const double pixel = 1 / wishes.scale;
    const bool isSheet = wishes.clips.size() > 1;
    const auto sheet = make<Container>();
    const auto marks = make<Container>();
    Point at{MARGIN * pixel, MARGIN * pixel};
    double width = 0, rowHeight = 0;
    for (const auto& name : wishes.clips) {
        const auto clip = makeWished(name, wishes);
        const Rect box = clip->ownBounds();
        if (isSheet && at.x + box.width > SHEET_WIDTH * pixel) at = {MARGIN * pixel, at.y + std::exchange(rowHeight, 0)};
        clip->setPosition(at.x - box.x, at.y - box.y);
        sheet->addChild(clip);
        if (wishes.showsNames) markNames(*clip, *marks, pixel);
        double needed = box.width;
        if (isSheet) {
            const auto title = label(clip->designName(), {at.x, at.y + box.height}, 10 * pixel, 0);
            needed = std::max(needed, title->width());
            marks->addChild(title);
        }
        at.x += needed + MARGIN * pixel;
        width = std::max(width, at.x);
        rowHeight = std::max(rowHeight, box.height + (isSheet ? 22 : MARGIN) * pixel);
    }
    sheet->addChild(marks);
    const double height = at.y + rowHeight;
    if (isSheet || wishes.showsNames) sheet->graphics().fill(GROUND).rect(0, 0, width, height);
    const auto picture = make<Picture>(int(std::ceil(width * wishes.scale)), int(std::ceil(height * wishes.scale)));
    picture->draw(*sheet, Matrix::of(0, 0, wishes.scale, wishes.scale, 0));
    picture->save(wishes.output);
}
} // namespace

int main(int count, char** arguments) {
    try {
        const auto assets = Library::openFolder("assets");
        draw(read({arguments + 1, arguments + count}));
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
