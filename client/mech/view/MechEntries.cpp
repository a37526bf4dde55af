/*
 * Runs one numbered entry or exit at a time. Each activation goes through start(), which may
 * refuse it or first end the one that runs; entryHandler() then advances the tick count and calls
 * the step for that number, until the step calls finish(), which answers the caller. Steps work
 * out heights and alphas from the tick instead of adding to the last value.
 */
#include "client/mech/view/MechEntries.h"

#include "client/battle/KrScreenBattle.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechShutdown.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

using namespace parts;

namespace {
std::string nameOf(int number) { return number ? "entry" + std::to_string(number) : "exit1"; }
}

bool MechEntries::start(int number, bool withSound, Answer<> ended) {
    // A refused entry is answered at once and gives false, so the caller does nothing more with
    // it. A running one with another number ends first, with its own answer.
    if (view.hits->isHit() || (_entry && _entry->number == number)) {
        ended();
        return false;
    }
    if (_entry) finish();
    begin(nameOf(number));
    _entry = Entry{number, withSound, std::move(ended)};
    return true;
}

void MechEntries::finish() {
    // Taken out first because the answer may start the next entry; steps therefore call finish()
    // last.
    Entry entry = *std::exchange(_entry, {});
    _parts.clear();
    if (entry.number == EXIT)
        view.removeActiveAnimation(nameOf(EXIT));
    else
        end(nameOf(entry.number));
    entry.ended();
}

void MechEntries::activateEntry1(bool withSound, Answer<> ended) {
    // Tick 0 is drawn here, as the handler's first call already passes 1; without it the mech
    // could be seen on the ground before it falls.
    if (start(1, withSound, std::move(ended))) fall(0);
}
void MechEntries::activateEntry3(Answer<> ended) {
    if (start(3, false, std::move(ended))) appear(0);
}
void MechEntries::activateExit1(Answer<> ended) { start(EXIT, false, std::move(ended)); }

void MechEntries::entryHandler() {
    if (!_entry) return;
    const int tick = ++_entry->tick;
    switch (_entry->number) {
    case 1:
        return fall(tick);
    case 2:
        return fallPartByPart(tick);
    case 3:
        return appear(tick);
    case 4:
        return fadeIn(tick);
    default:
        return disappear(tick);
    }
}

void MechEntries::land() const {
    if (_entry->withSound) KrSoundManager::gi()->createSound("footStep");
}

// It falls from the sky, goes down on its knees, and rises.

void MechEntries::fall(int tick) {
    constexpr int FALLING = 10, LANDING = 20, KNEELING = 10, RISES = 40, RISING = 5, END = 46;
    constexpr double SPEED = 80, KNEES = 15, ARMS = 10;
    // It stays 800 up until tick 10, then comes down 80 each tick and lands at 20.
    const double height = SPEED * std::clamp(LANDING - tick, 0, FALLING);
    // Goes to 1 from tick 20 to 30, holds until 40 and is back at 0 by 45. At tick 25 it is 0.5:
    // side parts sink by 5, legs by nothing, the rest by 7.5.
    const double down = std::clamp(double(tick - LANDING) / KNEELING, 0.0, 1.0) * (1 - std::clamp(double(tick - RISES) / RISING, 0.0, 1.0));
    each(LEGS | BODY, [&](Holder& part) {
        const uint32_t name = of(part.name());
        part.setY(part.origin->y - height + (name & SIDES ? ARMS : name & LEGS ? 0 : KNEES) * down);
    });
    if (tick == 1) view.shutdown->showDarkness(1);
    if (tick == LANDING) land();
    if (tick == RISES + RISING) view.shutdown->showDarkness(0);
    if (tick == END) finish();
}

// Part by part: the legs, the torso, then each weapon, which presses down what stands there already.

void MechEntries::activateEntry2(bool withSound, Answer<> ended) {
    if (!start(2, withSound, std::move(ended))) return;
    // This follows start(), since finishing an earlier entry clears the list. A part's place in
    // the list decides when it lands: the first at tick 10, the second at 20.
    each(LEG_1, [this](Holder& part) { _parts.emplace_back(&part); });
    each(LEG_2, [this](Holder& part) { _parts.emplace_back(&part); });
    each(TORSO, [this](Holder& part) { _parts.emplace_back(&part); });
    for (const std::string_view slot :
         {Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2, Slots::SIDE_WEAPON_3, Slots::SIDE_WEAPON_4, Slots::TOP_WEAPON_1, Slots::TOP_WEAPON_2})
        each(of(slot), [this](Holder& part) { _parts.emplace_back(&part); });
    fallPartByPart(0);
}

void MechEntries::fallPartByPart(int tick) {
    constexpr int FALLING = 10;
    constexpr double SPEED = 70, PRESSED = 12, SPRINGING = 3;
    const int count = int(_parts.size()), lastLanding = count * FALLING;
    const bool hasWeapons = count > 3;
    const auto pressedSince = [&](int landing) { return landing == lastLanding && hasWeapons ? landing + 1 : landing; };
    for (int i = 0; i < count; ++i) {
        Holder& part = *_parts[size_t(i)];
        const int landing = (i + 1) * FALLING;
        double y = part.origin->y - SPEED * std::clamp(landing - tick, 0, FALLING);
        // From index 2 on, a part is pressed down by its own landing and by later ones: 12 at
        // first, then 9, 6, 3 and 0. The last weapon presses one tick late, so everything is level
        // again at lastLanding + 5, just before the end.
        for (int other = std::max(i, 2); i >= 2 && other < count; ++other)
            if (const int since = tick - pressedSince((other + 1) * FALLING); since >= 0) y += std::max(0.0, PRESSED - SPRINGING * since);
        part.setY(y);
    }
    if (tick == FALLING || tick == 2 * FALLING || tick == 3 * FALLING) land();
    if (tick >= lastLanding + 6) finish();
}

// Teleported.

void MechEntries::teleport(bool appears) const {
    constexpr double BELOW = 30, WIDER = 1.8;
    KrScreensManager& screens = *KrScreensManager::gi();
    const bool isInBattle = screens.isScreenOpened(SCR_BATTLE);
    Container& holder = isInBattle ? *screens.getScreen<KrScreenBattle>(SCR_BATTLE)->holder_effects : *view.parent();
    const Point at{view.x(), view.y() + BELOW};
    const double size = view.mechSizer->width() * WIDER, scale = KrDataManager::gi()->newVisualEffects() ? 3 : 1;
    KrEffecstManager& effects = *KrEffecstManager::gi();
    if (appears)
        effects.createTeleportReappear(holder, "teleportReappearAnim", at, size, scale);
    else
        effects.createTeleportDisappear(holder, "teleportDisappearAnim", at, size, scale);
    KrSoundManager::gi()->createSound(appears ? "teleportAppear" : "teleportDisappear");
}

void MechEntries::appear(int tick) {
    constexpr int FLASH = 20, END = 22;
    // Hidden from tick 0; the effect starts two ticks before the mech shows.
    view.setVisible(tick >= END);
    if (tick == FLASH) teleport(true);
    if (tick == END) finish();
}

void MechEntries::disappear(int tick) {
    constexpr int GONE = 20;
    if (tick == 1) teleport(false);
    if (tick < GONE) return;
    // Hidden before finish(), so that the answer finds the mech gone.
    view.setVisible(false);
    finish();
}

// Fading in.

void MechEntries::activateEntry4(Answer<> ended) {
    if (!start(4, false, std::move(ended))) return;
    for (const std::string_view slot : {Slots::LEG_1, Slots::LEG_2, Slots::TORSO, Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2,
                                        Slots::SIDE_WEAPON_3, Slots::SIDE_WEAPON_4, Slots::TOP_WEAPON_1, Slots::TOP_WEAPON_2})
        each(of(slot), [this](Holder& part) {
            part.setAlpha(0);
            _parts.emplace_back(&part);
        });
    view.legsShadowHolder->setAlpha(0);
}

void MechEntries::fadeIn(int tick) {
    constexpr int START = 10, PART = 10; // ticks
    const int fading = tick - START + 1;
    if (fading < 1) return;
    // Parts fade in one after another, ten ticks each: when fading is 25, the first two are full
    // and the third is at 0.5. The shadow is full at 20, together with the second part. Three
    // parts would end at tick 39.
    for (int i = 0; i < int(_parts.size()); ++i) _parts[size_t(i)]->setAlpha(std::clamp(double(fading) / PART - i, 0.0, 1.0));
    view.legsShadowHolder->setAlpha(std::min(1.0, fading / (2.0 * PART)));
    if (fading >= PART * int(_parts.size())) finish();
}
