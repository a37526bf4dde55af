/*
 * Turns a mech's structure into a picture on the view's holders. It resolves slots to parts,
 * requests the clips of those that aren't kept, and collects them by name, so that they may arrive
 * in any order. Once none is awaited, it hangs the torso and then, at points read from the torso's
 * clip, everything else. The closing steps put the mech at rest, measure it and add shadows and
 * damage marks before the caller gets its answer.
 */
#include "client/mech/view/MechAssembly.h"

#include "client/battle/BattleState.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/libraries/ExtraAssets.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechWeapons.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Graphics.h"

namespace {
using Mech = KrMechStructure;
// The torso has to stand first: build() follows this order, and the anchors for all other slots
// are read from the torso already hung. LEG is one slot here but fills two holders.
constexpr std::array<std::string_view, 8> SLOTS{Mech::TORSO,         Mech::LEG,           Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2,
                                                Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,  Mech::TOP_WEAPON_2};
constexpr std::array<std::string_view, 3> TWO_PART_LEGS{"legBoss2A", "legBoss2B", "legBoss2C"};
constexpr int32_t TWO_PART_LEGS_PUSH = 20;
constexpr double FRONT_LEG_IN_BATTLE = 4;      // lower than the other
constexpr uint32_t FIRST_DISPLAY_PLAYER = 100; // from here on nobody owns the items
constexpr double HARPOON_MOVE = -10, HARPOON_SCALE = 0.2;
constexpr Point SHADOW_MOVE{6, -10};
constexpr double SHADOW_GROWTH = 0.6, SHADOW_HEIGHT = 0.9, SHADOW_MARGIN = 30;

/// Hits leave marks on what stands in front.
constexpr std::array<std::string_view, 6> WITH_DECALS{Mech::TORSO,         Mech::LEG_1,         Mech::LEG_2,
                                                      Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_3, Mech::TOP_WEAPON_1};

Point pointOf(const Clip& clip, std::string_view anchor) {
    const Node* point = clip.find(anchor);
    return point ? point->position() : Point{};
}
}

MechAssembly::MechAssembly(KrMechView& view, Answer<> built) : _owner(&view), _view(view), _built(std::move(built)) {}
MechAssembly::~MechAssembly() = default;

// Fetching clips.

void MechAssembly::start() {
    for (const std::string_view slot : SLOTS) _parts.push_back(findPart(slot));
    _view.yPosPush = 0; // unless the new legs ask for it
    _view._sideWeaponsOnLegs = false;
    for (const Part& part : _parts)
        if (part.item) fetch(part);
    buildWhenComplete();
}

// The id in a slot is either an item's or, for a structure of player items, that of the player's
// copy, which leads to the item's. An id of 0 gives a part without an item, and so does an unknown
// one, which is logged; build() empties the holder for both.
MechAssembly::Part MechAssembly::findPart(std::string_view slot) const {
    const auto dataM = KrDataManager::gi();
    Part part{std::string(slot), _view._mechStructure->getSlot(slot)};
    if (part.id == 0) return part;
    int32_t itemID = int32_t(part.id);
    if (_view._structureType == Mech::ITEM_TYPE_PLAYER_ITEM_ID) {
        part.playerItem = dataM->getPlayerItemData(_view._playerID, part.id);
        itemID = part.playerItem ? part.playerItem->itemID : 0;
    }
    part.item = dataM->itemsDB[itemID];
    if (!part.item) OvLogger::log("There is no item " + std::to_string(part.id) + " for the " + part.slot + " of a mech's picture");
    const auto holder = _view.holder(slot == Mech::LEG ? Mech::LEG_1 : slot);
    const bool isShown = holder && holder->item && holder->item->ID() == part.id;
    // A torso with an unchanged id is still built anew on request. Without that a changed perk
    // wouldn't show, because fetch() looks at perks only for a torso that isn't kept.
    part.isKept = isShown && !(slot == Mech::TORSO && _view.forceRebuildingTorso);
    return part;
}

bool MechAssembly::carriesDecals(const Part& part) const {
    return _view.useDamageDecals && KrDataManager::useDecals && (part.slot == Mech::LEG || isOneOf(part.slot, WITH_DECALS)) &&
           (!part.item->isDeprecated || PlayerMechs::isDeprecatedItemGrpThatSupportsDecals(part.item->grp()));
}

void MechAssembly::fetch(const Part& part) {
    const std::string library(itemTypeSourceDB(part.item->type));
    std::string clip = part.item->grp();
    const auto fetchAddition = [&](const std::string& name, const std::string& addition) { // a newer picture may have none
        if (hasAsset(addition)) fetchClip(name, library, addition);
    };
    if (part.slot == Mech::LEG) {
        const bool hasTwoParts = isOneOf(clip, TWO_PART_LEGS);
        // This comes before the return for kept legs because start() has reset both values, and
        // legs that stay need them just as new ones do.
        if (hasTwoParts) {
            _view.yPosPush = TWO_PART_LEGS_PUSH;
            _view._sideWeaponsOnLegs = true;
        }
        const std::string front = hasTwoParts ? clip + "_front" : clip, back = hasTwoParts ? clip + "_back" : clip;
        // Shadows are needed even if the legs stay, since addLegsShadow() sets them up anew in
        // each build and finish() drops the clips.
        if (_view.useLegsShadow) {
            fetchAddition("leg1Shadow", front + "_shadow");
            fetchAddition("leg2Shadow", back + "_shadow");
        }
        if (part.isKept) return;
        fetchClip("leg1", library, front);
        fetchClip("leg2", library, back);
        if (carriesDecals(part)) {
            fetchAddition("leg1_mask", front + "_shadow");
            fetchAddition("leg2_mask", back + "_shadow");
        }
        return;
    }
    if (part.isKept) return;
    if (part.slot == Mech::TORSO) {
        const auto perk = this->perk();
        if (perk && perk->isTorsoPerk()) clip = perk->perkMechAsset();
        if (perk && perk->isHatPerk()) fetchClip("hat", library, perk->perkMechAsset());
    }
    fetchClip(part.slot, library, clip);
    if (carriesDecals(part)) fetchAddition(part.slot + "_mask", clip + "_mask");
}

Ref<KrItemData> MechAssembly::perk() const {
    const Part perk = findPart(Mech::PERK);
    return perk.item && perk.item->isPerk() ? perk.item : nullptr;
}

// Stores a loaded clip right away; otherwise counts it and waits. The callback holds a Ref to this
// assembly, so even one that the view has replaced lives until its last clip has come.
void MechAssembly::fetchClip(const std::string& name, std::string_view library, const std::string& clip) {
    const auto assets = KrExternalAssetsManager::gi();
    const auto asset = assets->getAsset(library, clip);
    if (!KrExternalAssetsManager::isLoading(*asset)) {
        _clips[name] = asset;
        return;
    }
    ++_awaited;
    assets->modifyExternalAssetDuplicationContainer(asset, true, 0, [self = Ref(this), name](const Ref<Clip>& loaded) {
        --self->_awaited;
        self->_clips[name] = loaded;
        self->buildWhenComplete();
    });
}

void MechAssembly::buildWhenComplete() {
    // _owner is tested before _view is used, since that reference is only good while the owner
    // lives. The last test stops a build that a newer one has replaced from hanging outdated items
    // over it.
    if (_awaited > 0 || !_owner || _view._assembly != this) return;
    for (const Part& part : _parts) build(part);
    finish();
    // The answer may let go of the view or start another build, so a strong reference is taken
    // first and only that is used afterwards.
    const Ref<KrMechView> view = _owner.get();
    _built();
    view->equipping->reactivateEquipmentAnimation();
}

// Hanging items.

void MechAssembly::build(const Part& part) {
    const bool isLeg = part.slot == Mech::LEG;
    if (!part.item) {
        for (const std::string_view name : isLeg ? std::vector{Mech::LEG_1, Mech::LEG_2} : std::vector<std::string_view>{part.slot})
            removeItem(*_view.holder(name));
        return;
    }
    if (isLeg) {
        hang(Mech::LEG_2, part);
        placeAtTorso(Mech::LEG_2, "mcLeg2");
        hang(Mech::LEG_1, part);
        // Only a newly hung leg is lowered; repeating it for a kept one would add up, 4 becoming 8
        // after the second build.
        if (_view._isBattle && !part.isKept) _view.holder(Mech::LEG_1)->item->moveBy(0, FRONT_LEG_IN_BATTLE);
        placeAtTorso(Mech::LEG_1, "mcLeg1");
        return;
    }
    hang(part.slot, part);
    if (part.slot != Mech::TORSO) {
        const bool isTop = part.slot.starts_with(Mech::TOP_WEAPON);
        return placeAtTorso(part.slot, (isTop ? "mcTop" : "mcSide") + part.slot.substr(part.slot.size() - 1));
    }
    const auto torso = _view.holder(Mech::TORSO);
    torso->setPosition(0, 0);
    torso->origin = Point{};
    _torsoColour = colourOf(part);
    _view.forceRebuildingTorso = false;
    if (const auto hat = _clips.find("hat"); hat != _clips.end() && torso->item->itemGrp->find("mcHat")) {
        hat->second->setPosition(pointOf(*torso->item->itemGrp, "mcHat"));
        torso->item->itemGrp->addChild(hat->second);
    }
}

void MechAssembly::removeItem(KrMechView::ItemHolder& holder) {
    if (const auto item = std::exchange(holder.item, nullptr)) item->removeMe();
}

/// Its own anchor, the middle of a torso or the joint of everything else, comes to lie on the holder's origin.
void MechAssembly::hang(std::string_view holderName, const Part& part) {
    const auto holder = _view.holder(holderName);
    if (part.isKept) return;
    removeItem(*holder);
    const auto item = make<KrItem>();
    item->initialize(part.id, 0, 0, _clips.find(holderName)->second);
    KrDataManager::gi()->itemPictures->colorItem(*item, colourOf(part));
    item->setScale(_view._sizeRatio);
    holder->addChild(item);
    holder->item = item;
    if (const Node* anchor = item->itemGrp->find(part.slot == Mech::TORSO ? "mcCenter" : "mcTorso")) {
        // Measured after scaling and adding, so the offset is in the holder's units. An anchor
        // found at (12, -30) moves the item by (-12, 30); without one the item stays where it is.
        const Point at = anchor->matrixTo(holder.get()).apply(Point{});
        item->moveBy(-at.x, -at.y);
    }
    holder->itemRest = item->position();
}

// Gives the anchor relative to mcCenter, which hang() has put on the torso holder's origin, times
// the size ratio. With the centre at (10, 60), an anchor at (50, 20) and a ratio of 0.5 the result
// is (20, -20). No torso or no anchor gives an empty result, which differs from a real (0, 0).
std::optional<Point> MechAssembly::torsoPoint(std::string_view anchor) const {
    const auto torso = _view.holder(Mech::TORSO)->item;
    if (!torso || !torso->itemGrp->find(anchor)) return {};
    const Point at = pointOf(*torso->itemGrp, anchor), middle = pointOf(*torso->itemGrp, "mcCenter");
    return Point{(at.x - middle.x) * _view._sizeRatio, (at.y - middle.y) * _view._sizeRatio};
}

void MechAssembly::placeAtTorso(std::string_view holderName, const std::string& anchor) {
    const auto holder = _view.holder(holderName);
    // An anchor that this torso lacks leaves the origin empty; the holder then keeps its last
    // position, and breathingResetItem() passes over it.
    holder->origin = torsoPoint(anchor);
    if (holder->origin)
        holder->setPosition(*holder->origin);
    else
        OvLogger::log("ERROR - " + std::string(holderName) + " HOLDER DOESN'T EXIST ON CURRENT TORSO");
}

uint32_t MechAssembly::colourOf(const Part& part) const {
    const auto dataM = KrDataManager::gi();
    // The colour of the player's copy goes before manual colours, and these before the
    // structure's. A result of 0 means that none is set: with "power" colouring the item's power
    // colour replaces it, otherwise it stays 0.
    uint32_t colorID = 0;
    if (part.playerItem)
        colorID = part.playerItem->colorID;
    else if (_view._manualColors)
        colorID = _view._manualColors->colorOf(part.slot);
    else
        colorID = _view._mechStructure->getColorID(part.slot);
    const bool showsPower = dataM->getColoringType(_view._playerID) == "power";
    return colorID == 0 && showsPower ? dataM->getItemIDPowerColorID(part.item->itemID) : colorID;
}

// What ends every build.

void MechAssembly::finish() {
    // The order matters: holders must be at rest before refreshSizer() measures them, and
    // addLegsShadow() and centre() read the sizer that it draws.
    if (_view._isBattle) addHarpoon();
    _view.shutdown->standUp();
    _view.breathing->resetBreathing_torsoAndWeapons();
    _view.breathing->resetBreathing_legs();
    refreshSizer();
    if (_view.useLegsShadow) addLegsShadow();
    _view.resetYPos();
    if (_view.centerMech) centre();
    _view.shutdown->showDarkness(_view._mechStructure->leg ? 0 : 1);
    for (const std::string_view slot : WITH_DECALS)
        if (const auto mask = _clips.find(std::string(slot) + "_mask"); mask != _clips.end())
            _view.decals->initItemDamageDecals(slot, mask->second);
    // Only now, as the shadows and masks used above are taken from this map.
    _clips.clear();
    _view.weapons->checkIfMechHasAnimatedArms();
    _view._isEnabled = true;
}

/// It flies out later; until then it is hidden behind the torso.
void MechAssembly::addHarpoon() {
    const auto dataM = KrDataManager::gi();
    const auto clip = KrExternalAssetsManager::gi()->getAssetAtOnce("items1", "harpoon");
    const Part part = findPart(Mech::HARPOON);
    const bool isOwned = part.playerItem && _view._playerID < FIRST_DISPLAY_PLAYER;
    const uint32_t ownColour = isOwned ? part.playerItem->colorID : 0;
    // If there is no owned copy, or its colour is 0, the harpoon takes the colour that build()
    // noted for the torso.
    if (auto* paint = clip->find<Clip>("mcColor")) dataM->itemPictures->colorClip(*paint, ownColour ? ownColour : _torsoColour);
    if (auto* edge = clip->find<Clip>("harpoonEdge"))
        if (Node* opened = edge->find("mcOpened")) opened->setVisible(false);
    const auto holder = _view.holder(Mech::HARPOON);
    holder->removeChildren();
    holder->addChild(clip);

    Point at = torsoPoint("mcSide2").value_or(torsoPoint("mcChargeEngine").value_or(Point{}));
    const bool fightsVehicle = dataM->playingVSComputer() && _view._playerID == dataM->player1PlayerID &&
                               dataM->battleState->battleType == "mission" && dataM->battleState->isEnemyVehicle();
    // Larger y is lower. In a mission against a vehicle the player's harpoon starts at the lower
    // of two anchors: -20 for mcSide2 and 5 for mcSide4 gives 5.
    if (const auto lower = torsoPoint("mcSide4"); fightsVehicle && lower) at.y = std::max(at.y, lower->y);
    holder->setPosition(at.x + HARPOON_MOVE, at.y);
    holder->setScaleX(HARPOON_SCALE);
    holder->setVisible(false);
}

/// A shadow on the ground, cut to the shape of the mirrored legs.
void MechAssembly::addLegsShadow() {
    Container& holder = *_view.legsShadowHolder;
    holder.removeChildren();
    _view._legShadows.clear();
    if (!_clips.contains("leg1Shadow")) return;
    const auto mirrored = make<Container>();
    const Ref<Clip> front = _clips["leg1Shadow"];
    for (const auto& [name, shadow] : {std::pair(Mech::LEG_1, front), {Mech::LEG_2, _clips["leg2Shadow"]}}) {
        const auto leg = _view.holder(name);
        const Rect box = leg->bounds(_view.itemsHolder.get());
        // The negative height flips the clip so that it falls away from the feet; at a ratio of
        // 0.5 the scales are 0.5 and -0.8.
        shadow->setScale(_view._sizeRatio, -_view._sizeRatio * (1 + SHADOW_GROWTH));
        // A flipped clip reaches upwards from its position, so its height is added. For a clip
        // that begins at its origin, with feet at 100, a height of 80 and no push, y is 170 and
        // the shadow runs from 90 to 170.
        shadow->setPosition(box.x + SHADOW_MOVE.x, box.bottom() + shadow->height() + SHADOW_MOVE.y - _view.yPosPush * _view._sizeRatio);
        mirrored->addChild(shadow);
        _view._legShadows.push_back({leg, shadow, shadow->position()});
    }
    const auto ground = KrExternalAssetsManager::gi()->getAsset("general", "mcMechShadow");
    ground->setSize(_view.mechSizer->width() + 2 * SHADOW_MARGIN, front->height() * SHADOW_HEIGHT);
    ground->setPosition(_view.mechSizer->x() - SHADOW_MARGIN, front->y() - front->height());
    holder.addChild(mirrored);
    holder.addChild(ground);
    ground->setMask(mirrored.get());
}

/// Around the mech's origin and all items; how low it reaches is up to torso and legs.
void MechAssembly::refreshSizer() {
    if (!_view._mechStructure->torso) return;
    double left = 0, right = 0, top = 0, bottom = 0;
    for (const auto& holder : _view._itemHolders) {
        if (!holder->item) continue;
        const Rect box = holder->item->bounds(_view.itemsHolder.get());
        left = std::min(left, box.x);
        right = std::max(right, box.right());
        top = std::min(top, box.y);
        if (holder->hasName(Mech::TORSO) || holder->hasName(Mech::LEG_1) || holder->hasName(Mech::LEG_2))
            bottom = std::max(bottom, box.bottom());
    }
    Container& sizer = *_view.mechSizer;
    sizer.graphics().clear();
    // Items from -60 to 80 across and from -120 to 90 down give a rectangle of 140 by 210, placed
    // at (-60, -120).
    sizer.graphics().fill(0, 0).rect(0, 0, right - left, bottom - top);
    sizer.setPosition(left, top);
}

void MechAssembly::centre() {
    Container& sizer = *_view.mechSizer;
    // A sizer of 140 by 210 at (-60, -120) has its middle at (10, -15), so everything moves by
    // (-10, 15).
    const Point middle{sizer.x() + sizer.width() / 2, sizer.y() + sizer.height() / 2};
    for (const auto& holder : _view._itemHolders) {
        holder->moveBy(-middle.x, -middle.y);
        // Breathing sets positions from the origin, so an origin left behind would pull the mech
        // back off centre.
        if (holder->origin) holder->origin = holder->position();
    }
    sizer.moveBy(-middle.x, -middle.y);
}
