/*
 * Brings a library from a file or the web and passes its events on as its own. A web address is
 * downloaded first, and the received bytes then take the same way through `read` as a file does.
 * Until that point there is no library, and progress events tell of the download.
 */
#include "client/libraries/LibraryLoad.h"

#include "runtime/net/HttpRequest.h"

LibraryLoad::LibraryLoad(const std::string& address) {
    if (!address.starts_with("http")) {
        read(Library::load(std::filesystem::path(address)));
        return;
    }
    _request = make<HttpRequest>(address);
    _request->on(HTTP_PROGRESS, this, &LibraryLoad::receiving);
    _request->on(HTTP_COMPLETE, this, &LibraryLoad::received);
    _request->on(HTTP_FAILED, this, &LibraryLoad::notReceived);
    _request->setTimeout(LONGEST_PAUSE);
    _request->get();
}

LibraryLoad::~LibraryLoad() = default;

const Value::Bytes& LibraryLoad::download() const {
    // The method returns a reference, so the empty answer has to outlive the call.
    static const Value::Bytes none;
    return _request ? _request->answer() : none;
}

void LibraryLoad::read(Ref<Library> library) {
    _library = std::move(library);
    for (const char* type : {LIBRARY_PROGRESS, LIBRARY_LOADED, LIBRARY_FAILED}) _library->on(type, this, &LibraryLoad::tell);
}

void LibraryLoad::receiving() { dispatch(LIBRARY_PROGRESS, Value::object({{"loaded", _request->loaded()}, {"total", _request->total()}})); }

void LibraryLoad::received() { read(Library::load(_request->answer())); }

void LibraryLoad::notReceived() { dispatch(LIBRARY_FAILED, Value::object({{"problem", _request->problem()}})); }
