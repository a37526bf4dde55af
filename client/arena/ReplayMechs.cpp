/*
 * Puts up the two mechs of a replay. show clears the earlier pair and starts building new ones;
 * each is placed and added to the holder only when its build reports back, which may be after
 * another show or remove.
 */
#include "client/arena/ReplayMechs.h"

#include "client/battle/replays/KrReplayData.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/KrMechView.h"

ReplayMechs::ReplayMechs(Container& holder, double size) : _holder(holder), _size(size) {}
ReplayMechs::~ReplayMechs() = default;

void ReplayMechs::show(const KrReplayData& replay, const std::array<Point, 2>& feet) {
    remove();
    for (size_t side = 0; side < _views.size(); ++side) {
        const bool isLeft = side == 0;
        const Ref<KrMechStructure> mech = (isLeft ? replay.player1MechStructures : replay.player2MechStructures)[1];
        if (!mech) continue;
        const auto view = _views[side] = make<KrMechView>();
        view->useLegsShadow = true;
        view->initialize(isLeft ? KrDataManager::REPLAY_PLAYER1_ID : KrDataManager::REPLAY_PLAYER2_ID, "battle",
                         KrMechStructure::ITEM_TYPE_ITEM_ID, _size);
        // The callback keeps this object alive but holds the view weakly, so that a view doesn't
        // own itself through its own callback. A view no longer in _views was replaced meanwhile
        // and is left out.
        view->buildMech(*mech, [mechs = Ref<ReplayMechs>(this), weak = Weak<KrMechView>(view.get()), isLeft, place = feet[side]] {
            const auto built = weak.get();
            if (!built || !std::ranges::count(mechs->_views, built)) return; // others are shown by now
            // Mirrors the right mech whatever its sign was: 0.5 and -0.5 both become -0.5.
            if (!isLeft) built->setMechHorizontalScale(-std::abs(built->scaleX()));
            built->setPosition(place.x, place.y - built->getSizerHeightFromCenterToBottom());
            mechs->_holder.addChild(built);
        });
    }
}

void ReplayMechs::remove() {
    for (Ref<KrMechView>& view : _views)
        if (const auto old = std::exchange(view, nullptr)) old->removeMe();
}
