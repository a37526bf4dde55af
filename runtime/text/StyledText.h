#pragma once

#include "runtime/text/TextFormat.h"

#include <string_view>
#include <vector>

/// A text with a format for every stretch of it. Positions count characters; what comes in is made valid UTF-8, with "\n" for each new
/// line.
class StyledText {
public:
    struct Run {
        size_t end; ///< in bytes; it begins where the one before ends
        TextFormat format;
        std::string link;
        bool looksLike(const Run& other) const { return format == other.format && link == other.link; }
        bool operator==(const Run&) const = default;
    };

    const std::string& text() const { return _text; }
    int length() const { return _length; }
    const std::vector<Run>& runs() const { return _runs; }
    const Run& runAt(int position) const; ///< of a text that isn't empty

    void clear();
    void append(std::string_view text, const TextFormat& format, std::string_view link = {});
    void replace(int begin, int end, std::string_view text, const TextFormat& format);
    std::string part(int begin, int end) const;

    TextFormat format(int begin, int end) const;                  ///< of a text that isn't empty, without what differs along the way
    bool setFormat(const TextFormat& format, int begin, int end); ///< answers whether that changed anything

    bool operator==(const StyledText&) const = default;

private:
    size_t byteOf(int position) const;
    size_t splitAt(size_t byte); // answers the run that begins there
    void joinEqualRuns();

    std::string _text;
    std::vector<Run> _runs;
    int _length = 0;
};
