#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Clip.h"

class HttpRequest;

/// A picture from a link, empty until it has arrived. Made by the manager below. What is far too large for a screen isn't taken.
class KrExternalImage final : public Clip {
public:
    KrExternalImage(std::string_view link, double width, double height, Handler<> loaded);
    ~KrExternalImage() override;
    const std::string imageUrl;

private:
    void checkSize();
    void arrived();
    void failed();

    const double _width, _height; // 0 for its own
    Handler<> _loaded;
    Ref<HttpRequest> _request;
};
