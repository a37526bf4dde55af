/*
 * Forwards the bus's calls to one shared PubSub, made at first use. The function given to
 * singletons::remember drops it, and a later call would make a new one.
 */
#include "client/events/KrPubSub.h"

#include "client/common/Singleton.h"
#include "client/events/PubSub.h"

namespace {
PubSub& engine() {
    static Ref<PubSub> engine;
    if (!engine) {
        engine = make<PubSub>();
        singletons::remember([] { engine = nullptr; });
    }
    return *engine;
}
}

int32_t KrPubSub::sub(std::string_view message, Handler handler) { return engine().sub(message, std::move(handler)); }
void KrPubSub::pub(std::string_view message, const Argument& data) { engine().pub(message, data); }
bool KrPubSub::remove(int32_t token) { return engine().remove(token); }
