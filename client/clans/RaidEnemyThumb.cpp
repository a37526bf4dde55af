/*
 * Shows an opponent on the ground of its mission, either as a boss's picture or as a group of
 * mechs with reflections. Both ways in first drop the old mech views and set the ground. A boss's
 * picture goes into mcMechHolder as soon as it is loaded. Mechs are made by buildView(), which
 * hands place() to buildMech() as a callback; place() scales, mirrors and shifts the view and adds
 * it to its holder.
 */
#include "client/clans/RaidEnemyThumb.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechBreathing.h"

namespace {
const ClipClass<RaidEnemyThumb> RAID_ENEMY_THUMB;
constexpr uint32_t THEMES = 9;

/// Where a mech stands in its group.
struct Place {
    double x = 0, y = 0, scale = 1, darkening = 0;
};
// The first mech moves left to make room if there are two or three; the ones behind are smaller,
// darker and further right. A single mech stays in the middle.
Place placeOf(size_t index, size_t total) {
    if (index == 0) return {.x = total == 2 || total == 3 ? -15. : 0.};
    if (index == 1) return total == 2 ? Place{15, 2, 0.9, 0.3} : Place{5, 3, 0.9, 0.3};
    if (index == 2) return {15, 4, 0.8, 0.6};
    return {};
}
}

RaidEnemyThumb::RaidEnemyThumb() {
    generateSingletonClassesPointers();
    on("removed", this, &RaidEnemyThumb::removeMechViews);
}
RaidEnemyThumb::~RaidEnemyThumb() = default;

void RaidEnemyThumb::removeMechViews() {
    // Each list is emptied before its views are removed, so neither still holds a view that is
    // going.
    for (auto* views : {&mechViews, &mechViewReflections})
        for (const auto& view : std::exchange(*views, {})) view->removeMe();
}

void RaidEnemyThumb::showGround(uint32_t themeID, const std::string& amount) {
    // The clip has frames for themes 1 to 9 here: 0 shows theme1 and 12 shows theme9.
    mcMissionBackground.stopAt("theme" + std::to_string(std::clamp(themeID, 1u, THEMES)));
    txtAmount.setText(amount);
    mcAmountBackground.setVisible(!amount.empty());
}

// A boss.

void RaidEnemyThumb::initialize_avatarThumb(std::string_view avatarName, uint32_t colorID, uint32_t themeID) {
    removeMechViews();
    showGround(themeID, "");
    // Holds a reference to the thumb, as it may run after this method has returned and must still
    // find its holder.
    const auto show = [self = Ref(this), colorID](const Ref<Clip>& picture) {
        const Node& box = self->mcSizer;
        picture->setSize(box.width(), box.height());
        self->dataM->itemPictures->colorItemGrp(*picture, colorID);
        // Clears the holder here rather than at the start, so that a picture arriving late
        // replaces what is there instead of joining it.
        self->mcMechHolder.removeChildren();
        self->mcMechHolder.addChild(picture);
        // Mirroring turns the content about the holder's origin, so that goes to the box's right
        // edge: for a box from 10 to 90, content from 0 to 80 lands between 90 and 10.
        self->mcMechHolder.setPosition(box.x() + box.width(), box.y());
        self->mcMechHolder.setScaleX(-1); // it looks to the left
    };
    const auto picture = externalAssetsM->getAsset("items1", std::string(avatarName) + "_thumb");
    if (KrExternalAssetsManager::isLoading(*picture))
        externalAssetsM->modifyExternalAssetDuplicationContainer(picture, true, 0, show);
    else
        show(picture);
}

// Mechs.

void RaidEnemyThumb::initialize_mechView(const std::vector<Ref<KrMechStructure>>& structures,
                                         const Ref<KrMechViewManualColors>& manualColors, uint32_t amount, uint32_t themeID, bool enlarged,
                                         bool hideAmount) {
    removeMechViews();
    showGround(themeID, hideAmount ? "" : "x" + std::to_string(amount));
    // Has to be set before the views are built, since place() reads it. Structures without a torso
    // count as well, so the others keep their places when one is left out.
    _totalMechs = structures.size();
    for (size_t index = structures.size(); index-- > 0;) { // from the back
        if (structures[index]->torso == 0) continue;
        mechViews.push_back(buildView(index, *structures[index], manualColors, false, enlarged));
        // The reflections don't get this, and triggerMech() passes them over, too.
        mechViews.back()->breathing->activateBreathing();
        mechViewReflections.push_back(buildView(index, *structures[index], manualColors, true, enlarged));
    }
}

Ref<KrMechView> RaidEnemyThumb::buildView(size_t index, const KrMechStructure& structure, const Ref<KrMechViewManualColors>& manualColors,
                                          bool isReflection, bool enlarged) {
    const auto view = make<KrMechView>();
    view->initialize(dataM->player2PlayerID, "hanger", KrMechStructure::ITEM_TYPE_ITEM_ID);
    view->setManualColors(manualColors);
    // The callback keeps both the thumb and the view alive until the mech is built.
    view->buildMech(structure, [=, self = Ref(this)] { self->place(view, index, isReflection, enlarged); });
    return view;
}

void RaidEnemyThumb::place(const Ref<KrMechView>& view, size_t index, bool isReflection, bool enlarged) {
    constexpr double SIZE = 0.46, ENLARGED = 0.51, ROOM = 0.95, OVERLAP = 10;
    view->setScale(enlarged ? ENLARGED : SIZE);
    const double room = ROOM * mcMechHolder.y();
    // Fits the mech under the top before its place shrinks it further, so that the steps in size
    // between the rows remain. With the holder at y = 100 there is room for 95: a view 190 high at
    // 0.46 goes down to 0.23.
    if (view->height() > room) view->setScale(view->scaleX() * room / view->height());
    const double size = view->scaleX();
    const Place place = placeOf(index, _totalMechs);
    const double scale = size * place.scale;
    view->setScale(-scale, scale); // it looks to the left
    if (place.darkening > 0) view->changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(0, place.darkening); });
    // Divided by the scale, so a smaller mech gets a larger shift: at 0.46 * 0.9 = 0.414 an x of 5
    // becomes about 12.
    view->moveBy(place.x / scale, 0);
    if (isReflection) {
        // Upside down as well as mirrored. Mechs further back are raised below, and their
        // reflections here move by twice that amount.
        view->setScaleY(-scale);
        view->setY(view->getSizerHeightFromCenterToBottom() * scale - OVERLAP - 2 * place.y / scale);
    } else {
        view->resetYPos();
        view->moveBy(0, -place.y / scale);
    }
    (isReflection ? mcMechReflectionHolder : mcMechHolder).addChild(view);
}

void RaidEnemyThumb::triggerMech() {
    for (const auto& view : mechViews) view->onEnterFrameTrigger();
}
