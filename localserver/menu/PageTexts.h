#pragma once

#include <string>
#include <string_view>

/// A web page in the first language of a browser's "Accept-Language" that its texts have: "de-DE,de;q=0.9,en;q=0.8".
std::string pageIn(std::string_view acceptedLanguages, std::string_view page);
