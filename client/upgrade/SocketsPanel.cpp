/*
 * Draws a row of sockets and fills them from the left with the chosen sources; a click on a filled
 * one takes its source out again, except during the tutorial.
 */
#include "client/upgrade/SocketsPanel.h"

#include "client/tutorial/KrTutorialManager.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double SIZE = 64, DISTANCE = 80, PICTURE = 46;
}

void SocketsPanel::showSources() {
    const auto sources = getSourcePlayerItemIDs();
    const size_t count = sockets();
    mcSockets.removeChildren();
    for (size_t i = 0; i < count; ++i) {
        const bool isFilled = i < sources.size();
        const auto socket = make<Container>();
        // The row is centred on zero: three sockets stand at -80, 0 and 80, four at -120, -40, 40
        // and 120.
        socket->setX((double(i) - double(count - 1) / 2) * DISTANCE);
        const auto plate = makeClip(isFilled ? "forge_socket_filled" : "forge_socket");
        plate->setPosition(-SIZE / 2, -SIZE / 2);
        socket->addChild(plate);
        mcSockets.addChild(socket);
        if (!isFilled) continue;
        const auto picture = pictureOf(sources[i], PICTURE, PICTURE);
        socket->addChild(picture);
        socket->on(POINTER_CLICK, this, &SocketsPanel::socketClicked);
        // The whole row is rebuilt each time, so only sources that were missing from the last
        // drawing pop in.
        if (std::ranges::count(_shown, sources[i]) == 0) tween(*socket, this).seconds(.3).ease(Ease::backOut).from(SCALE, 1.5).to(SCALE, 1);
    }
    _shown = sources;
}

void SocketsPanel::socketClicked(const Event& event) {
    const auto sources = getSourcePlayerItemIDs();
    // Sockets are added in the order of the sources, empty ones last, so a socket's place among
    // the children is the index of its source.
    const int place = mcSockets.positionOf(dynamic_cast<Node*>(event.current));
    if (place >= 0 && size_t(place) < sources.size() && !tutorialM->isTutorialActive()) removeFromSource(sources[size_t(place)]);
}
