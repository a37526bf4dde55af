#pragma once

#include "runtime/base/Answer.h"
#include "runtime/time/Timer.h"

/// A service that the device may offer, as the game sees it. Whatever the game asks for is answered in a later turn.
///
/// The methods of each kind are those of a device without the service: what is asked for fails. A device that has it derives from the kind
/// and puts its object in place; so does a test, which thereby says what is answered:
///
///     struct SignIn final : PlatformSignIn {
///         bool isSupported() const override { return true; }
///         void signIn() override { tell(PLATFORM_SIGNED_IN, Value::object({{"serverAuthCode", "abc"}})); }
///     };
///     PlatformSignIn::use(make<SignIn>());
template<class Kind> class DeviceService : public EventSource {
public:
    static Kind& current() {
        Ref<Kind>& service = place();
        if (!service) service = make<Kind>();
        return *service;
    }
    static void use(Ref<Kind> service) { place() = std::move(service); } ///< none for a device without it

    virtual bool isSupported() const { return false; }

protected:
    void tell(const char* type, Value data = {}) {
        after(0, this, [this, type, data] { dispatch(type, data); });
    }
    void tellMissing(const char* type) { tell(type, Value::object({{"text", "not supported"}})); }
    template<class... Results> void reply(Answer<Results...> answer, Results... results) {
        after(0, this, [answer, results...]() mutable { answer(results...); });
    }

private:
    static Ref<Kind>& place() {
        static auto& service = *new Ref<Kind>; // never destroyed: others may let go of it until the very end
        return service;
    }
};
