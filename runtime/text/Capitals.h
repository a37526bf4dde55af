#pragma once

/// Turkish has İ for the capital of i. Fonts that show small letters as capitals obey it in what is laid out from then on.
inline bool capitalOfIHasDot = false;
