#pragma once

#include "client/kit/buttons/KrIntractable.h"

/// A button that shows a language's flag.
class KrLanguageButton final : public KrIntractable {
public:
    KrLanguageButton();
    uint32_t languageID = 0;
    void addFlagImage(const Ref<Node>& picture); ///< in the place of the last one

private:
    Clip& mcFlagHolder = child("mcFlagHolder");
    Clip& mcFlagSizer = child("mcFlagSizer");
};
