#pragma once

#include "runtime/clips/Library.h"

class HttpRequest;

constexpr double LONGEST_PAUSE = 30; ///< of a download, in seconds: one that stands still has failed

/// A library on its way here: read from a file or, by an address of the web, downloaded. Dispatches what libraries dispatch.
class LibraryLoad final : public EventSource {
public:
    explicit LibraryLoad(const std::string& address);
    ~LibraryLoad() override;

    const Ref<Library>& library() const { return _library; }
    const Value::Bytes& download() const; ///< the file; empty for one that is on this device already

private:
    void read(Ref<Library> library);
    void tell(const Event& event) { dispatch(event.type, event.data); }
    void receiving();
    void received();
    void notReceived();

    Ref<HttpRequest> _request;
    Ref<Library> _library;
};
