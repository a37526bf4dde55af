/*
 * Loads pictures over HTTP and keeps one for each link. The manager finds or makes the picture and
 * starts a load when it has neither a request nor a child, which is how a new, a failed and a
 * cancelled one all look. The request's events then lead to the picture's handlers, which let go
 * of it when it ends.
 */
#include "client/services/KrExternalImage.h"

#include "client/services/KrExternalImagesManager.h"
#include "runtime/display/PictureNode.h"
#include "runtime/net/HttpRequest.h"

namespace {
constexpr double MOST_BYTES = 8 << 20;
constexpr int MOST_PIXELS = 4096 * 4096;
}

KrExternalImage::KrExternalImage(std::string_view link) : imageUrl(link) {}
KrExternalImage::~KrExternalImage() = default;

void KrExternalImage::load(double width, double height, Handler<> loaded) {
    _width = width;
    _height = height;
    _loaded = std::move(loaded);
    _request = make<HttpRequest>(imageUrl);
    _request->on(HTTP_PROGRESS, this, &KrExternalImage::checkSize);
    _request->on(HTTP_COMPLETE, this, &KrExternalImage::arrived);
    _request->on(HTTP_FAILED, this, &KrExternalImage::failed);
    _request->get();
}

void KrExternalImage::checkSize() {
    // The field is cleared before the cancel, so a late arrival finds no request and adds nothing.
    if (_request && _request->loaded() > MOST_BYTES) std::exchange(_request, nullptr)->cancel();
}

void KrExternalImage::arrived() {
    const auto request = std::exchange(_request, nullptr);
    if (!request) return;
    addChild(make<PictureNode>(make<Picture>(request->answer(), MOST_PIXELS)));
    if (_width > 0 && _height > 0) setSize(_width, _height);
    // The handler is taken out before it is called, so it runs once for each load.
    if (const auto loaded = std::exchange(_loaded, {})) loaded();
}

// The loaded handler isn't called; the next request for the link replaces it and tries again.
void KrExternalImage::failed() { _request = nullptr; }

Ref<KrExternalImage> KrExternalImagesManager::createExternalImage(std::string_view link, double width, double height,
                                                                  const Handler<>& loaded) {
    const auto known =
        std::ranges::find(_images, link, [](const Ref<KrExternalImage>& image) { return std::string_view(image->imageUrl); });
    const Ref<KrExternalImage> image = known != _images.end() ? *known : _images.emplace_back(make<KrExternalImage>(link));
    if (image->hasFailed()) {
        image->load(width, height, loaded);
        return image;
    }
    if (width > 0 && height > 0) image->setSize(width, height);
    loaded();
    return image;
}
