#pragma once

#include "client/mobiles/buttons/KrIntractable.h"

/// A button that shows a language's flag.
class KrLanguageButton final : public KrIntractable {
public:
    uint32_t languageID = 0;
    void addFlagImage(const Ref<Node>& picture);

private:
    Ref<Node> _flag;
};
