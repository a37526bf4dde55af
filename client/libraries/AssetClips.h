#pragma once

#include "runtime/base/Answer.h"

#include <string_view>

class Clip;

/// Clips for whoever shows them. The zip of extra assets has newer pictures for some. Those of items come a moment later, in the place of a
/// black placeholder, unless they are asked for at once.
class AssetClips {
public:
    /// A new clip, stretched to the sizes that aren't 0.
    Ref<Clip> getAsset(std::string_view library, std::string_view name, double width = 0, double height = 0, bool mouseDisabled = false,
                       bool toBitmap = false, bool allowCache = true);
    /// For those who can't wait: they colour it, make a picture of it, or hand it on.
    Ref<Clip> getAssetAtOnce(std::string_view library, std::string_view name, double width = 0, double height = 0,
                             bool mouseDisabled = false, bool allowCache = true);
    static bool isLoading(const Clip& asset); ///< a placeholder
    /// How the real clip takes its placeholder's place: in its own size, or fitted and then larger by `sizeAddon`. `loaded` gets it.
    Ref<Clip> modifyExternalAssetDuplicationContainer(const Ref<Clip>& placeholder, bool ignoreContainerSize = true, double sizeAddon = 0,
                                                      Answer<Ref<Clip>> loaded = {});

private:
    struct Placeholder;
    void replace(const Ref<Placeholder>& placeholder);
    static Ref<Clip> makeExtraAsset(std::string_view library, std::string_view name);
};
