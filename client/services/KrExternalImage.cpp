#include "client/services/KrExternalImage.h"

#include "client/services/KrExternalImagesManager.h"
#include "runtime/display/PictureNode.h"
#include "runtime/net/HttpRequest.h"

namespace {
constexpr double MOST_BYTES = 8 << 20;
constexpr uint64_t MOST_PIXELS = 4096 * 4096;

/// As the head of a PNG file says, before anything is unpacked.
uint64_t pixelsOf(const Value::Bytes& file) {
    constexpr size_t WIDTH = 16, HEIGHT = 20, END = 24;
    if (file.size() < END) return 0;
    const auto number = [&file](size_t at) {
        return uint64_t(file[at]) << 24 | uint64_t(file[at + 1]) << 16 | uint64_t(file[at + 2]) << 8 | file[at + 3];
    };
    return number(WIDTH) * number(HEIGHT);
}
}

KrExternalImage::KrExternalImage(std::string_view link, double width, double height, Handler<> loaded)
    : imageUrl(link), _width(width), _height(height), _loaded(std::move(loaded)), _request(make<HttpRequest>(imageUrl)) {
    _request->on(HTTP_PROGRESS, this, &KrExternalImage::checkSize);
    _request->on(HTTP_COMPLETE, this, &KrExternalImage::arrived);
    _request->on(HTTP_FAILED, this, &KrExternalImage::failed);
    _request->get();
}
KrExternalImage::~KrExternalImage() = default;

void KrExternalImage::checkSize() {
    if (_request && _request->loaded() > MOST_BYTES) std::exchange(_request, nullptr)->cancel();
}

void KrExternalImage::arrived() {
    const auto request = std::exchange(_request, nullptr);
    if (!request || pixelsOf(request->answer()) > MOST_PIXELS) return;
    addChild(make<PictureNode>(make<Picture>(request->answer())));
    if (_width > 0 && _height > 0) setSize(_width, _height);
    if (const auto loaded = std::exchange(_loaded, {})) loaded();
}

void KrExternalImage::failed() { _request = nullptr; }

Ref<KrExternalImage> KrExternalImagesManager::createExternalImage(std::string_view link, double width, double height,
                                                                  const Handler<>& loaded) {
    const auto known =
        std::ranges::find(_images, link, [](const Ref<KrExternalImage>& image) { return std::string_view(image->imageUrl); });
    if (known == _images.end()) return _images.emplace_back(make<KrExternalImage>(link, width, height, loaded));
    const Ref<KrExternalImage> image = *known;
    if (width > 0 && height > 0) image->setSize(width, height);
    loaded();
    return image;
}
