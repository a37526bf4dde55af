#pragma once

#include "client/screens/ScreenSubject.h"

#include <vector>

class Clip;
class KrScreenItemCards;
class Node;

/// The item box, from its fall until it has given away its cards. The light in it tells how good the best of them is.
class OpeningBox : public ScreenSubject {
public:
    explicit OpeningBox(KrScreenItemCards& screen);
    ~OpeningBox() override;
    void start(bool opensAtTap);
    void step();              ///< a tick
    void skip();              ///< to the cards
    void itemBoxClickedSub(); ///< opens one that waits for it
    bool waitingForBoxClick() const { return _status == Status::WaitBeforeOpen && _opensAtTap && _isActive; }
    bool wasSkipped() const { return _wasSkipped; }

private:
    enum class Status { FallDown, Raffle, WaitBeforeOpen, Open, ShootCards };

    void createBox();
    uint32_t visualID() const;
    bool isFortuneBox() const;
    void turnTo(Status status);

    void fall();
    void land();
    void wait();
    void moveFinger();
    void open();
    void shootCards();
    void shootCard();
    void shrink();
    void rattle(double degrees);

    void startRaffle();
    void flashLight(int number);
    void fadeLight(std::string_view kind, int number, double alpha, double seconds, double delay = 0);

    KrScreenItemCards& _screen;
    Clip &mcBoxHolder, &mcBoxReflectionHolder, &mcBoxGlow;
    Node &mcBoxReflectionCover, &mcFinger;

    Status _status = Status::FallDown;
    bool _isActive = false;
    bool _opensAtTap = false;
    bool _wasSkipped = false;
    uint32_t _ticks = 0; ///< of the status
    uint32_t _highestRarity = 0;
    uint32_t _count = 0; ///< of cards in it
    Ref<Clip> _box, _reflection;
    Clip* _lid = nullptr;
    double _lidTargetY = 0;
    std::vector<Ref<Clip>> _flyingCards;
    const double _fingerX, _fingerY;
};
