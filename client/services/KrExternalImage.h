#pragma once

#include "client/common/Handler.h"
#include "runtime/display/Clip.h"

class HttpRequest;

/// A picture from a link, empty until it has arrived. Made by the manager. What is far too large for a screen isn't taken.
class KrExternalImage final : public Clip {
public:
    explicit KrExternalImage(std::string_view link);
    ~KrExternalImage() override;
    const std::string imageUrl;
    void load(double width, double height, Handler<> loaded); ///< 0 for its own size
    bool hasFailed() const { return !_request && childCount() == 0; }

private:
    void checkSize();
    void arrived();
    void failed();

    double _width = 0, _height = 0;
    Handler<> _loaded;
    Ref<HttpRequest> _request;
};
