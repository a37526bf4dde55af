#pragma once

#include "localserver/account/PasswordChecks.h"
#include "runtime/net/HttpServer.h"
#include "runtime/net/RemotingPacket.h"

#include <filesystem>

class LocalServer;
struct SessionCall;
struct Trouble;

/// The web server: takes the calls of the session service's methods, and has the few web pages and files of the game.
class SessionService final : public Object {
public:
    SessionService(LocalServer& server, int port, int pagesPort, const TlsIdentity& tls);
    const std::string& address() const { return _server->address(); }
    const std::string& pagesAddress() const {
        return _pagesServer->address();
    } ///< of the pages alone, without a certificate that
      ///< browsers would have to trust

private:
    void addPages(const std::string& path, const std::filesystem::path& folder);
    void take(const Ref<IncomingRequest>& request);
    std::filesystem::path fileOf(const std::string& path) const; ///< "" for a page that isn't there
    void showPage(const Ref<IncomingRequest>& request);
    void takeLetter(const Ref<IncomingRequest>& request);
    void call(const Ref<IncomingRequest>& request);
    void answerInTime(const Ref<IncomingRequest>& request, const Trouble& trouble, const std::function<void()>& answer);
    SessionCall callIn(const IncomingRequest& request, const RemotingPacket& packet);
    void checkPassword(const Ref<IncomingRequest>& request, const RemotingPacket& packet, const std::string& method,
                       const std::function<void(const std::string& provenHash)>& checked);
    void answer(const Ref<IncomingRequest>& request, const RemotingPacket& packet, const std::string& method, const Trouble& trouble,
                const std::string& provenHash);

    LocalServer& _localServer;
    std::map<std::string, std::filesystem::path, std::less<>> _pages; // files by their web path
    std::vector<Ref<IncomingRequest>> _unanswered;
    const Ref<PasswordChecks> _passwords = make<PasswordChecks>();
    Ref<HttpServer> _server, _pagesServer;
};
