/*
 * Puts the whole game together and takes it apart again. The start library comes first, then a
 * server: its own, that of another game, or one named beforehand. `useServer` spreads the server's
 * address over the client's static settings, which the wallet and the client rely on afterwards.
 * While another game's server is in use, `waitForServer` keeps looking whether it has moved or
 * whether this game can take over. The destructor lets go of the global services before the
 * members they were given.
 */
#include "program/Game.h"

#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/game/KrDataManager.h"
#include "client/services/KrKinClient.h"
#include "client/services/OutsideLinks.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/shop/PersonalOffers.h"
#include "program/SaveNotice.h"
#include "program/ShortFilms.h"
#include "runtime/base/Turn.h"
#include "runtime/device/OnlineWallet.h"
#include "runtime/device/WebView.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/store/Store.h"
#include "runtime/text/Fonts.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

#include <malloc.h>

namespace {
/// Pictures go back to the system as soon as they are dropped. Between small things that stay, they would leave holes that nothing fits
/// into.
void keepPicturesApart() {
    // From 256 KiB on, a block gets a mapping of its own, which goes back to the system when it is
    // freed. Setting these values also stops glibc from raising the threshold by itself after
    // large blocks are freed.
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
}

Ref<Library> loadStartLibrary() {
    // Before the library is loaded, as the thresholds don't move blocks that already exist.
    keepPicturesApart();
    const auto library = Library::load("build/libraries/start.zip");
    Loop::current().settle();
    return library;
}

// Empty both for a parameter that is missing and for one that is given without a value.
std::string parameter(std::string_view name) {
    const auto& parameters = KrvClientLaunchVars::programParameters;
    const auto found = parameters.find(name);
    return found != parameters.end() ? found->second : "";
}

std::filesystem::path serversFolder() { return Store::folder() / "server"; }

Ref<LocalServer> bringServer(LocalServer::Ports ports, RunningServer& running) {
    const auto server = make<LocalServer>(serversFolder(), ports);
    // Looks up the user at each call, so it follows whoever is logged in at that moment.
    server->area<UnfinishedBattles>().playerHere = [] { return KrDataManager::gi()->loginData->userID; };
    OffersService::use(make<PersonalOffers>(*server));
    // Ports and certificate are asked of the server itself, so it has to exist before its address
    // is noted for other games and used for this one.
    running.setAddress(Game::addressOf(*server));
    Game::useServer(Game::addressOf(*server));
    return server;
}

// Null means that this game brings no server. A folder in "server" has to hold the address of a
// running one, or the start fails. A "port" was set before, by `useServer` for instance. With
// neither, `RunningServer` decides whether the usual folder is ours or another game's.
Ref<LocalServer> startServer(LocalServer::Ports ports, std::optional<RunningServer>& running) {
    if (const std::string folder = parameter("server"); !folder.empty()) {
        const Value address = RunningServer::addressIn(folder);
        if (address.isNothing()) throw std::runtime_error("no game has its server in " + folder);
        Game::useServer(address);
        return nullptr;
    }
    if (!parameter("port").empty()) return nullptr; // of a server that somebody has named with `useServer`
    running.emplace(serversFolder());
    const Value address = running->isOurs() ? Value() : running->address();
    if (running->isOurs()) return bringServer(ports, *running);
    Game::useServer(address);
    return nullptr;
}
}

Value Game::addressOf(const LocalServer& server) {
    return Value::object({{"gamePort", server.gamePort()},
                          {"daemonPort", server.daemonPort()},
                          {"webDomain", server.webDomain()},
                          {"pages", server.pages()},
                          {"certificate", server.certificate()}});
}

void Game::useServer(const Value& address) {
    auto& parameters = KrvClientLaunchVars::programParameters;
    // `startServer` takes a filled "port" as the sign that a server has been chosen already.
    parameters["port"] = address["gamePort"].toText();
    parameters["authServicePort"] = address["daemonPort"].toText();
    KrDomainResolver::webDomain = address["webDomain"].toText();
    OutsideLinks::supportHost = KrDomainResolver::getHttpDomain();
    OutsideLinks::imageHost = OutsideLinks::supportHost + "/";
    // The links below are built from this one, so it has to be set before them.
    OutsideLinks::webSite = address["pages"].toText();
    OutsideLinks::makerSite = OutsideLinks::webSite + "/tos";
    OutsideLinks::wiki = OutsideLinks::webSite + "/wiki";
    OutsideLinks::videoChannel = OutsideLinks::webSite + "/videos/";
    OutsideLinks::walletHelp = OutsideLinks::webSite + "/wallet";
    KrKinClient::URL_CREATE_ACCOUNT = KrDomainResolver::getHttpDomain() + "/wallet/test/fund";
    HttpRequest::trust(address["certificate"].toText());
}

// Members are set up in the order of their declaration: the library, then `_running`, which
// `startServer` fills, then the server and the stage. So the addresses are in place when the body
// builds the wallet and the client.
Game::Game(LocalServer::Ports ports) : _startLibrary(loadStartLibrary()), server(startServer(ports, _running)) {
    if (parameter("adverts") != "none") AdNetwork::use(make<ShortFilms>(stage));
    if (parameter("wallet") != "none") Wallet::use(make<OnlineWallet>(KrDomainResolver::getHttpDomain() + "/wallet"));
    Loop::current().background([] { Fonts::ours(); }, [] {}); // the first text would wait for them
    client = make<KrClient>();
    stage->addChild(client);
    // With only a "port" nobody waits: there is no folder in which a new address could turn up.
    if (!server && (_running || !parameter("server").empty())) waitForServer(ports);
    // Saves are put aside by the game that has the server; with another's, the list is empty.
    const auto damaged = server ? server->records().putAside() : std::vector<std::filesystem::path>();
    after(1, client.get(), [this, damaged] { tellOfSaves(damaged, *client); });
}

/// The game that has brought it may end first. This one then goes on with a server of its own, which knows the same, or with that of the
/// next game that brings one.
void Game::waitForServer(LocalServer::Ports ports) {
    constexpr double PAUSE = 0.5;
    // Only a game without the "server" parameter has `_running` and can take over. One with the
    // parameter just follows the address in that folder.
    if (_running && _running->takeOver()) {
        server = bringServer(ports, *_running);
        return;
    }
    after(PAUSE, client.get(), [this, ports] { waitForServer(ports); });
    const Value address = RunningServer::addressIn(_running ? serversFolder() : std::filesystem::path(parameter("server")));
    // `exchange` stores the new address and hands back the last one, so `useServer` runs only
    // after a change. While no address is there, the old one stays in use.
    if (!address.isNothing() && std::exchange(_othersServer, address) != address) useServer(address);
}

Game::~Game() {
    const Turn turn;
    // These services are global and would outlast the game, though the films were given its stage
    // and the offers its server.
    AdNetwork::use(nullptr);
    OffersService::use(nullptr);
    Wallet::use(nullptr);
    WebView::use(nullptr);
    stage->removeChildren();
    client = nullptr;
    forgetSingletons();
}
