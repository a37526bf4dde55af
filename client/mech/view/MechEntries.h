#pragma once

#include "client/mech/view/MechAnimation.h"

/// How a mech comes onto the field, and leaves it. An entry that can't begin has ended at once.
class MechEntries final : public MechAnimation {
public:
    explicit MechEntries(KrMechView& owner) : MechAnimation(owner) {}

    void activateEntry1(bool withSound, Answer<> ended); ///< falls from the sky
    void activateEntry2(bool withSound, Answer<> ended); ///< falls part by part
    void activateEntry3(Answer<> ended);                 ///< teleported
    void activateEntry4(Answer<> ended);                 ///< fades in, part by part
    void activateExit1(Answer<> ended);                  ///< teleported away; stays hidden
    bool entryAnimationActive() const { return _entry && _entry->number != EXIT; }
    bool entry4Active() const { return _entry && _entry->number == 4; }
    void entryHandler(); ///< every tick

private:
    static constexpr int EXIT = 0;
    struct Entry {
        int number;
        bool withSound;
        Answer<> ended;
        int tick = 0;
    };
    bool start(int number, bool withSound, Answer<> ended);
    void finish();
    void fall(int tick);
    void fallPartByPart(int tick);
    void appear(int tick);
    void fadeIn(int tick);
    void disappear(int tick);
    void teleport(bool appears) const;
    void land() const;

    std::optional<Entry> _entry;
    std::vector<Ref<Holder>> _parts; // in the order that they come in, of those that do so one by one
};
