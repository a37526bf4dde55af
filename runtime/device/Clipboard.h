#pragma once

#include <string>

// What was copied last, here or in another program. Without a window, only here.

std::string clipboardText();
void setClipboardText(const std::string& text);
