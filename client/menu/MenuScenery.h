#pragma once

#include "client/menu/MenuSubject.h"
#include "runtime/time/TweenPlan.h"

class Node;

/// The hall behind the mechs: its lamps flicker when the player comes in, and at some times of the year something falls.
class MenuScenery final : public MenuSubject {
public:
    explicit MenuScenery(KrScreenMainMenu& screen) : MenuSubject(screen) {}

    void initialize();
    void playLightFlicker();
    void remove();

private:
    void planLightFlicker();
    void showLight(bool isOn);
    void showEventPicture();
    void startFallingPieces();
    Ref<Node> createPiece(bool isLeaf);
    void fall(Node& piece, int side, double delay);

    Ref<TweenPlan> _lightFlicker;
};
