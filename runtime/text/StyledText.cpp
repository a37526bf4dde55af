/*
 * Keeps a text together with the runs of format and link that cover it without gaps. Callers count
 * in characters and the runs in bytes; byteOf leads from one to the other. A change to a range
 * first cuts the runs at both its ends, then works on whole runs, and at last joins neighbours
 * that look alike. So equal texts that look the same also have equal runs, which comparing two of
 * them relies on.
 */
#include "runtime/text/StyledText.h"

#include "runtime/base/Utf8.h"

const StyledText::Run& StyledText::runAt(int position) const {
    const size_t byte = byteOf(std::clamp(position, 0, std::max(_length - 1, 0)));
    return *std::upper_bound(_runs.begin(), _runs.end() - 1, byte, [](size_t at, const Run& run) { return at < run.end; });
}

void StyledText::clear() {
    _text.clear();
    _runs.clear();
    _length = 0;
}

void StyledText::append(std::string_view text, const TextFormat& format, std::string_view link) {
    if (text.empty()) return;
    const std::string clean = cleanText(text);
    _text += clean;
    _length += characterCount(clean);
    Run run{_text.size(), format, std::string(link)};
    if (!_runs.empty() && _runs.back().looksLike(run))
        _runs.back().end = run.end;
    else
        _runs.push_back(std::move(run));
}

void StyledText::replace(int begin, int end, std::string_view text, const TextFormat& format) {
    const std::string clean = cleanText(text);
    const size_t first = splitAt(byteOf(begin));
    const size_t last = splitAt(byteOf(end));
    const size_t from = byteOf(begin);
    const size_t removed = byteOf(end) - from;
    _text.replace(from, removed, clean);
    _length += characterCount(clean) - (end - begin);
    _runs.erase(_runs.begin() + first, _runs.begin() + last);
    // The difference may be below zero and wrap round, but the sum still comes out right: a run
    // ending at 9 ends at 7 when 3 bytes give way to 1.
    for (size_t i = first; i < _runs.size(); ++i) _runs[i].end += clean.size() - removed;
    if (!clean.empty()) _runs.insert(_runs.begin() + first, Run{from + clean.size(), format, {}});
    joinEqualRuns();
}

std::string StyledText::part(int begin, int end) const {
    const size_t from = byteOf(begin);
    return _text.substr(from, byteOf(end) - from);
}

TextFormat StyledText::format(int begin, int end) const {
    TextFormat common = runAt(begin).format;
    const size_t endByte = byteOf(end);
    // A further run exists as long as this one ends before the range does, so `end` must not lie
    // beyond the text.
    for (const Run* run = &runAt(begin); run->end < endByte; ++run) common.unsetWhatDiffers(run[1].format);
    return common;
}

bool StyledText::setFormat(const TextFormat& format, int begin, int end) {
    const size_t first = splitAt(byteOf(begin));
    const size_t last = splitAt(byteOf(end));
    bool isChanged = false;
    for (size_t i = first; i < last; ++i) {
        TextFormat applied = _runs[i].format;
        applied.apply(format);
        isChanged |= applied != _runs[i].format;
        _runs[i].format = std::move(applied);
    }
    joinEqualRuns();
    return isChanged;
}

size_t StyledText::byteOf(int position) const {
    // As many bytes as characters means that each character is a single byte, so nothing has to be
    // counted.
    if (size_t(_length) == _text.size()) return size_t(position);
    return characterOffset(_text, position);
}

// Cutting runs that end at 5 and 9 at byte 7 inserts one that ends at 7 and answers 2, the index
// of the rest. At the end of the text it answers the number of runs.
size_t StyledText::splitAt(size_t byte) {
    const auto run = std::lower_bound(_runs.begin(), _runs.end(), byte, [](const Run& run, size_t at) { return run.end <= at; });
    const size_t index = size_t(run - _runs.begin());
    const size_t begin = index == 0 ? 0 : run[-1].end;
    if (begin == byte || run == _runs.end()) return index;
    Run before = *run;
    before.end = byte;
    _runs.insert(run, std::move(before));
    return index + 1;
}

void StyledText::joinEqualRuns() {
    size_t kept = 0;
    for (size_t i = 1; i < _runs.size(); ++i) {
        if (_runs[kept].looksLike(_runs[i]))
            _runs[kept].end = _runs[i].end;
        else if (++kept != i)
            _runs[kept] = std::move(_runs[i]);
    }
    if (!_runs.empty()) _runs.resize(kept + 1);
}
