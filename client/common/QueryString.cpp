/*
 * Cuts an address at "?" and its query at each "&"; names and values are stored as written,
 * without decoding.
 */
#include "client/common/QueryString.h"

#include "runtime/base/Words.h"

QueryString::QueryString(std::string_view text) : _url(text), _location(upTo('?', text)) {
    if (_location.size() == text.size()) return;
    _query = text.substr(_location.size() + 1);

    for (size_t start = 0; !_query.empty() && start <= _query.size();) {
        const size_t end = std::min(_query.find('&', start), _query.size());
        const std::string piece = _query.substr(start, end - start);
        const size_t sign = std::min(piece.find('='), piece.size());
        // "a" gets an empty text, "=x" is dropped, and a repeated name keeps its last value.
        if (sign > 0 || piece.empty()) _parameters.insert_or_assign(piece.substr(0, sign), piece.substr(std::min(sign + 1, piece.size())));
        start = end + 1;
    }
}
