/*
 * Makes clips by name, from a newer picture in the extra assets if there is one, else from the
 * libraries. For such a picture getAsset answers with a placeholder, unless the library is
 * "general"; replace then runs from a timer without delay, builds the real clip, puts it where the
 * placeholder was and hands it to loaded. In between, the caller can add the placeholder to a
 * parent and choose the fitting with modifyExternalAssetDuplicationContainer. Both ways end with
 * finalizeAsset.
 */
#include "client/libraries/AssetClips.h"

#include "client/libraries/ExtraAssets.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/clips/ClipReader.h"
#include "runtime/display/Clip.h"
#include "runtime/display/Graphics.h"
#include "runtime/time/Timer.h"

// Keeps what replace needs later. The wanted width isn't among it, as the drawn square carries
// that. Left as it is, it has the clip fitted, while modifyExternalAssetDuplicationContainer by
// default keeps the clip's own size.
struct AssetClips::Placeholder final : Clip {
    std::string library, name;
    bool mouseDisabled = false;
    bool allowCache = true;
    bool ignoreContainerSize = false;
    double sizeAddon = 0;
    Answer<Ref<Clip>> loaded;
};

namespace {
constexpr double PLACEHOLDER_SIZE = 50;

/// The last steps for every asset.
void finalizeAsset(Clip& clip, double width, double height, bool mouseDisabled, bool allowCache) {
    if (width > 0) clip.setWidth(width);
    if (height > 0) clip.setHeight(height);
    if (mouseDisabled) {
        clip.setTakesInput(false);
        clip.setChildrenTakeInput(false);
    }
    if (!clip.find("itemGfx")) return;
    if (Node* glow = clip.find("mcGlow")) glow->setAlpha(0);
    if (!allowCache) return;
    // What moves by itself lies above the drawn item, the last on top.
    for (const char* part : {"mcBarrel", "mcLight", "mcHandle", "mcGlow", "mcArm", "mcShutdown"})
        if (Node* node = clip.find(part)) clip.addChild(node);
}

// Looks through nested designs at any depth, since a class far inside would be made along with the
// rest.
bool usesProgramClass(const ClipDesign& design) {
    return design.programClass || std::ranges::any_of(design.children, [](const ClipDesign::Child& child) {
               const auto* inner = std::get_if<Ref<const ClipDesign>>(&child.what);
               return inner && usesProgramClass(**inner);
           });
}

/// Pictures from outside are pictures and nothing else.
Ref<Clip> readPicture(std::string_view name, const Value::Bytes& file) {
    const auto design = readClip(name, {reinterpret_cast<const char*>(file.data()), file.size()});
    // This has to come before makeClip. The error ends in makeExtraAsset, which turns to the
    // libraries' clip instead.
    if (usesProgramClass(*design)) throw std::runtime_error("it wants to be a part of the program");
    return makeClip(design);
}

/// Puts a clip into the middle of a square whose corner is the smaller of its coordinates, and grows it from there.
void fitInto(Clip& clip, double size, double addon) {
    const double longer = std::max(clip.width(), clip.height());
    if (longer <= 0) return;
    // A clip of 40 by 20 with size 50 and addon 10 gets the scale 60 / 40 = 1.5, so 60 by 30, and
    // lies at -5 and 10 from the corner: the addon sticks out evenly on both sides.
    const double corner = std::min(clip.x(), clip.y()), scale = (size + std::max(addon, 0.)) / longer;
    const double width = clip.width() * scale, height = clip.height() * scale;
    clip.setSize(width, height);
    clip.setPosition(corner + (size - width) / 2, corner + (size - height) / 2);
}
}

Ref<Clip> AssetClips::getAsset(std::string_view library, std::string_view name, double width, double height, bool mouseDisabled, bool,
                               bool allowCache) {
    const bool canWait = library != "general"; // whose clips have frames and parts that are wanted now
    if (!canWait || extraAsset(name).empty()) return getAssetAtOnce(library, name, width, height, mouseDisabled, allowCache);
    const auto placeholder = make<Placeholder>();
    placeholder->library = library;
    placeholder->name = name;
    placeholder->mouseDisabled = mouseDisabled;
    placeholder->allowCache = allowCache;
    // The width decides for both sides: without it the square is 50 by 50, whatever the height.
    placeholder->graphics().fill(0).rect(0, 0, width > 0 ? width : PLACEHOLDER_SIZE, width > 0 ? height : PLACEHOLDER_SIZE);
    // The reference held here keeps the placeholder alive until then, even if the caller has
    // dropped it.
    after(0, KrExternalAssetsManager::gi(), [this, placeholder] { replace(placeholder); });
    return placeholder;
}

Ref<Clip> AssetClips::getAssetAtOnce(std::string_view library, std::string_view name, double width, double height, bool mouseDisabled,
                                     bool allowCache) {
    if (name.empty()) OvLogger::log("ERROR external assets manager trying to load empty asset");
    // An unknown name in the libraries throws from here, whereas makeExtraAsset catches that and
    // gives an empty clip.
    auto clip = extraAsset(name).empty() ? KrExternalAssetsManager::gi()->makeAsset(library, name) : makeExtraAsset(library, name);
    finalizeAsset(*clip, width, height, mouseDisabled, allowCache);
    return clip;
}

bool AssetClips::isLoading(const Clip& asset) { return dynamic_cast<const Placeholder*>(&asset); }

Ref<Clip> AssetClips::modifyExternalAssetDuplicationContainer(const Ref<Clip>& clip, bool ignoreContainerSize, double sizeAddon,
                                                              Answer<Ref<Clip>> loaded) {
    // Throws std::bad_cast for a clip that is no placeholder, so ask isLoading first.
    auto& placeholder = dynamic_cast<Placeholder&>(*clip);
    placeholder.ignoreContainerSize = ignoreContainerSize;
    placeholder.sizeAddon = sizeAddon;
    placeholder.loaded = std::move(loaded);
    return clip;
}

void AssetClips::replace(const Ref<Placeholder>& placeholder) {
    const double size = placeholder->width();
    const Ref<Container> parent = placeholder->parent();
    placeholder->removeFromParent();
    const auto clip = makeExtraAsset(placeholder->library, placeholder->name);
    clip->setPosition(placeholder->position());
    if (!placeholder->ignoreContainerSize) fitInto(*clip, size, placeholder->sizeAddon);
    // The sizes are 0 because fitInto, or the clip's own design, has settled them.
    finalizeAsset(*clip, 0, 0, placeholder->mouseDisabled, placeholder->allowCache);
    if (parent) parent->addChild(clip);
    placeholder->loaded(clip);
}

/// A damaged picture must not hold back who waits for it: the libraries' own takes its place, or an empty one.
Ref<Clip> AssetClips::makeExtraAsset(std::string_view library, std::string_view name) {
    try {
        return readPicture(name, extraAsset(name));
    } catch (const std::exception& error) {
        OvLogger::log("The extra asset " + std::string(name) + " can't be shown: " + error.what());
    }
    try {
        return KrExternalAssetsManager::gi()->makeAsset(library, name);
    } catch (const std::exception&) {
        return make<Clip>();
    }
}
