#pragma once

#include "client/common/Handler.h"
#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"

class KrBaseScreen;

/// A subject of a big screen, with files of its own. It is part of the screen, and reaches the others through it.
class ScreenSubject : protected ManagerAccess {
public:
    virtual ~ScreenSubject();
    virtual void reset() {} ///< when the screen begins anew

protected:
    ScreenSubject(KrBaseScreen& screen, std::string_view textGroup);

    // For effects and animations. They keep the screen, or are dropped with it, as every callback does.
    /// When one has come so far: `onEnd([this] { attackEnded(true); })`.
    Answer<> onEnd(std::function<void()> function) {
        return [screen = Ref<Object>(_screen), function = std::move(function)] { function(); };
    }
    /// Every time, such as for each shot that hits: `onEach(*battle.mechViews, &BattleMechViews::activateGetHit)`.
    template<class Subject, class... Arguments> Handler<Arguments...> onEach(Subject& subject, void (Subject::*method)(Arguments...)) {
        return {_screen, [&subject, method](Arguments... arguments) { (subject.*method)(arguments...); }};
    }

private:
    Object* _screen;
};
