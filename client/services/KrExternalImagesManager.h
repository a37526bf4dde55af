#pragma once

#include "client/common/Singleton.h"
#include "client/services/KrExternalImage.h"

#include <vector>

/// Pictures from links, each of them loaded once while the program runs. One that has failed is tried again when it is asked for.
class KrExternalImagesManager final : public Object, public Singleton<KrExternalImagesManager> {
public:
    /// Whoever asks for a link again gets the same picture, in the new size, and is told at once, though it may still be on its way.
    Ref<KrExternalImage> createExternalImage(std::string_view link, double width = 0, double height = 0, const Handler<>& loaded = {});

private:
    std::vector<Ref<KrExternalImage>> _images;
};
