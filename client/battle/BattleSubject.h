#pragma once

#include "client/common/Handler.h"
#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "runtime/base/Answer.h"

class Fight;
class KrScreenBattle;

/// A subject of the battle screen. It is part of the screen, and reaches the others through it: `battle.turns->startNewTurn()`.
class BattleSubject : protected ManagerAccess {
public:
    virtual ~BattleSubject();
    virtual void reset() {} ///< for a new battle on the same screen

protected:
    explicit BattleSubject(KrScreenBattle& screen);

    // For effects and animations. They keep the battle, or are dropped with it, as every callback does.
    /// When one has come so far: `onEnd([this] { attackEnded(true); })`.
    Answer<> onEnd(std::function<void()> function) {
        return [screen = Ref<Object>(_screen), function = std::move(function)] { function(); };
    }
    /// Every time, such as for each shot that hits: `onEach(*battle.mechViews, &BattleMechViews::activateGetHit)`.
    template<class Subject, class... Arguments> Handler<Arguments...> onEach(Subject& subject, void (Subject::*method)(Arguments...)) {
        return {_screen, [&subject, method](Arguments... arguments) { (subject.*method)(arguments...); }};
    }

    KrScreenBattle& battle;
    Fight& fight;

private:
    Object* _screen;
};
