#include "program/Game.h"

#include "client/account/session/KrDomainResolver.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/services/OutsideLinks.h"
#include "runtime/base/Turn.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/store/Store.h"
#include "runtime/text/Fonts.h"
#include "runtime/time/Loop.h"

#include <iostream>

namespace {
Ref<Library> loadStartLibrary() {
    const auto library = Library::load("build/libraries/start.zip");
    Loop::current().settle();
    return library;
}

/// A second game on the same machine takes other ports.
Ref<LocalServer> makeServer(LocalServer::Ports ports) {
    const std::filesystem::path folder = Store::folder() / "server";
    try {
        return make<LocalServer>(folder, ports);
    } catch (const std::exception& error) {
        if (ports == LocalServer::Ports::Free) throw;
        std::cerr << error.what() << std::endl;
        return make<LocalServer>(folder, LocalServer::Ports::Free);
    }
}

Ref<LocalServer> startServer(LocalServer::Ports ports) {
    auto& parameters = KrvClientLaunchVars::programParameters;
    if (parameters.contains("port")) return nullptr;
    const auto server = makeServer(ports);
    parameters["port"] = std::to_string(server->gamePort());
    parameters["authServicePort"] = std::to_string(server->daemonPort());
    KrDomainResolver::webDomain = server->webDomain();
    OutsideLinks::webSite = KrDomainResolver::getHttpDomain();
    OutsideLinks::imageHost = OutsideLinks::webSite + "/";
    HttpRequest::trust(server->certificate());
    return server;
}
}

Game::Game(LocalServer::Ports ports) : _startLibrary(loadStartLibrary()), server(startServer(ports)) {
    Loop::current().background([] { Fonts::ours(); }, [] {}); // the first text would wait for them
    client = make<KrClient>();
    stage->addChild(client);
}

Game::~Game() {
    const Turn turn;
    stage->removeChildren();
    client = nullptr;
    forgetSingletons();
}
