#include "client/battle/versus/VersusMechs.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/versus/KrScreenVS.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/view/KrMechView.h"

namespace {
constexpr double GIANT_SIZE = 1.15, FULL_SIZE = 1;
constexpr double DARKNESS = 0.7;
constexpr double IN_SECONDS = 0.45, OUT_SECONDS = 0.3, STAY_SECONDS = 1.2, PAUSE_BETWEEN = 0.3;
}

VersusSubject::VersusSubject(KrScreenVS& screen) : ScreenSubject(screen, "vs"), screen(screen) {}
Tween VersusSubject::move(Object& target) const { return tween(target, &screen); }

// Read by the frame and by the further mechs, so that both stay longer by the same second.
double VersusSubject::timeForThreeMechs() const {
    constexpr double SECONDS = 1;
    return screen.mechsPerPlayer == 3 && dataM->gameType == KrDataManager::GAME_TYPE_PVE ? SECONDS : 0;
}

// Places.

Container& VersusMechs::holder(uint32_t side) const {
    return *screen.find<Container>(side == 1 ? "mcPlayer1MechsHolder" : "mcPlayer2MechsHolder");
}

double VersusMechs::mainX(uint32_t side) const {
    return screen.find(side == 1 ? "mcPlayer1MechMainPosition" : "mcPlayer2MechMainPosition")->x();
}

void VersusMechs::stand(KrMechView& view, uint32_t side) const {
    // moveBy adds to the present height, so without the reset a second call would put the mech too
    // low.
    view.resetYPos();
    view.moveBy(0, screen.find(side == 1 ? "mcPlayer1MechMainPosition" : "mcPlayer2MechMainPosition")->y());
}

// The absolute value makes it harmless to mirror a view twice: it still faces the other way.
void VersusMechs::mirror(KrMechView& view) { view.setMechHorizontalScale(-std::abs(view.scaleX())); }

// Both sides.

Ref<KrMechView> VersusMechs::makeView(uint32_t playerID, const KrMechStructure& mech, KrMechStructure::ItemType type, double size) const {
    const auto view = make<KrMechView>();
    view->initialize(playerID, "hanger", type, size);
    if (isGiant(mech, type, playerID)) view->setScale(GIANT_SIZE);
    return view;
}

void VersusMechs::build(KrMechView& view, const KrMechStructure& mech, std::function<void(KrMechView&)> built) {
    // The callback holds the view weakly: if nothing else keeps the picture by the time it is
    // finished, built isn't called.
    view.buildMech(mech, onEnd([built = std::move(built), weak = Weak<KrMechView>(&view)] {
                       if (const auto picture = weak.get()) built(*picture);
                   }));
}

bool VersusMechs::isGiant(const KrMechStructure& mech, KrMechStructure::ItemType type, uint32_t playerID) const {
    if (!mech.perk) return false;
    // The perk's number means different things: a key into the item database for one type, the
    // player's own item for the other.
    const auto perk =
        type == KrMechStructure::ITEM_TYPE_ITEM_ID ? dataM->itemsDB[int32_t(mech.perk)] : dataM->getItemByPlayerItemID(mech.perk, playerID);
    return perk && perk->isGiantSizePerk();
}

Ref<KrMechView> VersusMechs::view(uint32_t side, uint32_t slot) const {
    const auto found = _views.find({side, slot});
    return found == _views.end() ? nullptr : found->second;
}

void VersusMechs::createMyMech() {
    const auto player = dataM->playersData[dataM->player1PlayerID]; // in a replay, it's somebody else
    if (!player) return;
    const bool isOnMission = BattleTypeResolver::isCampaign() || BattleTypeResolver::isRaid();
    const uint32_t mechID = isOnMission ? std::max(dataM->myProfile()->campaign->missionCurrentMechID, 1U) : 1;
    const auto mech = player->mechStructures[mechID];
    if (!mech) return;
    std::vector<uint32_t> items;
    for (const std::string_view slotName : KrMechStructure::ALL_ITEMS) items.push_back(mech->getSlot(slotName));
    // With the same items in all slots the present picture will do. After removeAll there is no
    // view left, so it is built again even if the items are the same.
    if (view(1) && items == _myItems) return;
    _myItems = std::move(items);
    create(1, 1, *mech, KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, FULL_SIZE, [this](KrMechView& view) {
        holder(1).addChild(&view);
        stand(view, 1);
        view.setX(mainX(1));
    });
}

void VersusMechs::createOpponentMech(const Ref<KrMechStructure>& mech, KrMechStructure::ItemType type, std::function<void()> built) {
    removeOpponentMech();
    create(2, 1, *mech, type, FULL_SIZE, [=, this](KrMechView& view) {
        mirror(view);
        holder(2).addChild(&view);
        stand(view, 2);
        view.setX(mainX(2) + MECH_X_DISTANCE);
        built();
    });
}

void VersusMechs::create(uint32_t side, uint32_t slot, const KrMechStructure& mech, KrMechStructure::ItemType type, double size,
                         std::function<void(KrMechView&)> built) {
    if (const auto old = view(side, slot)) old->removeMe();
    const auto picture = makeView(side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID, mech, type, size);
    // Filed before building, since built may run at once and look the picture up through
    // view(side, slot).
    _views[{side, slot}] = picture;
    build(*picture, mech, std::move(built)); // maybe at once
}

/// One leaves while the next one comes: it lies under the nearer of them. It belongs to their half, which may be on its way, too.
void VersusMechs::takeShadowAlong() {
    double distance = MECH_X_DISTANCE;
    for (const auto& mech : {_fake, view(2)})
        if (mech && mech->parent()) distance = std::min(distance, mech->x() - mainX(2));
    // The shadow is a child of the half, so the half's own offset is taken off: 120 becomes 70
    // while the half is still 50 out.
    screen.mcBackground_right.find("mcShadow")->setX(distance - screen.mcBackground_right.x());
}

void VersusMechs::removeOpponentMech() {
    if (const auto opponent = view(2)) opponent->removeMe();
    _views.erase({2, 1});
}

void VersusMechs::removeAll() {
    // The map is emptied before the views go, so whatever runs during their removal finds no
    // entries of theirs.
    for (const auto& [place, view] : std::exchange(_views, {})) view->removeMe();
    if (const auto fake = std::exchange(_fake, nullptr)) fake->removeMe();
}

// Those who aren't it.

void VersusMechs::createFakeMech(bool slidesIn) {
    if (!dataM->myPlayerData()) return;
    const auto powerRating = int32_t(dataM->myPlayerData()->getMechPowerRating(1, true));
    // Within one point of the player's own first mech: a rating of 50 asks for 49 to 51.
    const auto mech = dataM->computerMechs->createSpecificMechStructure_ItemBased({powerRating - 1, powerRating + 1});
    constexpr uint32_t NOBODY = 0;
    _fake = makeView(NOBODY, *mech, KrMechStructure::ITEM_TYPE_ITEM_ID, FULL_SIZE);
    // _fake is set before this, because the callback may run at once and slideFakeMechIn works on
    // _fake.
    build(*_fake, *mech, [=, this](KrMechView& view) {
        mirror(view);
        view.changeEffects([](Effects& effects) { effects.colours = ColourChange::tint(0, DARKNESS); });
        // Beneath everything else in the holder, so a real opponent covers it where they overlap.
        holder(2).addChildAt(&view, 0);
        stand(view, 2);
        view.setX(mainX(2) + MECH_X_DISTANCE);
        // Asked again here, since the search may have ended while the picture was being built.
        if (slidesIn && !screen.isOpponentFound && !screen.isSearchAborted) slideFakeMechIn(PAUSE_BETWEEN);
    });
}

void VersusMechs::slideFakeMechIn(double delay, Ease::Function ease) {
    if (!_fake) return;
    move(*_fake)
        .seconds(IN_SECONDS)
        .delay(delay)
        .ease(ease)
        .from(X, mainX(2) + MECH_X_DISTANCE)
        .to(X, mainX(2))
        .eachStep([this] { takeShadowAlong(); })
        .then([this] { slideFakeMechOut(false); });
}

void VersusMechs::slideFakeMechOut(bool immediately) {
    if (!_fake) return;
    // Stops a slide that is still coming in, or an exit that still waits out its 1.2 s. Otherwise
    // two tweens would pull at the same x.
    stopTweens(*_fake);
    move(*_fake)
        .seconds(OUT_SECONDS)
        .delay(immediately ? 0 : STAY_SECONDS)
        .ease(Ease::cubicIn)
        .to(X, mainX(2) + MECH_X_DISTANCE)
        .eachStep([this] { takeShadowAlong(); })
        .then([this] { fakeMechIsOut(); });
}

/// Once the search is over, the last one stays out of sight.
void VersusMechs::fakeMechIsOut() {
    if (screen.isOpponentFound || screen.isSearchAborted) return;
    _fake->removeMe();
    createFakeMech(true);
}

void VersusMechs::goOnWithFakeMechs() {
    // Starts the round again if the last one already waits outside. One that is still on its way
    // needs no help: its own slide ends in fakeMechIsOut.
    if (_fake && _fake->x() >= mainX(2) + MECH_X_DISTANCE) fakeMechIsOut();
}
