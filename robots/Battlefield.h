#pragma once

#include "client/KrClient.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Loop.h"

class KrDataManager;
class KrScreenBattle;
class KrScreensManager;

/// A battle between two random mechs, without a login and without bars: to look at what weapons do, and to measure it.
class Battlefield {
public:
    /// The first mech has a weapon with that animation; an error when the catalogue has none. Worlds count as their backgrounds do.
    explicit Battlefield(std::string_view weaponAnimation, uint32_t world = 1);
    ~Battlefield();
    void fire();
    void step(int ticks = 1);

    const Ref<Stage> stage = make<Stage>();
    KrScreenBattle& battle() const;

private:
    void startClient();
    void prepareMechs(std::string_view weaponAnimation);

    Loop _loop{Loop::Time::Virtual};
    const std::vector<Ref<Library>> _assets = Library::openLoose("assets");
    Ref<KrClient> _client = make<KrClient>();
    KrDataManager& _data;
    KrScreensManager& _screens;
    std::string _equipmentType;
};
