/*
 * Reads the texts of attributes: numbers, colours, transforms and path data. Scanner walks a text
 * once from left to right and is shared by the number lists, the transforms and PathReader.
 * PathReader turns path commands into moves, lines and cubic curves, carrying the current point,
 * the start of the subpath and the last handle from one command to the next. Unreadable text ends
 * in fail, whose runtime_error leaves the caller to say which element was meant.
 */
#include "runtime/clips/SvgValues.h"

#include "runtime/value/Numbers.h"

#include <charconv>
#include <numbers>

namespace {
constexpr double LARGEST = 1e6; // pictures of that size can't be painted

// The quote is cut after 40 bytes, so that long path data doesn't flood the message.
[[noreturn]] void fail(const char* what, std::string_view text) {
    throw std::runtime_error(std::string(what) + " in \"" + std::string(text.substr(0, 40)) + (text.size() > 40 ? "…\"" : "\""));
}

/// Takes a text apart from left to right. Blanks and commas between the values don't count.
class Scanner {
public:
    // The pointers go into the caller's text, which must outlive the scanner.
    explicit Scanner(std::string_view text) : _text(text), _at(text.data()), _end(_at + text.size()) {}

    // Asking also moves on: blanks and commas are skipped here, and the other methods call this
    // first to stand on a value.
    bool isAtEnd() {
        while (_at < _end && (*_at == ' ' || *_at == ',' || *_at == '\n' || *_at == '\t' || *_at == '\r')) ++_at;
        return _at == _end;
    }
    bool isAtNumber() { return !isAtEnd() && (std::isdigit(uint8_t(*_at)) || *_at == '-' || *_at == '+' || *_at == '.'); }
    // '\0' stands for the end of the text; take and flag both refuse it.
    char next() { return isAtEnd() ? '\0' : *_at++; }

    double number() {
        // from_chars accepts a minus but no plus.
        if (!isAtEnd() && *_at == '+') ++_at;
        double value = 0;
        // It stops where the number can't go on, so "10-5" reads as 10 and -5, and ".5.5" as two
        // halves.
        const auto [end, error] = std::from_chars(_at, _end, value);
        // The comparison is negated so that NaN, which from_chars can read, fails as well.
        if (error != std::errc() || !(std::abs(value) <= LARGEST)) fail("a number is missing", _text);
        _at = end;
        return value;
    }
    Point point() {
        const double x = number();
        return {x, number()};
    }
    /// Of an arc: 0 or 1, with nothing needed around it.
    bool flag() {
        // Takes a single character, since flags may be run together: in "0110 10" the flags are 0
        // and 1 and the point is (10, 10). number() would swallow "0110" whole.
        const char sign = next();
        if (sign != '0' && sign != '1') fail("a flag is missing", _text);
        return sign == '1';
    }

    std::string_view until(char sign) {
        // Called for its skipping, as in "translate(1), scale(2)", where a comma precedes the
        // second name.
        isAtEnd();
        const char* begin = _at;
        _at = std::find(_at, _end, sign);
        if (_at == _end) fail("something is missing", _text);
        // Hands out what stood before the sign and steps past the sign. Blanks right before it
        // stay in the result.
        return {begin, size_t(_at++ - begin)};
    }

private:
    std::string_view _text;
    const char* _at;
    const char* _end;
};

Point between(Point a, Point b, double share) { return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; }

/// Takes up path data step by step.
class PathReader {
public:
    explicit PathReader(std::string_view data) : _data(data), _scan(data) {}

    Path read() {
        char command = '\0';
        while (!_scan.isAtEnd()) {
            // A number where a command could stand repeats the last command. After a move it
            // becomes a line: "M0 0 10 0" moves to (0, 0) and draws to (10, 0).
            if (!_scan.isAtNumber())
                command = _scan.next();
            else if (command == 'M' || command == 'm')
                command = command == 'M' ? 'L' : 'l';
            take(command);
            if (command == 'Z' || command == 'z') command = '\0'; // numbers after it mean nothing
        }
        // The path is moved out, so a reader serves for one call.
        return std::move(_path);
    }

private:
    void take(char command) {
        const bool isRelative = std::islower(uint8_t(command));
        // Fixed before the current point moves, so the points of one relative command all count
        // from its start. From (10, 10), "c1 0 2 1 3 3" has handles (11, 10) and (12, 11) and ends
        // at (13, 13).
        const Point origin = isRelative ? _at : Point();
        const auto point = [&] {
            const Point read = _scan.point();
            return Point{origin.x + read.x, origin.y + read.y};
        };
        const char kind = char(std::toupper(uint8_t(command)));
        if (_path.isEmpty() && kind != 'M') fail("the path doesn't begin with M", _data);
        Point handle = _at;
        switch (kind) {
        case 'M':
            // The start is kept for Z, which returns there.
            _path.moveTo(_at = _start = point());
            break;
        case 'L':
            lineTo(point());
            break;
        case 'H':
            lineTo({origin.x + _scan.number(), _at.y});
            break;
        case 'V':
            lineTo({_at.x, origin.y + _scan.number()});
            break;
        case 'C':
        case 'S': {
            // The declarations follow the order of the values in the text, because reading a point
            // moves the scanner on.
            const Point leaving = kind == 'C' ? point() : mirroredHandle("CS");
            handle = point();
            curve(leaving, handle, point());
            break;
        }
        case 'Q':
        case 'T': {
            // A quadratic curve becomes a cubic one with handles two thirds of the way from both
            // ends to its single handle. From (0, 0) by (3, 6) to (6, 0) they are (2, 4) and (4,
            // 4). `handle` keeps the quadratic one, which a following T mirrors.
            handle = kind == 'Q' ? point() : mirroredHandle("QT");
            const Point to = point();
            curve(between(_at, handle, 2.0 / 3), between(to, handle, 2.0 / 3), to);
            break;
        }
        case 'A': {
            // Read from the scanner directly: radiuses are lengths, so a relative command mustn't
            // add the current point to them.
            const Point radius = _scan.point();
            const double turned = _scan.number();
            const bool isLarge = _scan.flag();
            const bool isClockwise = _scan.flag();
            arc({std::abs(radius.x), std::abs(radius.y)}, turned, isLarge, isClockwise, point());
            break;
        }
        case 'Z':
            _path.close();
            _at = _start;
            break;
        default:
            fail("an unknown command", _data);
        }
        // Set after the switch, as mirroredHandle needs the previous command's values in there.
        _handle = handle;
        _last = kind;
    }

    // Mirrors the last handle at the current point: a curve that arrived at (10, 10) with handle
    // (8, 6) goes on with (12, 14). After a command of another family the current point itself is
    // the handle.
    Point mirroredHandle(std::string_view after) const {
        return after.find(_last) == std::string_view::npos ? _at : Point{2 * _at.x - _handle.x, 2 * _at.y - _handle.y};
    }

    void lineTo(Point to) { _path.lineTo(_at = to); }
    void curve(Point leaving, Point arriving, Point to) { _path.curveTo(leaving, arriving, _at = to); }

    /// As curves of at most a quarter turn each. Too small radiuses grow until they reach.
    void arc(Point radius, double degrees, bool isLarge, bool isClockwise, Point to) {
        const Matrix turn = Matrix::of(0, 0, 1, 1, degrees);
        // From the middle of both points to the start, along the ellipse's own axes.
        const Point half = turn.inverse().apply(Point{(_at.x - to.x) / 2, (_at.y - to.y) / 2});
        // These cases have no usable ellipse, and the divisions below need radiuses other than 0.
        if (radius.x == 0 || radius.y == 0 || (half.x == 0 && half.y == 0)) return lineTo(to);
        // Above 1 the ellipse can't span both points. With radius 5 and points 20 apart it is 2,
        // so the radius grows to 10 and the centre falls in the middle.
        const double reach = std::hypot(half.x / radius.x, half.y / radius.y);
        const double grown = std::max(1.0, reach);
        const double side = isLarge == isClockwise ? -1 : 1;
        // By Pythagoras the centre is sqrt(1 - reach²) away from the middle: 0.8 for a reach of
        // 0.6. Dividing by the reach makes up for the length of the vector it is multiplied with.
        const double offset = side * std::sqrt(std::max(0.0, 1 - reach * reach)) / std::max(reach, 1e-12);

        // On the unit circle the centre lies beside the middle of both points.
        const Point start{half.x / radius.x / grown, half.y / radius.y / grown};
        const Point centre{offset * half.y / radius.y, -offset * half.x / radius.x};
        const double from = std::atan2(start.y - centre.y, start.x - centre.x);
        double sweep = std::atan2(-start.y - centre.y, -start.x - centre.x) - from;
        // The difference of two angles may go the wrong way round: from 170° to -170° is -340°,
        // and a clockwise arc needs 20°.
        if (isClockwise && sweep < 0) sweep += 2 * std::numbers::pi;
        if (!isClockwise && sweep > 0) sweep -= 2 * std::numbers::pi;

        // Scales the unit circle, turns it and moves it to the middle. It must be built before the
        // loop, where curve() changes the current point.
        const Matrix place =
            Matrix{1, 0, 0, 1, (_at.x + to.x) / 2, (_at.y + to.y) / 2}.after(turn).after({radius.x * grown, 0, 0, radius.y * grown, 0, 0});
        // The small deduction keeps rounding from splitting an exact quarter turn in two. A sweep
        // of 200° gives 3 pieces.
        const int pieces = int(std::ceil(std::abs(sweep) / (std::numbers::pi / 2) - 1e-9));
        const double step = sweep / pieces;
        // The usual handle length for a circular arc, about 0.552 for a quarter turn. It takes the
        // sign of the step, so it fits both directions.
        const double handle = 4.0 / 3 * std::tan(step / 4);
        for (int i = 0; i < pieces; ++i) {
            const double a = from + i * step;
            const double b = a + step;
            const auto at = [&](double angle, double along) {
                return place.apply(
                    Point{centre.x + std::cos(angle) - along * std::sin(angle), centre.y + std::sin(angle) + along * std::cos(angle)});
            };
            // The last piece ends at the given point itself, so rounding errors don't leave a gap
            // before the next command.
            curve(at(a, handle), at(b, -handle), i + 1 < pieces ? at(b, 0) : to);
        }
    }

    std::string_view _data;
    Scanner _scan;
    Path _path;
    Point _start;
    Point _at;
    Point _handle;
    char _last = '\0';
};
} // namespace

double svgNumber(std::string_view text) {
    // "12px" gives 12; a unit such as "em" isn't taken off.
    const auto number = parseNumber(text.ends_with("px") ? text.substr(0, text.size() - 2) : text);
    if (!number || !(std::abs(*number) <= LARGEST)) fail("no number", text);
    return *number;
}

std::vector<double> svgNumbers(std::string_view text) {
    std::vector<double> numbers;
    // An empty text gives an empty list.
    for (Scanner scan(text); !scan.isAtEnd();) numbers.push_back(scan.number());
    return numbers;
}

Colour svgColour(std::string_view text) {
    Colour colour = 0;
    const char* end = text.data() + text.size();
    // The length is tested first, so text[0] isn't read from an empty text. Comparing the end
    // refuses "#12g", where reading stops early.
    if ((text.size() != 4 && text.size() != 7) || text[0] != '#' || std::from_chars(text.data() + 1, end, colour, 16).ptr != end)
        fail("no colour", text);
    if (text.size() == 7) return colour;
    // Each digit is doubled: #f80 becomes 0xff8800.
    return (colour >> 8 & 15) * 0x110000 | (colour >> 4 & 15) * 0x1100 | (colour & 15) * 0x11;
}

// Transforms further right act on a point first: "translate(10) scale(2)" takes x = 3 to 16.
SvgTransform svgTransform(std::string_view text) {
    SvgTransform whole;
    for (Scanner scan(text); !scan.isAtEnd();) {
        std::string_view kind = scan.until('(');
        // Drops blanks before the bracket, so "rotate (45)" is known too.
        kind = kind.substr(0, kind.find_last_not_of(' ') + 1);
        const std::vector<double> given = svgNumbers(scan.until(')'));
        // Fills in what was left out: scale(2) scales both axes, translate(5) leaves y alone.
        const auto value = [&](size_t i, double otherwise) { return i < given.size() ? given[i] : otherwise; };
        const auto apply = [&](const Matrix& matrix) { whole.matrix = whole.matrix.after(matrix); };
        if (given.empty()) fail("a number is missing", text);
        if (kind == "translate") {
            apply({1, 0, 0, 1, given[0], value(1, 0)});
        } else if (kind == "scale") {
            apply({given[0], 0, 0, value(1, given[0]), 0, 0});
        } else if (kind == "rotate") {
            const Point centre{value(1, 0), value(2, 0)};
            // Moves the centre to the origin, turns, and moves it back, which leaves the centre in
            // place. The rightmost step acts first.
            apply({1, 0, 0, 1, centre.x, centre.y});
            apply(Matrix::of(0, 0, 1, 1, given[0]));
            apply({1, 0, 0, 1, -centre.x, -centre.y});
            // Only rotate adds to this; a turn written as a matrix isn't counted.
            whole.turned += given[0];
        } else if (kind == "matrix" && given.size() == 6) {
            apply({given[0], given[1], given[2], given[3], given[4], given[5]});
        } else {
            // Also reached by a matrix without exactly six numbers.
            fail("an unknown transform", text);
        }
    }
    return whole;
}

// Empty data gives an empty path, not an error.
Path svgPath(std::string_view data) { return PathReader(data).read(); }

Path svgPolygon(std::string_view text, bool isClosed) {
    const std::vector<double> numbers = svgNumbers(text);
    // Checked before the loop, which reads numbers in pairs.
    if (numbers.size() % 2) fail("half a point", text);
    std::vector<Point> corners;
    for (size_t i = 0; i < numbers.size(); i += 2) corners.push_back({numbers[i], numbers[i + 1]});
    Path path;
    path.lines(corners);
    if (isClosed && !corners.empty()) path.close();
    return path;
}
