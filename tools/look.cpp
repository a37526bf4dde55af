/*
 * Draws clips from the command line into one PNG, either a single clip cut to its box or a sheet
 * of rows with titles below. The words become a Wishes, and building a Sheet from it makes and
 * places the clips, then moves the time on and then marks the children. Saving comes after that
 * and draws the whole tree once, scaled, into a Picture. Lengths are kept in clip units, and
 * whatever shall look the same at any scale is multiplied by the size of a pixel. A Loop has to
 * exist before the Sheet, which asks for the current one.
 */
#include "runtime/clips/ClipDesign.h"
#include "runtime/clips/ClipReader.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Picture.h"
#include "runtime/store/SafeFile.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Numbers.h"

#include <cmath>
#include <iostream>

namespace {
constexpr const char* USAGE = R"(Draws designed clips into a picture: tools/look [OPTIONS] CLIP... OUT.png

A CLIP is a name or a file. Several are laid out on one sheet.
  --frame N      a frame or a label; 1 when it is left out
  --play N       as many frames later, with all that moves in it
  --scale S      pixels for each unit; 1 when it is left out
  --size W H     a template in that size
  --names        marks the children and names them
)";
constexpr Colour GROUND = 0xC9AE8C;
constexpr Colour MARK = 0xD0006F;
// In pixels like the sheet's width; both are multiplied by _pixel where they meet lengths in
// units.
constexpr double MARGIN = 8;
constexpr double SHEET_WIDTH = 1600; // in pixels

struct Wishes {
    std::vector<std::string> clips;
    std::string output;
    // Stays text until makeWished() decides whether it is a number or a label.
    std::string frame = "1";
    double playedFrames = 0;
    double scale = 1;
    std::optional<Size> size;
    bool showsNames = false;
};

// Refuses zero and negative numbers as well as other text, so that 1 / scale is finite and a
// picture's sides don't turn negative.
double numberOf(const std::string& text) {
    if (const auto number = parseNumber(text); number && *number > 0) return *number;
    throw std::runtime_error("\"" + text + "\" is no size");
}

// Options may stand anywhere between the clips. The last word that belongs to no option is the
// output: "A --scale 2 B out.png" gives the clips A and B and the output out.png.
Wishes read(std::vector<std::string> arguments) {
    Wishes wishes;
    auto next = arguments.begin();
    // An option at the very end has no value left and is answered with the usage.
    const auto take = [&] {
        if (next == arguments.end()) throw std::runtime_error(USAGE);
        return *next++;
    };
    while (next != arguments.end()) {
        const std::string word = take();
        // Braces are evaluated from left to right, so --size takes its first number before its
        // second.
        if (word == "--frame")
            wishes.frame = take();
        else if (word == "--play")
            wishes.playedFrames = numberOf(take());
        else if (word == "--scale")
            wishes.scale = numberOf(take());
        else if (word == "--size")
            wishes.size = {numberOf(take()), numberOf(take())};
        else if (word == "--names")
            wishes.showsNames = true;
        else if (word.starts_with("--"))
            throw std::runtime_error(USAGE);
        else
            wishes.clips.push_back(word);
    }
    // One word alone would be an output without a clip.
    if (wishes.clips.size() < 2) throw std::runtime_error(USAGE);
    wishes.output = wishes.clips.back();
    wishes.clips.pop_back();
    return wishes;
}

std::string nameOf(const std::string& clip) { return std::filesystem::path(clip).stem(); }

/// A file may also lie elsewhere than those of the libraries.
Ref<const ClipDesign> designOf(const std::string& clip, const Wishes& wishes) {
    const std::string name = nameOf(clip);
    // A known name wins over the path: for "elsewhere/Button.x" the file isn't even read when
    // hasClip() knows Button.
    if (hasClip(name)) return findDesign(name, wishes.size);
    const auto file = readFile(clip);
    return file ? readClip(name, {reinterpret_cast<const char*>(file->data()), file->size()}, wishes.size) : findDesign(name);
}

Ref<Clip> makeWished(const std::string& clip, const Wishes& wishes) {
    const auto made = makeClip(designOf(clip, wishes));
    // "12" becomes the frame number 12, while "open" is no number and is taken as a label.
    const auto number = parseNumber(wishes.frame);
    const Clip::Frame frame = number ? Clip::Frame(toInt32(*number)) : Clip::Frame(std::string_view(wishes.frame));
    // A playing clip starts here and moves when Sheet advances the time; without --play it is held
    // at its frame.
    wishes.playedFrames > 0 ? made->playFrom(frame) : made->stopAt(frame);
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

/// What the clip's file shows, or everything where that is open.
Rect boxOf(const std::string& clip, const Clip& made, const Wishes& wishes) {
    const Rect box = designOf(clip, wishes)->box;
    return box.isEmpty() ? made.ownBounds() : box;
}

/// A box around each named child, or a cross where one is empty, with its name.
void markNames(const Container& clip, Container& marks, double pixel) {
    for (const auto& child : clip.children()) {
        const auto* container = dynamic_cast<const Container*>(child.get());
        // Children whose names start with "node" get no mark, yet the search still goes down into
        // them.
        const bool isNamed = !child->name().starts_with("node");
        if (isNamed) {
            // Box and origin are drawn into marks just as they come, so marks has to stay unmoved
            // at the root of the sheet.
            const Rect box = child->bounds(nullptr);
            const Point origin = child->toGlobal({});
            auto& lines = marks.graphics().line(pixel, MARK).noFill();
            if (!box.isEmpty()) lines.rect(box);
            // The cross is drawn with or without a box. Its arms reach 4 pixels to each side: at
            // scale 2 a pixel is 0.5 units, so they are 2 units long.
            lines.moveTo(origin.x - 4 * pixel, origin.y).lineTo(origin.x + 4 * pixel, origin.y);
            lines.moveTo(origin.x, origin.y - 4 * pixel).lineTo(origin.x, origin.y + 4 * pixel);
            const Point corner = box.isEmpty() ? origin : Point{box.x, box.y};
            const auto name = label(child->name(), corner, 9 * pixel, MARK);
            name->setBackground(0xFFF3D9);
            marks.addChild(name);
        }
        if (container) markNames(*container, marks, pixel);
    }
}

/// Lays clips out in rows, with their names below them.
class Sheet {
public:
    // The order matters. The clips are placed first, so that they play through the same stretch of
    // time; the children are marked where they stand after it; the marks are added last and lie
    // over the clips.
    explicit Sheet(const Wishes& wishes) : _wishes(wishes), _pixel(1 / wishes.scale) {
        for (const auto& name : wishes.clips) add(name);
        Loop::current().advance(wishes.playedFrames * 1000 / FRAMES_PER_SECOND);
        if (wishes.showsNames)
            for (const auto& clip : _clips) markNames(*clip, *_marks, _pixel);
        _all->addChild(_marks);
    }

    void save() {
        // The title exists here too, but stands below the box and so outside the part that is
        // drawn. No ground is filled behind the clip.
        if (isPlain()) return save(_boxes[0]);
        const Rect whole{0, 0, _width, _at.y + _rowHeight};
        _all->graphics().fill(GROUND).rect(whole);
        save(whole);
    }

private:
    bool isPlain() const { return _clips.size() == 1 && !_wishes.showsNames; } // the clip and nothing else

    void add(const std::string& name) {
        const auto clip = makeWished(name, _wishes);
        const Rect box = boxOf(name, *clip, _wishes);
        const auto title = label(clip->designName(), {}, 10 * _pixel, 0);
        const double width = std::max(box.width, title->width()) + MARGIN * _pixel;
        // Starts a new row when the clip would reach beyond the sheet. At scale 1, clips 600 wide
        // take 608 each: they start at 8 and 616, and the third would end at 1832, over 1600, so
        // it goes back to 8. The first clip stays where it is, however wide. The old row's height
        // is added and set back to 0 in one step.
        if (_at.x + width > SHEET_WIDTH * _pixel && !_clips.empty()) _at = {MARGIN * _pixel, _at.y + std::exchange(_rowHeight, 0)};
        // Puts the corner of the box at the place, not the clip's origin: a box that begins at -20
        // moves the clip to 28 for a place at 8.
        clip->setPosition(_at.x - box.x, _at.y - box.y);
        title->setPosition(_at.x, _at.y + box.height);
        _all->addChild(clip);
        _marks->addChild(title);
        _clips.push_back(clip);
        _boxes.push_back({_at.x, _at.y, box.width, box.height});
        _at.x += width;
        _width = std::max(_width, _at.x);
        _rowHeight = std::max(_rowHeight, box.height + title->height() + MARGIN * _pixel);
    }

    void save(const Rect& part) {
        const double scale = _wishes.scale;
        // Rounded up, so that a part of a pixel at the edge still gets one: 100.5 units at scale 1
        // make 101 pixels.
        const auto picture = make<Picture>(int(std::ceil(part.width * scale)), int(std::ceil(part.height * scale)));
        // Moves the part's corner to 0, 0: with x = 8 and scale 2, 8 * 2 - 16 = 0.
        picture->draw(*_all, Matrix{scale, 0, 0, scale, -part.x * scale, -part.y * scale});
        picture->save(_wishes.output);
    }

    // Only referred to, so the wishes have to outlive the sheet.
    const Wishes& _wishes;
    double _pixel; // in units
    Ref<Container> _all = make<Container>();
    Ref<Container> _marks = make<Container>();
    std::vector<Ref<Clip>> _clips;
    std::vector<Rect> _boxes;
    // Uses _pixel, which therefore has to be declared above it.
    Point _at{MARGIN * _pixel, MARGIN* _pixel};
    double _width = 0;
    double _rowHeight = 0;
};
} // namespace

int main(int count, char** arguments) {
    try {
        // Looked for below the working directory, so the tool is started from the folder that
        // holds assets.
        const auto assets = Library::openLoose("assets");
        Loop loop(Loop::Time::Virtual);
        const Wishes wishes = read({arguments + 1, arguments + count});
        Sheet(wishes).save();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
